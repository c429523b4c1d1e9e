/*
 * Turns kinds of feedback into calls on Android's vibrator service, made through Java. DoVibrate
 * and DoHaptic ask the stored switch first; DoHaptic then picks one impact or a row of them, which
 * Play hands to the AndroidVibrate overloads. Those don't look at the switch, so whoever calls
 * them directly has to. The overloads with amplitudes drop these on systems that are too old for
 * them.
 */
#include "presentation/audio/HapticManager.h"

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/files/Preferences.h"
#include "runtime/services/Java.h"

namespace {

constexpr const char* ActiveKey = "vibrate";
constexpr int64_t PlainDuration = 400;
constexpr int FirstWithStrengths = 26;  // version of the phone's interface

struct Impact {
    int64_t duration;  // milliseconds
    int32_t amplitude;
};
constexpr Impact light{20, 40}, medium{40, 120}, heavy{80, 255};

JavaRef Vibrator() {
    static const JavaRef vibrator = Java::Activity()->Call<JavaRef>("getSystemService", std::string("vibrator"));
    return vibrator;
}
// Android has this class only from FirstWithStrengths on, so the version must be checked before
// this is called.
JavaRef Effects() { return Java::Class("android.os.VibrationEffect"); }

void Play(Impact impact) { HapticManager::AndroidVibrate(impact.duration, impact.amplitude); }
// Joins impacts into one waveform: light and heavy give the pattern 0, 20, 20, 80 with the
// amplitudes 0, 40, 0, 255. Both lists grow by two for each impact, as createWaveform wants them
// equally long.
void Play(std::initializer_list<Impact> impacts) {
    constexpr int64_t pause = 20;
    std::vector<int64_t> pattern;
    std::vector<int32_t> amplitudes;
    for (const Impact& impact : impacts) {
        // The leading 0 lets the first impact begin at once, while later ones wait for the pause.
        pattern.insert(pattern.end(), {pattern.empty() ? 0 : pause, impact.duration});
        amplitudes.insert(amplitudes.end(), {0, impact.amplitude});
    }
    HapticManager::AndroidVibrate(pattern, amplitudes, -1);
}

}  // namespace

// A player who has never chosen gets the default; a stored value other than 1 counts as off.
bool HapticManager::IsActive() { return Preferences::GetInt(ActiveKey, IS_DEFAULT_ON) == 1; }
void HapticManager::SetIsActive(bool isActive) { Preferences::SetInt(ActiveKey, isActive); }

void HapticManager::DoVibrate() {
    if (!IsActive()) return Log::Info(std::string(LOG_TAG) + "Vibrate DISABLED");
    Log::Info(std::string(LOG_TAG) + "Standard Vibrate");
    AndroidVibrate(PlainDuration);
}

void HapticManager::DoHaptic(eHapticType type) {
    if (!IsActive()) return;
    // Feedback is a mere extra, so a failing Java call must not reach the game's code.
    try {
        switch (type) {
            case eHapticType::SUCCESS: return Play({light, heavy});
            case eHapticType::WARNING: return Play({heavy, medium});
            case eHapticType::FAILURE: return Play({medium, medium, heavy, light});
            case eHapticType::SELECTION:
            case eHapticType::LIGHT_IMPACT: return Play(light);
            case eHapticType::MEDIUM_IMPACT: return Play(medium);
            case eHapticType::HEAVY_IMPACT: return Play(heavy);
        }
    } catch (const std::exception&) {
        // Not felt, then.
    }
}

void HapticManager::AndroidVibrate(int64_t milliseconds) { Vibrator()->Call("vibrate", milliseconds); }
void HapticManager::AndroidVibrate(int64_t milliseconds, int32_t amplitude) {
    if (AndroidSDKVersion() < FirstWithStrengths) return AndroidVibrate(milliseconds);
    Vibrator()->Call("vibrate", Effects()->Call<JavaRef>("createOneShot", milliseconds, amplitude));
}
void HapticManager::AndroidVibrate(const std::vector<int64_t>& pattern, int32_t repeat) {
    if (AndroidSDKVersion() < FirstWithStrengths) Vibrator()->Call("vibrate", pattern, repeat);
    else Vibrator()->Call("vibrate", Effects()->Call<JavaRef>("createWaveform", pattern, repeat));
}
void HapticManager::AndroidVibrate(const std::vector<int64_t>& pattern, const std::vector<int32_t>& amplitudes,
                                   int32_t repeat) {
    // The timings alone still give the same rhythm, as they alternate between off and on.
    if (AndroidSDKVersion() < FirstWithStrengths) return AndroidVibrate(pattern, repeat);
    Vibrator()->Call("vibrate", Effects()->Call<JavaRef>("createWaveform", pattern, amplitudes, repeat));
}
void HapticManager::AndroidCancelVibrations() { Vibrator()->Call("cancel"); }

int HapticManager::AndroidSDKVersion() {
    static const int version = [] {
        const std::string& description = Java::SystemDescription();
        // Reads up to three characters after the first dash: "API-33 (" gives "33 ", which is
        // trimmed to 33.
        return TryParse<int>(Trim(description.substr(description.find('-') + 1, 3))).value();
    }();
    return version;
}
