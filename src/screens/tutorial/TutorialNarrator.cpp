/*
 * Plays a list of dialogue lines and reports when the figure has left. Configure() starts the
 * entrance, after which NextDialogue() runs once by timer and then on each tap. It clears what
 * belongs to the old line and calls ShowLine(), or Leave() when none is left. Each line starts two
 * timers, one that allows the tap and one that shows the reminder, while OnUpdate() keeps the
 * arrow at its target.
 */
#include "screens/tutorial/TutorialNarrator.h"

#include "audio/AudioManager.h"
#include "config/LibTutorialData.h"
#include "engine/clips/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "screens/tutorial/TutorialActions.h"
#include "screens/tutorial/TutorialSmallMessage.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

ENGINE_COMPONENT(TutorialNarrator);

using Engine::Tween;

static constexpr float AnimationDuration = 0.33f;  // of coming and going

void TutorialNarrator::OnCreate() {
    auto& fullscreenButton = Object().Require<Engine::Button>();
    // Taps count only when a line has been up for a moment; one during the entrance would skip
    // ahead.
    fullscreenButton.SetInteractable(false);
    fullscreenButton.Clicked.Add(this, [this] {
        Audio().PlaySfx(SFX::BUTTON2);
        NextDialogue();
    });
    Part("Arrow").SetActive(false);
    Part("Bubble").SetActive(false);
    Part<TutorialSmallMessage>("Reminder").HideAtOnce();
}

void TutorialNarrator::Configure(const std::vector<GameConfigs::LibNarratorDialogue>& dialogues,
                                 TutorialManager& tutorial) {
    dialogues_ = &dialogues;
    tutorial_ = &tutorial;
    holdPrompts_.emplace();
    Object().Require<Engine::Animator>().Play("Enter");
    Tween::Call(AnimationDuration, this, &TutorialNarrator::NextDialogue);
}

void TutorialNarrator::NextDialogue() {
    Object().Require<Engine::Button>().SetInteractable(false);
    // A timer of the old line would otherwise go off during the next one, such as a reminder after
    // 3 seconds when the player tapped after 2.
    canContinue_.Kill();
    reminder_.Kill();
    arrowPoint_ = nullptr;
    Part("Arrow").SetActive(false);
    auto& reminder = Part<TutorialSmallMessage>("Reminder");
    if (reminder.Object().IsActiveSelf()) reminder.Hide();
    // An empty list ends here on the first call.
    if (nextDialogueIndex_ == dialogues_->size()) return Leave();
    ShowLine((*dialogues_)[nextDialogueIndex_++]);
}

void TutorialNarrator::Leave() {
    TweenHelper::FadeOut(Part<Engine::CanvasGroup>("Bubble"));
    Object().Require<Engine::Animator>().Play("Exit");
    Tween::Call(AnimationDuration, this, [this] { OnTutorialDialogueFinished(); });
}

void TutorialNarrator::ShowLine(const GameConfigs::LibNarratorDialogue& dialogue) {
    constexpr float MinimumWaitTime = 0.3f, ReminderDelayTime = 3;
    auto& bubble = Part("Bubble");
    bubble.SetActive(!dialogue.textKey.empty());
    if (!dialogue.textKey.empty()) Part("Bubble").Part<Engine::Label>("Text").SetKey({dialogue.textKey});
    if (dialogue.arrowPoint) arrowPoint_ = TutorialPointUtils::GetTutorialCanvasPoint(*dialogue.arrowPoint);
    // The data turns the other way and starts a quarter turn off: 0 becomes 90 degrees, 90 becomes
    // 0 and 180 becomes -90.
    Part("Arrow").SetLocalRotation(Engine::RotationFromDegrees(90 - dialogue.arrowRotation));
    canContinue_ =
        Tween::Call(MinimumWaitTime, this, [this] { Object().Require<Engine::Button>().SetInteractable(true); });
    reminder_ = Tween::Call(ReminderDelayTime, this, [this] { Part<TutorialSmallMessage>("Reminder").Show(); });
    if (dialogue.callbackAction) RunTutorialAction(*dialogue.callbackAction, *tutorial_);
}

void TutorialNarrator::OnUpdate(float) {
    // Asked anew in each frame, so the arrow follows its target and hides while that has no
    // position.
    const auto point = arrowPoint_ ? arrowPoint_() : std::nullopt;
    Part("Arrow").SetActive(point.has_value());
    if (point) Part("Arrow").SetPosition({*point, 0});
}

}  // namespace Qarn
