/*
 * Checks the life of popups from creation to destruction: their events and callbacks, the back
 * key, a hidden holder, repeated closing and errors thrown by listeners. The fixture writes small
 * templates into a temporary folder, runs an App on it and instantiates the managers from there.
 * Tests open popups through PopupManager, move time on with StepSecond and read the order of
 * callbacks from the shared log `calls`. A popup that closes normally lives on until its animation
 * ends, so time has to pass before a test can expect it to be gone.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/App.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/input/EscManager.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupEvents.h"
#include "ui/PopupManager.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn::UI {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct TestPopup : CustomClosablePopup {};
ENGINE_COMPONENT(TestPopup);

class PopupTest : public testing::Test {
protected:
    // The members are built before this body runs, so the app already exists while the files are
    // written. The managers are instantiated last, when all the files are there.
    PopupTest() {
        // Each clip has its event at time 1, so an animation started by Open or Close reports its
        // end only after a second of steps. For "Open" the call becomes HandleOpenAnimationEvent.
        for (const auto* action : {"Open", "Close"}) {
            content.Write(fmt::format("clips/{}.xml", action), fmt::format(R"(<clip><node scale="0: 1, 1: 2"/>
                              <event time="1" call="MecanimPopupAnimEngine.Handle{}AnimationEvent"/></clip>)",
                                                                           action));
        }
        // Both names get the same content, so two popups in one test differ only by name and by
        // the callbacks set on them.
        for (const auto* type : {"TeaserPopup", "InboxPopup"}) {
            content.Write(fmt::format("templates/Prefabs/UI/PopupsSystem/Popups/{}.xml", type), R"(
                <template>
                  <CanvasGroup/><Animator states="Open: Open, Close: Close"/><MecanimPopupAnimEngine/>
                  <TestPopup/>
                  <node name="Shade"><Button/></node><node name="Close"><Button/></node>
                </template>)");
        }
        content.Write("templates/ui/frames/Guard.xml", "<template active='false'/>");
        content.Write("hints/hints.txt", "");
        content.Write("effect/effect.txt", "");
        content.Write("templates/Managers.xml", R"(
            <template><GameManager/><PopupManager persistentPopupsHolder="Holder"/><node name="Holder"/></template>)");
        Engine::Instantiate(Engine::Template::Require("Managers"));
    }

    // The reference dangles once the popup is destroyed. Tests that look at a popup after that
    // keep an Engine::Ref, which then turns false.
    static TestPopup& Open(std::string_view name) {
        auto& popup = PopupManager::Instance()->CreatePopup<TestPopup>(name);
        popup.Open();
        return popup;
    }
    // Returns a callback that logs a word in `calls`.
    auto LogCall(std::string word) {
        // The callback owns its word but only points to the fixture.
        return [this, word = std::move(word)] { calls.push_back(word); };
    }
    // Five steps of 0.25 make 1.25 seconds, enough to pass the event at time 1 of a clip.
    void StepSecond() {
        for (int i = 0; i < 5; ++i) app.Step(0.25f);
    }

    // Must be declared before `app`, which takes its path on construction and is destroyed first.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
    EscManager& GetEscManager() { return *GameManager::Instance()->EscManager(); }
    std::vector<std::string> calls;
};

TEST_F(PopupTest, TriggersEventsWhenItOpensAndCloses) {
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    for (std::string_view event :
         {PopupOpenStartedEvent::Name, PopupCloseStartedEvent::Name, PopupCloseFinishedEvent::Name}) {
        slot.SubscribeOn(event, [this](const auto& event) { calls.emplace_back(event.ID()); });
    }
    PopupManager& manager = *PopupManager::Instance();
    // Creating a popup does not show it. This one is never opened, so the count below is 1
    // although two popups exist.
    EXPECT_FALSE(dynamic_cast<TestPopup&>(manager.CreatePopup("InboxPopup")).IsActiveAndEnabled());
    Engine::Ref<TestPopup> popup = &Open("TeaserPopup");
    popup->SetOnOpened(LogCall("opened"));
    popup->SetOnClosed(LogCall("closed"));
    popup->SetCloseFinished(LogCall("finished"));
    EXPECT_EQ(manager.OpenedPopupsCount(), 1);
    StepSecond();
    popup->Part<Engine::Button>("Close").Clicked();
    // The count and the interaction end as soon as closing starts, so both are checked before time
    // moves on.
    EXPECT_EQ(manager.OpenedPopupsCount(), 0);
    EXPECT_FALSE(popup->Object().Require<Engine::CanvasGroup>().IsInteractable());
    StepSecond();
    // The event IDs and the words of the callbacks go into one log, which proves their order
    // relative to each other.
    EXPECT_THAT(calls, ElementsAre("PopupOpenStarted", "opened", "PopupCloseStarted", "closed", "PopupCloseFinished",
                                   "finished"));
    EXPECT_FALSE(popup);
}

TEST_F(PopupTest, GetsTheBackKeyWhileItIsOnTop) {
    Engine::Ref<TestPopup> below = &Open("TeaserPopup");
    Engine::Ref<TestPopup> above = &Open("InboxPopup");
    // The handler takes the place of the usual closing, so the popup is still open after the key
    // and has to be closed by hand.
    above->SetEscButtonClicked(LogCall("back"));
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("back"));
    above->Close();
    GetEscManager().ProcessEsc();  // does nothing while a popup closes
    StepSecond();
    EXPECT_FALSE(above);
    // The key pressed during the closing must not fall through to this popup, which has no handler
    // and would have closed.
    ASSERT_TRUE(below);
    GetEscManager().ProcessEsc();
    StepSecond();
    EXPECT_FALSE(below);
}

// The player has left for another screen, such as the one below, and may come back.
TEST_F(PopupTest, GetsNoBackKeyWhileItsScreenIsHidden) {
    // A local struct can't reach the members of the fixture, so it gets the log by reference.
    struct Screen : Engine::WeakTarget, IEscProcessor {
        explicit Screen(std::vector<std::string>& calls) : calls(calls) {}
        void HandleEscKey() override { calls.emplace_back("screen"); }
        std::vector<std::string>& calls;
    } home(calls), shop(calls);
    GetEscManager().PushProcessor(home);
    Open("TeaserPopup").SetEscButtonClicked(LogCall("below"));
    Open("InboxPopup").SetEscButtonClicked(LogCall("above"));
    // With the holder inactive both popups give up the key, and it goes to the screen pushed
    // before them.
    PopupManager::Instance()->GetPopupsHolder().SetActive(false);
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("screen"));
    // This screen is pushed after the popups, yet they must be above it once they are shown again,
    // and in their old order: "above" answers, not "below".
    GetEscManager().PushProcessor(shop);
    PopupManager::Instance()->GetPopupsHolder().SetActive(true);
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("screen", "above"));
}

TEST_F(PopupTest, ClosesOnceHoweverItEnds) {
    // Stays open at the bottom for the whole test. Whenever it logs "back", the popup above it has
    // let go of the key.
    Open("TeaserPopup").SetEscButtonClicked(LogCall("back"));
    TestPopup& closing = Open("InboxPopup");
    closing.Close();
    DestroyNow(closing.Object());  // like its screen
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("back"));

    TestPopup& hidden = Open("InboxPopup");
    hidden.SetOnClosed(LogCall("hidden"));
    hidden.Close();
    // Hiding interrupts the closing animation. The popup must still report its end, once, and must
    // not come back with the holder.
    PopupManager::Instance()->GetPopupsHolder().SetActive(false);
    PopupManager::Instance()->GetPopupsHolder().SetActive(true);
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("back", "hidden", "back"));

    TestPopup& closedWhileHidden = Open("InboxPopup");
    closedWhileHidden.SetOnClosed(LogCall("closed while hidden"));
    PopupManager::Instance()->GetPopupsHolder().SetActive(false);
    // Closing works on a hidden popup too: the log has its word without a single step of the app.
    closedWhileHidden.Close();
    PopupManager::Instance()->GetPopupsHolder().SetActive(true);
    GetEscManager().ProcessEsc();
    EXPECT_THAT(calls, ElementsAre("back", "hidden", "back", "closed while hidden", "back"));
    calls.clear();

    TestPopup& closedTwice = Open("InboxPopup");
    closedTwice.SetOnClosed(LogCall("closed"));
    closedTwice.Close();
    // Three calls in a row, of both kinds, must give one callback.
    closedTwice.CloseInstantly();
    closedTwice.Close();
    StepSecond();
    EXPECT_THAT(calls, ElementsAre("closed"));
    EXPECT_EQ(PopupManager::Instance()->OpenedPopupsCount(), 1);
    // Of the five popups opened here only the first is left, so the others were destroyed and not
    // just hidden.
    EXPECT_EQ(PopupManager::Instance()->GetPopupsHolder().Children().size(), 1);
}

TEST_F(PopupTest, AllCloseAtOnceTheTopmostFirst) {
    Open("TeaserPopup").SetOnClosed(LogCall("first"));
    TestPopup& second = Open("InboxPopup");
    Open("TeaserPopup").SetOnClosed(LogCall("third"));
    // A closing popup no longer counts: three were opened, two remain.
    second.Close();
    EXPECT_EQ(PopupManager::Instance()->OpenedPopupsCount(), 2);
    StepSecond();
    // This popup is on top and so closes first. Its error must not keep the two below from
    // closing.
    Open("InboxPopup").SetOnClosed([] { throw std::runtime_error("is reported, and stops nothing"); });
    PopupManager::Instance()->CloseAllPopupsInstantly();
    EXPECT_EQ(PopupManager::Instance()->OpenedPopupsCount(), 0);
    EXPECT_THAT(calls, ElementsAre("third", "first"));
    // The count is 0 at once, but the objects are looked for only after a step.
    app.Step(0.1f);
    EXPECT_THAT(PopupManager::Instance()->GetPopupsHolder().Children(), IsEmpty());
}

TEST_F(PopupTest, ClosesInSpiteOfErrorsOfOthers) {
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    for (std::string_view event : {PopupOpenStartedEvent::Name, PopupCloseStartedEvent::Name}) {
        slot.SubscribeOn(event, [](const auto&) { throw std::runtime_error("is reported, and stops nothing"); });
    }
    const Engine::Ref<TestPopup> popup = &Open("TeaserPopup");
    // Closing normally ends the interaction of this component. Without it the popup must still
    // disappear.
    DestroyNow(popup->Object().Require<Engine::CanvasGroup>());  // forgotten in the template
    popup->Close();
    StepSecond();
    EXPECT_FALSE(popup);
}

TEST_F(PopupTest, ShowsTheGivenCloseButtons) {
    TestPopup& popup = Open("TeaserPopup");
    using CloseButton = TestPopup::CloseButton;
    const struct {
        CloseButton buttons;
        bool background, window;
    } cases[] = {{CloseButton::None, false, false}, {CloseButton::Window, false, true}, {CloseButton::All, true, true}};
    // One popup goes through all cases, from no button to both, so a button that was switched off
    // must also come back.
    for (const auto& [buttons, background, window] : cases) {
        popup.SetCloseButtons({.closeButtonsActive = buttons, .closeButtonsInteractable = CloseButton::All});
        EXPECT_EQ(popup.Object().Find("Shade")->IsActive(), background);
        EXPECT_EQ(popup.Object().Find("Close")->IsActive(), window);
    }
}

}  // namespace
}  // namespace Qarn::UI
