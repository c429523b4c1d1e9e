// Points in time and spans between them, in steps of 100 ns since the year 1.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/core/Type.h"

class TimeSpan {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    static constexpr TimeSpan FromTicks(int64_t ticks) { return TimeSpan(ticks); }
    static constexpr TimeSpan FromSeconds(double seconds) { return TimeSpan(int64_t(seconds * TicksPerSecond)); }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr int64_t Ticks() const { return _ticks; }
    constexpr double TotalSeconds() const { return double(_ticks) / TicksPerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    // The parts of days, hours, minutes and seconds; negative in a negative span.
    constexpr int Days() const { return int(_ticks / TicksPerSecond / 86400); }
    constexpr int Hours() const { return int(_ticks / TicksPerSecond / 3600 % 24); }
    constexpr int Minutes() const { return int(_ticks / TicksPerSecond / 60 % 60); }
    constexpr int Seconds() const { return int(_ticks / TicksPerSecond % 60); }

    auto operator<=>(const TimeSpan&) const = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a._ticks + b._ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a._ticks - b._ticks); }
    constexpr TimeSpan operator-() const { return TimeSpan(-_ticks); }

private:
    explicit constexpr TimeSpan(int64_t ticks) : _ticks(ticks) {}
    int64_t _ticks = 0;
};

// From the first moment of year 1 to the last of year 9999; reckoning stops at both ends.
class DateTime {
public:
    constexpr DateTime() = default;
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromTicks(int64_t ticks);
    static DateTime FromUnixSeconds(int64_t seconds);

    static DateTime UtcNow();
    static DateTime Now();     // local
    DateTime ToLocal() const;  // of one in UTC
    DateTime ToUtc() const;    // of a local one

    int64_t Ticks() const { return _ticks; }
    int64_t UnixSeconds() const;
    int Year() const;
    int Month() const;  // from 1
    int Day() const;    // from 1
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int DayOfYear() const;  // from 1
    int DayOfWeek() const;  // Sunday 0
    DateTime Date() const;  // its midnight
    TimeSpan TimeOfDay() const;

    auto operator<=>(const DateTime&) const = default;
    friend DateTime operator+(DateTime time, TimeSpan span) { return FromTicks(time._ticks + span.Ticks()); }
    friend DateTime operator-(DateTime time, TimeSpan span) { return FromTicks(time._ticks - span.Ticks()); }
    friend TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan::FromTicks(a._ticks - b._ticks); }

private:
    int64_t _ticks = 0;
};

// Patterns of dates: "MM/dd/yyyy HH:mm:ss", "MM/dd/yyyy", "ddd, dd MMM yyyy HH:mm:ss 'GMT'"; names are English.
std::string ToText(DateTime time, std::string_view pattern = "MM/dd/yyyy HH:mm:ss");
std::optional<DateTime> ParseDateTime(std::string_view text, std::string_view pattern = "MM/dd/yyyy HH:mm:ss");
// Patterns of spans: "mm\:ss", "m\:ss". The parts only: of 75 minutes 15 are shown.
std::string ToText(TimeSpan span, std::string_view pattern = "hh\\:mm\\:ss");

class Clock {
public:
    // Tests: the time in UTC, which goes on from there with Time::RealNow(). None: the system's time again.
    static void Set(std::optional<DateTime> utc);
};
