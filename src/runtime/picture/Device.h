// The machine and its owner's settings.
#pragma once

#include <string>

#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"

enum class SystemLanguage {
    Arabic,
    Bulgarian,
    Chinese,
    ChineseSimplified,
    ChineseTraditional,
    Croatian,
    Czech,
    Danish,
    Dutch,
    English,
    Estonian,
    Finnish,
    French,
    German,
    Greek,
    Hebrew,
    Hindi,
    Hungarian,
    Icelandic,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Latvian,
    Lithuanian,
    Malay,
    Norwegian,
    Polish,
    Portuguese,
    Romanian,
    Russian,
    Serbian,
    Slovak,
    Slovenian,
    Spanish,
    Swedish,
    Thai,
    Turkish,
    Ukrainian,
    Vietnamese,
    Unknown
};
DESCRIBE_ENUM(SystemLanguage, Arabic, Bulgarian, Chinese, ChineseSimplified, ChineseTraditional, Croatian, Czech,
              Danish, Dutch, English, Estonian, Finnish, French, German, Greek, Hebrew, Hindi, Hungarian, Icelandic,
              Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Malay, Norwegian, Polish, Portuguese,
              Romanian, Russian, Serbian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
              Unknown)

// Any part may be empty.
struct DeviceLocale {
    std::string id;        // "en_US"
    std::string language;  // "en"
    std::string region;    // "US"
    std::string currencyCode, currencySymbol;
};

class Device {
public:
    static int ProcessorCount();
    static int SystemMemoryMB();
    static int GraphicsMemoryMB();  // what the drawing of a weak device may take of it; abler ones have more
    static std::string UniqueId();  // empty: it has none
    static std::string OsDescription() { return "Linux API-29 "; }
    static DeviceLocale Locale();
    static SystemLanguage Language();

    // The address that the program was opened with, or "".
    static const std::string& OpenedWith();
    static void SetOpenedWith(std::string address);
    static inline Event<const std::string&> OnOpenedWith;  // of a later one

    static void Vibrate() {}
    // http and https only.
    static void OpenUrl(const std::string& address);
};
