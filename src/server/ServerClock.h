#pragma once

#include "engine/base/DateTime.h"

namespace Qarn {

class Database;

// The server's time, which drives every rule of the game that depends on dates. It follows the device's clock. If that
// is set back by less than a minute, the server's time waits until it has caught up. While it shows a date that can't
// be right, the server's time goes on from the last right one, but not while the server is closed.
class ServerClock {
public:
    // Reads the device's clock. Tests use another one.
    using DeviceClock = Engine::DateTime (*)();

    explicit ServerClock(Database& db, DeviceClock deviceClock = &Engine::DateTime::UtcNow);

    Engine::DateTime Now();
    // Writes the time to the database, at most once a second. Without this, it could go back when the server restarts.
    void Store();

private:
    Database& db_;
    const DeviceClock deviceClock_;
    Engine::DateTime last_;  // what Now has returned
    Engine::DateTime lastDevice_;
    Engine::DateTime stored_;
};

}  // namespace Qarn
