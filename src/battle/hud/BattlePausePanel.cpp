/*
 * Connects the pause popup's controls to the sound settings and to the events that the battle
 * handles. A tap on Restart or Exit goes through Choose, which either raises the event at once or
 * remembers it in choice_ and shows a question; Yes then raises it, and No returns to the menu.
 * Menu and question share the popup, and ShowQuestion swaps them. The values from the setters are
 * read at the tap, so they may change while the panel exists.
 */
#include "battle/hud/BattlePausePanel.h"

#include <utility>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(BattlePausePanel);

void BattlePausePanel::OnCreate() {
    ClosablePopup::OnCreate();
    sfxToggle_->Changed.Add(this, [](bool on) { Audio().ToggleSfx(on); });
    musicToggle_->Changed.Add(this, [](bool on) {
        Audio().ToggleMusic(on);
        if (on) FightController::Instance()->BattleMusic();
    });
    resumeButton_->Clicked.Add(this, &BattlePausePanel::Close);
    bestiaryButton_->Clicked.Add(this, [this] { BestiaryClicked(); });
    restartButton_->Clicked.Add(this, [this] {
        // With no second try the player gets a message instead of a question: RestartClicked isn't
        // raised and the panel stays open. While needsConfirmation_ is false, a restart still goes
        // through.
        if (needsConfirmation_ && !hasSecondTry_) {
            UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_BATTLERESTARTDIALOGUE_RESTART_CLAN_ARENA_TITLE"},
                                                           {"UI_BATTLERESTARTDIALOGUE_RESTART_CLAN_ARENA_TEXT"}});
            return;
        }
        // A free restart passes an empty details key, which makes Choose hide that label.
        Choose(RestartClicked, "UI_BATTLERESTARTDIALOGUE_RESTART_LEVEL",
               restartCost_ > 0 ? "UI_BATTLERESTARTDIALOGUE_COST" : "", "UI_BATTLERESTARTDIALOGUE_CONFIRM");
    });
    exitBattleButton_->Clicked.Add(this, [this] {
        Choose(ExitClicked, "UI_BATTLESCENE_EXIT_MAYBE_TITLE", "UI_BATTLESCENE_EXIT_MAYBE_TEXT", "UI_PAUSE_LEAVE");
    });
    // Choose sets choice_ before it shows the question, and this line relies on that.
    yesButton_->Clicked.Add(this, [this] { Confirm(*choice_); });
    noButton_->Clicked.Add(this, [this] { ShowQuestion(false); });
}

void BattlePausePanel::SetTitleKey(std::string titleKey) { levelTitleText_->SetKey({std::move(titleKey)}); }

void BattlePausePanel::Open() {
    Object().SetActive(true);
    // Close has switched this off. Without switching it on again, a panel opened for the second
    // time would ignore Close.
    Object().Require<Engine::CanvasGroup>().SetInteractable(true);
    sfxToggle_->SetOn(Audio().GetIsSfxEnabled());
    musicToggle_->SetOn(Audio().GetIsMusicEnabled());
    bestiaryButton_->Object().SetActive(BestiaryClicked.HasHandlers());
    ShowQuestion(false);
    ClosablePopup::Open();
}

void BattlePausePanel::Close() {
    auto& group = Object().Require<Engine::CanvasGroup>();
    if (!group.IsInteractable()) return;  // it is closing already
    // The flag also marks a panel that is closing, so a second call neither repeats the sound nor
    // closes the base popup twice.
    group.SetInteractable(false);
    Audio().PlaySfx(SFX::CLOSE_WINDOW);
    UI::PopupManager::Instance()->GuardBehind(Object());
    ClosablePopup::Close();
}

void BattlePausePanel::Choose(Engine::Event<>& choice, std::string questionKey, std::string detailsKey,
                              std::string yesKey) {
    if (!needsConfirmation_) return Confirm(choice);
    // Both events are members of the panel, so the pointer stays valid while the question waits.
    choice_ = &choice;
    questionText_->SetKey({std::move(questionKey)});
    // This has to be asked before the next line moves the key away.
    questionDetailsText_->Object().SetActive(!detailsKey.empty());
    questionDetailsText_->SetKey({std::move(detailsKey)}, {restartCost_});  // only a restart names its cost
    yesText_->SetKey({std::move(yesKey)});
    ShowQuestion(true);
}

void BattlePausePanel::Confirm(Engine::Event<>& choice) {
    // The panel starts to close before the handlers run, so they find it no longer interactable.
    Close();
    choice();
}

void BattlePausePanel::ShowQuestion(bool shown) {
    menu_->SetActive(!shown);
    question_->SetActive(shown);
    Part("Guard").SetActive(true);  // a double tap on Restart would also answer the question
}

void BattlePausePanel::Fields(Engine::FieldReader& f) {
    ClosablePopup::Fields(f);
    f("sfxToggle", sfxToggle_)("musicToggle", musicToggle_)("resumeButton", resumeButton_);
    f("bestiaryButton", bestiaryButton_);
    f("restartButton", restartButton_)("exitBattleButton", exitBattleButton_)("yesButton", yesButton_);
    f("noButton", noButton_)("levelTitleText", levelTitleText_)("questionText", questionText_)(
        "questionDetailsText", questionDetailsText_)("yesText", yesText_);
    f("menu", menu_)("question", question_);
}

}  // namespace Qarn
