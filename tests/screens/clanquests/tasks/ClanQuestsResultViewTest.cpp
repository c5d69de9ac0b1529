/*
 * Shows the result of a battle for one clan task, and checks the number on the bar, the gain and
 * the notice of submitting. Each case is played with the server's answer there before the view is
 * shown, shortly after and late, and has to end in the same picture.
 */
#include "screens/clanquests/tasks/ClanQuestsResultView.h"

#include <optional>
#include <string>

#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "support/PlayerTest.h"
#include "support/Row.h"

namespace Qarn {
namespace {

class ClanQuestsResultViewTest : public PlayerTest {};

// Fills only the first slot, the one that the setup in the test has a quest for.
ClanQuestsBoard BoardWith(std::int64_t value) {
    ClanQuestsBoard board;
    board.GetOrCreateSlot(0, 0) = value;
    return board;
}

// There were 20 enemies to defeat. Others have defeated 4, and the player 3 before the battle and 5 in it.
TEST_F(ClanQuestsResultViewTest, OnlyShowsWhatCounts) {
    using enum ClanResult;
    ClanQuestsSetupData data;
    ParseRows(data, "configuration 1\nleague\nboard\nrow\nslot\nquest Kill 20\n");
    const ClanQuestsSetupBoard setup = *data.GetBoardByAddress({1, 1, 1});
    // Without an answer, and if all counts, the bar shows 4 + 3 + 5 = 12. If only 2 of the 5 are
    // accepted, the task must be full, so it shows 20. A refused battle adds nothing: 4 + 3 = 7.
    const struct {
        const char* what;
        std::optional<ClanQuestsAnswer> answer;
        const char *done, *gain;
    } cases[] = {
        {"no answer yet", {}, "12 / 20", "+5"},
        {"all counts", ClanQuestsAnswer{Success, BoardWith(5)}, "12 / 20", "+5"},
        {"others have left only a part", ClanQuestsAnswer{Success, BoardWith(2)}, "20 / 20", "+2"},
        {"others have left nothing", ClanQuestsAnswer{Success, BoardWith(0)}, "20 / 20", ""},
        {"the server refuses the battle", ClanQuestsAnswer{InvalidPlayerState, {}}, "7 / 20", ""},
    };
    for (const auto& [what, answer, done, gain] : cases) {
        for (const float delay : {0.0f, 0.4f, 2.0f}) {
            SCOPED_TRACE(testing::Message() << what << ", after " << delay << " s");
            auto& view =
                Instantiate(Engine::Template::Require("screens/ClanQuests/Result")).Require<ClanQuestsResultView>();
            const Engine::Promise<ClanQuestsAnswer> promise;
            // With no delay the promise is already resolved when Show() gets it, otherwise it is
            // resolved while the view is on screen.
            if (answer && delay == 0) promise.Resolve(*answer);
            view.Show({setup, BoardWith(4), BoardWith(3), BoardWith(5), promise});
            Wait(delay);
            if (answer && delay > 0) promise.Resolve(*answer);
            Wait(2);
            const Engine::SceneObject& task = view.Object().GetInChildren<ClanQuestsSlotView>()->Object();
            EXPECT_EQ(task.Part<Engine::Label>("Bar/Number").Text(), done);
            const Engine::SceneObject& shownGain = task.Part("Gain");
            // A hidden gain counts as an empty text, whatever its label holds.
            EXPECT_EQ(shownGain.IsActive() ? shownGain.Part<Engine::Label>("Number").Text() : "", gain);
            EXPECT_EQ(task.Require<Engine::CanvasGroup>().Alpha() == 1, *gain != '\0') << "lights up";
            // Only a missing answer keeps this on. A refusal is an answer too.
            EXPECT_EQ(view.Part("Submitting").IsActive(), !answer);
        }
    }
}

}  // namespace
}  // namespace Qarn
