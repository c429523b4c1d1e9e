/*
 * Checks reading and writing members by name through their type descriptions, including inherited
 * members, properties, lists and optional texts. The fixture wraps a live Mortar in a Place, so
 * writes made by name are checked on the object itself. Refused writes must return false and leave
 * the member as it was.
 */
#include "engine/data/ExtensionsReflection.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "runtime/core/Describe.h"

namespace {

struct Base {
    DESCRIBED(Base)
    int n = 1;
};
DESCRIBE(Base, void, n)

struct Mortar : Base {
    DESCRIBED(Mortar)
    int n = 2;
    float reach = 30;
    std::vector<float> list{9};
    Array<float> array{8};
    std::optional<std::string> name;
    std::vector<Ref<Referable>> escort;

    // Works on the n of Mortar, not on the one that a lookup by the name "n" finds.
    int _pDouble() const { return n * 2; }
    void _pDouble(int value) { n = value / 2; }
};
DESCRIBE(Mortar, Base, n, reach, list, array, name, escort, Property(_pDouble))

class ReflectionTest : public testing::Test {
protected:
    Mortar cannon;
    Place place{&TypeOf<Mortar>(), &cannon};
};

TEST_F(ReflectionTest, TheMostBasicClassWins) {
    // The lookup prefers the class nearest the root, so the result is the entry of Base, and the
    // value read below is 1 and not 2.
    EXPECT_EQ(Extensions::GetFieldInfo(TypeOf<Mortar>(), "n"), &TypeOf<Base>().Members()[0]);
    EXPECT_EQ(Extensions::GetFieldOrProperty(place, "n"), Value(1));
}

TEST_F(ReflectionTest, DeclaredTypesAreComparedExactly) {
    const Type& type = TypeOf<Mortar>();
    EXPECT_TRUE(Extensions::HasFieldOrProperty(type, "reach", &TypeOf<float>()));
    EXPECT_FALSE(Extensions::HasFieldOrProperty(type, "reach", &TypeOf<double>()));
    EXPECT_TRUE(Extensions::HasFieldOrProperty(type, "reach"));
    // An optional member reports the type it holds, not the optional around it.
    EXPECT_EQ(Extensions::GetFieldOrPropertyType(type, "name"), &TypeOf<std::string>());
}

TEST_F(ReflectionTest, ArraysAndListsAreCopiedIntoEachOther) {
    const std::vector<float> three{1, 2, 3};
    // The whole content is replaced, size included: the target does not need to have three
    // elements beforehand.
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "array", Value(three)));
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "list", Value(Array<float>{5})));
    EXPECT_EQ(std::vector<float>(cannon.array), three);
    EXPECT_EQ(cannon.list, std::vector<float>{5});
}

TEST_F(ReflectionTest, ListsOfReferencesTakeThoseToDerivedClassesAndNone) {
    struct Ship : Referable {};
    struct Frigate : Ship {};
    Frigate frigate;
    std::vector<Ref<Ship>> fleet(3);
    const Place list{&TypeOf<std::vector<Ref<Ship>>>(), &fleet};
    EXPECT_TRUE(Extensions::SetArrayOrListElement(list, 1, Value(Ref<Frigate>(frigate))));
    EXPECT_TRUE(fleet[1] == &frigate);
    // An empty value stands for no reference and clears the element, whereas the number 5 below is
    // refused.
    EXPECT_TRUE(Extensions::SetArrayOrListElement(list, 1, Value()));
    EXPECT_FALSE(fleet[1]);
    EXPECT_FALSE(Extensions::SetArrayOrListElement(list, 1, Value(5)));
    // The source list has another element type than escort, so its references are converted one by
    // one; the null among them is kept and the size stays 2.
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "escort", Value(std::vector<Ref<Frigate>>{frigate, nullptr})));
    ASSERT_EQ(cannon.escort.size(), 2u);
    EXPECT_TRUE(cannon.escort[0] == &frigate);
}

TEST_F(ReflectionTest, WhatDoesNotFitIsReportedAndNotWritten) {
    Messages messages;
    EXPECT_FALSE(Extensions::SetFieldOrProperty(place, "reach", Value(std::vector<float>{1})));
    // Differs from the call before only in the last argument. Four writes are refused here, yet
    // three messages are expected.
    EXPECT_FALSE(Extensions::SetFieldOrProperty(place, "reach", Value(std::vector<float>{1}), false));
    // An int is not widened to float; the types have to match.
    EXPECT_FALSE(Extensions::SetFieldOrProperty(place, "reach", Value(1)));
    EXPECT_FALSE(Extensions::SetFieldOrProperty(place, "sail", Value(1)));
    EXPECT_EQ(cannon.reach, 30);
    ASSERT_EQ(messages.texts.size(), 3u);
    EXPECT_TRUE(messages.texts[0].starts_with("Member is not array/list!, Field=reach, Target="));
    EXPECT_TRUE(messages.texts[2].starts_with("Property \"sail\" not found on "));
}

TEST_F(ReflectionTest, PropertiesAndOptionalTextsAreWritten) {
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "_pDouble", Value(10)));
    // The setter halves the value, so writing 10 leaves 5 in n.
    EXPECT_EQ(cannon.n, 5);
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "name", Value("Bess")));
    EXPECT_EQ(cannon.name, "Bess");
    // An empty value resets an optional member, while the text before it filled it.
    EXPECT_TRUE(Extensions::SetFieldOrProperty(place, "name", Value()));
    EXPECT_EQ(cannon.name, std::nullopt);
}

}  // namespace
