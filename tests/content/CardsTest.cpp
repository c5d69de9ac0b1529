/*
 * Checks the game's own cards, enemies and chests as a new player would meet them. The fixture
 * starts the game, waits for its configuration and installs a copy of the default save, since
 * cards and chests are looked up through GameManager. The tests then build stat sheets for each
 * rank and open each chest with many seeds. Most problems show up as log messages, so the log is
 * emptied before the tests begin and read after each item.
 */
#include <gmock/gmock.h>

#include <memory>

#include "cards/Card.h"
#include "cards/attributes/AvatarAttributesLoader.h"
#include "cards/attributes/EnemyAttributesLoader.h"
#include "cards/attributes/EquipmentAttributesLoader.h"
#include "cards/attributes/HeroAttributesLoader.h"
#include "cards/attributes/SpellAttributesLoader.h"
#include "cards/attributes/TowerAttributesLoader.h"
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/CardsGenerator.h"
#include "combat/units/UnitType.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using testing::IsEmpty, testing::Not;

// Tests of what players see and get of the game's own cards.
class ShippedCards : public testing::Test {
protected:
    ShippedCards() {
        // The order matters: GameManager is asked for after the Bootstrap scene has loaded, and
        // its default save after the configuration has. The last line drops what was logged on the
        // way.
        Await(app_, Engine::Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->ConfigurationLoaded());
        const auto& newPlayer = GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData();
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(newPlayer));
        log_.Take();
    }

    // Taking the log also empties it, so a message is blamed on the sheet that caused it and not
    // on the next.
    void ExpectComplete(const AttributesCollection& sheet) {
        EXPECT_THAT(sheet.InsertOrder(), Not(IsEmpty()));
        EXPECT_EQ(log_.Take(), "");
    }

    Engine::App app_;
    Engine::CapturedLog log_;
};

TEST_F(ShippedCards, EachHasItsStatSheet) {
    for (Card& card : CardsGenerator::GenerateAllCards()) {
        // The last rank is read once, before SetRank changes the card. The loop ends when the rank
        // is one above it.
        for (const std::int32_t lastRank = card.GetMaxRank(); card.Rank() <= lastRank; card.SetRank(card.Rank() + 1)) {
            SCOPED_TRACE(testing::Message() << card.CardDescriptor().LogName() << ", rank " << card.Rank());
            if (card.GetTowerType()) ExpectComplete(TowerAttributesLoader::LoadAttributes(card));
            if (card.GetSpellType()) ExpectComplete(SpellAttributesLoader::LoadAttributes(card));
            if (card.GetUnitType()) ExpectComplete(HeroAttributesLoader::LoadAttributes(card));
            if (card.GetEquipmentType()) {
                ExpectComplete(EquipmentAttributesLoader::LoadAttributes(card));
                // The avatar wears this piece alone, so that its sheet is tested without the
                // influence of others.
                const EquipmentSetup setup{{card.GetEquipmentType()->slot, &card}};
                ExpectComplete(AvatarAttributesLoader::LoadAttributes(UnitType::CreateAvatarUnit(1, setup)));
            }
        }
    }
    for (const std::string& path : Engine::Assets::Paths("unitData")) {
        // The size of the literal counts its terminating zero, which here stands for the slash.
        // For unitData/orc.txt it is 9 and the dot is at 12, so the key is the 3 letters "orc".
        // Names of subfolders stay in the key.
        const std::string key = path.substr(std::size("unitData"), path.rfind('.') - std::size("unitData"));
        SCOPED_TRACE(key);
        ExpectComplete(EnemyAttributesLoader::LoadAttributes(*UnitType::GetBestiaryUnitType(key), 11));
    }
}

// What an attribute takes away is negative.
TEST_F(ShippedCards, SmallerPenaltiesAreBetter) {
    using enum AttributeFieldType;
    using AttributeOwnerType::AVATAR, AttributeOwnerType::EQUIPMENT, AttributeOwnerType::HERO;
    for (const auto& [owner, type] : {std::pair{EQUIPMENT, HEALTH_PENALTY},
                                      {EQUIPMENT, MOVEMENT_PENALTY},
                                      {EQUIPMENT, HEALTH_DRAIN},
                                      {HERO, HEALTH_DRAIN},
                                      {AVATAR, HEALTH_DRAIN}}) {
        // Losing 2 must count as an improvement on losing 3, so the larger number wins for these
        // attributes, too.
        EXPECT_TRUE(AttributeDescriptor(owner, type, -2).IsValueImproved({owner, type, -3}))
            << Engine::Enum::Name(owner) << ' ' << Engine::Enum::Name(type);
    }
}

TEST_F(ShippedCards, NoChestIsEmptyOrLeavesNoChoice) {
    for (const auto& [id, chest] : GameManager::Instance()->LibraryManager()->ChestsData().GetChestsMap()) {
        for (std::int32_t seed = 0; seed < 1000; ++seed) {
            for (const bool isFirstOpen : {true, false}) {
                // Made anew for each opening, so that a failure can be repeated from the seed in
                // the message alone.
                Engine::Random random(seed);
                const auto rewards = ChestRandomPickingMechanism::GetRewards(id, false, isFirstOpen, random, seed);
                // There must be more rewards than picks: a chest with 1 pick needs at least 2. The
                // assertion ends the test at the first failure, which would otherwise be repeated
                // for many of the 2000 openings of a chest.
                ASSERT_GT(std::ssize(rewards), chest.picks) << Engine::Enum::Name(id) << ", seed " << seed;
                ASSERT_EQ(log_.Take(), "") << Engine::Enum::Name(id) << ", seed " << seed;
            }
        }
    }
}

}  // namespace
}  // namespace Qarn
