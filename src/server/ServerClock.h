#pragma once

#include <chrono>
#include <cstdint>

#include "engine/base/DateTime.h"

namespace Qarn {

class Database;

// The server's time, which drives every rule of the game that depends on dates. It follows the device's clock, but when
// that is set back, it goes on from where it was. So it never goes back, nor stands still.
class ServerClock {
public:
    // Reads the device's clock. Tests use another one.
    using DeviceClock = Engine::DateTime (*)();

    explicit ServerClock(Database& db, DeviceClock deviceClock = &Engine::DateTime::UtcNow);

    Engine::DateTime Now();

private:
    Database& db_;
    const DeviceClock deviceClock_;
    Engine::TimeSpan ahead_;   // of the device's clock
    Engine::DateTime last_;    // what Now has returned
    Engine::DateTime stored_;  // no later than a second before `last_`
};

}  // namespace Qarn
