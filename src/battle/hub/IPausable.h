#pragma once

namespace Qarn {

// Interface of objects that stop while the battle is paused.
class IPausable {
public:
    virtual void Pause() = 0;
    virtual void Unpause() = 0;

protected:
    ~IPausable() = default;
};

}  // namespace Qarn
