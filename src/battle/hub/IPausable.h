#pragma once

namespace Qarn {

// What stands still while the battle is paused.
class IPausable {
public:
    virtual void Pause() = 0;
    virtual void Unpause() = 0;

protected:
    ~IPausable() = default;
};

}  // namespace Qarn
