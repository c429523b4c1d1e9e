// Values of all types in the preferences, which keep whole numbers, floats and texts only.
#pragma once

#include "persistence/TypedValues.h"
#include "runtime/core/Text.h"
#include "runtime/files/Preferences.h"

namespace TovakEngine {

// The type T picks the form: int32_t, float and SaveText have their own calls, bool is kept as a
// whole number, and the others become text that Get parses back. The type is not stored with the
// value, so a key should be read as the type it was written with.
class PlayerPrefsUtils : public TypedFacade<PlayerPrefsUtils> {
public:
    // What cannot be read as the wanted type gives the default.
    template <class T>
    static T Get(const std::string& key, const T& defaultValue) {
        // Tested first so that the default comes back unchanged: an empty SaveText stays empty
        // here, while the branch for texts below would turn it into "".
        if (!Preferences::Has(key)) return defaultValue;
        if constexpr (std::is_same_v<T, int32_t>) return Preferences::GetInt(key, defaultValue);
        else if constexpr (std::is_same_v<T, float>) return Preferences::GetFloat(key, defaultValue);
        else if constexpr (std::is_same_v<T, bool>) return Preferences::GetInt(key, defaultValue) != 0;
        else if constexpr (std::is_same_v<T, SaveText>) return Preferences::GetText(key, defaultValue.value_or(""));
        else if constexpr (std::is_same_v<T, DateTime>)
            return ParseSavedDateTime(Preferences::GetText(key)).value_or(defaultValue);
        else return TryParse<T>(Preferences::GetText(key)).value_or(defaultValue);
    }
    template <class T>
    static void Set(const std::string& key, const T& value) {
        // A bool becomes 1 or 0, which Get reads back with != 0. An int64_t such as 5000000000
        // does not fit an int32_t and goes as text.
        if constexpr (std::is_same_v<T, int32_t> || std::is_same_v<T, bool>) Preferences::SetInt(key, value);
        else if constexpr (std::is_same_v<T, float>) Preferences::SetFloat(key, value);
        else if constexpr (std::is_same_v<T, SaveText>) Preferences::SetText(key, value);
        else Preferences::SetText(key, ToText(value));
    }
    // Drops the time of day. The month comes first, with two digits: the 7th of March begins with
    // 03/07.
    static void SetDate(const std::string& key, DateTime value) {
        Preferences::SetText(key, ToText(value, "MM/dd/yyyy"));
    }

    static bool HasKey(const std::string& key) { return Preferences::Has(key); }
    static void DeleteKey(const std::string& key) { Preferences::Delete(key); }
    static bool Save() { return Preferences::Flush(); }
};

}  // namespace TovakEngine
