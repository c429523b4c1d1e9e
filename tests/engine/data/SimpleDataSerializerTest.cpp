/*
 * Checks turning key-value pairs, lists of objects and numbered records into separated text and
 * back. The serializer pulls keys and values from callbacks by index when writing, and pushes the
 * count and then each pair to callbacks when reading. Text is optional: a missing value is written
 * as the null token, if there is one. Malformed pieces and throwing properties are reported as
 * messages and the rest is still read.
 */
#include "engine/data/SimpleDataSerializer.h"

#include <gtest/gtest.h>

#include "Messages.h"

namespace {

using Text = SimpleDataSerializer::Text;

// Adapts a vector of pairs to the index callbacks; they hold references to it, which is enough as
// they are used only during the call.
std::string Write(const SimpleDataSerializer& serializer, const std::vector<std::pair<Text, Text>>& pairs) {
    return serializer.SerializePairs(
        int(pairs.size()), [&](int i) { return pairs[size_t(i)].first; },
        [&](int i) { return pairs[size_t(i)].second; });
}
// "count: index key=value", none as "-".
std::string Read(const SimpleDataSerializer& serializer, std::string_view text) {
    std::string read;
    serializer.DeserializePairs(
        text, [&](int count) { read = std::to_string(count) + ":"; },
        [&](int pair, const std::string& key, const Text& value) {
            read += " " + std::to_string(pair) + " " + key + "=" + value.value_or("-");
        });
    return read;
}

TEST(SimpleDataSerializerTest, NullsNeedATokenToBeWritten) {
    const std::vector<std::pair<Text, Text>> pairs{{"a", "1"}, {"b", std::nullopt}, {std::nullopt, "x"}};
    // A pair without a key is dropped even where a null token exists, since the token replaces
    // values only.
    EXPECT_EQ(Write({"&", "=", "null"}, pairs), "a=1&b=null");
    EXPECT_EQ(Write({"&", "=", std::nullopt}, pairs), "a=1");
}

TEST(SimpleDataSerializerTest, PiecesKeepTheirNumbers) {
    const SimpleDataSerializer serializer("&", "=", "null"), form("&", "=", "");
    Messages messages;
    // The empty piece between the two separators is counted but not delivered, so b keeps its
    // number 2.
    EXPECT_EQ(Read(serializer, "a=1&&b=2"), "3: 0 a=1 2 b=2");
    // An empty key is accepted, and a value is null only when it equals the whole token; nul is
    // plain text.
    EXPECT_EQ(Read(serializer, "=5&k=null&l=nul"), "3: 0 =5 1 k=- 2 l=nul");
    EXPECT_EQ(Read(form, "k="), "1: 0 k=-");
    EXPECT_EQ(Read(serializer, ""), "0:");
    EXPECT_THAT(messages.texts, testing::IsEmpty());
    // Two key separators make the piece ambiguous. It is reported and skipped, though the count
    // still includes it.
    EXPECT_EQ(Read(serializer, "a=1=2"), "1:");
    EXPECT_THAT(messages.texts, testing::ElementsAre("[SimpleDataSerializer] DeserializeKeyValue: Failed to split "
                                                     "key-value: a=1=2, sep=="));
}

struct Chest : SimpleDataSerializer::ISerializable {
    int coins = 0;
    std::string owner;

    // The lambdas capture this, so the returned list belongs to this one object and must not be
    // used after it is gone. Each entry has a key, a getter and a setter, and the setters expect a
    // text that is not null.
    SimpleDataSerializer::Properties GetKeySerializableProperties() override {
        return {{"coins", [this] { return Text(std::to_string(coins)); },
                 [this](const Text& text) { coins = std::stoi(*text); }},
                {"owner", [this] { return Text(owner); }, [this](const Text& text) { owner = *text; }}};
    }
};

TEST(SimpleDataSerializerTest, ObjectsComeBackFromLists) {
    Chest bess, anne;
    bess.coins = 3, bess.owner = "Bess", anne.owner = "Anne";
    const std::string text = SimpleDataSerializer::SerializeList({&bess, &anne});
    // Semicolons divide the properties of an object, and ¬ divides the objects.
    EXPECT_EQ(text, "coins=3;owner=Bess¬coins=0;owner=Anne");
    EXPECT_EQ(SimpleDataSerializer::SerializeList({&anne, &anne}), "coins=0;owner=Anne¬coins=0;owner=Anne");
    const auto read = SimpleDataSerializer::DeserializeList<Chest>(text);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].coins, 3);
    EXPECT_EQ(read[1].owner, "Anne");
    // A lone separator has an empty piece on each side, and each piece yields an object with no
    // properties set.
    EXPECT_EQ(SimpleDataSerializer::DeserializeList<Chest>("¬").size(), 2u);
}

TEST(SimpleDataSerializerTest, APropertyThatThrowsIsToldAndPassedOver) {
    Messages messages;
    // std::stoi throws on "many". That ends only this property, so owner, which comes later, is
    // still read.
    const Chest chest = SimpleDataSerializer::Deserialize<Chest>("coins=many;owner=Bess;more=1");
    EXPECT_EQ(chest.owner, "Bess");
    ASSERT_EQ(messages.texts.size(), 2u);
    EXPECT_EQ(
        messages.texts[0],
        "[SimpleDataSerializer]  An exception was thrown in SerializableProperty._deserialize(): key = \"coins\", "
        "serialized value = \"many\". The exception was:");
}

TEST(SimpleDataSerializerTest, RecordsHoldTheirOwnPairs) {
    const SimpleDataSerializer serializer;
    // Each record is given as many pairs as its own number, so record 0 is empty and the text
    // begins with the separator.
    const std::string text = serializer.SerializeRecords(
        3, [](int record) { return record; }, [](int, int pair) { return Text("k" + std::to_string(pair)); },
        [](int record, int) { return Text(std::to_string(record)); });
    EXPECT_EQ(text, "#k0=1#k0=2;k1=2");
    std::string read;
    // The count callbacks may be left out as null.
    serializer.DeserializeRecords(text, nullptr, nullptr,
                                  [&](int record, int pair, const std::string& key, const Text& value) {
                                      read += std::to_string(record) + std::to_string(pair) + key + *value + " ";
                                  });
    // Each group is record, pair, key and value: 21k12 is record 2, pair 1, key k1, value 2.
    // Record 0 delivers no pair.
    EXPECT_EQ(read, "10k01 20k02 21k12 ");
}

}  // namespace
