#pragma once

#include <functional>
#include <utility>

#include "engine/services/HelpDesk.h"
#include "engine/services/StandIn.h"
#include "engine/services/StoreReview.h"

namespace Engine {

// A stand-in for a help desk, whose page the app brings.
class HelpDeskStandIn final : public HelpDesk {
public:
    explicit HelpDeskStandIn(std::function<void()> showFaq) : showFaq_(std::move(showFaq)) {}

    void ShowFaq() override { showFaq_(); }

private:
    std::function<void()> showFaq_;
};

// A stand-in for a store that never shows its sheet.
class StoreReviewStandIn final : public StoreReview, public StandIn {
public:
    Promise<> Show() override {
        return Answer([] {});
    }
};

}  // namespace Engine
