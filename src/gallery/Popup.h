#pragma once

#include "ui/popups/ClosablePopup.h"

namespace Gallery {

// A popup that opens when it is created, and is destroyed when it has closed.
class Popup final : public Brimwick::UI::QuorlPopups::ClosablePopup {
public:
    void Close() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;
};

}  // namespace Gallery
