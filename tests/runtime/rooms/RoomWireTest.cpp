// Messages, values and filters as they travel.
#include <gtest/gtest.h>

#include <random>

#include "runtime/rooms/RoomFilter.h"
#include "runtime/rooms/RoomMessages.h"

using namespace ToService;
using namespace FromService;

namespace {

// One entry for each kind of value, written in the order of the letters "-byiftavrm" that a test
// below expects, so the table must keep its order. A new kind needs an entry here and its letter
// there.
const RoomTable everything{{"none", {}},
                           {"bool", true},
                           {"byte", uint8_t(200)},
                           {"int", -70000},
                           {"float", 0.1f},
                           {"text", "Zorì"},
                           {"bytes", std::vector<uint8_t>{0, 255}},
                           {"vector", Vec3{1, 2, 3}},
                           {"rotation", Quat{.1f, .2f, .3f, .4f}},
                           {"map", std::map<int32_t, float>{{-1, 2.5f}, {7, 0}}}};

TEST(RoomWireTest, EveryKindOfValueComesBack) {
    const auto me = Unpack<Me>(*Pack(Me{"nick", everything}));
    ASSERT_TRUE(me);
    EXPECT_EQ(me->changed, everything);
    std::string kinds;
    for (const auto& [key, value] : everything) {
        kinds += KindLetter(value);
        EXPECT_TRUE(CanTravel(value)) << key;
    }
    EXPECT_EQ(kinds, "-byiftavrm");
    EXPECT_FALSE(CanTravel(Value(int64_t(1))));
    EXPECT_FALSE(CanTravel(Value(std::numeric_limits<float>::infinity())));
}

TEST(RoomWireTest, TheFormOfACallIsFixed) {
    // Numbers go lowest byte first: 258 is 2, 1 and 300 is 44, 1. The text has a two-byte length,
    // the arguments a one-byte count, and each argument a byte for its kind: 3 before the int 5, 1
    // before the bool.
    const std::vector<uint8_t> expected{9, 2, 1, 44, 1, 3, 2, 0, 'G', 'o', 2, 3, 5, 0, 0, 0, 1, 1};
    EXPECT_EQ(*Pack(Call{258, 300, 3, "Go", {5, true}}), expected);
}

TEST(RoomWireTest, CutAndChangedBytesAreRefusedOrReadWithin) {
    // The fixed seed gives the same changes on every run, so a failure can be repeated.
    std::mt19937 random(1);
    const auto good = *Pack(Entered{1, 2, "room", 16, 3, everything, 9, "Arena", {{1, "a", everything}}, {{60, 1}}});
    EXPECT_TRUE(Unpack<Entered>(good));
    // Each shorter piece must be refused, because a cut can fall inside a length, a nested table
    // or a list.
    for (size_t length = 0; length < good.size(); ++length)
        EXPECT_FALSE(Unpack<Entered>(std::span(good).first(length))) << length;
    for (int i = 0; i < 20000; ++i) {
        auto bad = good;
        for (int change = 0; change < 3; ++change) bad[random() % bad.size()] = uint8_t(random());
        // The result is not looked at, since changed bytes may still form a valid message. What
        // counts is that reading ends and stays within the buffer.
        Unpack<Entered>(bad);
    }
}

TEST(RoomFilterTest, Filters) {
    const RoomTable room{{"C0", 0}, {"C1", "it's; AND"}, {"C3", 98}, {"F", 0.1f}, {"B", uint8_t(4)}, {"T", true}};
    // Eight conditions are the limit: the ninth makes a filter fail although each one holds. A
    // missing key, a comparison across kinds and a malformed text all give no match.
    const std::pair<const char*, bool> cases[] = {
        {"", true},
        {"C0 = 0", true},
        {"C0 = 0 AND C3 BETWEEN 73.4 AND 123.4", true},
        {"C3 BETWEEN 98 AND 98", true},
        {"C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0", true},
        {"C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0 AND C0=0", false},
        {"C3 BETWEEN 99 AND 123.4", false},
        {"C3 BETWEEN -1.5E2 AND 2.5e2", true},
        {"C1 = 'it''s; AND'", true},
        {"C1 = 'it''s; AND' AND C0 = 1", false},
        {"C1 = 'it'", false},
        {"C1 >= 0", false},
        {"C0 = '0'", false},
        {"F = 0.1 AND B >= 4", true},
        {"T = 1", false},
        {"X = 0", false},
        {"C0 = 0 OR C0 = 1", false},
        {"C0 = 0 AND", false},
        {"C0 = 0 ANDC3 = 98", false},
        {"C0 = 1 = 0", false},
        {"C1 = 'open", false},
        {"C3 >= nan", false},
    };
    for (const auto& [text, matches] : cases) {
        const auto chain = RoomFilter::ParseChain(text);
        // Even a malformed text yields one filter, which matches nothing, and a semicolon inside
        // quotes does not split.
        ASSERT_EQ(chain.size(), 1u) << text;
        EXPECT_EQ(chain[0].Matches(room), matches) << text;
    }
    // Of the four filters here, the first three are kept.
    EXPECT_EQ(RoomFilter::ParseChain("A = ';';B = 1;C = 1;D = 1").size(), 3u);
}

}  // namespace
