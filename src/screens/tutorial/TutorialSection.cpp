/*
 * Drives one section by events. The start trigger asks the manager to activate the section, then
 * each step checks its conditions, performs its actions and arms its own triggers, whose callbacks
 * move currentStepIndex_ and run the next step. Steps that wait for no event follow one another by
 * nested calls. Completion and abort both disarm the triggers of the run before they tell the
 * manager, which destroys the section on completion, so no member may be used after that.
 */
#include "screens/tutorial/TutorialSection.h"

#include <algorithm>
#include <string>

#include "analytics/AnalyticsManager.h"
#include "config/LibTutorialData.h"
#include "engine/services/CrashReports.h"
#include "framework/Logging.h"
#include "screens/tutorial/TutorialActions.h"
#include "screens/tutorial/TutorialManager.h"
#include "shell/GameManager.h"

namespace Qarn {

static constexpr const char* CrashReportStep = "ActiveTutorialStepId";

static void Report(const std::string& event, Engine::EventData data = {}) {
    GameManager::Instance()->AnalyticsManager()->SendEvent(event, std::move(data), ProviderId::AnalyticsSdk);
}

TutorialSection::TutorialSection(TutorialManager& tutorialManager, const GameConfigs::LibTutorialSection& data)
    : tutorialManager_(tutorialManager), data_(data) {
    // It stays armed after it has fired, and Cleanup leaves it alone, so an aborted section can
    // start again from its first step.
    startTrigger_.emplace(data.startTrigger, [this] { HandleSectionStartTrigger(); });
}

TutorialSectionId TutorialSection::Id() const { return data_.id; }

const GameConfigs::LibTutorialStep& TutorialSection::CurrentStep() const { return data_.steps[currentStepIndex_]; }

void TutorialSection::HandleSectionStartTrigger() {
    // If the manager refuses, nothing is reported or armed, and the section goes on waiting.
    if (!tutorialManager_.TryActivateSection(Id())) return;
    Report("TutorialStart", {{"StartedSectionId", std::string(Engine::Enum::Name(Id()))}});
    if (data_.abortTrigger) abortTrigger_.emplace(*data_.abortTrigger, [this] { Abort(); });
    if (data_.resetTrigger) resetTrigger_.emplace(*data_.resetTrigger, [this] { Reset(); });
    currentStepIndex_ = 0;
    ExecuteCurrentStep();
}

void TutorialSection::ExecuteCurrentStep() {
    // An index equal to the number of steps is the regular end. A section without steps completes
    // here at once.
    if (currentStepIndex_ >= data_.steps.size()) return CompleteSection();
    Engine::CrashReports::Instance().SetValue(CrashReportStep, CurrentStep().stepId);
    RunStep();
}

void TutorialSection::RunStep() {
    const GameConfigs::LibTutorialStep& step = CurrentStep();
    // A step whose conditions aren't met is skipped without its actions, but it is still reported
    // as complete.
    if (!TutorialConditionUtils::AllConditionsSatisfied(step.stepConditions)) return HandleStepComplete();
    // An action can raise the event that aborts the section, or that completes it and destroys this.
    const Engine::Ref<TutorialSection> self(this);
    for (const GameConfigs::LibTutorialAction& action : step.actions) {
        RunTutorialAction(action, tutorialManager_);
        // The check of self has to come first, because Id() reads a member.
        if (!self || !tutorialManager_.IsActive(Id())) return;
    }
    // The triggers of the step are armed after its actions, so an event that an action raises
    // during its call can't end or roll back the step.
    if (step.rollbackTrigger) rollbackTrigger_.emplace(*step.rollbackTrigger, [this] { HandleStepRollback(); });
    if (!step.completionTrigger) return HandleStepComplete();
    completionTrigger_.emplace(*step.completionTrigger, [this] { HandleStepComplete(); });
}

void TutorialSection::HandleStepComplete() {
    const std::string section(Engine::Enum::Name(Id()));
    Report("TutorialStepComplete", {{"CompletedStepId", section + "__" + CurrentStep().stepId}});
    // This destroys the trigger whose callback may be running. TutorialTrigger calls a copy of the
    // callback for that reason.
    CleanupActiveStep();
    ++currentStepIndex_;
    ExecuteCurrentStep();
}

void TutorialSection::HandleStepRollback() {
    const std::string& target = CurrentStep().rollbackStepId;
    CleanupActiveStep();
    const auto step = std::ranges::find(data_.steps, target, &GameConfigs::LibTutorialStep::stepId);
    const bool isFound = step != data_.steps.end();
    Brimwick::Logging::Assert(isFound, "Cannot find stepId to roll back to! Stepping forward instead!");
    // With the steps A, B and C, a rollback from C to A gives 0. An unknown target gives 3, which
    // completes the section.
    currentStepIndex_ = isFound ? static_cast<std::size_t>(step - data_.steps.begin()) : currentStepIndex_ + 1;
    ExecuteCurrentStep();
}

// The abort and reset triggers stay armed, so a section can be reset more than once.
void TutorialSection::Reset() {
    tutorialManager_.RemoveAll();
    CleanupActiveStep();
    currentStepIndex_ = 0;
    ExecuteCurrentStep();
}

void TutorialSection::CompleteSection() {
    const std::string section(Engine::Enum::Name(Id()));
    Report("TutorialFinish__" + section);
    Report("TutorialFinish", {{"FinishedSectionId", section}});
    Cleanup();
    tutorialManager_.HandleSectionComplete(Id());  // destroys this
}

void TutorialSection::Abort() {
    Report("TutorialAbort", {{"AbortedSectionId", std::string(Engine::Enum::Name(Id()))}});
    Cleanup();
    tutorialManager_.HandleSectionAbort();
}

void TutorialSection::CleanupActiveStep() {
    completionTrigger_.reset();
    rollbackTrigger_.reset();
    Engine::CrashReports::Instance().SetValue(CrashReportStep, "null");
}

void TutorialSection::Cleanup() {
    CleanupActiveStep();
    abortTrigger_.reset();
    resetTrigger_.reset();
}

}  // namespace Qarn
