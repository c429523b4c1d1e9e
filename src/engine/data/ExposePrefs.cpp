/*
 * Moves marked values between an object and the preferences: both functions walk the object with
 * BuildObjectUI and handle value fields alone, each under a key made of root key and display path.
 */
#include "engine/data/ExposePrefs.h"

#include "runtime/files/Preferences.h"

namespace ExposePrefs {

void LoadObject(const std::string& rootKey, Place object) {
    ExposeUI::BuilderEvents load;
    load._pOnValueField = [](const std::string& root, const ExposeUI::ObjectData& data) {
        const std::string key = GetFullKey(root, data._pDisplayPath());
        // A key not yet saved leaves the member as it is, so defaults survive.
        if (!Preferences::Has(key)) return;
        if (const auto value = ExposeUtils::TryGetValueFromString(Preferences::GetText(key), data._pType()))
            data._pValue(*value);
    };
    ExposeUI::BuildObjectUI<Attribute>(rootKey, object, load);
}

void SaveObject(const std::string& rootKey, Place object) {
    ExposeUI::BuilderEvents save;
    save._pOnValueField = [](const std::string& root, const ExposeUI::ObjectData& data) {
        const Value value = data._pValue();
        // None is skipped, and a text saved earlier under the key stays.
        if (!value.IsNone()) Preferences::SetText(GetFullKey(root, data._pDisplayPath()), value.Text());
    };
    ExposeUI::BuildObjectUI<Attribute>(rootKey, object, save);
}

}  // namespace ExposePrefs
