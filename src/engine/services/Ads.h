#pragma once

#include <string>

#include "engine/async/Promise.h"
#include "engine/services/Service.h"

namespace Engine {

enum class AdResult {
    Failed,
    Closed,    // before the end
    Finished,  // the viewer has earned the reward
};

// Video ads that players watch for a reward. Each unit, such as "chest", has ads of its own.
class Ads : public Service<Ads> {
public:
    // Loads an ad. It can be shown once.
    virtual Promise<> Load(std::string unit) = 0;
    // Shows the ad that was loaded last. Resolves when it has gone.
    virtual Promise<AdResult> Show(std::string unit) = 0;
};

// The player's consent to personalized ads, where the law wants it.
class AdConsent : public Service<AdConsent> {
public:
    enum class Status { Unknown, NotRequired, Required, Obtained };

    // Finds out whether consent is needed. Then the form can be shown.
    virtual Promise<Status> Update() = 0;
    // Resolves when the player has answered.
    virtual Promise<> ShowForm() = 0;
    virtual Status GetStatus() const = 0;

    // Whether services may learn who the player is.
    bool IsGiven() const { return GetStatus() == Status::NotRequired || GetStatus() == Status::Obtained; }
};

}  // namespace Engine
