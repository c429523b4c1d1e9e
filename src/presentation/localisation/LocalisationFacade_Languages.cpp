// Which of the game's languages a locale, a system's language or a player's wish stands for.
#include "engine/core/CollectionExtensions.h"
#include "persistence/BoundValue.h"
#include "presentation/localisation/LocalisationFacade.h"

namespace {

// Turns a locale string or a SystemLanguage into a code of the text table or into a culture name.
// Each lookup first asks Wanted(), so a stored forced language wins over what the caller passes.
// Strings are then compared with _availableLanguages or matched against the rows of FindRow(),
// while system languages have a table of their own. Codes that are not available are logged but
// still returned, and ForceLanguage() stores a new wish before it starts the facade again.
const std::string LOG_TAG = "[LocalisationFacade] ";

struct LocaleRow {
    std::string_view languages;
    std::string_view regions;  // empty: any; "-": none
    std::string code;          // of the table; empty: only known as a culture
    std::string culture;
};

// The first row that fits counts.
const LocaleRow* FindRow(const std::string& locale) {
    // A row bound to regions must stand above the open row of its language, or it would never be
    // reached. "en-US" stops at EN_US, while "en-AU" falls through to EN; "es" and "es-ES" give
    // ES, "es-MX" gives ES_LA. The table is static, so the returned pointer stays valid.
    static const LocaleRow rows[] = {
        {"en", "us", "EN_US", "en-US"},
        {"en", "", "EN", "en-GB"},
        {"de deu ger gsw goh gmh gem nds", "", "DE", "de-DE"},
        {"fr fra fre", "", "FR", "fr-FR"},
        {"it ita", "", "IT", "it-IT"},
        {"nl nld dut dum", "", "NL", "nl-NL"},
        {"da dan", "", "DA", "da-DK"},
        {"el ell gre", "", "EL", "el-GR"},
        {"nb nn no", "", "NO", "nn-NO"},
        {"ja jp", "", "JP", "ja-JP"},
        {"uk", "", "UA", "uk-UA"},
        {"ua", "", "", "uk-UA"},
        {"es spa lad", "- es", "ES", "es-ES"},
        {"es spa lad", "", "ES_LA", "es-AR"},
        {"pt por", "pt", "PT", "pt-PT"},
        {"pt por ptbr", "", "PT_BR", "pt-BR"},
        {"zh", "hk mo tw", "ZH-TW", "zh-TW"},
        {"zhhant", "", "ZH-TW", "zh-TW"},
        {"zh zhhans zhsi", "", "ZH-CN", "zh-CN"},
        {"id", "", "ID", "id-ID"},
        {"vi", "", "VI", "vi-VN"},
        {"th", "", "TH", "th-TH"},
        {"ko", "", "KO", "ko-KR"},
        {"pl", "", "PL", "pl"},
        {"cs", "", "CS", "cs"},
        {"tr", "", "TR", "tr-TR"},
        {"ru", "", "RU", "ru-RU"},
        {"sv", "", "SV", "sv-SE"},
        {"hu", "", "HU", "hu-HU"},
        {"is", "", "IS", "is-IS"},
        {"hr", "", "HR", "hr-HR"},
        {"ms", "", "MS", "ms-MY"},
        {"fi", "", "FI", "fi-FI"},
        {"he", "", "HE", "he-IL"},
        {"ar", "", "AR", "ar"},
        {"ro", "", "RO", "ro-RO"},
        {"hi", "", "HI", "hi-IN"},
    };
    std::string lower = Lower(locale);
    std::replace(lower.begin(), lower.end(), '-', '_');
    const std::vector<std::string> parts = Split(lower, '_');
    // A missing region becomes "-", which a row can list like a real one: that is how plain "es"
    // gets ES, while plain "pt" misses the row for "pt" and ends at PT_BR.
    std::string region = parts.size() < 2 || parts[1].empty() ? "-" : parts[1];
    // A script may stand in the region's place: "zh_Hant".
    if (parts[0] == "zh" && region.find('t') != std::string::npos) region = "tw";
    // Compares whole words, so that a short language cannot match a piece of a longer one.
    const auto names = [](std::string_view list, const std::string& word) {
        return CollectionExtensions::Contains(Split(list, ' '), word);
    };
    for (const LocaleRow& row : rows)
        if (names(row.languages, parts[0]) && (row.regions.empty() || names(row.regions, region))) return &row;
    return nullptr;
}

// Several languages may share a code, as Serbian and Croatian do. These entries do not pass
// through FindRow(): Portuguese gives PT here, though the bare locale "pt" gives PT_BR there.
constexpr std::pair<SystemLanguage, const char*> systemLanguages[] = {
    {SystemLanguage::Arabic, "AR"},
    {SystemLanguage::Chinese, "ZH-CN"},
    {SystemLanguage::ChineseSimplified, "ZH-CN"},
    {SystemLanguage::ChineseTraditional, "ZH-TW"},
    {SystemLanguage::Czech, "CS"},
    {SystemLanguage::Danish, "DA"},
    {SystemLanguage::Dutch, "NL"},
    {SystemLanguage::English, "EN"},
    {SystemLanguage::Finnish, "FI"},
    {SystemLanguage::French, "FR"},
    {SystemLanguage::German, "DE"},
    {SystemLanguage::Greek, "EL"},
    {SystemLanguage::Hebrew, "HE"},
    {SystemLanguage::Hungarian, "HU"},
    {SystemLanguage::Icelandic, "IS"},
    {SystemLanguage::Indonesian, "ID"},
    {SystemLanguage::Italian, "IT"},
    {SystemLanguage::Japanese, "JP"},
    {SystemLanguage::Korean, "KO"},
    {SystemLanguage::Norwegian, "NO"},
    {SystemLanguage::Polish, "PL"},
    {SystemLanguage::Portuguese, "PT"},
    {SystemLanguage::Romanian, "RO"},
    {SystemLanguage::Russian, "RU"},
    {SystemLanguage::Croatian, "HR"},
    {SystemLanguage::Serbian, "HR"},
    {SystemLanguage::Spanish, "ES"},
    {SystemLanguage::Swedish, "SV"},
    {SystemLanguage::Thai, "TH"},
    {SystemLanguage::Turkish, "TR"},
    {SystemLanguage::Ukrainian, "UA"},
    {SystemLanguage::Vietnamese, "VI"},
};

// Built at the first call instead of at program start, so it does not depend on the order in which
// other files' statics are set up.
TovakEngine::PlayerPrefsValue<TovakEngine::SaveText>& ForcedLanguage() {
    static TovakEngine::PlayerPrefsValue<TovakEngine::SaveText> value(LocalisationFacade::SAVE_KEY_FORCE_LANGUAGE, "");
    return value;
}

// The forced language takes the place of any other.
std::string Wanted(const std::string& languageString) {
    const std::string forced = ForcedLanguage()._pValue().value_or("");
    return forced.empty() ? languageString : forced;
}

}  // namespace

// An empty language removes the wish. Any other is stored as given, without a check; it is matched
// only when a code or culture is asked for.
void LocalisationFacade::ForceLanguage(const std::string& language) {
    if (language.empty()) ForcedLanguage().Delete();
    else ForcedLanguage()._pValue(language);
    TovakEngine::PlayerPrefsUtils::Save();
    // Comes last, so that lookups made from here on already find the new wish through Wanted().
    Reinitialize();
}

// Only reports: the callers return the code whether or not it is available.
void LocalisationFacade::CheckAvailable(const std::string& code, const std::string& from) const {
    if (!IsAvailable(code)) ::Log::Error(LOG_TAG + "Language not available: " + code + " (from " + from + ")");
}

// Empty when nothing is wanted or no languages are listed; otherwise a listed code, a row's code
// or the default language.
std::string LocalisationFacade::GetLanguageCode(const std::string& languageString) const {
    const std::string wanted = Wanted(languageString);
    if (wanted.empty()) return "";
    Log("Language code received [" + wanted + "]");
    if (_availableLanguages.empty()) return "";
    // Listed codes come before the rows and keep the list's spelling: with PT listed, "pt" gives
    // PT and never reaches the row that would make it PT_BR.
    for (const std::string& listed : _availableLanguages)
        if (SameIgnoringCase(listed, wanted)) return listed;
    const LocaleRow* row = FindRow(wanted);
    // A row without a code counts as unknown here: "ua" gets the default language unless the list
    // itself holds UA.
    const bool isKnown = row && !row->code.empty();
    if (!isKnown) ::Log::Error(LOG_TAG + "Unexpected language string: " + wanted);
    const std::string code = isKnown ? row->code : _pDefaultLanguage();
    CheckAvailable(code, wanted);
    Log("Language code returned [" + code + "]");
    return code;
}

std::string LocalisationFacade::GetLanguageCode(SystemLanguage systemLanguage) const {
    // A forced language is a string, so the other overload resolves it and the system's language
    // is not looked at.
    if (const std::string forced = Wanted(""); !forced.empty()) return GetLanguageCode(forced);
    const std::string name = ToText(systemLanguage);
    if (systemLanguage == SystemLanguage::Unknown) ::Log::Warning(LOG_TAG + "GetLanguageCode: Unknown system language");
    for (const auto& [language, code] : systemLanguages) {
        if (language != systemLanguage) continue;
        CheckAvailable(code, name);
        return code;
    }
    ::Log::Error(LOG_TAG + "Unexpected system language: " + name);
    // No default language here, unlike in the overload for strings: a system language without an
    // entry, such as Unknown, gives an empty code.
    return "";
}

std::string LocalisationFacade::GetCultureLanguageCode(const std::string& languageString) const {
    const std::string wanted = Wanted(languageString);
    if (wanted.empty()) return "";
    Log("GetCultureLanguageCode: Language code received [" + wanted + "]");
    if (_availableLanguages.empty()) return "";
    // A row without a code is good enough here, so "ua" gives "uk-UA". Stored codes can be matched
    // as well, since case and the kind of dash do not matter: "ES_LA" gives "es-AR".
    if (const LocaleRow* row = FindRow(wanted)) return row->culture;
    ::Log::Error(LOG_TAG + "GetCultureLanguageCode: : Unexpected language string: " + wanted);
    return _pDefaultLanguage();
}

// Both outputs are written even when the result is false: a device that names "en" without a
// region leaves "en" in language.
bool LocalisationFacade::TryGetSystemLanguageInfo(std::string& language, std::string& region) {
    const DeviceLocale locale = Device::Locale();
    language = locale.language;
    region = locale.region;
    return !language.empty() && !region.empty();
}
