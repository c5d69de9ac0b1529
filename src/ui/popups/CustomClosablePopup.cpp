/*
 * Leads a popup through the states Created, Open, Closing and Closed, and keeps its events and the
 * back key in step with them. BeginClosing gives up the back key and blocks it while the animation
 * runs; HandlePopupClosed lifts the block and reports the end. The state guards each step against
 * being run twice.
 */
#include "ui/popups/CustomClosablePopup.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "framework/Logging.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupEvents.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::SceneObject;

ENGINE_COMPONENT(CustomClosablePopup);

namespace {

EscManager& GetEscManager() { return *GameManager::Instance()->EscManager(); }

bool IsBeingDestroyed(const SceneObject& object) {
    return object.IsDestroyed() || (object.Parent() && IsBeingDestroyed(*object.Parent()));
}

}  // namespace

void CustomClosablePopup::Open() {
    // Has to be set before the base class activates the object, because OnEnable registers for the
    // back key only if the popup is open.
    state_ = State::Open;
    GlobalNotifier::Instance().TriggerAndReport(PopupOpenStartedEvent(*this));
    ClosablePopup::Open();
}

void CustomClosablePopup::Close() {
    if (state_ != State::Open) return;
    if (!Object().IsActive()) return CloseInstantly();  // its animation would only play when the screen comes back
    BeginClosing();
    Audio().PlaySfx(SFX::CLOSE_WINDOW);
    ClosablePopup::Close();
}

// Also cuts short an animation that is already running. A popup that never opened, or is closed,
// is left alone.
void CustomClosablePopup::CloseInstantly() {
    if (state_ == State::Open) BeginClosing();
    if (state_ == State::Closing) HandlePopupClosed();
}

void CustomClosablePopup::BeginClosing() {
    // Set first, so that a listener of the event that calls Close again gets nowhere.
    state_ = State::Closing;
    GlobalNotifier::Instance().TriggerAndReport(PopupCloseStartedEvent(*this));
    GetEscManager().PopProcessor(*this);
    GetEscManager().SetEscBlock(EscBlockId::PopupClose);
    if (auto* controls = Object().Get<Engine::CanvasGroup>()) {
        controls->SetInteractable(false);
    } else {
        Logging::LogErrorFormat("Missing popup canvas group, popup type {0}.", Object().Name());
    }
}

void CustomClosablePopup::HandlePopupClosed() {
    // Sets the state to Closed before the base class deactivates the object. Otherwise OnDisable
    // would still see Closing and finish the popup a second time.
    UnblockBackKey();
    ClosablePopup::HandlePopupClosed();
    GlobalNotifier::Instance().TriggerAndReport(PopupCloseFinishedEvent(*this));
    Engine::CatchAndReport(closeFinished_);
}

void CustomClosablePopup::OnEnable() {
    if (IsOpen()) GetEscManager().PushProcessor(*this);
}

void CustomClosablePopup::OnDisable() {
    // A popup that goes with its screen gets no closing events or callbacks; OnDestroy only lifts
    // the block.
    if (IsBeingDestroyed(Object())) return;
    if (IsOpen()) GetEscManager().PopProcessor(*this);
    if (state_ == State::Closing) HandlePopupClosed();
}

void CustomClosablePopup::OnDestroy() {
    if (state_ == State::Closing) UnblockBackKey();
}

// GameManager may already be gone when the app ends.
void CustomClosablePopup::UnblockBackKey() {
    state_ = State::Closed;
    if (GameManager::Instance()) GetEscManager().ResetEscBlock(EscBlockId::PopupClose);
}

void CustomClosablePopup::SetEscButtonClicked(Callback callback) {
    Logging::Assert(!escButtonClicked_, "Trying to set esc button clicked callback which is already set.");
    escButtonClicked_ = std::move(callback);
}

void CustomClosablePopup::SetCloseFinished(Callback callback) {
    Logging::Assert(!closeFinished_, "Trying to set close finished callback which is already set.");
    closeFinished_ = std::move(callback);
}

void CustomClosablePopup::HandleEscKey() { escButtonClicked_ ? escButtonClicked_() : Close(); }

}  // namespace Qarn
