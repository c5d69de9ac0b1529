/*
 * Keeps the sections that a player hasn't completed, lets one of them be active, and holds the
 * hints, touch blocker and locks it asks for. Initialize() fills the map from the data and the
 * save. A section then claims its turn with TryActivateSection() and gives it back through
 * HandleSectionComplete(), which takes it out of the map and saves it, or HandleSectionAbort(),
 * which leaves it there. OnUpdate() destroys ended sections, hides hints while a battle is
 * covered, and lets the beginner help come when no hint of a section is visible.
 */
#include "screens/tutorial/TutorialManager.h"

#include <algorithm>
#include <utility>

#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/scenes/ChatBubblesController.h"
#include "config/LibTutorialData.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/CrashReports.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/Logging.h"
#include "save/PlayerSaveData.h"
#include "screens/tutorial/TutorialGauntlets.h"
#include "screens/tutorial/TutorialNarrator.h"
#include "screens/tutorial/TutorialSection.h"
#include "screens/tutorial/TutorialSmallMessage.h"
#include "screens/tutorial/TutorialTrigger.h"
#include "screens/tutorial/UITouchBlocker.h"
#include "screens/worldmap/TutorialLockUtils.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/utils/TweenHelper.h"
#include "tutorial/TutorialEvents.h"
#include "ui/PopupEvents.h"

namespace Qarn {

ENGINE_COMPONENT(TutorialManager);

using Brimwick::Logging, GameConfigs::TutorialActionType;

void TutorialManager::OnRegister() {
    Engine::Touches::Pressed().Add(this, [this](const Engine::Touch&) { beginnerHelp_.HandleTouch(); });
}

// The other managers may be gone, so the section can't be aborted.
void TutorialManager::OnUnregister() { sections_.Clear(); }

// --- Sections

// What has happened once stays so. If a section only begins before that, it's too late.
static bool IsTooLate(const GameConfigs::LibTutorialSection& section) {
    return std::ranges::any_of(section.startTrigger.triggerConditions, [](const auto& condition) {
        using enum GameConfigs::TutorialConditionType;
        // Only these conditions can't turn back. A negated one that fails now will fail forever:
        // once a chest has been opened, a section that starts before the first chest can't start
        // any more.
        const bool stays = condition.type == HAS_COMPLETED_CAMPAIGN_MAP_NODE || condition.type == HAS_OPENED_CHEST ||
                           condition.type == HAS_REACHED_AVATAR_LEVEL || condition.type == HAS_SEEN_CAMPAIGN;
        return stays && condition.negateCondition && !TutorialConditionUtils::CheckCondition(condition);
    });
}

// Players of older versions have found the home screen without a guide.
static bool HasPlayedWithoutGuide() {
    const TutorialSaveData& save = PlayerSave().GetTutorialSaveData();
    // Both parts are needed. A new player has no completed section either, but his dashboard is
    // still locked; a guided player has at least one completed section.
    return !TutorialLockUtils::IsDashboardLocked() &&
           std::ranges::none_of(Engine::Enum::Values<TutorialSectionId>(),
                                [&](TutorialSectionId id) { return save.HasCompletedTutorialSection(id); });
}

void TutorialManager::Initialize(const GameConfigs::LibTutorialData& data) {
    Cleanup();
    TutorialSaveData& save = PlayerSave().GetTutorialSaveData();
    // Has to be asked before the loop. The loop itself adds completed sections, and after the
    // first of them the answer would be no.
    const bool knowsAll = HasPlayedWithoutGuide();
    for (const auto& [id, section] : data.Sections()) {
        if (!save.HasCompletedTutorialSection(id) && (knowsAll || IsTooLate(section))) {
            save.AddCompletedTutorialSection(id);
        }
        // Asked again instead of an else, as the lines above may just have marked the section as
        // completed.
        if (!save.HasCompletedTutorialSection(id)) {
            sections_.Set(id, std::make_unique<TutorialSection>(*this, section));
        }
    }
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(PopupOpenStartedEvent::Name, {this, [this](const auto&) { Pause(); }});
    evtSlot_.SubscribeOn(PopupCloseStartedEvent::Name, {this, [this](const auto&) { Unpause(); }});
}

void TutorialManager::Cleanup() {
    // Comes first, as it looks up the active section in the map that is emptied below.
    AbortActiveSection();
    for (auto& [id, section] : sections_) End(std::move(section));
    sections_.Clear();
    evtSlot_.Dispose();
}

// The caller may be a function of the section.
void TutorialManager::End(std::unique_ptr<TutorialSection> section) {
    section->StopWaiting();
    // Destroying the section here would pull it away under its own running function. It's kept
    // until the next OnUpdate().
    endedSections_.push_back(std::move(section));
}

void TutorialManager::SetActiveSection(std::optional<TutorialSectionId> id) {
    activeSectionId_ = id;
    Engine::CrashReports::Instance().SetValue("ActiveTutorialSectionId",
                                              id ? std::string(Engine::Enum::Name(*id)) : "null");
}

bool TutorialManager::TryActivateSection(TutorialSectionId id) {
    // This also refuses a section that is active already, so nobody can claim the same turn twice.
    if (activeSectionId_ || PlayerSave().GetTutorialSaveData().HasCompletedTutorialSection(id)) {
        return false;
    }
    SetActiveSection(id);
    return true;
}

void TutorialManager::HandleSectionComplete(TutorialSectionId id) {
    ReleaseAll();
    if (auto* section = sections_.Find(id)) {
        End(std::move(*section));
        sections_.Remove(id);
    } else {
        // No reason to stop: the id is still saved as completed and the turn given back, or no
        // other section could ever start.
        Logging::LogErrorFormat("Completed section id {0} not found in sections dictionary!", Engine::Enum::Name(id));
    }
    TutorialSaveData& save = PlayerSave().GetTutorialSaveData();
    if (!save.HasCompletedTutorialSection(id)) save.AddCompletedTutorialSection(id);
    SetActiveSection({});
}

void TutorialManager::HandleSectionAbort() {
    // The section isn't ended or saved as completed here. It stays in the map, and
    // TryActivateSection() will accept it again.
    RemoveAll();
    ReleaseAll();
    SetActiveSection({});
}

void TutorialManager::AbortActiveSection() {
    if (!activeSectionId_) return;
    // The id isn't cleared here but in HandleSectionAbort().
    if (const auto* section = sections_.Find(*activeSectionId_)) return (*section)->Abort();
    Logging::LogErrorFormat("Active section id {0} not found in sections dictionary!",
                            Engine::Enum::Name(*activeSectionId_));
}

void TutorialManager::Lock(TutorialActionType kind, std::function<void()> release) {
    // The release function of a replaced lock isn't called, so the new one has to free all that is
    // still locked.
    locks_.Set(kind, std::move(release));
}

void TutorialManager::Release(TutorialActionType kind) {
    if (auto* lock = locks_.Find(kind)) {
        // Taken out of the map before the call, because the function may itself lock or release
        // something. An entry removed only afterwards could be a new lock of the same kind, and
        // ReleaseAll() could meet the same entry again.
        const std::function<void()> release = std::move(*lock);
        locks_.Remove(kind);
        release();
    }
}

void TutorialManager::ReleaseAll() {
    while (!locks_.IsEmpty()) Release(locks_.begin()->first);
}

void TutorialManager::OnUpdate(float dt) {
    // The functions that ended these sections have returned by now.
    endedSections_.clear();
    if (activeSectionId_) UpdateHints(dt);
    IsTalking() ? beginnerHelp_.Hide() : beginnerHelp_.Update(dt);
}

// The pause and the result of a battle are no popups.
void TutorialManager::UpdateHints(float dt) {
    const FightController* fight = FightController::Instance();
    // The overlay is only asked about its pause panel once the battle is initialized.
    const bool isCovered = fight && fight->BattleInitialized() &&
                           (fight->BattleEnded() || fight->BattleOverlay().PausePanel().Object().IsActive());
    // Runs in each covered frame and once more in the first uncovered one. If frames 2 and 3 are
    // covered, hints go off in 2 and 3 and on in 4; from 5 on nothing is touched, so a Pause() for
    // a popup lasts. The repetition also hides hints that come meanwhile or that a closing popup
    // has shown again. The exchange has to stand on the left of the ||, or it would be skipped
    // when covered and the old state would never be stored.
    if (std::exchange(isBattleCovered_, isCovered) || isCovered) SetHintsActive(!isCovered);
    if (!activeMessage_) return;
    // A message beside a hand is about what the hand points to. Others go when the player has read them.
    constexpr float ReadingTime = 6;
    // Counted from ShowMessage(), which includes the HintDelay. Of the 6 seconds, 6 - 1.6 = 4.4
    // are left for reading.
    messageSeconds_ += dt;
    if (!activeGauntlets_.empty()) {
        // What enemies say appears at the same height.
        const bool isInterrupted = fight && fight->ChatBubblesController().IsAnybodyTalking();
        // No time limit here: the message comes and goes with its hand until somebody removes
        // both.
        activeMessage_->SetVisible(IsPointing() && !isInterrupted);
    } else if (messageSeconds_ > ReadingTime) {
        TweenHelper::ScaleFadeOutRemove(activeMessage_->Object().Require<Engine::CanvasGroup>());
        // The fading object removes itself. Forgetting it now keeps RemoveMessage() and the timer
        // away from it.
        activeMessage_ = nullptr;
    }
}

// Hands hide while there is nothing to point to.
bool TutorialManager::IsPointing() const {
    // A hand can be switched off by SetHintsActive() or be scaled down to nothing. Neither counts
    // as pointing.
    return std::ranges::any_of(activeGauntlets_,
                               [](const auto& hand) { return hand && hand->IsActive() && hand->LocalScale().x > 0; });
}

bool TutorialManager::IsTalking() const {
    // A message beside hands isn't counted by itself, as it's only visible while one of them
    // points. If their target disappears, the beginner help may come although the message still
    // exists.
    const bool hasMessage = activeMessage_ && activeMessage_->Object().IsActive() && activeGauntlets_.empty();
    return hasMessage || IsPointing() || (activeNarrator_ && activeNarrator_->Object().IsActive());
}

// --- What the player sees

void TutorialManager::ShowNarrator(const std::vector<GameConfigs::LibNarratorDialogue>& dialogues) {
    Logging::Assert(!activeNarrator_, "Trying to show tutorial narrator when one is already showing!");
    RemoveNarrator();
    activeNarrator_ = &Instantiate(narratorPrefab_, &Object());
    activeNarrator_->OnTutorialDialogueFinished.Add(this, [this] {
        // Removed before the event. A listener may show the next narrator at once, which would
        // otherwise trip over the old one and then be removed in its place.
        RemoveNarrator();
        GlobalNotifier::Instance().Trigger(NarratorFinishedEvent());
    });
    activeNarrator_->Configure(dialogues, *this);
}

void TutorialManager::ShowMessage(const std::string& textKey, const Engine::Vec2& offset) {
    RemoveMessage();
    activeMessage_ = &Instantiate(smallMessagePrefab_, &Object());
    activeMessage_->Object().SetName(textKey);  // tools wait for this lesson
    activeMessage_->SetOffset(offset);
    activeMessage_->SetText(textKey);
    messageSeconds_ = 0;
    // The hands wait equally long, so a message and a hand that are ordered together also appear
    // together.
    activeMessage_->Show(HintDelay);
}

// The hand isn't put into activeGauntlets_. Unless the caller does that, RemoveGauntlets(), the
// pause and IsPointing() know nothing of it.
Engine::SceneObject& TutorialManager::CreateTapHand(TutorialTarget point, float rotation) {
    auto& hand = Instantiate(tapPrefab_, &Object());
    hand.Init(std::move(point), rotation);
    return hand.Object();
}

Engine::SceneObject& TutorialManager::CreateDragHand(TutorialTarget start, TutorialTarget end, float rotation) {
    auto& hand = Instantiate(dragPrefab_, &Object());
    hand.StartDragAnimation(std::move(start), std::move(end), rotation);
    return hand.Object();
}

void TutorialManager::GauntletTap(TutorialTarget point, float rotation) {
    RemoveGauntlets();
    activeGauntlets_.push_back(&CreateTapHand(std::move(point), rotation));
}

void TutorialManager::GauntletDrag(TutorialTarget start, TutorialTarget end) {
    RemoveGauntlets();
    activeGauntlets_.push_back(&CreateDragHand(std::move(start), std::move(end), 0));
}

void TutorialManager::GauntletPinch(TutorialTarget start1, TutorialTarget end1, float rotation1, TutorialTarget start2,
                                    TutorialTarget end2, float rotation2) {
    // Once for both hands, before the first is created; a call to GauntletDrag() for each would
    // remove the first hand again.
    RemoveGauntlets();
    activeGauntlets_.push_back(&CreateDragHand(std::move(start1), std::move(end1), rotation1));
    activeGauntlets_.push_back(&CreateDragHand(std::move(start2), std::move(end2), rotation2));
}

void TutorialManager::BlockUITouch(const Engine::SceneObject& touchableArea) {
    UnblockUITouch();
    activeBlocker_ = &Instantiate(uiTouchBlockerPrefab_, &Object());
    activeBlocker_->SetTouchableArea(touchableArea);
}

void TutorialManager::UnblockUITouch() {
    if (activeBlocker_) Destroy(activeBlocker_->Object());
    activeBlocker_ = nullptr;
}

// Does nothing if there is no narrator, so it can be called before a new one is shown as well as
// after the last line. The same holds for the other Remove functions.
void TutorialManager::RemoveNarrator() {
    if (activeNarrator_) Destroy(activeNarrator_->Object());
    activeNarrator_ = nullptr;
}

void TutorialManager::RemoveMessage() {
    if (activeMessage_) Destroy(activeMessage_->Object());
    activeMessage_ = nullptr;
}

void TutorialManager::RemoveGauntlets() {
    for (const auto& hand : activeGauntlets_) {
        if (hand) Destroy(*hand);
    }
    activeGauntlets_.clear();
}

void TutorialManager::RemoveAll() {
    RemoveNarrator();
    RemoveMessage();
    RemoveGauntlets();
}

// A plain switch that doesn't count its callers: the last call wins, whether it came from a popup
// or from the battle.
void TutorialManager::SetHintsActive(bool active) {
    for (const auto& hand : activeGauntlets_) {
        if (hand) hand->SetActive(active);
    }
    if (activeMessage_) activeMessage_->Object().SetActive(active);
    if (activeNarrator_) activeNarrator_->Object().SetActive(active);
}

void TutorialManager::Fields(Engine::FieldReader& f) {
    f("tapPrefab", tapPrefab_)("dragPrefab", dragPrefab_)("smallMessagePrefab", smallMessagePrefab_);
    f("narratorPrefab", narratorPrefab_)("uiTouchBlockerPrefab", uiTouchBlockerPrefab_);
}

}  // namespace Qarn
