/*
 * Runs two simulations. The first lets 500 light players, who only remember which cards they own,
 * open chests and finish campaigns for 70 days, and prints the spread of their new cards and who
 * has enough for a gate on the day it opens. The second, PrintStocks, sends 20 full DailyPlayers
 * through the game's save and prints what they have left and what holds up their upgrades. Both
 * need the configuration that the TestBattle in PrintMonth loads, so it has to come first.
 */
#include "balance/Month.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "balance/DailyPlayer.h"
#include "cards/Card.h"
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibCampaignsData.h"
#include "config/LibChestsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/base/Random.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

constexpr int Players = 500, Days = 70;

// Chests that players open on a day: the free ones, that of a raid, and a golden one for the gems of a day. Every
// seventh day brings another golden one.
struct DailyChest {
    ChestId id;
    // So many chests a day, from this avatar level on.
    int count, firstLevel;
};
// STAR is listed twice on purpose of the sum: one a day from level 2, and a second from level 8.
constexpr DailyChest DailyChests[] = {{ChestId::DAILY, 1, 2},
                                      {ChestId::TIMED_4_HOUR, 2, 3},
                                      {ChestId::STAR, 1, 2},
                                      {ChestId::GOLD, 1, 4},
                                      {ChestId::STAR, 1, 8}};

// Keeps a set of cards of its own instead of a save. Gold, materials and further copies of a card
// are dropped.
class Player {
public:
    explicit Player(int seed) : random_(seed), seed_(seed) {
        for (const auto& card : Configuration().DefaultPlayerSaveData().StartCards()) cards_.insert(card.CardIdent());
        // Taken from the set and not from the list, so that a card listed twice isn't subtracted
        // twice in NewCards.
        startCards_ = cards_.size();
    }

    // The days have to be played in order and start from 0, because the opened chests and ended
    // campaigns carry over.
    void PlayDay(int day) {
        const int level = DailyPlayer::AvatarLevelOn(day);
        for (const auto& [id, count, firstLevel] : DailyChests) {
            for (int i = 0; i < count && level >= firstLevel; ++i) Open(id);
        }
        // Days count from 0, so this is the 7th, 14th and so on, at whatever avatar level.
        if (day % 7 == 6) Open(ChestId::GOLD);
        // A campaign ends about when the next one opens.
        const auto campaigns = Configuration().CampaignsData().GetAllCampaigns();
        // ended_ counts the campaigns whose rewards are taken, so none pays twice, and several can
        // end on one day. If campaigns open at levels 1, 5 and 9, a player of level 6 has finished
        // just the first. The last one doesn't end, as no other follows it.
        for (; ended_ + 1 < campaigns.size() && campaigns[ended_ + 1]->requiredAvatarLevel <= level; ++ended_) {
            for (const auto& milestone : campaigns[ended_]->milestones) {
                for (const RewardItem& reward : milestone.rewardItemList) Take(reward);
            }
        }
    }

    std::size_t NewCards() const { return cards_.size() - startCards_; }
    // Counts the start cards as well, unlike NewCards.
    std::size_t CardsOf(CardRarity a, CardRarity b) const {
        return static_cast<std::size_t>(
            std::ranges::count_if(cards_, [&](const auto& card) { return card.rarity == a || card.rarity == b; }));
    }

private:
    static const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }

    // Each chest gets a number from the player's seed and how many of its kind he has opened: the
    // fifth one of player 3 gets 3004. The numbers of two players stay apart as long as nobody
    // opens 1000 of a kind, and 70 days are far from that.
    void Open(ChestId id) {
        int& opened = opened_[id];
        auto rewards = ChestRandomPickingMechanism::GetRewards(id, false, opened == 0, random_, seed_ * 1000 + opened);
        ++opened;
        const int picks = Configuration().ChestsData().GetChestsMap().At(id).picks;
        // Of a choice, players take new cards first.
        std::ranges::stable_partition(rewards, [&](const RewardItem& reward) { return IsNewCard(reward); });
        // New cards stand in front now, so cutting the end drops the rest first. With picks at 0
        // there is no choice, and the player takes everything.
        if (picks > 0 && std::ssize(rewards) > picks) rewards.resize(static_cast<std::size_t>(picks));
        for (const RewardItem& reward : rewards) Take(reward);
    }
    bool IsNewCard(const RewardItem& reward) const {
        const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
        return reward.type == RewardItemType::CARD && card && IsPlayed(*card) && !cards_.contains(*card);
    }
    void Take(const RewardItem& reward) {
        if (IsNewCard(reward)) cards_.insert(std::get<FuseEvolveCardIdent>(reward.id));
    }
    // Equipment doesn't count, nor does a card that the library has no descriptor for.
    static bool IsPlayed(const FuseEvolveCardIdent& card) {
        const auto* descriptor = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(card);
        return descriptor && descriptor->base.group != CardGroup::EQUIPMENT;
    }

    // The same card in another rarity is a different one here, so both can be in the set.
    struct Less {
        bool operator()(const FuseEvolveCardIdent& a, const FuseEvolveCardIdent& b) const {
            return std::pair(a.baseId, a.rarity) < std::pair(b.baseId, b.rarity);
        }
    };
    std::set<FuseEvolveCardIdent, Less> cards_;
    std::size_t startCards_ = 0, ended_ = 0;
    std::map<ChestId, int> opened_;
    Engine::Random random_;
    int seed_;
};

// Battles that ask for two rarities, and the avatar level at which they open.
struct Gate {
    const char* name;
    CardRarity first, second;
    int level;
};
constexpr Gate Gates[] = {{"easy assaults", CardRarity::COMMON, CardRarity::UNCOMMON, 10},
                          {"hard assaults", CardRarity::UNCOMMON, CardRarity::RARE, 20},
                          {"hardest assaults", CardRarity::RARE, CardRarity::EPIC, 35}};

// What players have left once they can't improve any more cards.
struct Stock {
    // Sums over the players; PrintStocks divides them.
    double upgrades = 0, gold = 0;
    std::array<double, 3> materials{};                  // of each tier
    double cards = 0, lackGold = 0, lackMaterials = 0;  // all that aren't at their last level, and what they wait for

    // Takes only the upgrades from the player and the rest from the current save. It therefore has
    // to be called while that save is still his, before the next player is made.
    void Add(const DailyPlayer& player) {
        using enum MaterialMissingTableId;
        const PlayerSaveData& save = *GameManager::PlayerSave();
        const auto& tables = GameManager::Instance()->LibraryManager()->MaterialData().MaterialMissingData();
        upgrades += player.Upgrades();
        gold += save.GetCurrency(CurrencyType::Gold);
        // The tables stand in the order of the places in materials, which has one for each.
        for (std::size_t tier = 0; const auto table : {level_up_tier_1, level_up_tier_2, level_up_tier_3}) {
            for (const MaterialId id : tables.GetMaterialMissingTable(table)->Items()) {
                materials[tier] += save.GetMaterial(id);
            }
            ++tier;
        }
        const auto lacks = [&](const MaterialAmount& need) { return save.GetMaterial(need.id) < need.count; };
        for (const auto& [ident, lump] : GameManager::PlayerSave()->GetFuseEvolveCardSaveData().GetAllLumps()) {
            if (lump.GetCard().IsMaxed()) continue;
            const FuseEvolveUpgradeCost cost = lump.GetCard().GetUpgradeCost();
            ++cards;
            // A card that lacks both counts in both sums, so the two shares can add up to more
            // than 100%. One that lacks neither still counts in cards.
            lackGold += cost.gold > save.GetCurrency(CurrencyType::Gold);
            lackMaterials += std::ranges::any_of(cost.materials, lacks);
        }
    }
};

void PrintStocks() {
    constexpr int StockPlayers = 20, StockDays[] = {1, 3, 7, 14, 30, 50, 70, 80};
    // The clock reads this by reference, so adding a day moves the game's time. It isn't set back
    // between players: the second starts 80 days after the first.
    Engine::TimeSpan time;
    NetworkTimeManager clock([&] { return time; });
    clock.SetNetworkTimestamp({2024, 5, 1, 18, 0, 0, Engine::DateKind::Utc});
    std::map<int, Stock> stocks;
    for (int seed = 1; seed <= StockPlayers; ++seed) {
        // Players go one after the other through all their days, as Add reads the one current
        // save.
        DailyPlayer player(seed, 1);
        for (int day = 0; day < std::ranges::max(StockDays); ++day) {
            player.PlayDay(day);
            time += Engine::TimeSpan::FromDays(1);
            // After the round with day 2, three days are over, so the stock belongs to 3.
            if (std::ranges::count(StockDays, day + 1)) stocks[day + 1].Add(player);
        }
    }
    fmt::print(
        "\nAfter all upgrades    left: gold, materials of tier 1, 2, 3    cards that wait for gold, for materials\n");
    for (const auto& [days, stock] : stocks) {
        fmt::print("  {:2} days: {:3.0f}{:17.0f}", days, stock.upgrades / StockPlayers, stock.gold / StockPlayers);
        for (const double count : stock.materials) fmt::print("{:7.0f}", count / StockPlayers);
        // These are shares of the unfinished cards of all players together, not averages of each
        // player's share.
        fmt::print("{:20.0f}%{:5.0f}%\n", 100 * stock.lackGold / stock.cards, 100 * stock.lackMaterials / stock.cards);
    }
}

}  // namespace

void PrintMonth() {
    constexpr std::size_t DeckSize = 6;
    TestBattle game;  // loads the configuration
    // One save is enough here, since each Player keeps his cards himself.
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    std::vector<Player> players;
    for (int seed = 1; seed <= Players; ++seed) players.emplace_back(seed);
    fmt::print("New cards after\n");
    for (int day = 0; day < Days; ++day) {
        std::vector<std::size_t> cards;
        // All players finish a day before the next begins, so that they can be compared on it.
        for (Player& player : players) {
            player.PlayDay(day);
            cards.push_back(player.NewCards());
        }
        // Once sorted, places give the spread: of 500 players, number 250 is the median, and 50
        // and 450 enclose the middle 80%.
        std::ranges::sort(cards);
        if (const int days = day + 1; days == 1 || days == 3 || days == 7 || days == 14 || days == 28 || days == Days) {
            fmt::print("  {:2} days: {:2}; most players {} to {}\n", days, cards[Players / 2], cards[Players / 10],
                       cards[Players * 9 / 10]);
        }
        for (const Gate& gate : Gates) {
            const bool isOpen = DailyPlayer::AvatarLevelOn(day) >= gate.level;
            // Reports a gate only on the day it opens, when today's level reaches it and
            // yesterday's didn't. Day 0 has no yesterday, so a gate open from the start is
            // reported then.
            if (!isOpen || (day > 0 && DailyPlayer::AvatarLevelOn(day - 1) >= gate.level)) continue;
            // The two rarities count together: four cards of one and two of the other fill a deck
            // of six.
            const auto open = std::ranges::count_if(
                players, [&](const Player& player) { return player.CardsOf(gate.first, gate.second) >= DeckSize; });
            fmt::print("  {:2} days: {:.0f}% have {} cards for {}\n", day + 1,
                       100.0 * static_cast<double>(open) / Players, DeckSize, gate.name);
        }
    }
    PrintStocks();
}

}  // namespace Qarn
