#include "server/ServerClock.h"

#include <utility>

#include "server/Database.h"

namespace Qarn {

using Engine::DateTime, Engine::DateKind, Engine::TimeSpan;

static const TimeSpan StoreInterval = TimeSpan::FromSeconds(1), LongestStandstill = TimeSpan::FromMinutes(1);
static const TimeSpan LongestPause = TimeSpan::FromDays(1);  // between two questions for the time
// An earlier clock is wrong: some begin in 1970 whenever the device starts, until the network sets them.
static const DateTime Earliest(2026, 1, 1, 0, 0, 0, DateKind::Utc);

ServerClock::ServerClock(Database& db, DeviceClock deviceClock) : db_(db), deviceClock_(deviceClock) {
    db_.CreateTables("CREATE TABLE IF NOT EXISTS clock (last INTEGER)");
    if (auto row = db_("SELECT last FROM clock")) {
        last_ = DateTime(row.Int(0), DateKind::Utc) + StoreInterval;  // the latest time that may have been returned
    } else {
        db_("INSERT INTO clock (last) VALUES (0)");
    }
}

DateTime ServerClock::Now() {
    const DateTime device = deviceClock_();
    const TimeSpan passed = device - std::exchange(lastDevice_, device);
    if (device > last_ || (last_ - device > LongestStandstill && device >= Earliest)) return last_ = device;
    // A clock that can't be right still tells how much time passes, unless it leaps.
    const bool runsOn = device < Earliest && passed > TimeSpan() && passed < LongestPause;
    return last_ = last_ + (runsOn ? passed : TimeSpan(1));
}

void ServerClock::Store() {
    if (last_ >= stored_ && last_ - stored_ < StoreInterval) return;
    db_("UPDATE clock SET last = ?", last_.Ticks());
    stored_ = last_;
}

}  // namespace Qarn
