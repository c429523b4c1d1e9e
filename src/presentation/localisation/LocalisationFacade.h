// All texts of the game in the player's language.
#pragma once

#include <vector>

#include "engine/core/JobCounter.h"
#include "presentation/localisation/LocalisationNode.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Text.h"
#include "runtime/picture/Device.h"

//     LocalisationFacade::Instance().GetString("QUITGAME_CHECK")
//
// Made at first use, for the whole run. The texts are those of `assets/texts/localisation/`, changed by the patches
// that came from a server.
class LocalisationFacade : public LocalisationNode {
public:
    static constexpr const char* INVALID_STRING = "INVALID";
    static constexpr const char* MISSING_NODE = "MISSING_NODE";
    static constexpr const char* MISSING_LANG = "MISSING_LANG";
    static constexpr const char* SAVE_KEY_FORCE_LANGUAGE = "LFFL";

    static LocalisationFacade& Instance();
    // After every change of language or texts.
    static inline Event<> _pOnTextRefresh;

    // A code of the table, such as "EN", "PT_BR" or "ZH-CN".
    const std::string& language() const { return _language; }
    void language(const std::string& code);  // ignored unless it is available
    std::vector<std::string> availableLanguages() const { return _availableLanguages; }
    static std::string _pDefaultLanguage();

    // Numbers as the language writes them.
    const NumberFormat& _pCurrentNumberFormatInfo() const { return _currentNumberFormatInfo; }
    std::string PrintWhole(double number) const { return Format(_currentNumberFormatInfo, "{0:N0}", number); }
    std::string InCapitals(std::string_view text) const { return Upper(text, _currentCultureInfo); }
    // Its name, such as "de-DE"; empty: the one that belongs to no country.
    const std::string& _pCurrentCultureInfo() const { return _currentCultureInfo; }

    // Below 0 when the first name comes first in the order of the language. Signs and blanks do not count.
    int CompareNames(const std::string& first, const std::string& second) const;

    // Whatever the device says, also in later runs; empty: follow the device again. A code of the table or a locale
    // such as "fr-FR".
    void ForceLanguage(const std::string& language);
    void Reinitialize();

    // Texts that are laid over the table for the rest of the run: { "localisation": { key: { language: text } } }.
    // Several patches between a begin and its end cost one refresh.
    void ApplyPatch(const JsonNode::Ptr& patch);
    void BeginPatches() { _patchJobs.BeginJob(); }
    void EndPatches() { _patchJobs.EndJob(); }

    // The table's code for a locale such as "pt_BR" and for a system's language; the forced language comes before
    // both. Empty when there is none.
    std::string GetLanguageCode(const std::string& languageString) const;
    std::string GetLanguageCode(SystemLanguage systemLanguage) const;
    std::string GetCultureLanguageCode(const std::string& languageString) const;
    // Of the device; false when it does not tell both.
    static bool TryGetSystemLanguageInfo(std::string& language, std::string& region);

    // Which way a text runs is a matter of each label: TextLocalisation.
    static constexpr bool _pIsRightToLeftLanguage() { return false; }
    static std::string FixRightToLeftText(const std::string& text, int /*maxCharsPerLine*/, bool /*isIgnoreNumbers*/) {
        return text;
    }

    // The developers' menu shows and changes it; no text depends on it.
    enum class EDebugStringType { NORMAL = 0, NODE = 1, CONST = 2 };
    static inline EDebugStringType DEBUG_STRING_TYPE = EDebugStringType::NORMAL;

    // Traces, unless they are switched off.
    static void Log(const std::string& message, const Referable* context = nullptr);
    static inline bool DO_DEBUG = true;

private:
    LocalisationFacade() : _patchJobs({this, &LocalisationFacade::ApplyPatchData}) {}

    void Initialise(const JsonNode::Ptr& table);
    void SetTexts(const JsonNode::Ptr& texts);
    void SetLanguage(const std::string& code);
    void SetDefaultLanguage();
    void SetupCultureInfo();
    void ApplyPatchData();
    bool IsAvailable(const std::string& code) const;
    void CheckAvailable(const std::string& code, const std::string& from) const;

    JsonNode::Ptr _localisationTable;      // as packaged
    JsonNode::Ptr _localisationPatchData;  // all patches so far
    TovakEngine::JobCounter _patchJobs;
    std::vector<std::string> _availableLanguages;
    static inline std::string _defaultLanguage;
    std::string _language;
    std::string _currentCultureInfo;
    NumberFormat _currentNumberFormatInfo;
};
DESCRIBE_ENUM(LocalisationFacade::EDebugStringType, NORMAL, NODE, CONST)
