#include "balance/DailyPlayer.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <ranges>
#include <utility>

#include "cards/chests/ChestOpener.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibAttendanceRewardsData.h"
#include "config/LibChestsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibMissionsData.h"
#include "config/LibQuestsData.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibraryManager.h"

namespace Qarn {

namespace {

// Battles that somebody wins in 40 minutes a day, from one day to another: so many a day, and what each brings.
// How many is an estimate, and the rewards are averages of the levels' files.
struct Victories {
    int firstDay, lastDay;
    float timesADay;
    RewardItemList rewards;
};
constexpr int Always = 1'000'000;

const std::vector<Victories>& CampaignVictories() {
    using Type = RewardItemType;
    using enum NestPrizeId;
    static const std::vector<Victories> victories = {
        // The campaigns at Normal, Hard, Merciless and Nightmare, with all stars and milestones
        {0, 0, 9, {{Type::GOLD, 145, {}}, {Type::NEST_PRIZE, 35, LEVELUP_BATTLE_1}, {Type::GEMS, 6, {}}}},
        {1, 5, 6.2f, {{Type::GOLD, 145, {}}, {Type::NEST_PRIZE, 35, LEVELUP_BATTLE_1}, {Type::GEMS, 6, {}}}},
        {4, 12, 4.4f, {{Type::GOLD, 195, {}}, {Type::NEST_PRIZE, 35, LEVELUP_BATTLE_2}, {Type::GEMS, 9, {}}}},
        {13, 53, 1, {{Type::GOLD, 255, {}}, {Type::NEST_PRIZE, 19, LEVELUP_BATTLE_3}, {Type::GEMS, 14, {}}}},
        {29, 68, 1, {{Type::GOLD, 380, {}}, {Type::NEST_PRIZE, 38, LEVELUP_BATTLE_3}, {Type::GEMS, 21, {}}}},
        // Replays
        {1, 13, 2, {{Type::GOLD, 50, {}}, {Type::NEST_PRIZE, 1, REPLAY_0}}},
        {14, 49, 2, {{Type::GOLD, 50, {}}, {Type::NEST_PRIZE, 1, REPLAY_1000}}},
        {50, Always, 2, {{Type::GOLD, 50, {}}, {Type::NEST_PRIZE, 1, REPLAY_2000}}},
    };
    return victories;
}

const std::vector<Victories>& OtherVictories() {
    using Type = RewardItemType;
    using enum NestPrizeId;
    constexpr float Raids = 10.0f / 7;  // five battles in each half of a week
    constexpr float Invasions = 12.0f / 14;
    static const std::vector<Victories> victories = {
        // Clan quests and assaults
        {4, Always, 3, {{Type::GOLD, 110, {}}}},
        // Raids: Easy, Medium and Hard
        {4,
         Always,
         Raids,
         {{Type::GOLD, 60, {}}, {Type::NEST_PRIZE, 60, LEVELUP_EQUIPMENT_1}, {Type::NEST_PRIZE, 2, EVOLVE_ALL_1}}},
        {13,
         Always,
         Raids,
         {{Type::GOLD, 90, {}}, {Type::NEST_PRIZE, 30, LEVELUP_EQUIPMENT_2}, {Type::NEST_PRIZE, 3, EVOLVE_ALL_2}}},
        {32,
         Always,
         Raids,
         {{Type::GOLD, 120, {}}, {Type::NEST_PRIZE, 10, LEVELUP_EQUIPMENT_3}, {Type::NEST_PRIZE, 4, EVOLVE_ALL_2}}},
        {4, Always, Raids / 5, {{Type::CHEST, 1, ChestId::STAR}}},
        {13, Always, Raids / 5, {{Type::CHEST, 1, ChestId::GOLD}}},
        {32, Always, Raids / 5, {{Type::CHEST, 1, ChestId::GOLD}}},
        // Invasions: Normal, Hard and Merciless
        {7, Always, Invasions, {{Type::GOLD, 220, {}}, {Type::NEST_PRIZE, 35, LEVELUP_BATTLE_1}, {Type::GEMS, 5, {}}}},
        {25, Always, Invasions, {{Type::GOLD, 230, {}}, {Type::NEST_PRIZE, 35, LEVELUP_BATTLE_2}, {Type::GEMS, 6, {}}}},
        {58, Always, Invasions, {{Type::GOLD, 240, {}}, {Type::NEST_PRIZE, 12, LEVELUP_BATTLE_3}, {Type::GEMS, 7, {}}}},
    };
    return victories;
}

// Quests that he ends in a day, of each difficulty: an estimate, too.
constexpr std::pair<QuestDifficulty, float> Quests[] = {
    {QuestDifficulty::BEGINNER, 2.5f}, {QuestDifficulty::EASY, 1},      {QuestDifficulty::MEDIUM, 1},
    {QuestDifficulty::HARD, 0.8f},     {QuestDifficulty::EXPERT, 0.6f}, {QuestDifficulty::NIGHTMARE, 0.5f}};

// How often something happens on a day that happens so often a day.
int CountOn(int day, float timesADay) {
    const float times = timesADay * static_cast<float>(day + 1);
    return static_cast<int>(times) - static_cast<int>(times - timesADay);
}

// Gives what the battles of a day bring, as far as they are open at the avatar level. Returns how many they are.
int Win(const std::vector<Victories>& victories, int day, std::int32_t level, Engine::Random& random) {
    int battles = 0;
    for (const Victories& each : victories) {
        if (day < each.firstDay || day > each.lastDay || level < DailyPlayer::AvatarLevelOn(each.firstDay)) continue;
        const int count = CountOn(day, each.timesADay);
        for (int i = 0; i < count; ++i) RewardsGiver::GiveRewards(each.rewards, random);
        battles += count;
    }
    return battles;
}

const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }

}  // namespace

DailyPlayer::DailyPlayer(int seed, std::int32_t level) : random_(seed) {
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    Save().SetAvatarLevel(level);
}

std::int32_t DailyPlayer::AvatarLevelOn(int day) {
    constexpr std::pair<int, int> Levels[] = {{0, 4}, {1, 5}, {3, 7}, {7, 12}, {14, 17}, {28, 26}, {70, 40}};
    const auto* next = std::ranges::upper_bound(Levels, day, {}, &std::pair<int, int>::first);
    if (next == std::end(Levels)) return next[-1].second;
    const auto [from, low] = next[-1];
    const auto [to, high] = *next;
    return low + (high - low) * (day - from) / (to - from);
}

void DailyPlayer::Earn(int day) {
    const std::int32_t level = AvatarLevelOn(day);
    Win(CampaignVictories(), day, level, random_);
    EarnBesideCampaigns(day, level);
}

int DailyPlayer::EarnBesideCampaigns(int day, std::int32_t level) {
    const int battles = Win(OtherVictories(), day, level, random_);
    EndQuests(day, level);
    EndMissions(day, level);
    Scavenge(day);
    const auto& calendar = Configuration().AttendanceRewards().GetMonth(1 + day / 31 % 12).days;
    RewardsGiver::GiveRewards(calendar[static_cast<std::size_t>(day % 31)].rewardItemList, random_);
    ChestsSaveData& chests = Save().GetChestsSaveData();
    chests.AddChest(ChestId::DAILY, 1);
    chests.AddChest(ChestId::TIMED_4_HOUR, 3);
    chests.AddChest(ChestId::STAR, day % 2);
    for (const ChestId id : {ChestId::DAILY, ChestId::TIMED_4_HOUR, ChestId::STAR}) {
        ChestOpener::Open(id, chests.GetChestCount(id));
    }
    return battles;
}

void DailyPlayer::EndQuests(int day, std::int32_t level) {
    const GameConfigs::LibQuestsData& quests = Configuration().QuestsData();
    for (const auto& [key, slot] : quests.QuestSlotsDictionary()) {
        const auto* times = std::ranges::find(Quests, slot.difficulty, &std::pair<QuestDifficulty, float>::first);
        if (times == std::end(Quests)) continue;  // for VIPs
        if (level < quests.GetQuestDifficultyInfo(slot.difficulty)->requiredAvatarLevel) continue;
        for (int i = CountOn(day, times->second); i > 0; --i) RewardsGiver::GiveRewardItem(slot.reward, random_);
    }
}

// Each slot has one mission a week.
void DailyPlayer::EndMissions(int day, std::int32_t level) {
    int number = 0;
    for (const auto& [key, slot] : Configuration().MissionsData().MissionSlots()) {
        if (number++ % 7 != day % 7 || level < slot.requiredAvatarLevel || slot.requiredVipSlots > 0) continue;
        auto mission = slot.missions.begin();
        std::advance(mission, random_.Range(0, static_cast<std::int32_t>(slot.missions.Size())));
        RewardsGiver::GiveRewards(mission->second.rewards, random_);
    }
}

// Each day, the campaigns open two more places.
void DailyPlayer::Scavenge(int day) {
    const GameConfigs::LibScavengeLevelData& scavenge = Configuration().ScavengeLevelData();
    for (const auto& place : scavenge.ScavengeLevelList() | std::views::take(2 * day)) {
        for (int i = 0; i < scavenge.NumberOfRewardsPerDraw(); ++i) {
            RewardsGiver::GiveRewardItem(*place.rewardTree.Instantiate(random_), random_);
        }
    }
}

void DailyPlayer::OpenGoldenChests() {
    constexpr std::int32_t GoldOfAnUpgrade = 300;
    const std::int32_t cost = Configuration().ChestsData().GetChestData(ChestId::GOLD)->gemCost;
    ChestsSaveData& chests = Save().GetChestsSaveData();
    for (; Gems() >= cost; chests.AddChest(ChestId::GOLD, 1)) {
        Save().SubtractCurrency(CurrencyType::Gems, cost, "PurchaseChest");
    }
    // The chest has a card, materials of two tiers, charms or better materials, and gold. Who has gold left takes the
    // materials.
    while (chests.AnyChest(ChestId::GOLD)) {
        const std::vector<std::size_t> picks =
            Gold() < GoldOfAnUpgrade ? std::vector<std::size_t>{0, 3, 4} : std::vector<std::size_t>{0, 1, 2};
        ChestOpener::Take(ChestOpener::Show(ChestId::GOLD), picks);
        Upgrade();
    }
}

void DailyPlayer::PlayDay(int day) {
    Earn(day);
    UpgradeDeck();
    OpenGoldenChests();
    UpgradeDeck();
}

void DailyPlayer::Upgrade() {
    if (savesForDeck) {
        Upgrade(&Deck);
        const auto waitsForGold = [](const FuseEvolveCardSaveLump* lump) {
            return Save().HasUpgradeMaterials(lump->GetCard().GetUpgradeCost());
        };
        if (std::ranges::any_of(Deck(), waitsForGold)) return;
    }
    Upgrade(&Cards);
}

void DailyPlayer::UpgradeDeck() {
    Upgrade(&Deck);
    Upgrade();
}

std::vector<FuseEvolveCardSaveLump*> DailyPlayer::Cards() {
    std::vector<FuseEvolveCardSaveLump*> cards;
    for (auto& [ident, lump] : Save().GetFuseEvolveCardSaveData().GetAllLumps()) {
        if (!lump.GetCard().IsMaxed()) cards.push_back(&lump);
    }
    std::ranges::stable_sort(cards, {}, [](const auto* lump) { return lump->GetCard().Score(); });
    return cards;
}

std::vector<FuseEvolveCardSaveLump*> DailyPlayer::Deck() {
    std::map<CardGroup, int> places = {{CardGroup::TOWER, 3}, {CardGroup::UNIT, 2}, {CardGroup::SPELL, 3}};
    std::vector<FuseEvolveCardSaveLump*> deck = Cards();
    std::ranges::reverse(deck);
    std::erase_if(deck, [&](const auto* lump) { return places[lump->GetCard().CardDescriptor().base.group]-- <= 0; });
    std::ranges::reverse(deck);
    return deck;
}

void DailyPlayer::Upgrade(std::vector<FuseEvolveCardSaveLump*> (*cards)()) {
    const auto upgradeOne = [&] {
        return std::ranges::any_of(cards(), [this](const auto* lump) {
            const FuseEvolveCardIdent ident = lump->GetCard().CardDescriptor().Ident();
            const bool isUpgraded = Save().GetFuseEvolveCardSaveData().UpgradeLump(ident).upgradeSuccess;
            upgrades_ += isUpgraded;
            return isUpgraded;
        });
    };
    while (upgradeOne()) {
    }
}

}  // namespace Qarn
