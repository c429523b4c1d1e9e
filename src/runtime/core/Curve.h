// A number that changes over time.
#pragma once

#include <vector>

#include "runtime/core/Enum.h"

class Curve {
    DESCRIBED(Curve)
public:
    struct Key {
        float time = 0, value = 0;
        float in = 0, out = 0;  // steepness before and behind the key, value per time

        bool operator==(const Key&) const = default;
    };
    enum class After { Stop, Loop, PingPong };

    std::vector<Key> keys;  // by time
    After after = After::Stop;

    float At(float time) const;  // 0 without keys; before the first key its value
    float StartTime() const { return keys.empty() ? 0 : keys.front().time; }
    float EndTime() const { return keys.empty() ? 0 : keys.back().time; }

    bool operator==(const Curve&) const = default;
};
DESCRIBE_ENUM(Curve::After, Stop, Loop, PingPong)
