/*
 * Checks that named sets of properties from a JSON file are written into the members of a
 * behaviour and can be queried directly. The fixture writes a list with inheritance and several
 * odd entries, plus a scene whose Brain names the blueprint Sloop, and then starts the game.
 * Values travel from the list through the parent chain into the members that Brain has described.
 * The tests then look at the filled object, at the getters and their fallback values, at the order
 * of inherited properties, and at a change of blueprint on a living object.
 */
#include "engine/data/DataBlueprintBehaviour.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"

namespace {

using namespace DataBlueprints;

class Brain : public DataBlueprintBehaviour {
    DESCRIBED(Brain)
public:
    float Speed() const { return _speed; }
    const std::vector<float>& Ranges() const { return _ranges; }
    const Array<std::string>& Names() const { return _names; }
    const Ref<SceneObject>& Ball() const { return _ball; }
    int Count() const { return _count; }

private:
    float _speed = 0;
    // Starts with a value of its own, so the test can see that an array from the file replaces the
    // contents and is not appended.
    std::vector<float> _ranges{9};
    Array<std::string> _names;
    Ref<SceneObject> _ball;
    // Must still be 4 after filling: the file offers a Float, which does not fit an int member.
    int _count = 4;
};
// Members are reached through these names, private or not. An _objectMemberName in the file has to
// match one of them exactly.
DESCRIBE(Brain, DataBlueprintBehaviour, _speed, _ranges, _names, _ball, _count)

class DataBlueprintTest : public testing::Test {
protected:
    DataBlueprintTest() {
        assets.Write("templates/Ball.json", R"({"name": "Ball"})");
        // Sloop overrides Speed and inherits the rest from Ship. The odd entries are intended: a
        // second, empty Sloop that must not hide the first, Ring and Chain as each other's parent,
        // a Crew that names no existing blueprint, a property without values and a type given as a
        // bare number.
        assets.Write("data/BlueprintManager.json", R"({"BlueprintManager": {"_blueprintList": {"_listInternal": [
            {"_name": "Ship", "_properties": [
                {"_name": "Speed", "_objectMemberName": "_speed", "_valueType": "Float", "_valuesFloat": [1]},
                {"_name": "Ranges", "_objectMemberName": "_ranges", "_valueType": "Float", "_isArray": true,
                 "_valuesFloat": [1, 2, 3]},
                {"_name": "Ball", "_objectMemberName": "_ball", "_valueType": "Template", "_valuesString": ["Ball"]},
                {"_name": "Count", "_objectMemberName": "_count", "_valueType": "Float", "_valuesFloat": [8]}]},
            {"_name": "Sloop", "_parentBlueprintName": "Ship", "_properties": [
                {"_name": "Speed", "_objectMemberName": "_speed", "_valueType": "Float", "_valuesFloat": [2]},
                {"_name": "Names", "_objectMemberName": "_names", "_valueType": "String", "_isArray": true,
                 "_valuesString": ["Bess", "Anne"]},
                {"_name": "Ranges2", "_valueType": "Int"},
                {"_name": "IsFast", "_valueType": "Bool", "_valuesInt": [5]},
                {"_name": "Crew", "_valueType": "Blueprint", "_valuesString": ["Nobody"]}]},
            {"_name": "Sloop"},
            {"_name": "Ring", "_parentBlueprintName": "Chain"},
            {"_name": "Chain", "_parentBlueprintName": "Ring"},
            {"_name": "Odd", "_properties": [
                {"_name": "Kind5", "_valueType": 5, "_isArray": true, "_valuesString": ["x"]}]}]}}})");
        // Brain takes its values at creation, so the list and the template must be written before
        // the game starts and creates it.
        assets.WriteScene("Sea", R"({"objects": [{"name": "Ship", "components": [
            {"Brain": {"_blueprintName": "Sloop", "_initialisationType": "AT_CREATION"}}]}]})");
        Game::Start();
    }
    ~DataBlueprintTest() override { Game::Stop(); }

    TestAssets assets;
};

TEST_F(DataBlueprintTest, AFileFillsPrivateMembersByNameWithInheritance) {
    const Brain* brain = SceneObject::Find<Brain>();
    EXPECT_TRUE(brain->_pHasBlueprintBehaviourInitialised());
    // The 2 of Sloop wins over the 1 of Ship, while the ranges and the ball below come from Ship
    // alone.
    EXPECT_EQ(brain->Speed(), 2);
    EXPECT_EQ(brain->Ranges(), (std::vector<float>{1, 2, 3}));
    EXPECT_EQ(brain->Names(), (Array<std::string>{"Bess", "Anne"}));
    EXPECT_EQ(brain->Ball()->Name, "Ball");
    EXPECT_EQ(brain->Count(), 4);  // of another type
    EXPECT_FALSE(
        BlueprintExtensions::HasAllPropertiesOfBlueprint(PlaceOf(const_cast<Brain&>(*brain)), brain->_pBlueprint()));
}

TEST_F(DataBlueprintTest, GettersTellWhatIsMissing) {
    const DataBlueprint& sloop = *BlueprintManager::GetBlueprint("Sloop");
    EXPECT_EQ(sloop.GetFloat("Speed"), 2);
    // Not in Sloop itself; the getter goes up to the parent.
    EXPECT_EQ(sloop.GetFloat("Count"), 8);
    // The property exists as a Float. Asking for another type gives the marker value for a failed
    // lookup, without converting the 2.
    EXPECT_EQ(sloop.GetInt("Speed"), 9898989);
    EXPECT_EQ(sloop.GetFloat("Ranges"), 98989896.f);  // an array
    // A property that exists with the right type but holds nothing gives 0, not the marker for a
    // failed lookup.
    EXPECT_EQ(sloop.GetInt("Ranges2"), 0);            // without a value
    EXPECT_EQ(sloop.GetString("None"), "INVALID");
    // The stored number is 5, so a value other than 0 and 1 also counts as true.
    EXPECT_TRUE(sloop.GetBool("IsFast"));
    const DataBlueprint* crew = &sloop;
    // True only says that the property exists. Its blueprint is unknown, so crew is overwritten
    // with null, and callers must check the pointer as well.
    EXPECT_TRUE(sloop.TryGetBlueprint("Crew", crew));
    EXPECT_EQ(crew, nullptr);
}

TEST_F(DataBlueprintTest, PropertiesComeFromTheRootDown) {
    const DataBlueprint& sloop = *BlueprintManager::GetBlueprint("Sloop");
    const auto names = [&](bool all) {
        std::string text;
        for (const auto* property : sloop.GetAllProperties(all)) text += property->_pName() + " ";
        return text;
    };
    // Ship's properties come first, then Sloop's. Without the flag the overridden Speed of Ship is
    // left out and Speed appears at Sloop's place; with it both are listed.
    EXPECT_EQ(names(false), "Ranges Ball Count Speed Names Ranges2 IsFast Crew ");
    EXPECT_EQ(names(true), "Speed Ranges Ball Count Speed Names Ranges2 IsFast Crew ");
    // The owner is the topmost ancestor that has the property, even if a child overrides it. For
    // an unknown property the blueprint itself is returned, never null.
    EXPECT_EQ(sloop.GetRootPropertyOwner("Speed")._pName(), "Ship");
    EXPECT_EQ(&sloop.GetRootPropertyOwner("None"), &sloop);
}

TEST_F(DataBlueprintTest, ParentsInACircleEndTheSearch) {
    const DataBlueprint& ring = *BlueprintManager::GetBlueprint("Ring");
    // Ring leads to Chain and Chain back to Ring, so the search must notice the circle or it would
    // never return.
    EXPECT_EQ(ring.GetProperty("Speed", true), nullptr);
    EXPECT_TRUE(ring.HasBlueprintAsAncestor(*BlueprintManager::GetBlueprint("Chain")));
}

TEST_F(DataBlueprintTest, AnUnknownNameIsRefused) {
    Messages messages;
    Brain* brain = SceneObject::Find<Brain>();
    // A refused name leaves the behaviour as it was, with Sloop still set.
    brain->_pBlueprintName("Galleon");
    EXPECT_THAT(messages.texts, testing::ElementsAre("Blueprint \"Galleon\" not found!"));
    EXPECT_EQ(brain->_pBlueprintName(), "Sloop");
    brain->_pBlueprint(BlueprintManager::GetBlueprint("Ship"));
    // The new values are written by the setter itself; no step is needed.
    EXPECT_EQ(brain->Speed(), 1);
    brain->_pBlueprint(nullptr);
    EXPECT_EQ(brain->_pBlueprintName(), "");
    // Taking the blueprint away clears the name but does not restore the members, which keep
    // Ship's values.
    EXPECT_EQ(brain->Speed(), 1);
}

TEST_F(DataBlueprintTest, AKindThatIsNoneHasNoValues) {
    const DataBlueprintProperty* property = BlueprintManager::GetBlueprint("Odd")->GetProperty("Kind5", false);
    // The type number matches no known kind, so the stored "x" must not be handed out, even though
    // the property is an array with a text in it.
    EXPECT_EQ(property->_pValues().As<std::vector<std::string>>(), std::vector<std::string>{""});
}

}  // namespace
