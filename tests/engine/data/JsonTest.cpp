/*
 * Checks loading, path lookup, number conversion, merging and writing of JSON nodes. Loading gives
 * a shared pointer that is null on failure, so the tests look at the pointer before they use the
 * document. Conversions report success by their return value and write the result to an output
 * argument. Tests that expect complaints create a Messages object first and compare what it
 * collected.
 */
#include <gtest/gtest.h>

#include "Messages.h"
#include "engine/data/ExtensionsJson.h"

namespace {

using namespace Extensions;
using testing::ElementsAre;

// Maps a null node to "none", so a failed lookup shows up in a comparison and is not dereferenced.
std::string Text(const Json& node) { return node ? node->AsText() : "none"; }

TEST(JsonTest, DocumentsFollowTheRulesThatCallersRelyOn) {
    const Json document = LoadJson(R"({"a": null, "b": [1, null, 2], "c": {}, "d": []})");
    ASSERT_TRUE(document);
    EXPECT_EQ(document->Member("a")->Text(), "Null");
    // A null inside an array is dropped, so three written elements give two; a null member of an
    // object is kept.
    EXPECT_EQ(document->Member("b")->Count(), 2u);
    // An empty object has no kind of its own, unlike an empty array. A document that is only {}
    // even counts as no document.
    EXPECT_EQ(document->Member("c")->GetKind(), JsonNode::Kind::None);
    EXPECT_EQ(document->Member("d")->GetKind(), JsonNode::Kind::Array);
    EXPECT_FALSE(LoadJson("{}"));
}

TEST(JsonTest, BadTextsGiveNoDocument) {
    Messages messages;
    EXPECT_FALSE(LoadJson(""));
    // Empty text fails silently, unlike the malformed texts below.
    EXPECT_THAT(messages.texts, ElementsAre());
    EXPECT_FALSE(LoadJson("12"));
    EXPECT_FALSE(LoadJson("{\"a\": "));
    // Nesting this deep has to end in a reported failure and must not exhaust the call stack.
    EXPECT_FALSE(LoadJson(std::string(100000, '[')));
    EXPECT_THAT(messages.texts,
                ElementsAre("Unexpected Token when reading JSONData", testing::StartsWith("[JsonExtensions] LoadJson"),
                            testing::StartsWith("[JsonExtensions] LoadJson")));
}

TEST(JsonTest, PathsLeadToNodes) {
    const Json document = LoadJson(R"({"Languages": {"list": [{"id": "en"}, {"id": "fr"}]}})");
    // Slash and dot separate names alike, and both paths lead to the very same node, not to equal
    // copies.
    EXPECT_EQ(JsonAtPath(document, "Languages/list"), JsonAtPath(document, "Languages.list"));
    EXPECT_EQ(TryGet(document, DataPath("Languages.list[1].id"))->Text(), "fr");
    EXPECT_FALSE(TryGet(document, DataPath("Languages.list[7].id")));
    EXPECT_EQ(TryGet(document, "Languages"), document->Member("Languages"));
    EXPECT_EQ(FindObjectArrayElement(JsonAtPath(document, "Languages.list"), "id", "fr")->Member("id")->Text(), "fr");
}

TEST(JsonTest, NumbersConvertOnlyWhereTheyFit) {
    int32_t i = 0;
    int64_t l = 0;
    uint64_t u = 0;
    // The last argument allows a fraction to be cut off, towards zero: -3.9 becomes -3. Without it
    // only whole values such as 5.0 pass.
    EXPECT_TRUE(TryGetIntValue(JsonNode(-3.9), i, true));
    EXPECT_EQ(i, -3);
    EXPECT_FALSE(TryGetIntValue(JsonNode(3.9), i, false));
    EXPECT_TRUE(TryGetIntValue(JsonNode(5.0), i));
    EXPECT_FALSE(TryGetIntValue(JsonNode(4294967296.), i, true));
    EXPECT_FALSE(TryGetIntValue(JsonNode(int64_t(4294967296)), i));
    // The largest int64_t is 2^63 - 1, which a double cannot hold exactly, so a range check
    // against that limit as a double must exclude the limit itself.
    EXPECT_FALSE(TryGetLongValue(JsonNode(9223372036854775808.), l, true));    // 2^63
    EXPECT_FALSE(TryGetULongValue(JsonNode(18446744073709551616.), u, true));  // 2^64
    EXPECT_TRUE(TryGetULongValue(JsonNode(9223372036854775808.), u, true));
    EXPECT_EQ(u, 9223372036854775808u);
    EXPECT_FALSE(TryGetULongValue(JsonNode(-1), u));
    // Cutting would give 0, which fits, but a negative number is refused before that.
    EXPECT_FALSE(TryGetULongValue(JsonNode(-0.5), u, true));
    const Json document = LoadJson(R"({"n": 5})");
    double d = 0;
    // The two functions differ on a whole number: this one gives the fallback -1, the one below
    // converts 5.
    EXPECT_EQ(TryGetDouble(document, "n", -1), -1);
    EXPECT_TRUE(TryGetDoubleChildValue(*document, "n", d));
    EXPECT_EQ(d, 5);
    bool b = false;
    EXPECT_TRUE(TryGetBoolValue(JsonNode("2"), b, true, true) && b);
    EXPECT_FALSE(TryGetBoolValue(JsonNode("yes"), b, true, true));
}

TEST(JsonTest, ObjectsAreMergedMemberByMember) {
    const Json a = LoadJson(R"({"a": {"x": 1, "y": 2}, "l": [1, 2]})");
    // Objects merge at every level, so x survives beside the new y. Arrays are replaced as a
    // whole, and neither the list nor a is changed in the source.
    const Json merged = MergeJsonObjects(a, LoadJson(R"({"a": {"y": 3}, "l": [9]})"));
    EXPECT_EQ(Text(merged), R"({"a":{"x":1,"y":3},"l":[9]})");
    EXPECT_EQ(Text(a), R"({"a":{"x":1,"y":2},"l":[1,2]})");
    EXPECT_EQ(Text(MergeJsonObjects(std::make_shared<JsonNode>(1), std::make_shared<JsonNode>(2))), "{}");
}

TEST(JsonTest, TheSharedWriterServesOneAtATime) {
    Messages messages;
    JsonWriter* writer = BeginJson();
    ASSERT_TRUE(writer);
    // The writer stays taken until EndJson, so a second BeginJson in between gives null and a
    // message. EndJson without a matching BeginJson does the same.
    EXPECT_FALSE(BeginJson());
    WriteValue(*writer, "speed", Value(1.5f));
    // The float is written as quoted text, not as a JSON number.
    EXPECT_EQ(EndJson(), R"({"speed":"1.5"})");
    EXPECT_FALSE(EndJson());
    EXPECT_EQ(messages.texts.size(), 2u);
}

TEST(JsonTest, WhatCannotBeWrittenIsToldAndGivesNothing) {
    const auto document = std::make_shared<JsonNode>();
    // A node that was never given a value has no kind, which makes the whole document unwritable.
    document->SetMember("hole", std::make_shared<JsonNode>());
    std::vector<std::string> problems;
    EXPECT_EQ(SafeToJson(document, [&](const std::string& problem) { problems.push_back(problem); }), "");
    EXPECT_THAT(problems, ElementsAre("Invalid JsonData", "Failed to write json"));
}

}  // namespace
