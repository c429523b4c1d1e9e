/*
 * The helper picks and formats texts from the facade's table, and the tests check it against a
 * table small enough to predict the result. Random picks are made certain by leaving one usable
 * text in a group, the others being empty or "INVALID". The language is changed in the middle of a
 * test to show that the answers follow it. Times are checked by the units, zeros and padding they
 * show.
 */
#include "presentation/localisation/LocalisationHelper.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/LoadoutObject.h"
#include "progression/eStat.h"

namespace {

class LocalisationHelperTest : public testing::Test {
protected:
    LocalisationHelperTest() {
        setenv("LC_ALL", "en_GB", 1);
        // Usable entries stand between or after unusable ones, so a helper that simply took the
        // first, or didn't filter, would give a wrong text in some runs.
        assets.Write("texts/localisation.json", R"({"localisation": {
            "Languages": {"list": "EN|DE"},
            "ABILITY_RANGE": {"SHORT": {"EN": "Short"}, "MEDIUM": {"EN": "Medium"}, "LONG": {"EN": "Long"}},
            "RARITY": {"EPIC": {"EN": "Epic"}},
            "STAT": {"SPEED": {"EN": "Speed"}},
            "KILLED_MESSAGE": {"B": {"EN": "{0} sank {1}", "DE": "{0} versenkte {1}"},
                               "A": {"EN": "INVALID", "DE": "INVALID"}, "C": {"EN": "", "DE": ""}},
            "SUICIDE_MESSAGE": {"2": {"EN": "second"}, "1": {"EN": "INVALID"}, "3": {"EN": "third"}},
            "LOADING_TIP": {"1": {"EN": "Row!"}},
            "TIME_SUFFIX_DAYS": {"EN": "d"}, "TIME_SUFFIX_HOURS": {"EN": "h"},
            "TIME_SUFFIX_MINUTES": {"EN": "m"}, "TIME_SUFFIX_SECONDS": {"EN": "s"}}})");
    }

    TestAssets assets;
    TestSaves saves;
};

TEST_F(LocalisationHelperTest, TextsFollowTheLanguage) {
    Messages messages;
    EXPECT_EQ(LocalisationHelper::GetRandomKilledString(), "{0} sank {1}");
    EXPECT_EQ(LocalisationHelper::GetAllStringsAtPath("SUICIDE_MESSAGE"),
              (std::vector<std::string>{"second", "third"}));
    // The table has no such path. The caller gets an empty text, and the path is told among the
    // messages.
    EXPECT_EQ(LocalisationHelper::GetRandomDeathAtSeaTitle(), "");
    EXPECT_THAT(messages.texts,
                testing::Contains("LocalisationHelper.GetAllStringsAtPath() - Couldn't find path in localisation: "
                                  "\"SCREEN_DEATH_AT_SEA.TITLE\""));
    EXPECT_EQ(LocalisationHelper::GetLocalisedRarityString(eLoadoutObjectRarity::EPIC), "Epic");
    EXPECT_EQ(LocalisationHelper::GetLocalisedStatString(eStat::SPEED), "Speed");
    EXPECT_EQ(LocalisationHelper::GetLocalisedAbilityRangeString(Ability::eRange::LONG), "Long");
    EXPECT_EQ(LocalisationHelper::GetLocalisedAbilityRangeString(Ability::eRange::NA), "");
    // The English texts of this group have been fetched already, so the German one shows that
    // nothing of them is kept across a change of language.
    LocalisationFacade::Instance().language("DE");
    EXPECT_EQ(LocalisationHelper::GetRandomKilledString(), "{0} versenkte {1}");
}

// The first call creates the facade, whose refresh calls the helper again before that call has
// returned. Both the inner and the outer request must get their text.
TEST_F(LocalisationHelperTest, TextsCanBeAskedForInTheVeryFirstRefresh) {
    std::string inRefresh;
    const auto handler = [&] { inRefresh = LocalisationHelper::GetRandomLoadingTip(); };
    LocalisationFacade::_pOnTextRefresh.Add(handler);
    EXPECT_EQ(LocalisationHelper::GetRandomKilledString(), "{0} sank {1}");
    EXPECT_EQ(inRefresh, "Row!");
    // The handler refers to a local variable, so it has to be removed before the test ends.
    LocalisationFacade::_pOnTextRefresh.Clear();
}

TEST_F(LocalisationHelperTest, TimesShowTheirUnits) {
    constexpr int day = 86400, hour = 3600;
    // The leading switch fills two neighbouring parameters at once, so the cases pad either all
    // the units concerned or none.
    const auto text = [](int seconds, bool zeros, bool leading = false, bool showsSeconds = true) {
        return LocalisationHelper::ToStringDHMS(TimeSpan::FromSeconds(seconds), zeros, leading, leading, true, true,
                                                true, showsSeconds);
    };
    // 86400 + 300 + 3 seconds: with zeros the empty hours show as "0h", and without them they
    // vanish, while padding turns 5 and 3 into 05 and 03.
    EXPECT_EQ(text(day + 5 * 60 + 3, true), "1d 0h 5m 3s");
    EXPECT_EQ(text(day + 5 * 60 + 3, false, true), "1d 05m 03s");
    EXPECT_EQ(text(7, false), "7s");
    EXPECT_EQ(text(0, false), "");
    // Zeros show only after the first unit that counts, so no time at all is "0s" and not "0d 0h
    // 0m 0s".
    EXPECT_EQ(text(0, true), "0s");
    EXPECT_EQ(text(2 * hour, false, false, false), "2h");
    // The first unit shown isn't padded, only those that follow it.
    EXPECT_EQ(text(2 * hour, true, true), "2h 00m 00s");
}

}  // namespace
