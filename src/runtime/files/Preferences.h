// Small values that outlive the program, by key.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "runtime/core/Event.h"

// Reading another type than was written gives the default. Changes are written at pauses, at the end, and 10 seconds
// after the first of them.
class Preferences {
public:
    static int32_t GetInt(const std::string& key, int32_t otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = "");
    static void SetInt(const std::string& key, int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::optional<std::string>& value);  // none as ""
    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    static void DeleteAll();
    // Whoever keeps a value that tells of all others sets it now. Each handler is called once.
    static inline Event<> BeforeNextWriting;
    // Before all that is given to the worker thread later; nobody waits for it.
    static void StartWriting();
    // The same, and waits for the disk; false when that failed, and it is tried again later.
    static bool Flush();
};
