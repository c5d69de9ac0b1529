/*
 * Converts dates between ticks, calendar fields, time zones and text. A date is a count of ticks
 * since the start of year 1 together with a kind, and the calendar fields are worked out from the
 * ticks on each call. Both the constructor from fields and the parsers check their fields with
 * TicksOf, but the constructor throws where the parsers return none. Local time depends on the
 * zone that the device has at the moment of the call.
 */
#include "engine/base/DateTime.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <stdexcept>

#include "engine/base/Text.h"

namespace Engine {

namespace {

namespace chrono = std::chrono;
using chrono::sys_days;

constexpr sys_days FirstDay = chrono::year(1) / 1 / 1;
// A default sys_days is 1 January 1970, which is 719162 days after FirstDay.
constexpr std::int64_t UnixEpoch = (sys_days() - FirstDay).count() * TimeSpan::TicksPerDay;
// The first tick of the year 10000, so the last valid one is End - 1.
constexpr std::int64_t End = (sys_days(chrono::year(10000) / 1 / 1) - FirstDay).count() * TimeSpan::TicksPerDay;

// Three letters for each name, so that name n starts at 3 * n. Sunday comes first to match
// c_encoding, which numbers it 0.
constexpr std::string_view DayNames = "SunMonTueWedThuFriSat";
constexpr std::string_view MonthNames = "JanFebMarAprMayJunJulAugSepOctNovDec";

sys_days DayOf(std::int64_t ticks) { return FirstDay + chrono::days(ticks / TimeSpan::TicksPerDay); }
chrono::year_month_day CalendarDayOf(std::int64_t ticks) { return DayOf(ticks); }

int DaysIn(int year, int month) {
    const auto last = chrono::year(year) / month / chrono::last;
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

// None if there is no such date.
std::optional<std::int64_t> TicksOf(int year, int month, int day, int hour, int minute, int second) {
    const auto isWithin = [](int value, int min, int max) { return value >= min && value <= max; };
    // The order matters: DaysIn is called only once the year and month are known to be valid.
    const bool isDay = isWithin(year, 1, 9999) && isWithin(month, 1, 12) && isWithin(day, 1, DaysIn(year, month));
    const bool isTime = isWithin(hour, 0, 23) && isWithin(minute, 0, 59) && isWithin(second, 0, 59);
    if (!isDay || !isTime) return std::nullopt;
    return (sys_days(chrono::year(year) / month / day) - FirstDay).count() * TimeSpan::TicksPerDay +
           hour * TimeSpan::TicksPerHour + minute * TimeSpan::TicksPerMinute + second * TimeSpan::TicksPerSecond;
}

// Ticks that local time is ahead of UTC, in whole minutes, because texts have no finer offsets.
std::int64_t LocalOffset(std::int64_t utcTicks) {
    const std::time_t seconds = (utcTicks - UnixEpoch) / TimeSpan::TicksPerSecond;
    std::tm local;
    tzset();  // the device may be in another zone by now, which localtime_r doesn't notice everywhere
    // The division drops odd seconds: an offset of 1172 seconds counts as 19 minutes. If the
    // lookup fails, local time equals UTC.
    return localtime_r(&seconds, &local) ? local.tm_gmtoff / 60 * TimeSpan::TicksPerMinute : 0;
}

// Near a switch to or from summer time the first offset can be wrong, but it is close enough to look up the right one.
std::int64_t LocalToUtc(std::int64_t ticks) { return ticks - LocalOffset(ticks - LocalOffset(ticks)); }

// The date with the ticks that it has in another time zone, clamped to the calendar. The unset date keeps its ticks.
DateTime ToKind(DateKind kind, DateTime date, std::int64_t ticks) {
    // Without the clamp, a shift at either end of the calendar would make the constructor throw.
    return date.IsSet() ? DateTime(std::clamp<std::int64_t>(ticks, 0, End - 1), kind) : date.WithKind(kind);
}

// Parses a text from left to right.
struct DateReader {
    bool Accept(char c) {
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }
    // A failure sticks, and Digits returns 0 from then on, so Parse needs to check only once, at
    // its end.
    void Expect(char c) { failed |= !Accept(c); }

    bool IsAtDigit() const { return !rest.empty() && rest.front() >= '0' && rest.front() <= '9'; }
    int Digits(int count) {
        int number = 0;
        for (; count > 0; --count) {
            failed |= !IsAtDigit();
            if (failed) return 0;
            number = 10 * number + (rest.front() - '0');
            rest.remove_prefix(1);
        }
        return number;
    }
    // The digits after the decimal point of the seconds, as ticks. Further digits than a tick has are ignored.
    std::int64_t Fraction() {
        std::int64_t ticks = 0;
        // The first digit counts tenths of a second, so ".25" gives 2,500,000 ticks. After the
        // seventh digit the unit is 0, and further digits are read without effect.
        for (auto unit = TimeSpan::TicksPerSecond / 10; !failed && IsAtDigit(); unit /= 10) ticks += Digits(1) * unit;
        return ticks;
    }

    std::string_view rest;
    bool failed = false;
};

}  // namespace

DateTime::DateTime(std::int64_t ticks, DateKind kind) : ticks_(ticks), kind_(kind) {
    if (ticks < 0 || ticks >= End) throw std::out_of_range("a date lies outside the years 1 to 9999");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind) : kind_(kind) {
    const auto ticks = TicksOf(year, month, day, hour, minute, second);
    if (!ticks) {
        throw std::out_of_range(
            fmt::format("there is no date {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
    }
    ticks_ = *ticks;
}

DateTime DateTime::UtcNow() {
    const auto now = chrono::system_clock::now().time_since_epoch();
    // A tick is 100 nanoseconds.
    return DateTime(UnixEpoch + chrono::nanoseconds(now).count() / 100, DateKind::Utc);
}

DateTime DateTime::Now() { return UtcNow().ToLocal(); }

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    return DateTime(UnixEpoch, DateKind::Utc) + TimeSpan(TimeSpan::TicksPerSecond) * seconds;
}

std::int64_t DateTime::UnixSeconds() const { return (ticks_ - UnixEpoch) / TimeSpan::TicksPerSecond; }

int DateTime::Year() const { return static_cast<int>(CalendarDayOf(ticks_).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarDayOf(ticks_).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarDayOf(ticks_).day())); }
int DateTime::DayOfWeek() const { return static_cast<int>(chrono::weekday(DayOf(ticks_)).c_encoding()); }

DateTime DateTime::AddMonths(int months) const {
    // Counts months from year 0, with January as 0, so that division and remainder give the year
    // and month. 31 January 2023 plus one month is 24277, which is 2023 with remainder 1:
    // February, where the day is cut to 28.
    const std::int64_t sum = 12 * Year() + Month() - 1 + std::int64_t(months);
    const int year = static_cast<int>(sum / 12), month = static_cast<int>(sum % 12) + 1;
    // The time is added afterwards because the constructor takes no fractions of a second.
    return DateTime(year, month, std::min(Day(), DaysIn(year, month)), 0, 0, 0, kind_) + TimeOfDay();
}

DateTime operator+(DateTime date, TimeSpan span) {
    // The constructor checks the sum, so leaving the calendar throws.
    return DateTime((TimeSpan(date.ticks_) + span).Ticks(), date.kind_);
}

DateTime DateTime::ToUtc() const {
    // A date of kind None is taken as local time here, whereas ToLocal takes it as UTC.
    return kind_ == DateKind::Utc ? *this : ToKind(DateKind::Utc, *this, LocalToUtc(ticks_));
}

DateTime DateTime::ToLocal() const {
    return kind_ == DateKind::Local ? *this : ToKind(DateKind::Local, *this, ticks_ + LocalOffset(ticks_));
}

std::string DateTime::ToText() const {
    const TimeSpan time = TimeOfDay();
    std::string text = fmt::format("{}T{:02}:{:02}:{:02}.{:07}", ToDateText(), time.Hours(), time.Minutes(),
                                   time.Seconds(), ticks_ % TimeSpan::TicksPerSecond);
    if (kind_ == DateKind::Utc) return text + 'Z';
    if (kind_ == DateKind::None) return text;
    // The offset is the one in force at this date, not today's.
    const TimeSpan offset(ticks_ - LocalToUtc(ticks_));
    // The sign is written separately, because an offset of minus 30 minutes has no hours to carry
    // it.
    return text + fmt::format("{}{:02}:{:02}", offset < TimeSpan() ? '-' : '+', std::abs(offset.Hours()),
                              std::abs(offset.Minutes()));
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    DateReader in{Trim(text)};
    const int year = in.Digits(4);
    in.Expect('-');
    const int month = in.Digits(2);
    in.Expect('-');
    const int day = in.Digits(2);

    int hour = 0, minute = 0, second = 0;
    std::int64_t fraction = 0;
    // The time may be left out, and so may its seconds.
    if (in.Accept('T') || in.Accept(' ')) {
        hour = in.Digits(2);
        in.Expect(':');
        minute = in.Digits(2);
        if (in.Accept(':')) second = in.Digits(2);
        if (in.Accept('.')) fraction = in.Fraction();
    }

    DateKind kind = DateKind::None;
    std::int64_t offset = 0;
    if (in.Accept('Z')) {
        kind = DateKind::Utc;
    } else if (const bool isNegative = in.Accept('-'); isNegative || in.Accept('+')) {
        kind = DateKind::Local;
        offset = in.Digits(2) * TimeSpan::TicksPerHour;
        // Accepts "+02", "+0200" and "+02:00" alike.
        if (in.Accept(':') || in.IsAtDigit()) offset += in.Digits(2) * TimeSpan::TicksPerMinute;
        if (isNegative) offset = -offset;
    }

    const auto ticks = TicksOf(year, month, day, hour, minute, second);
    if (in.failed || !in.rest.empty() || !ticks) return std::nullopt;
    // The fraction is less than a second, so even the last second of 9999 stays below End.
    const DateTime date(*ticks + fraction, kind);
    // The offset in the text needn't be the device's, so the date goes through UTC: "12:00+02:00"
    // is 10:00 UTC, which is 05:00 on a device five hours behind.
    return kind == DateKind::Local ? ToKind(DateKind::Utc, date, date.ticks_ - offset).ToLocal() : date;
}

std::string DateTime::ToDateText() const { return fmt::format("{:04}-{:02}-{:02}", Year(), Month(), Day()); }

std::string DateTime::ToHttpText() const {
    const DateTime utc = ToUtc();
    const TimeSpan time = utc.TimeOfDay();
    return fmt::format("{}, {:02} {} {:04} {:02}:{:02}:{:02} GMT", DayNames.substr(3 * utc.DayOfWeek(), 3), utc.Day(),
                       MonthNames.substr(3 * (utc.Month() - 1), 3), utc.Year(), time.Hours(), time.Minutes(),
                       time.Seconds());
}

std::optional<DateTime> DateTime::ParseHttp(std::string_view text) {
    // The fixed positions below rely on this length, since substr throws when it starts past the
    // end.
    if (text.size() != 29) return std::nullopt;
    // Digits gives 0 for anything unreadable. TicksOf or the final comparison then rejects the
    // text.
    const auto number = [&](int at, int digits) { return DateReader{text.substr(at, digits)}.Digits(digits); };
    // "Mar" is found at 6, which gives 3. An unknown name becomes -1 and so January, which the
    // final comparison rejects.
    const int month = static_cast<int>(MonthNames.find(text.substr(8, 3))) / 3 + 1;
    const auto ticks = TicksOf(number(12, 4), month, number(5, 2), number(17, 2), number(20, 2), number(23, 2));
    if (!ticks) return std::nullopt;
    const DateTime date(*ticks, DateKind::Utc);
    // The rest of the text, such as the name of the day, has to be right as well.
    return date.ToHttpText() == text ? std::optional(date) : std::nullopt;
}

}  // namespace Engine
