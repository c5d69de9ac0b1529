#pragma once

#include "shell/input/EscManager.h"
#include "ui/popups/ClosablePopup.h"

namespace Engine {
class CanvasGroup;
}

namespace Qarn {

// Base class of the game's popups. It triggers events when the popup opens and closes, and handles the back key while
// it is open.
class CustomClosablePopup : public Brimwick::UI::QuorlPopups::ClosablePopup, public IEscProcessor {
public:
    void Open() override;
    void Close() override;
    void CloseInstantly();

    // Sets a function that the back key calls instead of Close.
    void SetEscButtonClicked(Callback callback);
    // Sets a function that is called after PopupCloseFinishedEvent.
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
    void UnblockBackKey();
    // Locks the popup while it closes.
    void SetPopupCanvasGroupLock(bool isUnlocked);

    Engine::Ref<Engine::CanvasGroup> popupCanvasGroup_;  // that of the popup's object by default
    Callback escButtonClicked_;
    Callback closeFinished_;
    bool blocksBackKey_ = false;  // true while the popup closes
};

}  // namespace Qarn
