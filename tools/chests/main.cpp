/*
 * Estimates by simulation what chests give. main steps the app until the configuration has
 * settled, installs the save of a new player and hands each chest to Open, which draws rewards,
 * groups them by the name from NameOf and prints averages. The save has to be in place before the
 * first chest is opened.
 */
#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/rewards/RewardWorth.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace {

using namespace Qarn;

constexpr int Chests = 10'000;

// One printed row: all rewards of a chest that have the same name.
struct Share {
    std::string name;
    int count = 0;      // how often it was drawn
    double amount = 0;  // of all draws together
};

// The name is also the key by which Open groups rewards, so whatever should have a row of its own
// needs a distinct name. A card's rarity is part of it for that reason. An id of none of these
// kinds falls back to the type.
std::string NameOf(const RewardItem& reward) {
    if (const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id)) {
        return fmt::format("{} {}", Engine::Enum::Name(card->rarity), Engine::Enum::Name(card->baseId));
    }
    if (const auto* material = std::get_if<MaterialId>(&reward.id)) return std::string(Engine::Enum::Name(*material));
    if (const auto* chest = std::get_if<ChestId>(&reward.id)) return std::string(Engine::Enum::Name(*chest));
    return std::string(Engine::Enum::Name(reward.type));
}

void Open(const GameConfigs::LibChest& chest) {
    std::vector<Share> shares;
    double gold = 0;
    int rewards = 0, cards = 0;
    for (int seed = 0; seed < Chests; ++seed) {
        // A fresh generator for each chest, seeded 0 to 9,999, so that each run draws from the
        // same seeds.
        Engine::Random random(seed);
        for (const RewardItem& reward : ChestRandomPickingMechanism::GetRewards(chest.id, false, false, random, seed)) {
            const std::string name = NameOf(reward);
            auto share = std::ranges::find(shares, name, &Share::name);
            // Inserting can move the vector's elements, so the iterator is replaced by the one
            // that insert returns.
            if (share == shares.end()) share = shares.insert(share, {name});
            ++share->count;
            share->amount += reward.count;
            if (reward.type == RewardItemType::CARD) {
                cards += reward.count;
            } else {
                // Cards are counted apart and add nothing to the gold.
                gold += WorthInGems(reward) * GoldPerGem;
            }
            ++rewards;
        }
    }
    std::ranges::stable_sort(shares, std::greater(), &Share::count);

    const auto average = [](double sum) { return sum / Chests; };
    fmt::print("{}: {:.0f} gold and {:.2f} cards", Engine::Enum::Name(chest.id), average(gold), average(cards));
    if (chest.picks > 0)
        fmt::print(" in {:.0f} rewards, of which the player chooses {}", average(rewards), chest.picks);
    fmt::print("\n");
    for (const Share& share : shares) {
        // A reward drawn 2,500 times with 10,000 pieces in all shows 25.0% and 4.0. The share is
        // per chest but counts draws, so it can exceed 100% if chests give the same reward more
        // than once. The count is at least 1, as a row is made only for a draw.
        fmt::print("  {:5.1f}%  {:5.1f}  {}\n", 100 * average(share.count), share.amount / share.count, share.name);
    }
}

}  // namespace

// Opens 10,000 chests of each kind, and prints what they give: how often, and how much each time.
int main() {
    try {
        Engine::App app;
        GameManager& game = Engine::SceneObject::Create().Add<GameManager>();
        while (!game.ConfigurationLoaded().IsSettled()) app.Step(0);
        // A rejected configuration counts as settled too, so the loop alone doesn't tell success
        // from failure.
        if (game.ConfigurationLoaded().IsRejected()) throw std::runtime_error("the configuration has errors");
        const auto& newPlayer = game.LibraryManager()->DefaultPlayerSaveData();
        // Works on a copy, which leaves the library's default as it is.
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(newPlayer));
        for (const auto& [id, chest] : game.LibraryManager()->ChestsData().GetChestsMap()) Open(chest);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
