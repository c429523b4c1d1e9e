/*
 * Checks the three users of marked members: filling an object from JSON, walking it with
 * callbacks, and saving it to preferences. A member takes part only if its mark is of the
 * attribute class asked for, and the mark's text, where given, is the name or dotted path used in
 * place of the member's own. The fixtures therefore mix members marked with Remote, members marked
 * with another attribute and unmarked ones. The JSON tests share one tavern and collect the
 * reported messages, so silence can be checked as well as complaints.
 */
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestSaves.h"
#include "engine/data/ExposeJson.h"
#include "engine/data/ExposePrefs.h"
#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/files/Preferences.h"

namespace {

enum class Rank { CABIN_BOY, CAPTAIN };
DESCRIBE_ENUM(Rank, CABIN_BOY, CAPTAIN)

class Remote : public ExposeAttribute {
    using ExposeAttribute::ExposeAttribute;
};

struct Prize {
    DESCRIBED(Prize)
    std::string s;
    // Carries no mark, so a document that names it must leave the 7 alone.
    int hidden = 7;
};
DESCRIBE(Prize, void, Marked(s, Remote()), hidden)

class Tavern : public DataAsset {
    DESCRIBED(Tavern)
public:
    int _gold = 0;
    std::optional<std::string> _name;
    float _speed = 3;
    std::vector<int> _levels{1, 2, 3};
    // An int cannot become a Prize, so the braces give a count here: two default prizes. In
    // _levels the braces list the elements themselves.
    std::vector<Prize> _prizes{2};
    Prize _best;
    Rank _rank = Rank::CABIN_BOY;
    Ref<Tavern> _next;
    int _quiet = 1;
    std::unique_ptr<int> _own;  // cannot be copied, nor can the whole
};
// The dot in Rewards.Gold means nesting: the value is looked up as Gold inside an object called
// Rewards.
DESCRIBE(Tavern, DataAsset, Marked(_gold, Remote("Rewards.Gold")), Marked(_name, Remote("name")),
         Marked(_speed, Remote("speed")), Marked(_levels, Remote("levels")), Marked(_prizes, Remote("prizes")),
         Marked(_best, Remote("best")), Marked(_rank, Remote("rank")), Marked(_next, Remote("next")),
         Marked(_quiet, ExposeAttribute()))

class ExposeTest : public testing::Test {
protected:
    void Read(std::string_view json) {
        ExposeJson::ReadJsonObject<Remote>("Tavern", PlaceOf(tavern), JsonNode::Parse(json));
    }

    Messages messages;
    Tavern& tavern = DataAsset::Make<Tavern>();
};

TEST_F(ExposeTest, ADocumentReachesMarkedMembersOfNestedObjects) {
    Tavern& next = DataAsset::Make<Tavern>();
    tavern._next = next;
    Read(R"({"Rewards": {"Gold": 5}, "levels": [7, 8], "prizes": [{"s": "rum"}, {"s": "map", "hidden": 1}],
             "best": {"s": "ship"}, "next": {"Rewards": {"Gold": 6}, "levels": [], "prizes": []}, "_quiet": 9})");
    EXPECT_EQ(tavern._gold, 5);
    // Elements are overwritten in place and the list is not resized: 7 and 8 replace 1 and 2, and
    // the third element stays 3.
    EXPECT_EQ(tavern._levels, (std::vector<int>{7, 8, 3}));
    EXPECT_EQ(tavern._prizes[1].s, "map");
    EXPECT_EQ(tavern._prizes[1].hidden, 7);
    EXPECT_EQ(tavern._best.s, "ship");
    EXPECT_EQ(next._gold, 6);
    EXPECT_EQ(tavern._quiet, 1);  // marked for something else
    EXPECT_THAT(messages.texts, testing::IsEmpty());
}

TEST_F(ExposeTest, WhatDoesNotConvertStays) {
    Read(R"({"name": "x", "speed": "1.5", "levels": [2.7, 1e300, true], "prizes": [], "rank": 1})");
    EXPECT_EQ(tavern._name, std::nullopt);  // has no value that tells its type
    EXPECT_EQ(tavern._speed, 3);
    // Each element is converted by itself: 2.7 is cut to 2, while 1e300 does not fit an int and
    // true is not a number, so the old 2 and 3 stay.
    EXPECT_EQ(tavern._levels, (std::vector<int>{2, 2, 3}));
    EXPECT_THAT(messages.texts,
                testing::ElementsAre("[ExposeJson] DefaultSetFieldValue: Unsupported field type: Rank"));
    Read(R"({"speed": 2, "prizes": []})");
    EXPECT_EQ(tavern._speed, 2);
    // An empty array passes without a message, as the first document showed. This one has no
    // levels at all, and a missing array is reported.
    EXPECT_EQ(messages.texts.back(), "[ExposeJson] Reader.OnArrayField: Array data is null");
}

TEST_F(ExposeTest, TheWalkTellsBeginningsAndEnds) {
    std::vector<std::string> events;
    // Makes a callback that records its prefix and the display path. The trailing pack takes
    // whatever further arguments an event has, so one lambda serves all five events.
    const auto note = [&](const std::string& event) {
        return [&events, event](const std::string& root, const ExposeUI::ObjectData& data, auto&...) {
            EXPECT_EQ(root, "T");
            events.push_back(event + data._pDisplayPath()._pFullPath());
        };
    };
    ExposeUI::BuilderEvents handler;
    handler._pOnValueField = note("");
    handler._pOnArrayField = note("[ ");
    handler._pOnArrayElementsEnd = note("] ");
    handler._pOnObjectField = note("{ ");
    handler._pOnObjectFieldsEnd = note("} ");
    ExposeUI::BuildObjectUI<Remote>("T", PlaceOf(tavern), handler);
    // The reference next is empty, so it is opened and closed with nothing between. _quiet and
    // hidden do not appear, as neither is marked with Remote.
    EXPECT_THAT(events, testing::ElementsAre("Rewards.Gold", "name", "speed", "[ levels", "levels[0]", "levels[1]",
                                             "levels[2]", "] levels", "[ prizes", "{ prizes[0]", "prizes[0].s",
                                             "} prizes[0]", "{ prizes[1]", "prizes[1].s", "} prizes[1]", "] prizes",
                                             "{ best", "best.s", "} best", "rank", "{ next", "} next"));
    events.clear();
    // Refusing the elements drops the end event of the array too, so no "] levels" follows.
    handler._pOnArrayField = [](auto&, auto&, bool& wantsElements) { wantsElements = false; };
    // With a depth of 1 the object best still begins and ends, but its member s is not visited.
    ExposeUI::BuildObjectUI<Remote>("T", PlaceOf(tavern), handler, 1);
    EXPECT_THAT(events,
                testing::ElementsAre("Rewards.Gold", "name", "speed", "{ best", "} best", "rank", "{ next", "} next"));
}

struct Sound {
    DESCRIBED(Sound)
    float volume = 1;
};
DESCRIBE(Sound, void, Marked(volume, ExposePrefs::Attribute()))
struct Options {
    DESCRIBED(Options)
    Sound audio;
    bool isOn = false;
    Rank rank = Rank::CABIN_BOY;
};
DESCRIBE(Options, void, Marked(audio, ExposePrefs::Attribute()), Marked(isOn, ExposePrefs::Attribute()),
         Marked(rank, ExposePrefs::Attribute()))

TEST(ExposePrefsTest, MarkedMembersComeBack) {
    const TestSaves saves;
    Options options{{0.1f}, true, Rank::CAPTAIN}, read;
    ExposePrefs::SaveObject("Options", {&TypeOf<Options>(), &options});
    // The key is the given name, an underscore and the path of the member, so nested members get
    // keys of their own.
    EXPECT_EQ(Preferences::GetText("Options_audio.volume"), "0.1");
    EXPECT_EQ(Preferences::GetText("Options_rank"), "CAPTAIN");
    ExposePrefs::LoadObject("Options", {&TypeOf<Options>(), &read});
    EXPECT_EQ(read.audio.volume, 0.1f);
    EXPECT_TRUE(read.isOn);
    EXPECT_EQ(read.rank, Rank::CABIN_BOY);  // only saved
}

}  // namespace
