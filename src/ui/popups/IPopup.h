/*
 * Lets a popup be opened, closed and observed without knowing its class.
 */
#pragma once

#include "engine/base/Event.h"

namespace Brimwick::UI::QuorlPopups {

// Interface of popups.
class IPopup {
public:
    using Callback = Engine::Delegate<void()>;

    virtual void SetOnOpened(Callback callback) = 0;
    virtual void SetOnClosed(Callback callback) = 0;
    virtual void Open() = 0;
    virtual void Close() = 0;

protected:
    // Protected, so that nobody can delete a popup through this interface.
    ~IPopup() = default;
};

}  // namespace Brimwick::UI::QuorlPopups
