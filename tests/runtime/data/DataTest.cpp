// Bytes, records, stored lists, XML.
#include <gtest/gtest.h>

#include "Messages.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Json.h"
#include "runtime/core/Random.h"
#include "runtime/data/JsonRecord.h"
#include "runtime/data/Nrbf.h"
#include "runtime/data/Xml.h"

namespace {

// Writes one value of each kind, then reads them back from the whole buffer and from every shorter
// piece of it.
TEST(BytesTest, ValuesComeBackAndCutOnesThrow) {
    ByteWriter writer;
    writer.Bool(true), writer.Int32(-5), writer.Int64(1LL << 40), writer.Float(0.1f), writer.Double(0.1);
    // 300 is more than one byte can count, so the length in front of the text takes several bytes.
    const std::string text(300, 'x');
    writer.Text(text), writer.Text("Grüße"), writer.UInt32(4000000000u);
    const auto& bytes = writer.Bytes();
    // Reads in the order of writing, as the bytes carry no field names. A ByteError leaves the
    // lambda at the first value that is cut off.
    const auto readAll = [&](size_t length) {
        ByteReader reader(std::span<const uint8_t>(bytes).first(length));
        EXPECT_TRUE(reader.Bool());
        EXPECT_EQ(reader.Int32(), -5);
        EXPECT_EQ(reader.Int64(), 1LL << 40);
        EXPECT_EQ(reader.Float(), 0.1f);
        EXPECT_EQ(reader.Double(), 0.1);
        EXPECT_EQ(reader.Text(), text);
        EXPECT_EQ(reader.Text(), "Grüße");
        EXPECT_EQ(reader.UInt32(), 4000000000u);
        EXPECT_EQ(reader.Remaining(), 0u);
    };
    readAll(bytes.size());
    // Every byte belongs to some value, so whichever one is missing, a read must throw.
    for (size_t length = 0; length < bytes.size(); ++length) EXPECT_THROW(readAll(length), ByteError);
    // A length that never finishes must end in an error, not in a read past the buffer.
    const uint8_t endless[] = {255, 255, 255, 255, 255, 255};
    EXPECT_THROW(ByteReader(endless).Text(), ByteError);
    // 0xff cannot occur in UTF-8. The text is still read, with the replacement character in its
    // place.
    const uint8_t bad[] = {1, 0xff};
    EXPECT_EQ(ByteReader(bad).Text(), "\xEF\xBF\xBD");
}

TEST(BytesTest, Encodings) {
    // Lengths 0 to 4 cover every amount of padding.
    for (const char* text : {"", "a", "ab", "abc", "abcd"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
    EXPECT_EQ(ToBase64("abcd"), "YWJjZA==");
    // Malformed input gives empty text and does not throw.
    EXPECT_EQ(FromBase64("a"), "");
    EXPECT_EQ(FromBase64("%%%%"), "");
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

// The gap between the numbers shows whether 3 is taken as a value or as a position in the list.
enum class Way { WALK = 0, JUMP = 3 };
DESCRIBE_ENUM(Way, WALK, JUMP)
struct Link {
    DESCRIBED(Link)
    Way _type = Way::WALK;
    uint32_t _id = 0;
    bool operator==(const Link&) const = default;
};
// The names listed here are the keys that JsonRecord looks for.
DESCRIBE(Link, void, _type, _id)
struct Point {
    DESCRIBED(Point)
    float x = 0;
    // The default differs from zero so that a field left alone can be told from one that was
    // cleared.
    int32_t level = -1;
    bool isSafe = false;
    std::string name;
    std::vector<Link> links;
    std::vector<float> heights;
    bool operator==(const Point&) const = default;
};
DESCRIBE(Point, void, x, level, isSafe, name, links, heights)

TEST(JsonRecordTest, RecordsGoByName) {
    Point point;
    JsonRecord::Read(R"({"x": 2, "level": "high", "isSafe": true, "more": [{"a": 1}], "name": null,
        "links": [{"_type": 3, "_id": 7}, {}], "heights": [1.5, 2]})",
                     point);
    // "high" is no number, so level keeps -1. The unknown key "more" is skipped with all it
    // contains, null leaves the name empty, and the empty link has its defaults.
    EXPECT_EQ(point, (Point{2, -1, true, "", {{Way::JUMP, 7}, {}}, {1.5f, 2}}));
    Point copy;
    JsonRecord::Read(JsonRecord::Write(point), copy);
    EXPECT_EQ(copy, point);
    // Broken syntax throws, while a value of the wrong kind is merely passed over.
    EXPECT_THROW(JsonRecord::Read("{\"x\": ", point), JsonError);
}

class NrbfTest : public testing::Test {
protected:
    // The empty entry in the middle must come back as an empty entry, not as a default Point.
    std::vector<std::optional<Point>> points{Point{1.5f, 2, true, "dock", {{Way::JUMP, 7}, {Way::WALK, 8}}, {1, 2}},
                                             std::nullopt, Point{0, 0, false, "", {}, {}}};
    // Must stay declared after points, because members are initialised in that order and this one
    // reads the other.
    std::vector<uint8_t> bytes = Nrbf::WriteList(points);
};

TEST_F(NrbfTest, ListsComeBack) { EXPECT_EQ(Nrbf::ReadList<Point>(bytes), points); }

TEST_F(NrbfTest, CutAndChangedBytesAreRefusedOrReadWithin) {
    // A fixed seed repeats the same changes on each run.
    Random::Seed(3);
    for (size_t length = 0; length < bytes.size(); ++length)
        EXPECT_FALSE(Nrbf::ReadList<Point>(std::span<const uint8_t>(bytes).first(length)));
    // A changed stream may still be readable, so the result is not looked at. What counts is that
    // reading ends without a crash or an exception. The index relies on the upper bound of Int
    // being exclusive.
    for (int i = 0; i < 20000; ++i) {
        auto changed = bytes;
        for (int k = Random::Int(1, 4); k > 0; --k)
            changed[size_t(Random::Int(0, int(changed.size())))] = uint8_t(Random::Int(0, 256));
        Nrbf::ReadList<Point>(changed);
    }
}

// Two points in a stream as other programs write it: the array stands behind the list, another library's name in front.
TEST(NrbfStreamTest, ForeignStreamsAreRead) {
    ByteWriter w;
    const auto ints = [&](std::initializer_list<int32_t> values) {
        for (const int32_t value : values) w.Int32(value);
    };
    w.Byte(0), ints({1, -1, 1, 0});
    w.Byte(12), ints({2}), w.Text("Assembly-Other, Version=0.0.0.0");
    w.Byte(4), ints({1}), w.Text("System.Collections.Generic.List`1[[Wp, Other]]"), ints({3});
    for (const char* name : {"_items", "_size", "_version"}) w.Text(name);
    w.Byte(4), w.Byte(0), w.Byte(0), w.Text("Wp[]"), ints({2}), w.Byte(8), w.Byte(8);
    // The list refers to object 3 for its items, then gives its size 1 and version 1.
    w.Byte(9), ints({3, 1, 1});
    // The array has four slots: a reference to object 4 and a run of three nulls. Only the first
    // may reach the result, as the list's size is 1.
    w.Byte(7), ints({3}), w.Byte(0), ints({1, 4}), w.Byte(4), w.Text("Wp"), ints({2});
    w.Byte(9), ints({4}), w.Byte(13), w.Byte(3);
    // The class has a field that Point lacks. Its value must still be read, or everything behind
    // it would be out of step.
    w.Byte(5), ints({4}), w.Text("Wp"), ints({2}), w.Text("x"), w.Text("unknown"), w.Byte(0), w.Byte(1), w.Byte(11),
        ints({2});
    w.Float(4.5f), w.Byte(6), ints({5}), w.Text("?");
    w.Byte(11);
    const auto list = Nrbf::ReadList<Point>(w.Bytes());
    ASSERT_TRUE(list);
    ASSERT_EQ(list->size(), 1u);
    EXPECT_EQ(list->at(0)->x, 4.5f);
}

TEST(XmlTest, DocumentsAreReadAndChanged) {
    EXPECT_FALSE(XmlDocument::Read("<a><b></a>"));
    const auto document = XmlDocument::Read(R"(<a xmlns="urn:x"><!--c--><b k="1">t</b></a>)");
    ASSERT_TRUE(document);
    XmlElement root = document->Root();
    const auto children = root.Children();
    // The XML comment counts as a child, so the element b stands second.
    ASSERT_EQ(children.size(), 2u);
    EXPECT_FALSE(children[0].IsElement());
    XmlElement b = children[1];
    // b declares no namespace and takes that of its parent.
    EXPECT_EQ(b.Attribute("k") + b.Text() + b.NamespaceUri(), "1turn:x");
    // A removed element stays usable and can be put in elsewhere, here behind the text of d.
    root.Remove(b);
    XmlElement made = document->CreateElement("d");
    made.SetText("<&");
    root.Append(made);
    made.Append(b);
    EXPECT_EQ(document->Text(), R"(<a xmlns="urn:x"><!--c--><d>&lt;&amp;<b k="1">t</b></d></a>)");
}

}  // namespace
