#include "server/ServerClock.h"

#include "server/Database.h"

namespace Qarn {

using Engine::DateTime, Engine::DateKind, Engine::TimeSpan;

static const TimeSpan StoreInterval = TimeSpan::FromSeconds(1), LongestStandstill = TimeSpan::FromMinutes(1);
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
    const bool standsStill = device <= last_ && (last_ - device <= LongestStandstill || device < Earliest);
    last_ = standsStill ? last_ + TimeSpan(1) : device;
    return last_;
}

void ServerClock::Store() {
    if (last_ >= stored_ && last_ - stored_ < StoreInterval) return;
    db_("UPDATE clock SET last = ?", last_.Ticks());
    stored_ = last_;
}

}  // namespace Qarn
