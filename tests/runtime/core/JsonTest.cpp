/*
 * Exercises JSON reading as a stream of tokens, JSON writing and a tree of nodes that can be
 * edited. The reader tests call Read until it returns false and look at the current token after
 * each call. The writer tests make calls in document order and compare the whole text at the end.
 * The node tests parse or build a tree and change it through shared pointers, so one node may hang
 * in two places.
 */
#include "runtime/core/Json.h"

#include <gtest/gtest.h>

#include "runtime/core/JsonNode.h"
#include "runtime/core/Text.h"

namespace {

TEST(JsonTest, NumbersHaveTheSmallestFittingKind) {
    // The text begins with a UTF-8 byte order mark, which yields no token. A point or an exponent
    // makes a Double even of a whole number such as 1e2. 2147483648 is one above the largest
    // 32-bit int and becomes Long, and 9223372036854775808 is one above the largest 64-bit one and
    // becomes Double.
    JsonReader reader("\xEF\xBB\xBF[5, 5.0, 2147483648, -2147483648, 1e2, 9223372036854775808, 0.1]");
    std::string kinds;
    while (reader.Read()) kinds += ToText(reader.Token()) + " ";
    EXPECT_EQ(kinds, "ArrayStart Int Double Long Int Double Double Double ArrayEnd ");
    EXPECT_FALSE(reader.Read());
}

TEST(JsonTest, NumbersMayBeTinyOrLongButNotBeyondAll) {
    JsonReader reader("[1e-400, 0e-330, 0.000000000000000000000000000000000000000000000000000000000000e-9, 0.1e1]");
    double sum = 0;
    while (reader.Read())
        if (reader.Token() == JsonToken::Double) sum += reader.Double();
    // 1e-400 is too small for a double and counts as 0, so the sum comes from 0.1e1 alone.
    EXPECT_EQ(sum, 1);
    // Too large is an error while too small is not. The constructor throws, before any Read.
    EXPECT_THROW(JsonReader("[1e999]"), JsonError);
}

TEST(JsonTest, BrokenTextIsAnError) {
    for (const std::string& text : {std::string(""), std::string("{"), std::string("[1,]"), std::string("1 2"),
                                    std::string("\"\xFF\""), std::string("{\"a\" 1}"), std::string("nul"),
                                    std::string(501, '[') + std::string(501, ']'), std::string(100000, '[')})
        EXPECT_THROW(JsonReader{text}, JsonError) << text.substr(0, 20);
    // 500 nested arrays are the deepest accepted; 501 are refused above even though they are
    // closed properly.
    EXPECT_NO_THROW(JsonReader(std::string(500, '[') + std::string(500, ']')));
}

TEST(JsonTest, WritesCompactlyInOrder) {
    JsonWriter writer;
    writer.ObjectStart();
    writer.PropertyName("b");
    writer.Value("Zoë\n\"");
    writer.PropertyName("a");
    writer.ArrayStart();
    writer.Value(5.0);
    // A float is written with the digits a float needs. Widened to double first, it would read
    // 0.10000000149011612.
    writer.Value(0.1f);
    writer.Value(1e300);
    writer.Value(INFINITY);
    writer.Value(true);
    writer.Value(UINT64_MAX);
    writer.ArrayEnd();
    writer.ObjectEnd();
    EXPECT_EQ(writer.Text(), "{\"b\":\"Zoë\\n\\\"\",\"a\":[5.0,0.1,1E+300,null,true,18446744073709551615]}");
}

TEST(JsonTest, MisuseOfTheWriterIsRefused) {
    JsonWriter strict(false, true);
    strict.ObjectStart();
    // Inside an object a value needs a name first, and after a name the object can't end.
    EXPECT_THROW(strict.Value(1), JsonError);
    EXPECT_THROW(strict.ArrayEnd(), JsonError);
    strict.PropertyName("a");
    EXPECT_THROW(strict.ObjectEnd(), JsonError);
    JsonWriter lenient;
    lenient.ArrayStart();
    // The lenient writer drops a name inside an array and a second value at the top, which leaves
    // "[1]".
    lenient.PropertyName("a");
    lenient.Value(1);
    lenient.ArrayEnd();
    lenient.Value(2);
    EXPECT_EQ(lenient.Text(), "[1]");
}

TEST(JsonNodeTest, MembersKeepTheirPlaces) {
    const auto node = JsonNode::Parse(R"({ "a": 1, "b": { "x": null }, "c": [1, "two", 3.0] })");
    node->SetMember("a", std::make_shared<JsonNode>("new"));
    node->RemoveMember("b");
    node->SetMember("d", node->Member("c"));
    // "c" and "d" hold the same node, so the removal shows under both names.
    node->Member("d")->RemoveElement(0);
    EXPECT_EQ(node->AsText(), R"({"a":"new","c":["two",3.0],"d":["two",3.0]})");
    EXPECT_EQ(node->Member("b"), nullptr);
    EXPECT_EQ(node->Member("c")->Element(0)->Text(), "two");
    EXPECT_EQ(node->Member("c")->Element(0)->Int(), 0);
    // An element without a name is not taken into an object: a, c and d remain.
    node->Add(std::make_shared<JsonNode>(1));
    EXPECT_EQ(node->Count(), 3u);
    EXPECT_EQ(JsonNode().AsText(), "{}");
}

TEST(JsonNodeTest, ManyMembersAreFoundLikeFew) {
    JsonNode node;
    for (int i = 0; i < 200; ++i) node.SetMember(std::to_string(i), std::make_shared<JsonNode>(i));
    // The multiples of 3 from 0 to 198 are 67 members, which leaves 133. Setting "7" again
    // replaces a member and adds none.
    for (int i = 0; i < 200; i += 3) node.RemoveMember(std::to_string(i));
    node.SetMember("7", std::make_shared<JsonNode>(-7));
    for (int i = 0; i < 200; ++i) {
        const JsonNode::Ptr& member = node.Member(std::to_string(i));
        ASSERT_EQ(member != nullptr, i % 3 != 0) << i;
        if (member) EXPECT_EQ(member->Int(), i == 7 ? -7 : i);
    }
    EXPECT_EQ(node.Count(), 133u);
}

}  // namespace
