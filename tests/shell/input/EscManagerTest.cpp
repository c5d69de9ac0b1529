/*
 * Feeds back key presses to an EscManager and checks which screen receives them: the one pushed
 * last, unless a block is set. Screens push themselves onto the fixture's manager and add their
 * names to one shared log, so a whole series of presses is compared as one string. Reset is
 * expected to drop the screens as well as the blocks.
 */
#include "shell/input/EscManager.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>
#include <utility>

namespace Qarn {
namespace {

class EscManagerTest : public testing::Test {
protected:
    // Logs its name when it gets the back key, and removes itself if `closes` is true, like a popup.
    struct Screen : Engine::WeakTarget, IEscProcessor {
        // Pushes itself, so the order in which a test declares its screens is their order in the
        // manager.
        Screen(EscManagerTest& test, std::string name, bool closes = false)
            : test(test), name(std::move(name)), closes(closes) {
            test.manager_.PushProcessor(*this);
        }
        void HandleEscKey() override {
            test.handled_ += name;
            if (closes) test.manager_.PopProcessor(*this);
        }
        EscManagerTest& test;
        std::string name;
        bool closes;
    };

    // Empties the log as it returns it, so the next call shows only its own presses.
    std::string Handled(int presses) {
        while (presses-- > 0) manager_.ProcessEsc();
        return std::exchange(handled_, "");
    }

    EscManager manager_;
    std::string handled_;
};

TEST_F(EscManagerTest, TheTopmostScreenGetsTheBackKey) {
    EXPECT_EQ(Handled(1), "");
    Screen dashboard(*this, "dashboard "), popup(*this, "popup ", true);
    // The popup pops itself inside its own handler, so the other two presses reach the dashboard.
    EXPECT_EQ(Handled(3), "popup dashboard dashboard ");
    manager_.Reset();
    EXPECT_EQ(Handled(1), "");
}

TEST_F(EscManagerTest, PopupsMayCloseInAnyOrder) {
    Screen dashboard(*this, "dashboard ");
    std::optional<Screen> closed(std::in_place, *this, "closed "), destroyed(std::in_place, *this, "destroyed ");
    Screen top(*this, "top ", true);
    manager_.PopProcessor(*closed);
    manager_.PopProcessor(*closed);  // does nothing the second time
    // Goes away without calling PopProcessor, so the manager has to notice by itself that this
    // screen is gone.
    destroyed.reset();
    EXPECT_EQ(Handled(2), "top dashboard ");
}

TEST_F(EscManagerTest, BlocksAreIndependent) {
    Screen dashboard(*this, "dashboard ");
    manager_.SetEscBlock(EscBlockId::Tutorial);
    manager_.SetEscBlock(EscBlockId::WaitingForNetwork);
    // Set twice but reset once below: a block is a flag and not a count, so only Tutorial still
    // holds the key back.
    manager_.SetEscBlock(EscBlockId::WaitingForNetwork);
    manager_.ResetEscBlock(EscBlockId::WaitingForNetwork);
    manager_.ResetEscBlock(EscBlockId::PopupClose);
    EXPECT_EQ(Handled(1), "");
    manager_.ResetEscBlock(EscBlockId::Tutorial);
    EXPECT_EQ(Handled(1), "dashboard ");

    manager_.SetEscBlock(EscBlockId::Tutorial);
    manager_.Reset();
    Screen next(*this, "next ");
    EXPECT_EQ(Handled(1), "next ");
}

}  // namespace
}  // namespace Qarn
