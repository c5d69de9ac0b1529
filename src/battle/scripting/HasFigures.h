#pragma once

#include "engine/async/Promise.h"

namespace Qarn {

// Interface of actions that bring figures.
class HasFigures {
public:
    // Loads them before the battle, so that they don't appear late.
    virtual Engine::Promise<> LoadFigures() const = 0;

protected:
    ~HasFigures() = default;
};

}  // namespace Qarn
