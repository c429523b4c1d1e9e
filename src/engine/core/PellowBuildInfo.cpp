/*
 * Parses the "BuildInfo" text into key and value pairs, kept in one record for the whole program.
 * GetVar fills that record at its first call, so its readers need no set-up, while GetData only
 * looks and gives an empty string until something has filled it. The typed readers turn GetVar's
 * text into flags, lists and numbers, and fall back on a default where it is missing or
 * unreadable.
 */
#include "engine/core/PellowBuildInfo.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/core/Resources.h"
#include "runtime/core/Text.h"
#include "runtime/picture/Screen.h"

namespace {

struct BuildInfo {
    std::string data;
    std::vector<std::pair<std::string, std::string>> lines;
};
std::optional<BuildInfo> info;

}  // namespace

void PellowBuildInfo::Initialize() {
    // The record is set even when the resource is missing, so the search for it is made only once.
    if (info) return;
    const auto* text = Resources::Load<TextResource>("BuildInfo");
    Initialize(text ? std::string(text->Text()) : "");
}

// Replaces the whole record even if one is there; the overload without arguments then leaves it
// alone.
void PellowBuildInfo::Initialize(const std::string& data) {
    info = BuildInfo{data, {}};
    for (std::string& line : Split(data, '\n')) {
        // Lets files with Windows line ends give the same values as others.
        if (line.ends_with('\r')) line.pop_back();
        const auto parts = Split(line, '=');
        info->lines.emplace_back(parts[0], parts.size() > 1 ? parts[1] : "");
    }
}

std::string PellowBuildInfo::GetData() { return info ? info->data : ""; }

std::string PellowBuildInfo::GetVar(const std::string& key, const std::string& defaultValue) {
    Initialize();
    // Keys are compared exactly, and of two lines with the same key the first counts.
    const auto found =
        std::find_if(info->lines.begin(), info->lines.end(), [&](const auto& line) { return line.first == key; });
    return found == info->lines.end() || found->second.empty() ? defaultValue : found->second;
}

std::string PellowBuildInfo::GetDefine(const std::string& partialKey, const std::string& defaultValue) {
    // With DEFINES "FAST LEVEL_7", the partial key "LEVEL_" gives "7". An entry equal to the
    // partial key gives an empty string, not the default.
    for (const std::string& define : Split(_pDefines(), ' '))
        if (define.starts_with(partialKey)) return define.substr(partialKey.size());
    return defaultValue;
}

bool PellowBuildInfo::_pSplitApk() { return TryParse<bool>(GetVar("SPLIT_APK", "false")).value_or(false); }
bool PellowBuildInfo::_pWantAab() { return Lower(_pExportFormat()) == "aab"; }
bool PellowBuildInfo::_pWantBitcode() { return Lower(_pExportFormat()) == "bitcode"; }

std::vector<std::string> PellowBuildInfo::_pLanguages() {
    const std::string languages = GetVar("LANGS", "");
    // The empty text is caught before the split, so that GetLanguages sees an empty list and uses
    // its default.
    return languages.empty() ? std::vector<std::string>() : Split(languages, '|');
}

std::vector<std::string> PellowBuildInfo::GetLanguages(const std::string& defaultLang) {
    const auto languages = _pLanguages();
    return languages.empty() ? std::vector{defaultLang} : languages;
}

std::optional<AppVersion> AppVersion::Parse(const std::string& text) {
    const auto parts = Split(text, '.');
    AppVersion version;
    // "1.2" becomes 1, 2, -1, -1 and so sorts before "1.2.0"; "1" and "1.2.3.4.5" are refused.
    if (parts.size() < 2 || parts.size() > version.parts.size()) return std::nullopt;
    for (size_t i = 0; i < parts.size(); ++i) {
        const auto number = TryParse<int>(parts[i]);
        if (!number || *number < 0) return std::nullopt;
        version.parts[i] = *number;
    }
    return version;
}

AppVersion AppVersionFacade::_pAppVersion() {
    const auto version = AppVersion::Parse(_pAppVersionString());
    if (!version) throw std::invalid_argument("\"" + _pAppVersionString() + "\" is no version");
    return *version;
}

int PellowBuildInfo::_pWidth() {
    // Read at the first call and then fixed: neither a later Initialize nor a change of the screen
    // alters it. Text that is no number gives 0.
    static const int width = TryParse<int>(GetVar("WIDTH", ToText(Screen::Width()))).value_or(0);
    return width;
}
int PellowBuildInfo::_pHeight() {
    static const int height = TryParse<int>(GetVar("HEIGHT", ToText(Screen::Height()))).value_or(0);
    return height;
}
