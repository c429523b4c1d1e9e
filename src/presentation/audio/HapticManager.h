// Makes the phone shake, as long as the player wants it.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/core/Enum.h"

enum class eHapticType {
    SELECTION = 0,
    SUCCESS = 1,
    WARNING = 2,
    FAILURE = 3,
    LIGHT_IMPACT = 4,
    MEDIUM_IMPACT = 5,
    HEAVY_IMPACT = 6
};
DESCRIBE_ENUM(eHapticType, SELECTION, SUCCESS, WARNING, FAILURE, LIGHT_IMPACT, MEDIUM_IMPACT, HEAVY_IMPACT)

class HapticManager {
public:
    static constexpr const char* LOG_TAG = "[HapticManager] ";
    static constexpr bool IS_DEFAULT_ON = true;

    static bool IsActive();
    static void SetIsActive(bool isActive);
    static void ToggleVibrate() { SetIsActive(!IsActive()); }

    static void DoVibrate();
    static void DoHaptic(eHapticType type);  // never fails

    // Strengths from 1 to 255. Patterns tell how long it is off, on, off … The repeat is the place from which the pattern
    // goes on for ever; -1 for none.
    static void AndroidVibrate(int64_t milliseconds);
    static void AndroidVibrate(int64_t milliseconds, int32_t amplitude);
    static void AndroidVibrate(const std::vector<int64_t>& pattern, int32_t repeat);
    static void AndroidVibrate(const std::vector<int64_t>& pattern, const std::vector<int32_t>& amplitudes,
                               int32_t repeat);
    static void AndroidCancelVibrations();
    static int AndroidSDKVersion();
};
