#include <gmock/gmock.h>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/App.h"
#include "localization/LocalizationManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

TEST(ShippedCards, HaveTextsAndUpgrades) {
    GameConfigs::LibraryManager configuration;  // outlives the loads
    Engine::App app;
    Await(app, configuration.Load());
    ResourcesCache::LoadAllTextAssets();
    Engine::CapturedLog log;

    const FuseEvolveCardLibrary library(configuration.FuseEvolveCardsData(), [](MaterialId) { return 1; });
    const auto hasText = [](const std::string& key) {
        return LocalizationManager::Instance().Translate(key).text != key;
    };
    for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
        for (const FuseEvolveCardDescriptor* card : library.GetCardsOfRarity(rarity)) {
            SCOPED_TRACE(card->LogName());
            EXPECT_TRUE(hasText(card->base.title));
            EXPECT_TRUE(hasText(card->base.info));
            EXPECT_GT(card->GetTotalUpgradeCost().gold, 0);
            EXPECT_THAT(card->GetConversionMaterials(), testing::Not(testing::IsEmpty()));
        }
    }
    EXPECT_THAT(library.GetCardsOfRarity(CardRarity::COMMON), testing::Not(testing::IsEmpty()));
    EXPECT_EQ(log.Take(), "");
}

}  // namespace
}  // namespace Qarn
