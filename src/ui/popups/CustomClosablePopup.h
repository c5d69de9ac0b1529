#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "shell/input/EscManager.h"
#include "ui/popups/ClosablePopup.h"

namespace Qarn {

// Base class of the game's popups. It triggers events when the popup opens and closes, handles the back key while it is
// open, and finds the texts and controls of its template by their names.
class CustomClosablePopup : public Brimwick::UI::QuorlPopups::ClosablePopup, public IEscProcessor {
public:
    void Open() override;
    // A popup closes only once: later calls do nothing.
    void Close() override;
    void CloseInstantly();
    // False before it opens, and as soon as it begins to close.
    bool IsOpen() const { return state_ == State::Open; }

    // Sets a function that the back key calls instead of Close.
    void SetEscButtonClicked(Callback callback);
    // Sets a function that is called after PopupCloseFinishedEvent.
    void SetCloseFinished(Callback callback);
    void HandleEscKey() override;

    // A popup that is hidden with its screen doesn't get the back key until the screen returns. If it is closing, it is
    // closed at once.
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

protected:
    void HandlePopupClosed() override;

private:
    enum class State { Created, Open, Closing, Closed };

    void BeginClosing();
    void UnblockBackKey();

    State state_ = State::Created;
    Callback escButtonClicked_;
    Callback closeFinished_;
};

}  // namespace Qarn
