/*
 * Checks how a row of factors per affinity domain is read, and how a view shows these factors as
 * badges. The expected factors are listed in the order neutral, sun, moon, cloud, and 1 means no
 * effect. Rows are parsed without an app, while the view needs one, since it is made from a
 * template and drawn before a step.
 */
#include "cards/affinity/AffinityFactors.h"

#include <gmock/gmock.h>

#include "cards/affinity/LevelAffinityFactorsView.h"
#include "engine/App.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "support/CapturedLog.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using enum AffinityDomain;

TEST(AffinityFactors, AreReadFromARow) {
    struct Case {
        const char* row;
        AffinityFactors factors;
        std::optional<AffinityDomain> mostFavorable;
        const char* log = "";
    };
    // A domain without a value keeps 1, and the later of two values for sun counts. When sun and
    // cloud both have 1.5, the first in order wins. No domain is favorable unless its factor is
    // above 1. The keys are case-sensitive: "Sun" is logged and skipped together with its value,
    // and the moon after it is still read.
    for (const Case& c : {
             Case{"affinity_factors_normal", {1, 1, 1, 1}, {}},
             {"affinity_factors_hard sun 1.2 moon 0.8 cloud", {1, 1.2f, 0.8f, 1}, Sun},
             {"affinity_factors_hard cloud 1.5 sun 3 sun 1.5", {1, 1.5f, 1, 1.5f}, Sun},
             {"affinity_factors_hard neutral 0.5", {0.5f, 1, 1, 1}, {}},
             {"affinity_factors_hard Sun 2 moon 2", {1, 1, 2, 1}, Moon, "Failed to get affinity domain for key Sun\n"},
         }) {
        SCOPED_TRACE(c.row);
        Engine::CapturedLog log;
        const AffinityFactors factors{Row(c.row)};
        EXPECT_EQ(factors, c.factors);
        EXPECT_EQ(factors.GetMostFavorable(), c.mostFavorable);
        EXPECT_EQ(log.Take(), c.log);
    }
}

TEST(LevelAffinityFactorsView, ShowsWhatGainsAndLosesFromTheLargestFactorOn) {
    Engine::App app;
    auto& view =
        Engine::Instantiate(Engine::Template::Require("cards/AffinityFactors")).Require<LevelAffinityFactorsView>();
    // Writes one line per badge with the names of its two sprites and its text, in the order of
    // the children, so that the sorting is compared too.
    const auto badges = [&](const AffinityFactors& factors) {
        view.Draw(factors, false);
        app.Step(0.1f);
        std::string shown;
        for (const auto& badge : view.Object().Children()) {
            shown += badge->Part<Engine::Image>("Affinity").GetSprite()->name + ' ' +
                     badge->Part<Engine::Image>("Arrow").GetSprite()->name + ' ' +
                     badge->Part<Engine::Label>("Factor").Text() + '\n';
        }
        return shown;
    };
    EXPECT_EQ(
        badges({1, 0.7f, 1.25f, 1.004f}),
        "menu_affinity_moon menu_buff +25%\nmenu_affinity_cloud menu_buff +0%\nmenu_affinity_sun menu_debuff -30%\n");
    EXPECT_TRUE(view.Object().IsActive());
    // Default factors have no effect, so the badges of the previous draw must go and the whole
    // object is hidden.
    EXPECT_EQ(badges({}), "");
    EXPECT_FALSE(view.Object().IsActive());
}

}  // namespace
}  // namespace Qarn
