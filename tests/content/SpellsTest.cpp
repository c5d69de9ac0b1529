#include <gtest/gtest.h>

#include "support/CapturedLog.h"
#include "support/SpellTrial.h"

namespace Qarn {
namespace {

class ShippedSpells : public testing::Test, protected TestBattle {};

// Otherwise players would only need one of them.
TEST_F(ShippedSpells, AreAboutAsGoodAsOthersOfTheirKind) {
    const std::vector<std::string> kinds[] = {
        {"meteor", "chain_lightning", "artillery", "blades", "dragon", "green_dragon", "black_dragon"},
        {"death_ray", "sky_fist"},                      // for the strong
        {"bear_trap", "thunderstorm", "hungry_teeth"},  // for one enemy after the other
        {"big_bomb", "glyph", "pumpkin", "poison_flask", "clock", "stone_head"},
        {"healing_spring", "poison_cloud", "lava", "war_totem"},
        {"knights", "gnomes", "goose", "moose", "war_cry"},
        {"frost_storm", "fire_storm", "lightning_storm"},  // only once in a battle, and stronger for it
    };
    SpellTrial trial(*this);
    for (const auto& kind : kinds) {
        float least = 1e9f, most = 0;
        std::string worths;
        for (const std::string& spell : kind) {
            const auto cost = static_cast<float>(NewCard(CardGroup::SPELL, spell).TypeObject().CastingCost());
            const float worth = trial.Worth(spell) / cost * 100;
            least = std::min(least, worth);
            most = std::max(most, worth);
            worths += fmt::format("{} {:.0f}, ", spell, worth);
        }
        EXPECT_LT(most, 2 * least) << "health for 100 mana: " << worths;
    }
}

}  // namespace
}  // namespace Qarn
