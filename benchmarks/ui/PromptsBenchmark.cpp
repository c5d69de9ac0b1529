/*
 * Measures the search for waiting rewards in the case where it finds none and so has to look
 * everywhere. Campaigns supplies the maps and a player who has claimed the milestones and lacks a
 * star on each map. The benchmark adds a card library made from the enum of card bases, and up to
 * 300 different cards.
 */
#include <benchmark/benchmark.h>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibMaterialData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Campaigns.h"
#include "ui/prompts/WaitingRewards.h"

namespace Qarn {
namespace {

// What the lobby asks each time that the player enters a screen: whether a reward waits on one of 40 maps, or a
// duplicate of one of 300 cards. Should take less than 100 us.
void SearchWaitingRewards(benchmark::State& state) {
    // Must come first, because it creates the GameManager that receives the card library below.
    const Campaigns campaigns("rewards");
    Json bases = Json::Object();
    for (const CardBaseId id : Engine::Enum::Values<CardBaseId>()) {
        Json rarities = Json::Array();
        // Three rarities for each base, the same three that are handed out below.
        for (const char* rarity : {"COMMON", "UNCOMMON", "RARE"}) rarities.Append(Json::Object("Rarity", rarity));
        const std::string_view name = Engine::Enum::Name(id);
        bases.Add(name,
                  Json::Object("BaseDescriptor", Json::Object("BaseId", name), "DescriptorInfos", std::move(rarities)));
    }
    GameConfigs::LibFuseEvolveCardsData cards;
    cards.Load(Json::Object("CardBases", std::move(bases)));
    GameManager::Instance()->FuseEvolveCardLibrary.Build(cards, GameConfigs::LibMaterialDescriptorsData());
    campaigns.Play();
    PlayerSaveData& save = *GameManager::PlayerSave();
    FuseEvolveCardSaveData& owned = save.GetFuseEvolveCardSaveData();
    for (const CardRarity rarity : {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE}) {
        for (const auto* card : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardsOfRarity(rarity)) {
            // Stops adding at 300. Each descriptor is given once, so that FindDuplicateCard has
            // nothing to find.
            if (owned.GetAllLumps().Size() < 300) owned.AddFuseEvolveCard(card);
        }
    }
    for (auto _ : state) {
        // The first reward found would end this chain, so all six questions are asked only when
        // each of them finds nothing.
        const bool waits = ClaimRaidReward(save) || ClaimCampaignMilestone(save) || ClaimPerfectCampaign(save) ||
                           ClaimPerfectAssault(save) || ClaimInvasionReward(save) || !owned.FindDuplicateCard().empty();
        // A reward would mean that part of the search was left out, and the time would say too
        // little.
        if (waits) state.SkipWithError("there should be no reward");
    }
    state.counters["cards"] = static_cast<double>(owned.GetAllLumps().Size());
}
BENCHMARK(SearchWaitingRewards)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
