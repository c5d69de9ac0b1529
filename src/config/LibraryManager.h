/*
 * Ties the name of each config file to the record that it fills. While the manager is constructed,
 * each record member adds itself to files_, and Load later walks through that list, so there is no
 * separate registration. The initializers run in the order of declaration, which makes the order
 * of the members part of how this works. Records can be reached from construction on, but hold
 * defaults until Load has filled them.
 */
#pragma once

#include <string>
#include <vector>

#include "config/ConfigRecord.h"
#include "config/LibRewardsData.h"
#include "data/json/Json.h"
#include "framework/BaseLibraryManager.h"

namespace Qarn::GameConfigs {

// The game's configuration: a record for each file of the folder GameConfigs. It doesn't change once it is loaded, and
// must live as long as the app.
class LibraryManager final : public Brimwick::GameConfigs::BaseLibraryManager<Json> {
    // Must stay the first member. The records below add themselves to it in their initializers, so
    // it has to exist before them. It also owns the record objects, while the ConfigRecord members
    // just point to them; being first, it is destroyed last.
    std::vector<ConfigFile> files_;

public:
    // The constructor passes this folder to the base class.
    static constexpr const char* GAME_CONFIGS_PATH = "GameConfigs";

    // Names have no folder; GetConfigFilePath makes a path from them when loading. FailedFiles
    // reports them in this short form too.
    static constexpr const char* FUSE_EVOLVE_CARDS_DATA_FILE = "GameConfigFuseEvolveCards";
    static constexpr const char* ATTRIBUTE_DRAW_INFOS_DATA_FILE = "GameConfigAttributeDrawInfos";
    static constexpr const char* MATERIAL_DATA_FILE = "GameConfigMaterial";
    static constexpr const char* QUESTS_DATA_FILE = "GameConfigQuests";
    static constexpr const char* CHESTS_DATA_FILE = "GameConfigChests";
    static constexpr const char* LOCALIZATION_DATA_FILE = "GameConfigLocalization";
    static constexpr const char* DEFAULT_PLAYER_SAVE_DATA_FILE = "GameConfigDefaultPlayerSave";
    static constexpr const char* SCAVENGE_DATA_FILE = "GameConfigScavenge";
    static constexpr const char* CAMPAIGNS_DATA_FILE = "GameConfigCampaigns";
    // This file and the next three have no ConfigRecord of their own below. They belong to
    // rewardsData_, which groups them.
    static constexpr const char* NEST_PRIZES_DATA_FILE = "GameConfigNestPrizes";
    static constexpr const char* SET_PRIZES_DATA_FILE = "GameConfigSetPrizes";
    static constexpr const char* CARD_CONVERSION_REWARDS_DATA_FILE = "GameConfigCardConversionRewards";
    static constexpr const char* GOLD_SPRITE_THRESHOLDS_DATA_FILE = "GameConfigGoldSpriteThresholds";
    static constexpr const char* SHOP_ITEMS_DATA_FILE = "GameConfigShopItems";
    static constexpr const char* BACKGROUND_TEXTURE_DATA_FILE = "GameConfigBackgroundTextures";
    static constexpr const char* RAIDS_DATA_FILE = "GameConfigRaids";
    static constexpr const char* SPECIAL_OFFERS_DATA_FILE = "GameConfigSpecialOffers";
    static constexpr const char* TIMED_OFFERS_DATA_FILE = "GameConfigTimedOffers";
    static constexpr const char* SPECIAL_GIFTS_DATA_FILE = "GameConfigSpecialGifts";
    static constexpr const char* TUTORIAL_DATA_FILE = "GameConfigTutorial";
    static constexpr const char* ANNUITIES_DATA_FILE = "GameConfigAnnuities";
    static constexpr const char* WORLD_MAP_DATA_FILE = "GameConfigWorldMap";
    static constexpr const char* STARTER_KITS_DATA_FILE = "GameConfigStarterKits";
    static constexpr const char* LOCAL_NOTIFICATIONS_DATA_FILE = "GameConfigLocalNotifications";
    static constexpr const char* MISSIONS_DATA_FILE = "GameConfigMissions";
    static constexpr const char* ATTENDANCE_REWARDS_DATA_FILE = "GameConfigAttendanceRewards";
    static constexpr const char* INVASIONS_DATA_FILE = "GameConfigInvasions";
    static constexpr const char* ASSAULTS_DATA_FILE = "GameConfigAssaults";
    static constexpr const char* VIP_DATA_FILE = "GameConfigVip";
    static constexpr const char* CONSTANTS_DATA_FILE = "GameConfigConstants";
    static constexpr const char* MERCHANT_DATA_FILE = "GameConfigMerchant";
    static constexpr const char* VIP_EVENTS_DATA_FILE = "GameConfigVipEvents";
    static constexpr const char* AVATAR_IMPROVEMENTS_DATA_FILE = "GameConfigAvatarImprovements";

    // The records in the order of the files above. To add one, add a line here.
    ConfigRecord<class LibFuseEvolveCardsData> FuseEvolveCardsData{files_, FUSE_EVOLVE_CARDS_DATA_FILE};
    // Writing class before the type declares it on the spot, so this header doesn't include the
    // records' headers. Code that reads a record must include the header of its type.
    ConfigRecord<class LibAttributeDrawInfosData> AttributeDrawInfosData{files_, ATTRIBUTE_DRAW_INFOS_DATA_FILE};
    ConfigRecord<class LibMaterialData> MaterialData{files_, MATERIAL_DATA_FILE};
    ConfigRecord<class LibQuestsData> QuestsData{files_, QUESTS_DATA_FILE};
    ConfigRecord<class LibChestsData> ChestsData{files_, CHESTS_DATA_FILE};
    ConfigRecord<class LibLocalizationData> LocalizationData{files_, LOCALIZATION_DATA_FILE};
    ConfigRecord<class LibDefaultPlayerSaveData> DefaultPlayerSaveData{files_, DEFAULT_PLAYER_SAVE_DATA_FILE};
    ConfigRecord<class LibScavengeLevelData> ScavengeLevelData{files_, SCAVENGE_DATA_FILE};
    ConfigRecord<class LibCampaignsData> CampaignsData{files_, CAMPAIGNS_DATA_FILE};
    // A method instead of a member, because this is one object for four files. It is declared at
    // the end of the class, so its files are added to files_ after those of all the records here,
    // though the nest prizes are tenth among the names.
    const LibRewardsData& RewardsData() const { return rewardsData_; }
    ConfigRecord<class LibShopItemsData> ShopItemsData{files_, SHOP_ITEMS_DATA_FILE};
    ConfigRecord<class LibBackgroundTextureData> BackgroundTextureData{files_, BACKGROUND_TEXTURE_DATA_FILE};
    ConfigRecord<class LibRaidsData> RaidsData{files_, RAIDS_DATA_FILE};
    ConfigRecord<class LibSpecialOffersData> SpecialOffersData{files_, SPECIAL_OFFERS_DATA_FILE};
    ConfigRecord<class LibTimedOffersData> TimedOffersData{files_, TIMED_OFFERS_DATA_FILE};
    ConfigRecord<class LibSpecialGiftsData> SpecialGiftsData{files_, SPECIAL_GIFTS_DATA_FILE};
    ConfigRecord<class LibTutorialData> TutorialData{files_, TUTORIAL_DATA_FILE};
    // The type is in LibShopItemsData.h, together with the shop items and the merchant. An item of
    // ShopItemsData refers to an annuity by its id.
    ConfigRecord<class LibAnnuitiesData> AnnuitiesData{files_, ANNUITIES_DATA_FILE};
    ConfigRecord<class LibWorldMapData> WorldMapData{files_, WORLD_MAP_DATA_FILE};
    ConfigRecord<class LibStarterKitsData> StarterKitsData{files_, STARTER_KITS_DATA_FILE};
    ConfigRecord<class LibLocalNotificationsData> LocalNotificationsData{files_, LOCAL_NOTIFICATIONS_DATA_FILE};
    ConfigRecord<class LibMissionsData> MissionsData{files_, MISSIONS_DATA_FILE};
    ConfigRecord<class LibAttendanceRewardsData> AttendanceRewards{files_, ATTENDANCE_REWARDS_DATA_FILE};
    ConfigRecord<class LibInvasionsData> InvasionsData{files_, INVASIONS_DATA_FILE};
    ConfigRecord<class LibAssaultsData> AssaultsData{files_, ASSAULTS_DATA_FILE};
    ConfigRecord<class LibVIPData> VipData{files_, VIP_DATA_FILE};
    ConfigRecord<class LibConstantsData> ConstantsData{files_, CONSTANTS_DATA_FILE};
    // Its type also comes from LibShopItemsData.h.
    ConfigRecord<class LibMerchantData> MerchantData{files_, MERCHANT_DATA_FILE};
    // Its type comes from LibVIPData.h, like that of VipData.
    ConfigRecord<class LibVIPEventsData> VipEventsData{files_, VIP_EVENTS_DATA_FILE};
    ConfigRecord<class LibAvatarImprovementsData> AvatarImprovementsData{files_, AVATAR_IMPROVEMENTS_DATA_FILE};

    // Defined in the source file, where the record types are complete. An inline constructor would
    // need all their headers here.
    LibraryManager();

    // Loads all files at the same time. If one has an error, the fields after the error keep their defaults, and the
    // other files still load.
    Engine::Promise<> Load() override;
    // In the order in which the records were added, which is also the order in which Load starts
    // them. The entries own the records, so the list must not outlive the manager.
    const std::vector<ConfigFile>& Files() const { return files_; }
    // Files with errors. If there are any, the game must not log in: an account created from an incomplete default save
    // would stay incomplete.
    const std::vector<std::string>& FailedFiles() const { return failedFiles_; }

private:
    // These two choose the format of the config files: JSON written by hand is read, and indented
    // JSON is written.
    Json ReadDataFromText(const std::string& text) const override;
    std::string WriteDataToText(const Json& json) const override;

    // Each inner pair of braces builds one record, which adds itself to files_ like the members
    // above. The order of the pairs must match the order of the members in LibRewardsData, as
    // nothing else says which file goes where.
    LibRewardsData rewardsData_{{files_, NEST_PRIZES_DATA_FILE},
                                {files_, SET_PRIZES_DATA_FILE},
                                {files_, CARD_CONVERSION_REWARDS_DATA_FILE},
                                {files_, GOLD_SPRITE_THRESHOLDS_DATA_FILE}};
    // Load fills this after all files are done. Until then it is empty even if a file has an
    // error, so it says nothing before Load has finished.
    std::vector<std::string> failedFiles_;
};

}  // namespace Qarn::GameConfigs
