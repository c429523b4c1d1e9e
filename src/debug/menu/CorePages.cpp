#include "debug/menu/CorePages.h"

#include <imgui/imgui.h>
#include <sys/utsname.h>

#include <fstream>

#include "debug/assets/AssetLogger.h"
#include "debug/menu/SceneHierarchyPage.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "engine/core/FileHelper.h"
#include "engine/core/PellowBuildInfo.h"
#include "presentation/fidelity/DeviceAnalyser.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Scenes.h"
#include "runtime/files/Files.h"
#include "runtime/picture/Device.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"

// ---- two columns ----

void TovakDebugMenu_TwoInfoColumns::AddInfoTextFunction(Text left, Text right, bool addTextRefreshButton) {
    _secondColoumTextFunction = std::move(right);
    TovakDebugMenu::AddInfoTextFunction(std::move(left), addTextRefreshButton);
}
void TovakDebugMenu_TwoInfoColumns::RefreshText() {
    if (_secondColoumTextFunction) _secondColumnDebugInfo = _secondColoumTextFunction();
    TovakDebugMenu::RefreshText();
}
void TovakDebugMenu_TwoInfoColumns::DrawInfoText() {
    Rect side = TovakDebugMenuManager::_pInstance()->_infoTextDisplayArea();
    side.width /= 2;
    DrawScrolledText("Left", side, _pShownText());
    side.x += side.width;
    DrawScrolledText("Right", side, _secondColumnDebugInfo);
}

TovakDebugMenu_MainMenu::TovakDebugMenu_MainMenu(const std::string& menuName)
    : TovakDebugMenu_TwoInfoColumns(menuName) {
    AddInfoTextFunction([] { return std::string(); }, [] { return std::string(); }, false);
}

// ---- the device ----

namespace {

struct Fact {
    template <class T>
    Fact(const char* label, const T& value)
        : line(std::string(label) + ": " + ToText(value) + TovakDebugMenu::NEW_LINE) {}

    std::string line;
};

std::string Lines(std::initializer_list<Fact> facts) {
    std::string text;
    for (const Fact& fact : facts) text += fact.line;
    return text;
}

std::string FirstLine(const char* file, const std::string& beginning = "") {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(beginning)) return beginning.empty() ? line : line.substr(line.find(':') + 2);
    return "";
}

std::string DeviceFacts() {
    utsname system{};
    uname(&system);
    return Lines({{"DeviceModel", FirstLine("/sys/devices/virtual/dmi/id/product_name")},
                  {"DeviceName", system.nodename},
                  {"DeviceType", "Desktop"},
                  {"MaxTextureSize", Window::GetCard().maxTextureSize},
                  {"NpotSupport", "Full"},
                  {"OperatingSystem", std::string(system.sysname) + " " + system.release},
                  {"ProcessorCount", Device::ProcessorCount()},
                  {"ProcessorType", FirstLine("/proc/cpuinfo", "model name")},
                  {"SystemMemorySize", Device::SystemMemoryMB()},
                  {"SupportedRenderTargetCount", 4},
                  {"Supports3DTextures", true},
                  {"SupportsAccelerometer", false},
                  {"SupportsComputeShaders", false},
                  {"SupportsGyroscope", false}});
}

std::string GraphicsFacts() {
    const Window::Card card = Window::GetCard();
    return Lines({{"SupportsImageEffects", true},
                  {"SupportsLocationService", false},
                  {"SupportsRenderTextures", true},
                  {"SupportsRenderToCubemap", true},
                  {"SupportsShadows", true},
                  {"SupportsSparseTextures", false},
                  {"SupportsVibration", false},
                  {"GraphicsDeviceID", 0},
                  {"GraphicsDeviceName", card.name},
                  {"GraphicsDeviceType", "OpenGLES3"},
                  {"GraphicsDeviceVendor", card.vendor},
                  {"GraphicsDeviceVendorID", 0},
                  {"GraphicsDeviceVersion", card.version},
                  {"GraphicsMemorySize", Device::GraphicsMemoryMB()},
                  {"GraphicsMultiThreaded", false},
                  {"GraphicsShaderLevel", 30}});
}

DebugPage QualityPage() {
    const auto page = std::make_shared<TovakDebugMenu>("QUALITY");
    page->AddInfoTextFunction([] { return "Level:\t" + Quality::Names()[size_t(Quality::Current())]; }, true);
    for (size_t i = 0; i < Quality::Names().size(); ++i)
        page->Add(Quality::Names()[i], [i] { Quality::SetCurrent(int(i)); });
    return page;
}

DebugPage AnalyserPage() {
    const auto page = std::make_shared<TovakDebugMenu>("DEVICE ANALYSER");
    const auto analyser = std::make_shared<std::optional<DeviceAnalyser>>();
    const auto scores = [analyser] {
        if (!*analyser) analyser->emplace().CalculateScores();
        const DeviceAnalyser& device = **analyser;
        return Format("OVERALL SCORE: {0}\n\rProcessor Score: {1}\n\rRAM Score: {2}\n\rGraphics RAM Score: {3}",
                      int(device._pOverallScore()), int(device._pProcessorScore()), int(device._pRAMScore()),
                      int(device._pGraphicsRAMScore()));
    };
    page->AddInfoTextFunction(scores, true);
    return page;
}

}  // namespace

TovakDebugMenu_SystemInfo::TovakDebugMenu_SystemInfo(const std::string& menuName)
    : TovakDebugMenu_TwoInfoColumns(menuName) {
    AddInfoTextFunction(&DeviceFacts, &GraphicsFacts, false);
    Add(QualityPage());
    Add(AnalyserPage());
}

// ---- the build ----

TovakDebugMenu_BuildInfo::TovakDebugMenu_BuildInfo(const std::string& menuName) : TovakDebugMenu(menuName) {
    using Build = PellowBuildInfo;
    const auto facts = [] {
        return Lines({{"AppName", Build::_pAppName()},
                      {"BambooVersion", Build::_pBambooVersion()},
                      {"BuildDate", Build::_pBuildDate()},
                      {"BuildId", Build::_pBuildId()},
                      {"BundleId", Build::_pBundleId()},
                      {"BundleVersion", Build::_pBundleVersion()},
                      {"Certificate", Build::_pCertificate()},
                      {"Defines", Build::_pDefines()},
                      {"DeviceCapabilities", Build::_pDeviceCapabilities()},
                      {"OsVersion", Build::_pOsVersion()},
                      {"Platform", Build::_pPlatform()},
                      {"ProjectCode", Build::_pProjectCode()},
                      {"SplitApk", Build::_pSplitApk()},
                      {"Title", Build::_pTitle()},
                      {"Version", Build::_pVersion()}});
    };
    AddInfoTextFunction(facts, false);
}

// ---- scenes ----

namespace {

DebugPage SceneLoaderPage() {
    const auto page = std::make_shared<TovakDebugMenu>("SCENE LOADER");
    for (const std::string& path : Scenes::Built())
        page->Add(Scenes::NameOf(path), [path] { Scenes::LoadNow(Scenes::NameOf(path)); });
    return page;
}

// ---- what is loaded ----

std::string SaveReport() {
    const std::string name = "asset_report_" + ToText(DateTime::Now(), "dd-MM-yy_HH.mm.ss") + ".txt";
    const Files::Path file = Files::Persistent() / name;
    FileHelper::WriteTextFile(file, AssetLogger::CreateSnapshot().ToString());
    return "File saved to \"" + file.string() + "\"";
}

std::string UnloadUnused() {
    const int before = AssetLogger::CreateSnapshot()._pTotalAssets;
    Resources::ReleaseUnused();
    return "Assets unloaded: " + ToText(before - AssetLogger::CreateSnapshot()._pTotalAssets);
}

DebugPage AssetReportPage() {
    const auto page = std::make_shared<TovakDebugMenu>("ASSET REPORT");
    const auto add = [&menu = *page](const std::string& text, std::string (*tell)()) {
        menu.Add(text, [&menu, tell] { menu._pInfoText(tell()); });
    };
    add("Show asset report", [] { return AssetLogger::CreateSnapshot().ToString(); });
    add("Save asset report to file", &SaveReport);
    add("Unload unused assets", &UnloadUnused);
    for (int slot = 0; slot < 3; ++slot) {
        const std::string number = ToText(slot + 1);
        page->Add(
            [=] {
                const auto* saved = AssetLogger::GetSavedSnapshot(slot);
                return "Save snapshot " + number + (saved ? "\n" + ToText(saved->_timeStamp) : "");
            },
            [=] { AssetLogger::SaveSnapshot(slot); });
        page->Add("Diff with snapshot " + number, [=, &menu = *page] {
            const auto difference = AssetLogger::GetDiffWithSavedSnapshot(slot);
            menu._pInfoText(difference ? difference->ToString(true) : "");
        });
    }
    return page;
}

}  // namespace

// ---- all of them ----

void CorePages::Register() {
    static const bool isFirst = [] {
        for (const DebugPage& page : {DebugPage(std::make_shared<TovakDebugMenu_SystemInfo>("SYSTEM INFO")),
                                      DebugPage(std::make_shared<TovakDebugMenu_BuildInfo>("BUILD INFO")),
                                      DebugPage(std::make_shared<TovakDebugMenu_SceneHierarchy>("SCENE HIERARCHY")),
                                      SceneLoaderPage(), AssetReportPage()})
            TovakDebugMenuManager::RegisterCoreDebugMenu(page);
        return true;
    }();
    static_cast<void>(isFirst);
}
