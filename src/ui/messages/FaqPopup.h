#pragma once

#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Answers the questions that players ask most.
class FaqPopup final : public CustomClosablePopup {
public:
    void OnCreate() override;
};

void OpenFaqPopup();

}  // namespace Qarn
