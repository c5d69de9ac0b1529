/*
 * Creates the configuration records, loads them and notes which files failed. It includes the
 * headers of the records because the constructor creates one object of each type, while the
 * manager's own header just declares most of them.
 */
#include "config/LibraryManager.h"

#include <utility>

#include "config/LibAssaultsData.h"
#include "config/LibAttendanceRewardsData.h"
#include "config/LibAttributeDrawInfosData.h"
#include "config/LibAvatarImprovementsData.h"
#include "config/LibBackgroundTextureData.h"
#include "config/LibCampaignsData.h"
#include "config/LibChestsData.h"
#include "config/LibConstantsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibLocalNotificationsData.h"
#include "config/LibMaterialData.h"
#include "config/LibMissionsData.h"
#include "config/LibOffersData.h"
#include "config/LibQuestsData.h"
#include "config/LibRaidsData.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibShopItemsData.h"
#include "config/LibTutorialData.h"
#include "config/LibVIPData.h"
#include "config/LibWorldMapData.h"
#include "data/json/JsonText.h"
#include "localization/LibLocalizationData.h"

namespace Qarn::GameConfigs {

// The template is defined here rather than in a header, since make_unique needs the complete
// record type. Config records can thus be constructed only from this file, which the manager's
// constructor does.
template <class Record>
ConfigRecord<Record>::ConfigRecord(std::vector<ConfigFile>& files, const char* fileName) {
    auto record = std::make_unique<Record>();
    // The plain pointer must be taken before the move below empties the unique_ptr. It stays valid
    // when files grows, because the vector moves the owners and not the records.
    record_ = record.get();
    files.push_back({fileName, std::move(record)});
}

// The body is empty because the members' initializers in the header do the work: each adds its
// record to files_.
LibraryManager::LibraryManager() : BaseLibraryManager(GAME_CONFIGS_PATH) {}

// A coroutine that goes on using the members after waiting, so the manager must outlive it.
Engine::Promise<> LibraryManager::Load() {
    std::vector<Engine::Promise<bool>> loads;
    // All loads are started before the first wait. Each fills its record in place, so pointers to
    // the records stay valid.
    for (const ConfigFile& file : files_) {
        loads.push_back(LoadConfigFromJsonAsync(*file.record, GetConfigFilePath(file.name)));
    }
    const std::vector<bool> couldRead = co_await Engine::All(std::move(loads));
    // Results are matched to files by index, so files_ must not change between the start of the
    // loads and this loop.
    for (std::size_t i = 0; i < files_.size(); ++i) {
        if (!couldRead[i]) failedFiles_.push_back(files_[i].name);
    }
}

// Config files are written by hand, so they go through the parser for such text.
Json LibraryManager::ReadDataFromText(const std::string& text) const { return ParseHandwrittenJson(text); }

std::string LibraryManager::WriteDataToText(const Json& json) const { return PrintPrettyJson(json); }

}  // namespace Qarn::GameConfigs
