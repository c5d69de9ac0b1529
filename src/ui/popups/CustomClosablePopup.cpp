#include "ui/popups/CustomClosablePopup.h"

#include <utility>

#include "engine/base/TypeName.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "framework/Logging.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupEvents.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

EscManager& GetEscManager() { return *GameManager::Instance()->EscManager(); }

}  // namespace

void CustomClosablePopup::OnCreate() {
    ClosablePopup::OnCreate();
    if (!popupCanvasGroup_) popupCanvasGroup_ = Object().Get<Engine::CanvasGroup>();
}

// The popup may be hidden or destroyed together with its screen before it has closed.
void CustomClosablePopup::OnDisable() { UnblockBackKey(); }
void CustomClosablePopup::OnDestroy() { UnblockBackKey(); }

void CustomClosablePopup::Open() {
    GlobalNotifier::Instance().Trigger(PopupOpenStartedEvent(*this));
    ClosablePopup::Open();
    GetEscManager().PushProcessor(*this);
}

void CustomClosablePopup::Close() {
    PreprocessClose();
    ClosablePopup::Close();
}

void CustomClosablePopup::CloseInstantly() {
    PreprocessClose();
    HandlePopupClosed();
}

void CustomClosablePopup::PreprocessClose() {
    GlobalNotifier::Instance().Trigger(PopupCloseStartedEvent(*this));
    GetEscManager().PopProcessor(*this);
    GetEscManager().SetEscBlock(EscBlockId::PopupClose);
    blocksBackKey_ = true;
    SetPopupCanvasGroupLock(false);
}

// GameManager may already be gone when the app ends.
void CustomClosablePopup::UnblockBackKey() {
    if (std::exchange(blocksBackKey_, false) && GameManager::Instance()) {
        GetEscManager().ResetEscBlock(EscBlockId::PopupClose);
    }
}

void CustomClosablePopup::HandlePopupClosed() {
    ClosablePopup::HandlePopupClosed();
    PostprocessClose();
}

void CustomClosablePopup::PostprocessClose() {
    SetPopupCanvasGroupLock(true);
    UnblockBackKey();
    GlobalNotifier::Instance().Trigger(PopupCloseFinishedEvent(*this));
    closeFinished_();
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

void CustomClosablePopup::SetPopupCanvasGroupLock(bool isUnlocked) {
    if (popupCanvasGroup_) return popupCanvasGroup_->SetInteractable(isUnlocked);
    Logging::LogErrorFormat("Missing popup canvas group, popup type {0}.", Engine::TypeName(typeid(*this)));
}

void CustomClosablePopup::Fields(Engine::FieldReader& f) {
    ClosablePopup::Fields(f);
    f("popupCanvasGroup", popupCanvasGroup_);
}

}  // namespace Qarn
