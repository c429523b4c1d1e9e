/*
 * A small table of texts and a locale set through LC_ALL drive the facade through its whole life:
 * choosing a language, finding texts by key, sorting names, forcing a language and laying patches
 * over the table. The facade is a single instance that reads the locale when it is first asked for
 * and again on Reinitialize. Tests therefore set the locale or the file before either of these.
 * The fixture counts text refreshes, and tests that check the count create the facade first and
 * then reset it to zero.
 */
#include "presentation/localisation/LocalisationFacade.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "engine/data/ExtensionsJson.h"
#include "runtime/files/Preferences.h"

namespace {

using testing::ElementsAre;

class LocalisationFacadeTest : public testing::Test {
protected:
    // Doesn't touch the facade itself, so a test can still replace the locale or the table before
    // the first call of Facade().
    LocalisationFacadeTest() {
        SetLocale("en_GB.UTF-8");
        assets.Write("texts/localisation.json", R"({"localisation": {
            "Languages": {"list": "EN|EN_US|DE|FR|ES|ES_LA|PT|PT_BR|NO|JP|UA|ZH-TW|ZH-CN"},
            "GREETING": {"EN": "Ahoy", "DE": "Ahoi", "FR": "Ohé"},
            "SCREEN": {"TITLE": {"EN": "Deck"}}}})");
        LocalisationFacade::_pOnTextRefresh.Add([this] { ++refreshes; });
    }
    // The handler holds a pointer to this fixture, so it must be gone before the next test raises
    // a refresh.
    ~LocalisationFacadeTest() override { LocalisationFacade::_pOnTextRefresh.Clear(); }

    static void SetLocale(const char* name) { setenv("LC_ALL", name, 1); }
    static LocalisationFacade& Facade() { return LocalisationFacade::Instance(); }
    static void Patch(const std::string& texts) {
        Facade().ApplyPatch(Extensions::LoadJson(R"({"localisation": )" + texts + "}"));
    }

    TestAssets assets;
    TestSaves saves;
    Messages messages;
    int refreshes = 0;
};

TEST_F(LocalisationFacadeTest, TheDeviceChoosesLanguageAndCulture) {
    // The culture isn't just the language spelt differently: en_AU gives EN with en-GB, es_MX
    // gives ES_LA with es-AR, and pt_PT keeps PT but takes the culture of Brazil. Encodings and
    // modifiers such as "@euro" are ignored. Chinese is split by region or script, with simplified
    // writing when neither is given.
    const struct {
        const char *locale, *language, *culture;
    } cases[] = {
        {"C.UTF-8", "EN_US", "en-US"}, {"en_US.UTF-8", "EN_US", "en-US"},
        {"en_AU", "EN", "en-GB"},      {"de_AT@euro", "DE", "de-DE"},
        {"es", "ES", "es-ES"},         {"es_MX", "ES_LA", "es-AR"},
        {"pt_BR", "PT_BR", "pt-BR"},   {"pt_PT", "PT", "pt-BR"},
        {"nb_NO", "NO", "nn-NO"},      {"ja_JP", "JP", "ja-JP"},
        {"uk_UA", "UA", "uk-UA"},      {"zh", "ZH-CN", "zh-CN"},
        {"zh_SG", "ZH-CN", "zh-CN"},   {"zh_HK", "ZH-TW", "zh-TW"},
        {"zh_Hant", "ZH-TW", "zh-TW"},
    };
    for (const auto& [locale, language, culture] : cases) {
        SetLocale(locale);
        Facade().Reinitialize();
        EXPECT_EQ(Facade().language(), language) << locale;
        EXPECT_EQ(Facade()._pCurrentCultureInfo(), culture) << locale;
    }
    EXPECT_THAT(messages.problems, ElementsAre());
}

// Two failures with different results. A locale that can't be matched to a language falls back to
// EN and its texts. A known language missing from the list stays chosen, so lookups yield
// MISSING_LANG.
TEST_F(LocalisationFacadeTest, LanguagesThatTheGameLacksAreReported) {
    SetLocale("xx_YY");
    EXPECT_EQ(Facade().language(), "EN");
    EXPECT_EQ(Facade().GetString("GREETING"), "Ahoy");
    SetLocale("sv_SE");
    Facade().Reinitialize();
    EXPECT_EQ(Facade().language(), "SV");
    EXPECT_EQ(Facade().GetString("GREETING"), "MISSING_LANG");
    EXPECT_THAT(messages.problems, ElementsAre("[LocalisationFacade] Unexpected language string: xx_YY",
                                               "[LocalisationFacade] Language not available: SV (from sv_SE)"));
}

TEST_F(LocalisationFacadeTest, KeysLeadToTexts) {
    // Dots and slashes both separate levels, and case matters. "GREETING.EN.X" asks for something
    // below a text, so there is no node. "SCREEN" is a node, but a group without a text of its
    // own, hence the different answer.
    const std::pair<const char*, const char*> cases[] = {
        {"GREETING", "Ahoy"},
        {"SCREEN.TITLE", "Deck"},
        {"SCREEN/TITLE", "Deck"},
        {"", ""},
        {"GREETING.EN.X", "MISSING_NODE"},
        {"greeting", "MISSING_NODE"},
        {"SCREEN", "MISSING_LANG"},
    };
    // Creates the facade now, so that whatever it tells while loading is cleared away and only the
    // lookups are measured.
    Facade();
    messages.texts.clear();
    for (const auto& [key, text] : cases) EXPECT_EQ(Facade().GetString(key), text) << key;
    EXPECT_THAT(messages.texts, ElementsAre()) << "lookups are too many to be told";
    const auto screen = Facade().GetNode("SCREEN");
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->_numChildren(), 1);
    EXPECT_EQ(screen->GetString("TITLE"), "Deck");
    EXPECT_FALSE(Facade().GetNode("NOWHERE"));
    EXPECT_EQ(LocalisationNode().GetString("GREETING"), "");
}

TEST_F(LocalisationFacadeTest, NamesStandInTheOrderOfTheLanguage) {
    // German sorts Å and ä as a, so Ångström follows angler (l before s). Norwegian puts both
    // letters after z, which moves Ångström to the end and Bär behind Barracuda. The hyphens
    // around Bär don't count in either language.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"DE", {"angler", "Ångström", "-Bär-", "Barracuda", "Zander"}},
        {"NO", {"angler", "Barracuda", "-Bär-", "Zander", "Ångström"}},
    };
    for (const auto& [language, ordered] : cases) {
        Facade().language(language);
        auto names = ordered;
        // Starts from the opposite order, so that a comparison which calls all names equal can't
        // pass by luck.
        std::ranges::reverse(names);
        std::ranges::sort(names, [](auto& a, auto& b) { return Facade().CompareNames(a, b) < 0; });
        EXPECT_EQ(names, ordered) << language;
    }
}

TEST_F(LocalisationFacadeTest, AForcedLanguageOutlivesTheRunAndTheDevicesOne) {
    Facade();
    refreshes = 0;
    Facade().ForceLanguage("fr-FR");
    EXPECT_EQ(Facade().GetString("GREETING"), "Ohé");
    EXPECT_EQ(Facade()._pCurrentCultureInfo(), "fr-FR");
    // The preference keeps the text as it was given, not the "FR" it was matched to.
    EXPECT_EQ(Preferences::GetText("LFFL"), "fr-FR");
    EXPECT_EQ(refreshes, 1);
    // Names the language already in use in another spelling, so nothing is refreshed.
    Facade().ForceLanguage("FR");
    EXPECT_EQ(refreshes, 1);
    // An empty text ends the forcing: the preference is removed and the device's EN returns, with
    // the second refresh. DE brings the third, and "de" adds none.
    Facade().ForceLanguage("");
    EXPECT_EQ(Facade().language(), "EN");
    EXPECT_FALSE(Preferences::Has("LFFL"));
    Facade().language("DE");
    Facade().language("de");
    EXPECT_EQ(Facade().language(), "DE");
    EXPECT_EQ(refreshes, 3);
}

TEST_F(LocalisationFacadeTest, PatchesAreLaidOverTheTable) {
    Facade();
    refreshes = 0;
    // Until EndPatches the table stays as it was, which is why the greeting is still "Ahoy" after
    // two patches. Both then appear together with a single refresh.
    Facade().BeginPatches();
    Patch(R"({"GREETING": {"EN": "Hello"}, "NEW": {"EN": "first"}})");
    Patch(R"({"GREETING": {"EN": "Hey {9} {"}})");
    EXPECT_EQ(refreshes, 0);
    EXPECT_EQ(Facade().GetString("GREETING"), "Ahoy");
    Facade().EndPatches();
    EXPECT_EQ(refreshes, 1);
    // Reading everything anew must not lose the patches. They are merged by language, so the
    // German greeting survives a patch that names only English.
    Facade().Reinitialize();
    EXPECT_EQ(Facade().GetString("NEW"), "first");
    EXPECT_EQ(Facade().GetString("GREETING", "DE"), "Ahoi");
    // With one argument there is nothing for {9}, and the last brace is never closed. Both must
    // come through formatting unchanged.
    EXPECT_EQ(Format(Facade().GetString("GREETING"), "Bess"), "Hey {9} {");
}

TEST_F(LocalisationFacadeTest, APatchCanChangeTheLanguagesButNotBreakThem) {
    Patch(R"({"Languages": {"list": "EN_UK|DE"}})");
    EXPECT_THAT(Facade().availableLanguages(), ElementsAre("EN_UK", "DE"));
    EXPECT_EQ(LocalisationFacade::_pDefaultLanguage(), "EN_UK");
    // The language in use stays, even though the new list no longer contains it. Only the default
    // moves to the list's first entry.
    EXPECT_EQ(Facade().language(), "EN");
    // A number can't replace the list and a plain text can't replace a group, so the earlier
    // values remain.
    Patch(R"({"Languages": {"list": 7}, "GREETING": "flat"})");
    EXPECT_THAT(Facade().availableLanguages(), ElementsAre("EN_UK", "DE"));
    EXPECT_EQ(Facade().GetString("GREETING"), "Ahoy");
    Facade().ApplyPatch(nullptr);
    Facade().ApplyPatch(std::make_shared<JsonNode>("text"));
    EXPECT_EQ(messages.problems.size(), 2u);  // for each that didn't fit
    Patch(R"({"Languages": {"list": ""}})");
    EXPECT_THAT(Facade().availableLanguages(), ElementsAre());
    EXPECT_EQ(messages.problems.back(), "[LocalisationFacade] Failed to set a valid default language");
}

// An unreadable table gives empty texts, not the MISSING markers, and no current language, though
// the default is still EN.
TEST_F(LocalisationFacadeTest, WithoutTextsNothingFails) {
    assets.Write("texts/localisation.json", "{ broken");
    EXPECT_EQ(Facade().GetString("GREETING"), "");
    EXPECT_EQ(Facade().language(), "");
    EXPECT_EQ(LocalisationFacade::_pDefaultLanguage(), "EN");
}

// The handler asks for the facade while the first call of Facade() is still at work, so the
// instance and its texts must be ready before the refresh is raised.
TEST_F(LocalisationFacadeTest, HandlersOfTheFirstRefreshFindTheFacade) {
    std::string greeting;
    LocalisationFacade::_pOnTextRefresh.Add([&] { greeting = Facade().GetString("GREETING"); });
    Facade();
    EXPECT_EQ(greeting, "Ahoy");
}

}  // namespace
