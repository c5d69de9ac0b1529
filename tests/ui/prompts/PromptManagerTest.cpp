/*
 * Tests when the prompts of the lobby appear, in which order, and what they pay out, by running
 * the loaded game in small steps. The fixture starts the app, loads the player and counts
 * AllPromptsShownEvent in `endings_`. A test earns rewards or queues prompts, enters a screen with
 * GoTo and lets time pass with Wait, as the tests step `app_` themselves. ClaimAll then acts as
 * the player, and the test compares gems, open popups and titles with what it expects.
 */
#include "ui/prompts/PromptManager.h"

#include <gmock/gmock.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "audio/AudioManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "inbox/InboxManager.h"
#include "screens/GameStateManager.h"
#include "shell/GlobalNotifier.h"
#include "support/Await.h"
#include "support/EarnedRewards.h"
#include "ui/PopupEvents.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

using Engine::Promise;
using testing::ElementsAre, testing::IsEmpty;

// A player who enters the lobby of the real game.
class PromptManagerTest : public testing::Test {
protected:
    PromptManagerTest() {
        Engine::Screen::Set(2048, 1536);
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        GameManager& game = *GameManager::Instance();
        game.AudioManager()->ToggleMusic(false);
        game.AudioManager()->ToggleSfx(false);
        Engine::Await(app_, game.LoadPlayer());
        game.GameStateManager()->AddState(std::make_unique<GameState>(GameStateId::Cards));
        slot_.SubscribeOn(AllPromptsShownEvent::Name, [this](const Brimwick::Events::Event&) { ++endings_; });
    }

    static PromptManager& Prompts() { return *GameManager::Instance()->PromptManager(); }
    static int Gems() { return GameManager::PlayerSave()->GetCurrency(CurrencyType::Gems); }
    static int OpenCount() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }
    // Returns as soon as the lobby scene is found, which says nothing about prompts yet. Tests
    // that look for popups call Wait afterwards.
    void GoTo(GameStateId id) {
        GameManager::Instance()->ChangeGameState(id);
        Engine::StepWhile(app_, [] { return !Engine::Scenes::Find("Lobby"); });
    }
    // Splits the time into steps of 0.05 seconds. Zero seconds make no step at all.
    void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 0.05f) app_.Step(0.05f);
    }
    // Returns the title of the popup that hands over a reward, or an empty text if there is none.
    static std::string Title() {
        const auto* popup = Engine::Scenes::FindComponent<RewardsPopup>();
        if (!popup || !popup->IsOpen()) return "";
        return popup->Part<Engine::Label>("Ribbon/Title").Text();
    }
    // The popup has to exist when this is called.
    void TapClaim() {
        const auto* popup = Engine::Scenes::FindComponent<RewardsPopup>();
        popup->Part<Engine::Button>("Claim").Tap();
    }
    // Claims what the lobby hands over, and adds the titles to `titles_`.
    void ClaimAll() {
        // Three seconds pass before the first look and after every claim, so that the next popup
        // has time to open. The loop ends when none is open after such a pause.
        for (Wait(3); OpenCount() > 0; Wait(3)) {
            // It would count as a second popup in the check below.
            if (auto* bonuses = Engine::Scenes::FindComponent<UI::TextMessagePopup>()) bonuses->CloseInstantly();
            EXPECT_EQ(OpenCount(), 1) << Title();
            // The same title several times in a row gives one entry.
            if (titles_.empty() || titles_.back() != Title()) titles_.push_back(Title());
            TapClaim();
            // Ends the loop at the 21st entry, in case titles keep alternating.
            if (titles_.size() > 20) break;
        }
    }

    Engine::App app_;
    Brimwick::Events::Slot slot_{GlobalNotifier::Instance()};
    int endings_ = 0;
    std::vector<std::string> titles_;
};

TEST_F(PromptManagerTest, HandsOverOneRewardAfterTheOther) {
    const int gems = Gems() + EarnAllRewards();
    // Queued before the lobby is there, yet expected after the first reward and before the others.
    Prompts().EnqueuePrompt([this] {
        titles_.emplace_back("queued before");
        return Promise<>::Resolved();
    });
    GoTo(GameStateId::Campaigns);
    ClaimAll();
    EXPECT_THAT(titles_,
                ElementsAre("Treasure Raid", "queued before", "The Mill", "The Bridge", "The Pass", "Mill Meadows",
                            "Assault", "Sticky Camp", "Wobbly Throne", "Invasion", "Duplicates"));
    EXPECT_EQ(Gems(), gems);
    // One event for the whole run, not one for each reward.
    EXPECT_EQ(endings_, 1);
    // The next screen has nothing left to pay out, but it reports its end as well.
    GoTo(GameStateId::Cards);
    Wait(1);
    EXPECT_EQ(OpenCount(), 0);
    EXPECT_EQ(Gems(), gems);
    EXPECT_EQ(endings_, 2);
}

TEST_F(PromptManagerTest, GemsThatHaveNoRoomInTheInboxDoNotWaitForTheNextScreen) {
    GoTo(GameStateId::Campaigns);
    Wait(1);
    const int gems = Gems();
    for (std::size_t i = 0; i < InboxManager::MESSAGE_LIMIT + 2; ++i) {
        InboxManager::AddMessage(InboxManager::GemsDelivery{}, {{RewardItemType::GEMS, 30, {}}});
    }
    const auto& messages = GameManager::PlayerSave()->GetInboxSaveData().InboxMessages();
    // Has to be computed before ClaimAll, which shrinks the inbox. If it was empty at first, the
    // surplus is 2, and 60 gems are expected.
    const int surplus = static_cast<int>(messages.Size() - InboxManager::MESSAGE_LIMIT);
    ClaimAll();
    EXPECT_EQ(messages.Size(), InboxManager::MESSAGE_LIMIT);
    EXPECT_EQ(Gems(), gems + surplus * 30);
}

// The player moves on while rewards are handed over, also to two screens at once.
TEST_F(PromptManagerTest, QuickMovesNeitherLoseNorRepeatAReward) {
    const int gems = Gems() + EarnAllRewards();
    GoTo(GameStateId::Campaigns);
    for (int i = 0; i < 40; ++i) {
        GoTo(i % 2 ? GameStateId::Campaigns : GameStateId::Cards);
        // Every third round changes the screen twice without a Wait between: round 0 goes to Cards
        // and straight on to Campaigns.
        if (i % 3 == 0) GoTo(i % 2 ? GameStateId::Cards : GameStateId::Campaigns);
        // From 0 to 0.35 seconds, so that the moves interrupt the prompts at different moments.
        Wait(0.05f * static_cast<float>(i % 8));
        ASSERT_LE(OpenCount(), 1);
    }
    ClaimAll();
    EXPECT_EQ(Gems(), gems);
    EXPECT_THAT(GameManager::PlayerSave()->GetFuseEvolveCardSaveData().FindDuplicateCard(), IsEmpty());
}

TEST_F(PromptManagerTest, ShowsWhatOthersHaveToSayUnlessAScreenHoldsItBack) {
    std::string shown;
    // The prompt returns a copy of this promise. Resolving `first` further down still ends the
    // prompt, because copies share their state.
    const Promise<> first;
    Prompts().EnqueuePrompt([&] {
        shown += '1';
        return first;
    });
    // The return type is spelled out, since a lambda that only throws would be deduced to return
    // void.
    Prompts().EnqueuePrompt([&]() -> Promise<> {
        shown += '2';
        throw std::runtime_error("is reported, and ends the prompt");
    });
    Prompts().EnqueuePrompt([&] {
        shown += '3';
        return Promise<>::Resolved();
    });
    Wait(0.2f);
    EXPECT_EQ(shown, "") << "the player isn't in the lobby yet";
    {
        // Holds prompts back until the end of this block, even though the lobby is open by then.
        const PromptManager::Hold hold;
        GoTo(GameStateId::Campaigns);
        Wait(0.5f);
        EXPECT_EQ(shown, "");
    }
    // Opened without a step after the hold has ended, so that the queue finds the popup in its way
    // when it goes on.
    UI::TextMessagePopup& message = UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_INFO"}, {"UI_INFO"}});
    Wait(0.5f);
    EXPECT_EQ(shown, "") << "nothing covers an open popup";
    message.CloseInstantly();
    Wait(0.2f);
    // The second prompt waits for the promise of the first, so the end isn't reported either.
    EXPECT_EQ(shown, "1");
    EXPECT_EQ(endings_, 0);
    first.Resolve();
    Wait(0.5f);
    EXPECT_EQ(shown, "123");
    EXPECT_EQ(endings_, 1);

    // The first of these promises is never resolved, so the second prompt can't run before the
    // screen changes.
    for (const Promise<>& end : {Promise<>(), Promise<>::Resolved()}) {
        Prompts().EnqueuePrompt([&shown, end] {
            shown += '4';
            return end;
        });
    }
    Wait(0.5f);
    EXPECT_EQ(shown, "1234");
    GoTo(GameStateId::Cards);
    Wait(0.5f);
    EXPECT_EQ(shown, "12344") << "what is still open on the old screen holds nothing back";
}

}  // namespace
}  // namespace Qarn
