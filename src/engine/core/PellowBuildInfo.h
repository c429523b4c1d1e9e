// Facts of the build, from the text "BuildInfo": lines KEY=VALUE. Every one has a default.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

class PellowBuildInfo {
public:
    static void Initialize();  // once; every reading does it
    static void Initialize(const std::string& data);

    // The default also for an empty value.
    static std::string GetVar(const std::string& key, const std::string& defaultValue);
    // The rest of the first entry of DEFINES that begins so.
    static std::string GetDefine(const std::string& partialKey, const std::string& defaultValue);
    static std::string GetData();
    static std::vector<std::string> GetLanguages(const std::string& defaultLang);

    static std::string _pAppName() { return GetVar("APP_NAME", "KOLVEN"); }
    static std::string _pBambooVersion() { return GetVar("BAMBOO_VERSION", "0"); }
    static std::string _pBuildDate() { return GetVar("BUILD_DATE", "1985-08-26 01:20:00"); }
    static std::string _pBuildId() { return GetVar("BUILD_ID", "Internal"); }
    static std::string _pBundleId() { return GetVar("BUNDLE_ID", ""); }
    static std::string _pBundleVersion() { return GetVar("BUNDLE_VERSION", "0"); }
    static std::string _pCertificate() { return GetVar("CERTIFICATE", ""); }
    static std::string _pDefines() { return GetVar("DEFINES", ""); }
    static std::string _pDeviceCapabilities() { return GetVar("DEVICE_CAPS", ""); }
    static std::string _pOsVersion() { return GetVar("OS_VERSION", ""); }
    static std::string _pPlatform() { return GetVar("PLATFORM", "Web"); }
    static std::string _pProjectCode() { return GetVar("PROJECT_CODE", "KOLVEN"); }
    static std::string _pProject() { return GetVar("PROJECT", "KOLVEN"); }
    static std::string _pTitle() { return GetVar("TITLE", "Project Title"); }
    static std::string _pVersion() { return GetVar("VERSION", "0"); }
    static bool _pIsDevelopersBuild() { return _pBambooVersion() == "0"; }  // one without a number stays with its maker
    static bool _pSplitApk();
    static std::vector<std::string> _pLanguages();
    static int _pWidth();  // of the screen, where the build does not tell
    static int _pHeight();
    static std::string _pColour() { return GetVar("COLOR", "#000"); }
    static std::string _pExportFormat() { return GetVar("EXPORT_FORMAT", ""); }
    static bool _pWantAab();
    static bool _pWantBitcode();
};

// Two to four numbers; a part that is not given is -1.
struct AppVersion {
    std::array<int, 4> parts{-1, -1, -1, -1};  // major, minor, build, revision

    static std::optional<AppVersion> Parse(const std::string& text);
    auto operator<=>(const AppVersion&) const = default;
};

class AppVersionFacade {
public:
    static std::string _pAppVersionString() { return PellowBuildInfo::_pBundleVersion(); }
    static AppVersion _pAppVersion();  // throws when the text is no version
};
