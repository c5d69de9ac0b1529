#include "server/ServerClock.h"

#include "server/Database.h"

namespace Qarn {

using Engine::DateTime, Engine::DateKind, Engine::TimeSpan;

static const TimeSpan StoreInterval = TimeSpan::FromSeconds(1);

ServerClock::ServerClock(Database& db, DeviceClock deviceClock) : db_(db), deviceClock_(deviceClock) {
    db_.Run("CREATE TABLE IF NOT EXISTS clock (ahead INTEGER, last INTEGER)");
    if (auto row = db_("SELECT ahead, last FROM clock")) {
        ahead_ = TimeSpan(row.Int(0));
        last_ = DateTime(row.Int(1), DateKind::Utc) + StoreInterval;  // the latest time that may have been returned
    } else {
        db_("INSERT INTO clock VALUES (0, 0)");
    }
}

DateTime ServerClock::Now() {
    const DateTime next = last_ + TimeSpan(1);
    DateTime now = deviceClock_() + ahead_;
    const bool isSetBack = now < next;
    if (isSetBack) {
        ahead_ += next - now;
        now = next;
    }
    last_ = now;
    if (isSetBack || now - stored_ >= StoreInterval) {
        db_("UPDATE clock SET ahead = ?, last = ?", ahead_.Ticks(), now.Ticks());
        stored_ = now;
    }
    return now;
}

}  // namespace Qarn
