#pragma once

#include <cstddef>
#include <deque>
#include <functional>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"
#include "framework/events/Slot.h"
#include "ui/prompts/WaitingRewards.h"

namespace Qarn {

class CustomClosablePopup;

// Shows the player what waits in the lobby, one thing after the other: the reward of a raid, what other parts of the
// game had to say before the player arrived, the other rewards, the duplicates of their cards, and what has been added
// since. Gems that have no room in the inbox are handed over at any time. When nothing is left, it triggers an
// AllPromptsShownEvent. Nothing begins over an open popup, or while the player moves to another screen.
class PromptManager final : public Engine::WeakTarget {
public:
    // Shows something, and resolves when the player has closed it.
    using Prompt = std::function<Engine::Promise<>()>;

    PromptManager();

    void EnqueuePrompt(Prompt prompt);
    // Forgets what waits, because another player may log in.
    void Reset();

    // While a screen has one of these, nothing begins, such as while the world map reveals the next levels.
    class Hold {
    public:
        Hold();
        Hold(const Hold&) = delete;
        ~Hold();
    };

private:
    void HandleTransitionStarted();
    void HandleTransitionFinished();
    // Goes on in the next frame, because another move may follow at once.
    void Continue();
    void ShowNext();
    // These return false if there is nothing to show.
    bool ShowRewards(std::size_t endKind);
    bool ShowReward(ClaimWaitingReward claim);
    bool ShowDuplicates();
    bool ShowQueued();

    Brimwick::Events::Slot slot_;
    std::deque<Prompt> queue_;
    std::size_t queuedBefore_ = 0;            // prompts that were in the queue when the player arrived
    std::size_t nextKind_ = 0;                // of the rewards that wait
    Engine::Ref<CustomClosablePopup> popup_;  // with the last reward
    int holds_ = 0;
    bool isInLobby_ = false;
    int runningPrompt_ = 0;  // number of the one from the queue that is shown, or 0
    int lastPrompt_ = 0;
    bool hasShownAll_ = false;
};

}  // namespace Qarn
