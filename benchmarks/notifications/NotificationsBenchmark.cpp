#include <benchmark/benchmark.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <memory>
#include <string>

#include "cards/chests/ChestManager.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/regeneration/CurrencyRegeneratorsManager.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "engine/services/LocalNotificationsStandIn.h"
#include "network/NetworkTimeManager.h"
#include "notifications/BadgeUtils.h"
#include "notifications/LocalNotificationManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "shop/offers/TimedOfferManager.h"
#include "support/Campaigns.h"

namespace Qarn {
namespace {

// Somebody who has played for years: 300 cards, all of them helmets that the avatar could put on, and 40 maps.
class Player {
public:
    explicit Player(const std::string& name) : campaigns_(name) {
        NetworkTimeManager::Instance().SetNetworkTimestamp({2024, 5, 1, 12});
        Json bases = Json::Object();
        for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
            if (id == CardBaseId::UNDEFINED || bases.Keys().size() == 100) continue;
            const std::string_view base = Engine::Enum::Name(id);
            bases.Add(base, Json::Object(
                                "BaseDescriptor", Json::Object("BaseId", base, "Group", "EQUIPMENT"), "DescriptorInfos",
                                Json::Array(Json::Object("Rarity", "COMMON"), Json::Object("Rarity", "UNCOMMON"),
                                            Json::Object("Rarity", "RARE"))));
        }
        GameConfigs::LibFuseEvolveCardsData cards;
        cards.Load(Json::Object("CardBases", bases.Clone()));
        game_.FuseEvolveCardLibrary.Build(cards, GameConfigs::LibMaterialDescriptorsData());
        campaigns_.Play();
        CardCollection& collection = GameManager::PlayerSave()->GetFuseEvolveCardSaveData().GetAllLumps();
        for (const std::string& base : bases.Keys()) {
            for (const CardRarity rarity : {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE}) {
                const auto* card =
                    game_.FuseEvolveCardLibrary()->GetCardDescriptor({*Engine::Enum::Parse<CardBaseId>(base), rarity});
                collection.Add(FuseEvolveCardSaveLump(Card(*card, std::make_shared<EquipmentType>())));
            }
        }
        game_.CurrencyRegeneratorsManager.Build();  // the game stops building managers where it misses a file
        game_.QuestManager.Build(game_);
        game_.MissionsManager.Build(game_);
        game_.ChestManager.Build(game_);
        game_.TimedOfferManager.Build(game_);
        game_.LocalNotificationManager.Build(game_);
    }

private:
    const Campaigns campaigns_;
    GameManager& game_ = *GameManager::Instance();
};

// The lobby asks for all of them when something changes. Should take less than 0.1 ms.
void AllBadges(benchmark::State& state) {
    const Player player("badges");
    for (auto _ : state) {
        benchmark::DoNotOptimize(BadgeUtils::GetCardsBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetAvatarBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetScavengeBadgeCount());
        benchmark::DoNotOptimize(BadgeUtils::GetShopBadgeCount());
        for (const CampaignDifficulty difficulty : Engine::Enum::Values<CampaignDifficulty>()) {
            benchmark::DoNotOptimize(BadgeUtils::GetUnseenCampaignCount(difficulty));
        }
        benchmark::DoNotOptimize(BadgeUtils::CheckForTutorialRaidBadge());
    }
}
BENCHMARK(AllBadges)->Unit(benchmark::kMicrosecond);

// Phones give an app little time when it is left. Should take less than 2 ms.
void PlanReminders(benchmark::State& state) {
    const Player player("reminders");
    const GameConfigs::LibraryManager& configuration = *GameManager::Instance()->LibraryManager();
    std::ifstream file("content/GameConfigs/GameConfigLocalNotifications.json");
    const std::string texts(std::istreambuf_iterator<char>(file), {});
    std::ranges::find(configuration.Files(), GameConfigs::LibraryManager::LOCAL_NOTIFICATIONS_DATA_FILE,
                      &GameConfigs::ConfigFile::name)
        ->record->Load(ParseJson(texts));
    PlayerSaveData& save = *GameManager::PlayerSave();
    const Engine::DateTime tomorrow = NetworkTimeManager::Instance().CurrentTime() + Engine::TimeSpan::FromDays(1);
    for (const ChestId id : {ChestId::DAILY, ChestId::TIMED_4_HOUR})
        save.GetChestsSaveData().SetChestResetTime(id, tomorrow);
    for (const char* slot : {"easy1", "easy2", "easy3", "medium1", "medium2", "hard1", "hard2"}) {
        save.GetQuestsProgress().GetOrCreateQuestSlotProgress(slot).ConsumeQuest(Engine::TimeSpan::FromDays(1));
    }
    for (auto _ : state) GameManager::Instance()->LocalNotificationManager()->ScheduleLocalNotifications();
    state.counters["planned"] = static_cast<double>(
        dynamic_cast<Engine::LocalNotificationsStandIn&>(Engine::LocalNotifications::Instance()).Planned().size());
}
BENCHMARK(PlanReminders)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
