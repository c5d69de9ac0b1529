#pragma once

#include <string>

#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// A single message: the whole letter, and all that is in it.
class InboxMessagePopup final : public CustomClosablePopup {
public:
    void OnCreate() override;
    void Init(std::string messageId);

private:
    // Closes the popup if the message is gone.
    void Draw();

    std::string messageId_;
    Brimwick::Events::Slot evtSlot_;
};

// Does nothing if there is no such message. From now on, the player has read it.
void OpenInboxMessagePopup(const std::string& messageId);

}  // namespace Qarn
