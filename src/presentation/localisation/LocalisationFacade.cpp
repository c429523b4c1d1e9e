/*
 * Holds the table of texts, lays patches over it and keeps the current language with its number
 * format and sorting order. Initialise takes the packaged texts, applies the patches gathered so
 * far, then picks the language from the device's locale or falls back to the default. Changes of
 * texts or language end in _pOnTextRefresh, by which others learn that they have to read their
 * texts again.
 */
#include "presentation/localisation/LocalisationFacade.h"

#include <unicode/coll.h>

#include "engine/core/CollectionExtensions.h"
#include "engine/core/Facades.h"
#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Resources.h"
#include "runtime/interface/TextLayout.h"

namespace {

// A patch takes no texts away: a part of another kind than the table has there is left out.
JsonNode::Ptr WhatFits(const JsonNode::Ptr& patch, const JsonNode::Ptr& table) {
    if (!patch || !table || patch->GetKind() != JsonNode::Kind::Object) return patch;
    const auto fitting = std::make_shared<JsonNode>();
    fitting->MakeObject();
    for (const auto& [key, part] : patch->Members()) {
        // A key that the table lacks is taken over whole, so patches can add texts. Where the
        // table has an object under a key, a plain string in the patch is dropped with an error.
        const JsonNode::Ptr& known = table->Member(key);
        if (!known || known->GetKind() == part->GetKind()) fitting->SetMember(key, WhatFits(part, known));
        else Log::Error("[LocalisationFacade] The patch should hold the same as the table under " + key);
    }
    return fitting;
}

}  // namespace

LocalisationFacade& LocalisationFacade::Instance() {
    // A plain pointer set before Initialise, because handlers may call Instance again meanwhile;
    // entering the initialisation of a local static a second time would be undefined behaviour.
    static LocalisationFacade* instance = nullptr;
    if (instance) return *instance;
    // Handlers of the first refresh already find it.
    instance = new LocalisationFacade();
    Facades<LocalisationFacade>::Register(instance);
    const auto* texts = Resources::Load<TextResource>("localisation");
    instance->Initialise(texts ? Extensions::LoadJson(texts->Text()) : nullptr);
    return *instance;
}

void LocalisationFacade::Log(const std::string& message, const Referable* context) {
    if (DO_DEBUG) ::Log::Info("LocalisationFacade: " + message, context);
}

void LocalisationFacade::Initialise(const JsonNode::Ptr& table) {
    _localisationTable = table;
    SetTexts(Extensions::JsonAtPath(table, "localisation"));
    // Comes before the choice of language, since a patch may change the list of languages.
    ApplyPatchData();
    if (_defaultLanguage.empty()) SetDefaultLanguage();
    Log("Default language code [" + _defaultLanguage + "].");
    const DeviceLocale locale = Device::Locale();
    Log(Format("Device locale [{0}], language [{1}], region [{2}], currency [{3}], symbol [{4}]", locale.id,
               locale.language, locale.region, locale.currencyCode, locale.currencySymbol));
    const std::string code = GetLanguageCode(locale.id);
    SetLanguage(code.empty() ? _defaultLanguage : code);
}

void LocalisationFacade::Reinitialize() { Initialise(_localisationTable); }

void LocalisationFacade::SetTexts(const JsonNode::Ptr& texts) {
    _localisation = texts;
    // A list such as "EN|PT_BR" makes two languages available; it is read anew with each change of
    // texts.
    const std::string list = Extensions::TryGetString(GetData("Languages"), "list");
    _availableLanguages = list.empty() ? std::vector<std::string>() : Split(list, '|');
}

// ---- patches ----

void LocalisationFacade::ApplyPatch(const JsonNode::Ptr& patch) {
    if (!patch || patch->GetKind() != JsonNode::Kind::Object) return;
    // The merge counts as a job of its own: a single patch takes effect at EndPatches, while one
    // inside an outer begin and end waits for the last end.
    BeginPatches();
    _localisationPatchData =
        Extensions::MergeJsonObjects(_localisationPatchData, WhatFits(patch->Member("localisation"), _localisation));
    EndPatches();
}

void LocalisationFacade::ApplyPatchData() {
    if (!_localisationPatchData) return;
    // The gathered patches are kept after this, because Reinitialize starts again from the
    // packaged table and needs them all.
    SetTexts(Extensions::MergeJsonObjects(_localisation, _localisationPatchData));
    SetDefaultLanguage();
    // Sent here because the texts have changed while the language may be the same, in which case
    // SetLanguage stays silent.
    _pOnTextRefresh();
}

// ---- the current language ----

bool LocalisationFacade::IsAvailable(const std::string& code) const {
    return CollectionExtensions::Contains(_availableLanguages, code);
}

void LocalisationFacade::SetDefaultLanguage() {
    // The first available code wins. With neither available, the default stays as it was.
    for (const std::string code : {"EN", "EN_UK"}) {
        if (!IsAvailable(code)) continue;
        _defaultLanguage = code;
        return Log("[LocalisationFacade] Setting default language to '" + code + "'");
    }
    ::Log::Warning("[LocalisationFacade] Failed to set a valid default language");
}

// Static, so it can be asked before the instance exists, when no default has been set.
std::string LocalisationFacade::_pDefaultLanguage() { return _defaultLanguage.empty() ? "EN" : _defaultLanguage; }

void LocalisationFacade::language(const std::string& code) {
    if (IsAvailable(code)) SetLanguage(code);
    else Log("Cannot set language to '" + code + "' because it is not in available list of languages");
}

void LocalisationFacade::SetLanguage(const std::string& code) {
    if (code == _language) return;
    _language = code;
    // Before the refresh, so that its handlers already find the number format and order of the new
    // language.
    SetupCultureInfo();
    _pOnTextRefresh();
}

void LocalisationFacade::SetupCultureInfo() {
    const std::string culture = GetCultureLanguageCode(_language);
    ::Log::Info("Got culture info for " + culture);
    const auto signs = NumberFormat::OfCulture(culture);
    if (signs) ::Log::Info("Got culture info for " + _language + ", " + culture);
    // For an unknown culture the name becomes empty and the number format the default one, while
    // the text layout still gets the name that was asked for.
    _currentCultureInfo = signs ? culture : "";
    _currentNumberFormatInfo = signs.value_or(NumberFormat());
    TextLayout::Language = culture;
}

static const icu::Collator* OrderOf(const std::string& culture) {
    // Never destroyed, so the collators handed out stay valid to the end of the run. A failure is
    // kept as null and not tried again.
    static auto& made = *new std::map<std::string, std::unique_ptr<icu::Collator>>();
    const auto [entry, isNew] = made.try_emplace(culture);
    if (!isNew) return entry->second.get();
    UErrorCode error = U_ZERO_ERROR;
    const icu::Locale locale = culture.empty() ? icu::Locale::getRoot() : icu::Locale::forLanguageTag(culture, error);
    // If the language tag was broken, ICU sees the error already set and creates nothing.
    // Warnings, such as a fallback to another locale, do not count as failures.
    entry->second.reset(icu::Collator::createInstance(locale, error));
    if (U_FAILURE(error)) entry->second.reset();
    else {
        // Shifted handling skips the characters up to this group, here blanks, punctuation,
        // symbols and currency signs. Without this line symbols and currency signs would still
        // count.
        entry->second->setMaxVariable(UCOL_REORDER_CODE_CURRENCY, error);
        entry->second->setAttribute(UCOL_ALTERNATE_HANDLING, UCOL_SHIFTED, error);
    }
    return entry->second.get();
}

int LocalisationFacade::CompareNames(const std::string& first, const std::string& second) const {
    const icu::Collator* order = OrderOf(_currentCultureInfo);
    // Without a collator the bytes decide. With one, 0 does not mean identical: "Jo-Ann" and
    // "JoAnn" compare as equal.
    if (!order) return first.compare(second);
    UErrorCode error = U_ZERO_ERROR;
    return order->compareUTF8(first, second, error);
}
