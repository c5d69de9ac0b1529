#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class InboxMessageView;

// The player's messages, the newest first.
class InboxPopup final : public CustomClosablePopup {
public:
    void OnCreate() override;
    void Open() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    // Compares the rows with the inbox.
    void Draw();
    void AddRows();
    void DrawTimes();
    void DeleteRead();

    Engine::Template messagePrefab_;
    Brimwick::Events::Slot evtSlot_;
    bool isOutdated_ = true;
    std::vector<std::string> messages_;  // ids in the order of the rows
    std::size_t rowCount_ = 0;           // so many of them have a row
    std::map<std::string, Engine::Ref<InboxMessageView>, std::less<>> rows_;
};

// Gives the player what is in these messages, and shows it.
void ClaimMessages(const std::vector<std::string>& ids);

}  // namespace Qarn
