// All texts of the game in the player's language.
#pragma once

#include <vector>

#include "engine/core/JobCounter.h"
#include "presentation/localisation/LocalisationNode.h"

//     LocalisationFacade::Instance().GetString("QUITGAME_CHECK")
//
// Made at first use, for the whole run.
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
    std::vector<std::string> availableLanguages() const;
    static std::string _pDefaultLanguage();

    // Whatever the device says, also in later runs; empty: follow the device again.
    void ForceLanguage(const std::string& language);
    void Reinitialize();

private:
    std::string _language;
};
