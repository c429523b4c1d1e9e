/*
 * Answers questions about the machine and its user from what Linux offers: system calls, files,
 * environment variables and the ICU library. Locale and Language both start from SystemLocale, so
 * they agree on the language. The address that the program was opened with is the one thing kept
 * here; the rest is read afresh at each call.
 */
#include "runtime/picture/Device.h"

#include <spawn.h>
#include <sys/sysinfo.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <thread>

#include <unicode/locid.h>
#include <unicode/ucurr.h>

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/data/Bytes.h"

namespace {

std::string& Address() {
    // Never deleted, so it can still be read while other statics are destroyed at exit.
    static std::string& address = *new std::string();
    return address;
}

// The plain one of programs, "C", writes like the United States.
icu::Locale SystemLocale() {
    // The first that is set and not empty wins, in the order that the C library uses too.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) {
            // "de_DE.UTF-8" becomes "de_DE", and "C.UTF-8" becomes "C".
            const std::string id = Split(value, '.')[0];
            return id == "C" || id == "POSIX" ? icu::Locale::getUS() : icu::Locale(id.c_str());
        }
    return icu::Locale::getUS();
}

}  // namespace

// The library may answer 0 when it cannot tell.
int Device::ProcessorCount() { return std::max(1, int(std::thread::hardware_concurrency())); }
int Device::SystemMemoryMB() {
    struct sysinfo info {};
    // The total is counted in units of mem_unit bytes: 8589934592 with a unit of 1 gives 8192. If
    // the call fails, 2048 is assumed.
    return sysinfo(&info) == 0 ? int(info.totalram / 1024 * info.mem_unit / 1024) : 2048;
}
int Device::GraphicsMemoryMB() { return SystemMemoryMB() / 4; }

// The machine's own number is confidential: others get one made of it, which only this game has.
std::string Device::UniqueId() {
    std::string id;
    std::ifstream("/etc/machine-id") >> id;
    constexpr size_t Length = 32;  // before the first start of a system another text may stand there
    // A missing file leaves the id empty and so gives "". The text put before it must stay as it
    // is, or each machine gets a new id.
    return id.size() == Length ? Md5("pirate-ships " + id) : "";
}

DeviceLocale Device::Locale() {
    const icu::Locale locale = SystemLocale();
    DeviceLocale result{locale.getName(), locale.getLanguage(), locale.getCountry(), "", ""};
    // The currency hangs on the country: for plain "de" both of its fields stay empty.
    if (result.region.empty()) return result;
    UErrorCode error = U_ZERO_ERROR;
    char16_t code[4] = {};
    // A currency code has three letters, and the fourth place is for the closing zero.
    if (ucurr_forLocale(locale.getName(), code, 4, &error) != 3 || U_FAILURE(error)) return result;
    icu::UnicodeString(code).toUTF8String(result.currencyCode);
    int32_t length = 0;
    const char16_t* symbol = ucurr_getName(code, locale.getName(), UCURR_SYMBOL_NAME, nullptr, &length, &error);
    if (U_SUCCESS(error)) icu::UnicodeString(symbol, length).toUTF8String(result.currencySymbol);
    return result;
}

SystemLanguage Device::Language() {
    const icu::Locale locale = SystemLocale();
    // Handled apart because the script depends on the region, which the English name below would
    // not tell.
    if (std::string_view(locale.getLanguage()) == "zh") {
        const std::string_view region = locale.getCountry();
        return region == "TW" || region == "HK" ? SystemLanguage::ChineseTraditional
                                                : SystemLanguage::ChineseSimplified;
    }
    icu::UnicodeString name;
    std::string english;
    icu::Locale(locale.getLanguage()).getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(english);
    // ICU may name a written form, such as "Norwegian Bokmål" for "nb", which is no name in the
    // enum.
    if (english.starts_with("Norwegian")) return SystemLanguage::Norwegian;
    return Enum<SystemLanguage>::Parse(english).value_or(SystemLanguage::Unknown);
}

const std::string& Device::OpenedWith() { return Address(); }
void Device::SetOpenedWith(std::string address) {
    // Must be asked before the new address is stored. The first one is kept silently, to be read
    // through OpenedWith; one that replaces it raises the event.
    const bool isLater = !Address().empty();
    Address() = std::move(address);
    if (isLater) OnOpenedWith(Address());
}

void Device::OpenUrl(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://"))
        return Log::Error("\"" + address + "\" is no address of a page");
    std::string program = "xdg-open", argument = address;
    // The address goes over as one argument with no shell between, so signs such as & and ; keep
    // their plain meaning. The strings are copies because the call wants text that is not const.
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    // Tells whether the program could be started, not whether a page opened.
    if (posix_spawnp(&process, "xdg-open", nullptr, nullptr, arguments, environ) != 0)
        Log::Warning("No browser can be opened for " + address);
}
