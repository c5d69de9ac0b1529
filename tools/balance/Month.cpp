#include "balance/Month.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <iterator>
#include <set>
#include <utility>
#include <vector>

#include "cards/Card.h"
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibCampaignsData.h"
#include "config/LibChestsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/base/Random.h"
#include "save/PlayerSaveData.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

constexpr int Players = 500, Days = 70;

// The avatar levels of somebody who plays for 40 minutes a day.
constexpr std::pair<int, int> Levels[] = {{0, 4}, {1, 5}, {3, 7}, {7, 12}, {14, 17}, {28, 26}, {70, 40}};

int LevelOn(int day) {
    const auto* next = std::ranges::upper_bound(Levels, day, {}, &std::pair<int, int>::first);
    if (next == std::end(Levels)) return next[-1].second;
    const auto [from, low] = next[-1];
    const auto [to, high] = *next;
    return low + (high - low) * (day - from) / (to - from);
}

// Chests that players open on a day: the free ones, that of a raid, and a golden one for the gems of a day. Every
// seventh day brings another golden one.
struct DailyChest {
    ChestId id;
    int count, firstLevel;
};
constexpr DailyChest DailyChests[] = {{ChestId::DAILY, 1, 2},
                                      {ChestId::TIMED_4_HOUR, 2, 3},
                                      {ChestId::STAR, 1, 2},
                                      {ChestId::GOLD, 1, 4},
                                      {ChestId::STAR, 1, 8}};

class Player {
public:
    explicit Player(int seed) : random_(seed), seed_(seed) {
        for (const auto& card : Configuration().DefaultPlayerSaveData().StartCards()) cards_.insert(card.CardIdent());
        startCards_ = cards_.size();
    }

    void PlayDay(int day) {
        const int level = LevelOn(day);
        for (const auto& [id, count, firstLevel] : DailyChests) {
            for (int i = 0; i < count && level >= firstLevel; ++i) Open(id);
        }
        if (day % 7 == 6) Open(ChestId::GOLD);
        // A campaign ends about when the next one opens.
        const auto campaigns = Configuration().CampaignsData().GetAllCampaigns();
        for (; ended_ + 1 < campaigns.size() && campaigns[ended_ + 1]->requiredAvatarLevel <= level; ++ended_) {
            for (const auto& milestone : campaigns[ended_]->milestones) {
                for (const RewardItem& reward : milestone.rewardItemList) Take(reward);
            }
        }
    }

    std::size_t NewCards() const { return cards_.size() - startCards_; }
    std::size_t CardsOf(CardRarity a, CardRarity b) const {
        return static_cast<std::size_t>(
            std::ranges::count_if(cards_, [&](const auto& card) { return card.rarity == a || card.rarity == b; }));
    }

private:
    static const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }

    void Open(ChestId id) {
        int& opened = opened_[id];
        auto rewards = ChestRandomPickingMechanism::GetRewards(id, false, opened == 0, random_, seed_ * 1000 + opened);
        ++opened;
        const int picks = Configuration().ChestsData().GetChestsMap().At(id).picks;
        // Of a choice, players take new cards first.
        std::ranges::stable_partition(rewards, [&](const RewardItem& reward) { return IsNewCard(reward); });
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
    static bool IsPlayed(const FuseEvolveCardIdent& card) {
        const auto* descriptor = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(card);
        return descriptor && descriptor->base.group != CardGroup::EQUIPMENT;
    }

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

}  // namespace

void PrintMonth() {
    constexpr std::size_t DeckSize = 6;
    TestBattle game;  // loads the configuration
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    std::vector<Player> players;
    for (int seed = 1; seed <= Players; ++seed) players.emplace_back(seed);
    fmt::print("New cards after\n");
    for (int day = 0; day < Days; ++day) {
        std::vector<std::size_t> cards;
        for (Player& player : players) {
            player.PlayDay(day);
            cards.push_back(player.NewCards());
        }
        std::ranges::sort(cards);
        if (const int days = day + 1; days == 1 || days == 3 || days == 7 || days == 14 || days == 28 || days == Days) {
            fmt::print("  {:2} days: {:2}; most players {} to {}\n", days, cards[Players / 2], cards[Players / 10],
                       cards[Players * 9 / 10]);
        }
        for (const Gate& gate : Gates) {
            if (LevelOn(day) < gate.level || (day > 0 && LevelOn(day - 1) >= gate.level)) continue;
            const auto open = std::ranges::count_if(
                players, [&](const Player& player) { return player.CardsOf(gate.first, gate.second) >= DeckSize; });
            fmt::print("  {:2} days: {:.0f}% have {} cards for {}\n", day + 1,
                       100.0 * static_cast<double>(open) / Players, DeckSize, gate.name);
        }
    }
}

}  // namespace Qarn
