#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Event.h"
#include "ui/popups/ClosablePopup.h"

namespace Engine {
class Button;
class Label;
class Toggle;
}  // namespace Engine

namespace Qarn {

// Popup that the player opens to pause a battle. It belongs to the battle, and can be opened again.
class BattlePausePanel final : public Brimwick::UI::QuorlPopups::ClosablePopup {
public:
    // What the player wants. Once waves have come, they are asked whether they are sure.
    Engine::Event<> RestartClicked, ExitClicked;
    // The panel stays open. Its button is hidden if nobody handles this.
    Engine::Event<> BestiaryClicked;

    void SetTitleKey(std::string titleKey);
    // Whether the battle would be lost by leaving it.
    void SetNeedsConfirmation(bool needs) { needsConfirmation_ = needs; }
    // The energy that another start of the battle takes. 0 if it is free.
    void SetRestartCost(std::int32_t energy) { restartCost_ = energy; }
    // A battle for the clan can't be repeated once waves have come. The panel says so.
    void SetHasSecondTry(bool has) { hasSecondTry_ = has; }

    void Open() override;
    void Close() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Asks before raising the event, if that is needed.
    void Choose(Engine::Event<>& choice, std::string questionKey, std::string detailsKey, std::string yesKey);
    void Confirm(Engine::Event<>& choice);
    void ShowQuestion(bool shown);

    Engine::Ref<Engine::Toggle> sfxToggle_, musicToggle_;
    Engine::Ref<Engine::Button> resumeButton_, bestiaryButton_, restartButton_, exitBattleButton_, yesButton_,
        noButton_;
    Engine::Ref<Engine::Label> levelTitleText_, questionText_, questionDetailsText_, yesText_;
    Engine::Ref<Engine::SceneObject> menu_, question_;
    bool needsConfirmation_ = false, hasSecondTry_ = true;
    std::int32_t restartCost_ = 0;
    Engine::Event<>* choice_ = nullptr;  // what the question is about
};

}  // namespace Qarn
