/*
 * Checks that a path written as text is split into elements, printed back, and followed through
 * described structs to read, write or visit the value it names. Each live test pairs a type with a
 * pointer to a local Hold as the root Place, so a change made through a path can be checked
 * directly on that object.
 */
#include "engine/data/DataPath.h"

#include <gtest/gtest.h>

#include "runtime/core/Describe.h"
#include "runtime/core/Maths.h"

namespace {

struct Item {
    DESCRIBED(Item)
    std::string name;
    Vec3 place;
};
DESCRIBE(Item, void, name, place)

struct Hold {
    DESCRIBED(Hold)
    std::vector<Item> items{{"rum", {}}, {"rope", {}}};
    Item _first;
    // The getter returns a copy, so a change below this property reaches _first only when the
    // setter is called with the changed Item.
    Item _pFirst() const { return _first; }
    void _pFirst(const Item& item) { _first = item; }
};
DESCRIBE(Hold, void, items, Property(_pFirst))

TEST(DataPathTest, TextsBecomeElementsAndBack) {
    // The name and each index are elements of their own, so x, [2] and [5] make three.
    DataPath path("x[2][5]");
    ASSERT_EQ(path._pElements().size(), 3u);
    EXPECT_EQ(path._pElements()[2].index, 5);
    EXPECT_EQ(path._pFullPath(), "x[2][5]");
    path.RemoveLast();
    EXPECT_EQ(path._pFullPath(), "x[2]");
    path.Add("07");
    // The element keeps the added text 07 as given, while the full path prints it as the number 7.
    EXPECT_EQ(path._pElements().back().text, "07");
    EXPECT_EQ(path._pFullPath(), "x[2][7]");
    EXPECT_EQ(DataPath("a.b[3].c").Subpath(1, 2)._pFullPath(), "b[3]");
    // The elements are a, b, [3] and c; starting at 2 without a count takes the rest, and a
    // leading index needs no name before it.
    EXPECT_EQ(DataPath("a.b[3].c").Subpath(2)._pFullPath(), "[3].c");
}

TEST(DataPathTest, ValuesAreReadAndWrittenInsideLiveObjects) {
    Hold hold;
    const Place root{&TypeOf<Hold>(), &hold};
    EXPECT_EQ(DataPathExtensions::GetValue(DataPath("items[1].name"), root), Value("rope"));
    // An index past the two items gives an empty value instead of failing.
    EXPECT_TRUE(DataPathExtensions::GetValue(DataPath("items[5].name"), root).IsNone());
    EXPECT_TRUE(DataPathExtensions::SetValue(DataPath("items[1].name"), root, Value("sail")));
    EXPECT_TRUE(DataPathExtensions::SetValue(DataPath("_pFirst.name"), root, Value("keel")));  // a copy, written back
    EXPECT_EQ(hold.items[1].name, "sail");
    EXPECT_EQ(hold._first.name, "keel");
    EXPECT_FALSE(DataPathExtensions::SetValue(DataPath("items[1].missing"), root, Value("sail")));
    // A number is not turned into text for a string member; the write is refused.
    EXPECT_FALSE(DataPathExtensions::SetValue(DataPath("items[1].name"), root, Value(3)));
}

TEST(DataPathTest, ListsAreChangedInPlace) {
    Hold hold;
    const Place root{&TypeOf<Hold>(), &hold};
    EXPECT_TRUE(DataPathExtensions::Visit(DataPath("items"), root, [](Place list) {
        list.As<std::vector<Item>>()->push_back({"sail", {}});
        return true;
    }));
    EXPECT_EQ(hold.items.size(), 3u);
    EXPECT_TRUE(DataPathExtensions::Visit(DataPath("_pFirst"), root, [](Place item) {
        item.As<Item>()->name = "keel";
        return true;
    }));
    EXPECT_EQ(hold._first.name, "keel");
}

}  // namespace
