#pragma once

#include "framework/events/Slot.h"
#include "shell/input/EscManager.h"
#include "ui/popups/ClosablePopup.h"

namespace Engine {
class CanvasGroup;
}

namespace Qarn {

// The popups of the game. They tell everybody when they open and close, take the back key while they are open, and
// move at the same speed when the battle runs fast.
class CustomClosablePopup : public Brimwick::UI::QuorlPopups::ClosablePopup, public IEscProcessor {
public:
    void Open() override;
    void Close() override;
    void CloseInstantly();

    // Called in the place of Close.
    void SetEscButtonClicked(Callback callback);
    // Called when all others know that the popup is closed.
    void SetCloseFinished(Callback callback);
    void HandleEscKey() override;

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    void HandlePopupClosed() override;

private:
    void PreprocessClose();
    void PostprocessClose();
    void ReleaseBackKey();
    void NormalizePlaybackSpeed();
    // A popup that closes reacts to nothing.
    void SetPopupCanvasGroupLock(bool isUnlocked);

    Engine::Ref<Engine::CanvasGroup> popupCanvasGroup_;  // the popup's own, unless the template names another
    Brimwick::Events::Slot evtSlot_;
    Callback escButtonClicked_;
    Callback closeFinished_;
    bool blocksBackKey_ = false;  // while it closes
};

}  // namespace Qarn
