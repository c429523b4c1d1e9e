/*
 * Turns tick counts into calendar dates, local time and text, and back. A DateTime holds nothing
 * but ticks since the start of year 1, and FromTicks keeps them in range, so the calendar getters
 * can divide without caring about negative numbers. UtcNow reads the system clock unless
 * Clock::Set has put a fixed one in the shared fixedClock. Writing and parsing walk the same
 * patterns with TakePiece and find their numbers through Fields, so both understand the same
 * letters. The type descriptions at the end use these functions to store values in JSON.
 */
#include "runtime/core/DateTime.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <ctime>

#include "runtime/core/Describe.h"
#include "runtime/core/Json.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace {

using namespace std::chrono;

constexpr int64_t TicksPerDay = TimeSpan::TicksPerSecond * 86400;
constexpr sys_days FirstDay = year(1) / 1 / 1;
// The tick just before year 10000 begins.
constexpr int64_t LastTick = (sys_days(year(10000) / 1 / 1) - FirstDay).count() * TicksPerDay - 1;

sys_days DayOf(int64_t ticks) { return FirstDay + days(ticks / TicksPerDay); }

struct FixedClock {
    DateTime utc;
    double since;
};
// While set, it replaces the system clock: utc is the time given, since the reading of
// Time::RealNow() at that moment.
std::optional<FixedClock> fixedClock;

}  // namespace

// An impossible date, such as 30 February, leaves the ticks at 0, the first moment of year 1. The
// time of day is not checked but added, so hour 25 becomes 01:00 on the next day.
DateTime::DateTime(int y, int month, int day, int hour, int minute, int second) {
    const year_month_day date = year(y) / month / day;
    if (!date.ok() || y < 1 || y > 9999) return;
    *this = FromTicks((sys_days(date) - FirstDay).count() * TicksPerDay) +
            TimeSpan::FromTicks((hour * 3600 + minute * 60 + second) * TimeSpan::TicksPerSecond);
}

// The sums and differences that yield a DateTime come through here too, which is why they stop at
// the ends of the range instead of leaving it.
DateTime DateTime::FromTicks(int64_t ticks) {
    DateTime time;
    time._ticks = std::clamp<int64_t>(ticks, 0, LastTick);
    return time;
}

// Days from the first day of year 1 to 1 January 1970, the day a default sys_days stands for.
constexpr int64_t UnixDays = (sys_days() - FirstDay).count();
DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    // The seconds are clamped before they are multiplied, as a huge input would overflow 64 bits
    // before FromTicks could limit it.
    constexpr int64_t furthest = LastTick / TimeSpan::TicksPerSecond;
    return FromTicks(UnixDays * TicksPerDay + std::clamp(seconds, -furthest, furthest) * TimeSpan::TicksPerSecond);
}
// Ticks are never negative, so the division rounds down before 1970 as well: half a second before
// it gives -1.
int64_t DateTime::UnixSeconds() const { return _ticks / TimeSpan::TicksPerSecond - UnixDays * 86400; }

DateTime DateTime::UtcNow() {
    if (fixedClock) return fixedClock->utc + TimeSpan::FromSeconds(Time::RealNow() - fixedClock->since);
    // The system clock's own step differs between platforms, so its count is converted to steps of
    // 100 ns first.
    const auto sinceUnix = duration_cast<duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>>(
        system_clock::now().time_since_epoch());
    return FromTicks(UnixDays * TicksPerDay + sinceUnix.count());
}
DateTime DateTime::Now() { return UtcNow().ToLocal(); }

void Clock::Set(std::optional<DateTime> utc) {
    fixedClock = utc ? std::optional(FixedClock{*utc, Time::RealNow()}) : std::nullopt;
}

namespace {

// Seconds to add to UTC for local time at that moment, daylight saving included; 0 if the system
// cannot convert it.
int64_t OffsetAt(std::time_t utc) {
    // localtime_r need not look at the time zone setting again by itself.
    tzset();  // the player may have travelled
    std::tm local{};
    return localtime_r(&utc, &local) ? local.tm_gmtoff : 0;
}

}  // namespace

DateTime DateTime::ToLocal() const { return *this + TimeSpan::FromSeconds(double(OffsetAt(UnixSeconds()))); }
DateTime DateTime::ToUtc() const {
    // The offset depends on the moment that is looked for; one correction settles all but the doubled hour. In an hour
    // that the clocks leave out they are not yet put forward.
    const int64_t first = OffsetAt(UnixSeconds()), guess = OffsetAt(UnixSeconds() - first);
    // With offsets of +1 h before and +2 h after a change at 01:00 UTC, local 02:30 does not
    // exist. Here first is +2 h and guess +1 h, but at 01:30 UTC the offset is +2 h again, so they
    // disagree. The smaller offset is the one before the change and gives 01:30 UTC. West of
    // Greenwich first can be the smaller one, hence the min.
    const bool isLeftOut = OffsetAt(UnixSeconds() - guess) != guess;
    return *this - TimeSpan::FromSeconds(double(isLeftOut ? std::min(first, guess) : guess));
}

int DateTime::Year() const { return int(year_month_day(DayOf(_ticks)).year()); }
int DateTime::Month() const { return int(unsigned(year_month_day(DayOf(_ticks)).month())); }
int DateTime::Day() const { return int(unsigned(year_month_day(DayOf(_ticks)).day())); }
int DateTime::DayOfYear() const { return int((DayOf(_ticks) - sys_days(year(Year()) / 1 / 1)).count()) + 1; }
// Sunday is 0, which is also the order of DayNames.
int DateTime::DayOfWeek() const { return int(weekday(DayOf(_ticks)).c_encoding()); }
DateTime DateTime::Date() const { return FromTicks(_ticks - _ticks % TicksPerDay); }
TimeSpan DateTime::TimeOfDay() const { return TimeSpan::FromTicks(_ticks % TicksPerDay); }

// ---- text ----

namespace {

constexpr std::array<std::string_view, 7> DayNames = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
constexpr std::array<std::string_view, 12> MonthNames = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                         "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// Takes the next piece of a pattern: a run of one letter, a quoted text, or a single sign.
std::string_view TakePiece(std::string_view& pattern) {
    // The pattern must not be empty. "dd MMM" comes off as "dd", " " and "MMM" in three calls.
    size_t length = 1;
    if (pattern[0] == '\'') length = std::min(pattern.find('\'', 1), pattern.size() - 1) + 1;
    else if (pattern[0] == '\\') length = std::min<size_t>(2, pattern.size());
    else if (std::isalpha(static_cast<unsigned char>(pattern[0])))
        length = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
    const std::string_view piece = pattern.substr(0, length);
    pattern.remove_prefix(length);
    return piece;
}

// The text a piece stands for when it is no field: \: gives a colon, 'GMT' gives GMT, and other
// pieces give themselves.
std::string_view Literal(std::string_view piece) {
    if (piece[0] == '\\') return piece.substr(1);
    return piece[0] == '\'' ? piece.substr(1, piece.size() - 2) : piece;
}

// Pads but never cuts: 7 in two digits is "07", 123 stays "123". The sign is dropped, so a
// negative span reads like a positive one.
std::string Padded(int number, size_t digits) {
    std::string text = std::to_string(std::abs(number));
    return std::string(digits - std::min(digits, text.size()), '0') + text;
}

// The defaults fill in what a parsed pattern leaves out: "HH:mm" alone yields a time on the first
// day of year 1.
struct Fields {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;

    // Returns a pointer so that Write can read the field and ParseDateTime can set it. Both h and
    // H count 24 hours.
    int* Named(char letter) {
        switch (letter) {
            case 'y': return &year;
            case 'M': return &month;
            case 'd': return &day;
            case 'H':
            case 'h': return &hour;
            case 'm': return &minute;
            case 's': return &second;
            default: return nullptr;
        }
    }
};

std::string Write(std::string_view pattern, Fields fields, int dayOfWeek) {
    std::string text;
    while (!pattern.empty()) {
        const std::string_view piece = TakePiece(pattern);
        // The names and the short year are tested before Named, which would take their first
        // letters for plain numbers.
        if (piece == "ddd") text += DayNames[size_t(dayOfWeek)];
        else if (piece == "MMM") text += MonthNames[size_t(fields.month - 1)];
        else if (piece == "yy") text += Padded(fields.year % 100, 2);
        else if (const int* number = fields.Named(piece[0])) text += Padded(*number, piece.size());
        else text += Literal(piece);
    }
    return text;
}

// Compares exactly three characters, case included, and removes them from the text only on a
// match.
template <size_t N>
std::optional<int> TakeName(std::string_view& text, const std::array<std::string_view, N>& names) {
    const auto found = std::find(names.begin(), names.end(), text.substr(0, 3));
    if (found == names.end()) return std::nullopt;
    text.remove_prefix(3);
    return int(found - names.begin());
}

}  // namespace

std::string ToText(DateTime time, std::string_view pattern) {
    return Write(pattern, {time.Year(), time.Month(), time.Day(), time.Hour(), time.Minute(), time.Second()},
                 time.DayOfWeek());
}

std::string ToText(TimeSpan span, std::string_view pattern) {
    // Year and month are mere fillers; a span's days go where a date has its day of the month.
    return Write(pattern, {1, 1, span.Days(), span.Hours(), span.Minutes(), span.Seconds()}, 0);
}

// Text and pattern are used up side by side; the result is empty at the first mismatch, for text
// left over or for values out of range.
std::optional<DateTime> ParseDateTime(std::string_view text, std::string_view pattern) {
    Fields fields;
    std::optional<int> dayOfWeek;
    text = Trim(text);
    while (!pattern.empty()) {
        const std::string_view piece = TakePiece(pattern);
        if (piece == "ddd") {
            if (!(dayOfWeek = TakeName(text, DayNames))) return std::nullopt;
        } else if (piece == "MMM") {
            const auto month = TakeName(text, MonthNames);
            if (!month) return std::nullopt;
            fields.month = *month + 1;
        } else if (int* number = fields.Named(piece[0])) {
            // A number needs exactly as many digits as the pattern has letters: "MM" takes "03"
            // but not "3/". The check for digits also turns away signs.
            const auto digits = text.substr(0, piece.size());
            const auto parsed = digits.size() == piece.size() ? TryParse<uint16_t>(digits) : std::nullopt;
            if (!parsed || digits.find_first_not_of("0123456789") != std::string_view::npos) return std::nullopt;
            *number = *parsed;
            text.remove_prefix(piece.size());
        } else {
            if (!text.starts_with(Literal(piece))) return std::nullopt;
            text.remove_prefix(Literal(piece).size());
        }
    }
    const year_month_day date = year(fields.year) / fields.month / fields.day;
    // The time of day is checked here because the constructor would carry hour 24 over into the
    // next day.
    if (!text.empty() || !date.ok() || fields.year < 1 || fields.hour > 23 || fields.minute > 59 || fields.second > 59)
        return std::nullopt;
    const DateTime time(fields.year, fields.month, fields.day, fields.hour, fields.minute, fields.second);
    // A weekday in the text must fit the date: "Mon" passes for 1 January 2024, "Sun" does not.
    return dayOfWeek && *dayOfWeek != time.DayOfWeek() ? std::nullopt : std::optional(time);
}

// ---- in files: dates as text, spans as seconds ----

const Type& DescribedTypeOf(TypeTag<DateTime>) {
    static const Type& type = []() -> const Type& {
        TypeBuilder<DateTime> builder;
        builder.Values().read = [](void* to, const JsonNode& node, ReadContext&) {
            // Text that does not parse leaves the target as it was and reports failure.
            const auto time = ParseDateTime(node.Text());
            if (time) *static_cast<DateTime*>(to) = *time;
            return time.has_value();
        };
        builder.Values().write = [](const void* from, JsonWriter& writer, WriteContext&) {
            // The default pattern ends at whole seconds, so fractions of a second are lost in
            // files.
            writer.Value(ToText(*static_cast<const DateTime*>(from)));
        };
        return builder.Build();
    }();
    return type;
}

const Type& DescribedTypeOf(TypeTag<TimeSpan>) {
    static const Type& type = []() -> const Type& {
        TypeBuilder<TimeSpan> builder;
        builder.Values().read = [](void* to, const JsonNode& node, ReadContext&) {
            if (node.IsNumber()) *static_cast<TimeSpan*>(to) = TimeSpan::FromSeconds(node.Number());
            return node.IsNumber();
        };
        builder.Values().write = [](const void* from, JsonWriter& writer, WriteContext&) {
            writer.Value(static_cast<const TimeSpan*>(from)->TotalSeconds());
        };
        return builder.Build();
    }();
    return type;
}
