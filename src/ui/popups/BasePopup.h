#pragma once

#include "engine/scene/Component.h"
#include "ui/popups/IPopup.h"

namespace Brimwick::UI::QuorlPopups {

class IPopupAnimEngine;

// Base component of popups. An IPopupAnimEngine on the same object animates the popup; without one it opens and closes
// at once.
class BasePopup : public Engine::Component, public IPopup {
public:
    void SetOnOpened(Callback callback) override { onOpened_ = std::move(callback); }
    void SetOnClosed(Callback callback) override { onClosed_ = std::move(callback); }
    void Open() override;
    void Close() override;

    void OnCreate() override;

protected:
    IPopupAnimEngine* AnimationEngine() const { return animEngine_; }

    virtual void HandlePopupOpened();
    virtual void HandlePopupClosed();

private:
    Callback onOpened_;
    Callback onClosed_;
    IPopupAnimEngine* animEngine_ = nullptr;
};

}  // namespace Brimwick::UI::QuorlPopups
