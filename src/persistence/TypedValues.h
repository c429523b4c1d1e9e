// The named operations for each type of saved value, over the templates Get and Set of the class that has them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>

#include "runtime/core/DateTime.h"

namespace TovakEngine {

using SaveText = std::optional<std::string>;  // none differs from ""
using SaveValue = std::variant<bool, int32_t, int64_t, uint64_t, float, double, SaveText>;

// The member for a value's type in any of the enumerations that list them.
template <class EValueType, class T>
constexpr EValueType TypeFor(const T&) {
    // T comes from the argument, whose value is ignored. The branches not taken are never
    // instantiated, so an enumeration needs only the members for the types it is asked about; one
    // without DATE_TIME works until a DateTime is passed. Whatever matches no branch counts as
    // STRING: SaveText and std::string, but also int16_t or an enumeration.
    if constexpr (std::is_same_v<T, bool>) return EValueType::BOOL;
    else if constexpr (std::is_same_v<T, int32_t>) return EValueType::INT;
    else if constexpr (std::is_same_v<T, int64_t>) return EValueType::LONG;
    else if constexpr (std::is_same_v<T, uint64_t>) return EValueType::ULONG;
    else if constexpr (std::is_same_v<T, float>) return EValueType::FLOAT;
    else if constexpr (std::is_same_v<T, double>) return EValueType::DOUBLE;
    else if constexpr (std::is_same_v<T, DateTime>) return EValueType::DATE_TIME;
    else return EValueType::STRING;
}

// For objects: `T Get(key, default)` and `void Set(key, value)`.
template <class Self>
class TypedStore {
public:
    using Key = const std::string&;
    // In all these getters the parameter fixes the type before Get sees it, so Get can choose by
    // the type of the default. GetLong(key, 5) hands on an int64_t, where a bare Get(key, 5) would
    // be given an int.
    bool GetBool(Key key, bool defaultValue = false) { return Own().Get(key, defaultValue); }
    int32_t GetInt(Key key, int32_t defaultValue = 0) { return Own().Get(key, defaultValue); }
    int64_t GetLong(Key key, int64_t defaultValue = 0) { return Own().Get(key, defaultValue); }
    uint64_t GetULong(Key key, uint64_t defaultValue = 0) { return Own().Get(key, defaultValue); }
    float GetFloat(Key key, float defaultValue = 0) { return Own().Get(key, defaultValue); }
    double GetDouble(Key key, double defaultValue = 0) { return Own().Get(key, defaultValue); }
    // Left out, the default is none and not "", so the two stay distinct for Get.
    SaveText GetString(Key key, const SaveText& defaultValue = {}) { return Own().Get(key, defaultValue); }
    DateTime GetDateTime(Key key, DateTime defaultValue = {}) { return Own().Get(key, defaultValue); }

    // The conversion to the named type happens at the call, before Set: SetInt(key, 2.9) hands on
    // 2, and SetBool makes true of any number but zero.
    void SetBool(Key key, bool value) { Own().Set(key, value); }
    void SetInt(Key key, int32_t value) { Own().Set(key, value); }
    void SetLong(Key key, int64_t value) { Own().Set(key, value); }
    void SetULong(Key key, uint64_t value) { Own().Set(key, value); }
    void SetFloat(Key key, float value) { Own().Set(key, value); }
    void SetDouble(Key key, double value) { Own().Set(key, value); }
    // Text literals become SaveText here, so Set is given that type and not a character pointer;
    // an empty optional passes through as none.
    void SetString(Key key, const SaveText& value) { Own().Set(key, value); }
    void SetDateTime(Key key, DateTime value) { Own().Set(key, value); }

private:
    // The cast is resolved at compile time and is valid only when the object really is a Self that
    // derives from TypedStore<Self>. Get and Set must be reachable from this base, so a private
    // one needs a friend declaration.
    Self& Own() { return static_cast<Self&>(*this); }
};

// For static classes. Further arguments, such as a group, are handed on.
template <class Self>
class TypedFacade {
public:
    using Key = const std::string&;
    // The further arguments come after the default, so whoever passes a group must write the
    // default too: GetInt(key, 0, group) becomes Self::Get(key, 0, group). Without any, the pack
    // is empty and Get receives two arguments. Self::Get is looked up only when a getter is used,
    // so Self may still be incomplete where it names this class as its base.
    static bool GetBool(Key key, bool defaultValue = false, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static int32_t GetInt(Key key, int32_t defaultValue = 0, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static int64_t GetLong(Key key, int64_t defaultValue = 0, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static uint64_t GetULong(Key key, uint64_t defaultValue = 0, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static float GetFloat(Key key, float defaultValue = 0, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static double GetDouble(Key key, double defaultValue = 0, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    // None is the default here as well, so a caller who wants "" for it has to say so.
    static SaveText GetString(Key key, const SaveText& defaultValue = {}, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }
    static DateTime GetDateTime(Key key, DateTime defaultValue = {}, const auto&... where) {
        return Self::Get(key, defaultValue, where...);
    }

    // In the setters the further arguments follow the value directly: SetInt(key, 3, group)
    // becomes Self::Set(key, 3, group), with the 3 already an int32_t. A type that Set does not
    // take is an error only once its named setter is called.
    static void SetBool(Key key, bool value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetInt(Key key, int32_t value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetLong(Key key, int64_t value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetULong(Key key, uint64_t value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetFloat(Key key, float value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetDouble(Key key, double value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetString(Key key, const SaveText& value, const auto&... where) { Self::Set(key, value, where...); }
    static void SetDateTime(Key key, DateTime value, const auto&... where) { Self::Set(key, value, where...); }
};

// "03/07/2024 14:05:09", or the date alone.
std::optional<DateTime> ParseSavedDateTime(const SaveText& text);

}  // namespace TovakEngine
