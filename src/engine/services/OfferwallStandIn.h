/*
 * Plays an offerwall from two values that a test sets: whether partners are connected, which
 * decides if Load fails, and the credits earned but not yet taken.
 */
#pragma once

#include <cstdint>
#include <utility>

#include "engine/services/Offerwall.h"
#include "engine/services/StandIn.h"

namespace Engine {

// A stand-in without partners: it has no offers until a test connects it.
class OfferwallStandIn final : public Offerwall, public StandIn {
public:
    void Connect() { isConnected_ = true; }
    void Earn(std::int32_t credits) { credits_ += credits; }

    Promise<> Load() override {
        return Answer([this] {
            if (!isConnected_) throw std::runtime_error("there are no partners");
        });
    }
    Promise<> Show() override {
        return Answer([] {});
    }
    Promise<std::int32_t> TakeCredits() override {
        // Returns the sum and resets it in one step: after Earn(5) and Earn(3), the first call
        // gives 8 and the next 0.
        return Answer([this] { return std::exchange(credits_, 0); });
    }

private:
    bool isConnected_ = false;
    std::int32_t credits_ = 0;
};

}  // namespace Engine
