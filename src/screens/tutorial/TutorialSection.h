#pragma once

#include <cstddef>
#include <optional>

#include "engine/base/Ref.h"
#include "screens/tutorial/TutorialTrigger.h"
#include "tutorial/TutorialSectionId.h"

namespace Qarn {

class TutorialManager;
namespace GameConfigs {
struct LibTutorialSection;
struct LibTutorialStep;
}  // namespace GameConfigs

// A part of the tutorial that the player hasn't completed. It waits for its trigger, then runs its steps one after the
// other. If it is aborted, it can begin again.
class TutorialSection final : public Engine::WeakTarget {
public:
    TutorialSection(TutorialManager& tutorialManager, const GameConfigs::LibTutorialSection& data);

    TutorialSectionId Id() const;
    void Abort();
    // It won't begin again.
    void StopWaiting() { startTrigger_.reset(); }

private:
    const GameConfigs::LibTutorialStep& CurrentStep() const;
    void HandleSectionStartTrigger();
    void ExecuteCurrentStep();
    void RunStep();
    void HandleStepComplete();
    void HandleStepRollback();
    void Reset();
    void CompleteSection();
    void CleanupActiveStep();
    void Cleanup();

    TutorialManager& tutorialManager_;
    const GameConfigs::LibTutorialSection& data_;
    std::optional<TutorialTrigger> startTrigger_;
    // These are armed while the section runs.
    std::optional<TutorialTrigger> abortTrigger_, resetTrigger_;
    std::size_t currentStepIndex_ = 0;
    std::optional<TutorialTrigger> completionTrigger_, rollbackTrigger_;  // of the step
};

}  // namespace Qarn
