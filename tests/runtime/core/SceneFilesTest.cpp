// Scenes, templates and data assets from files, and what bad files do.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Application.h"
#include "runtime/core/Bindings.h"
#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Game.h"
#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"

namespace {

enum class Rig { SLOOP, BRIG, FRIGATE };
// Makes the names known to the file reader. A file may give the name, as in "BRIG", or the number,
// as in 2 for FRIGATE.
DESCRIBE_ENUM(Rig, SLOOP, BRIG, FRIGATE)

struct Reward {
    // A plain struct without a described base, hence the void below. It shows that references are
    // resolved inside list elements too.
    DESCRIBED(Reward)
    int coins = 0;
    Ref<Transform> chest;
};
DESCRIBE(Reward, void, coins, chest)

class Rules : public DataAsset {
    DESCRIBED(Rules)
public:
    void OnLoaded() override { wasComplete = _next && !_next->_title.empty(); }

    std::string _title;
    Ref<Rules> _next;
    bool wasComplete = false;
};
DESCRIBE(Rules, DataAsset, _title, _next)

class Crane : public Component {
    DESCRIBED(Crane)
public:
    // Notes what the object's first Crane looks like when this one is created: -1 if this is the
    // first itself, otherwise the first one's speed. A value that arrived after the hooks would
    // show up here.
    void OnCreation() override { siblingSpeed = Object().Get<Crane>() == this ? -1 : Object().Get<Crane>()->_speed; }
    void OnLift(int crates) { lifted += crates; }

    float _speed = 1;
    Rig _rig = Rig::SLOOP;
    Vec3 _reach;
    Colour _colour;
    std::vector<Reward> _rewards;
    Ref<Transform> _target;
    Ref<Crane> _partner;
    Ref<SceneObject> _template;
    Ref<Rules> _rules;
    // Calls that a scene file ties to this component. Each entry names a target and an operation,
    // here one that takes an int.
    Bindings<int> _onLifted;
    // Not in the DESCRIBE list below, so files don't set it and clones start again at 0.
    int lifted = 0;
    float siblingSpeed = 0;
};
// Besides the members the list holds OnLift, since a file can call just those operations that are
// described.
DESCRIBE(Crane, Component, _speed, _rig, _reach, _colour, _rewards, _target, _partner, _template, _rules, _onLifted,
         OnLift)

class Hoist : public Crane {
    DESCRIBED(Hoist)
public:
    // The pair of getter and setter is described as one property in place of _hook, so cloning has
    // to go through these two functions.
    Ref<Transform> _pHook() const { return _hook; }
    void _pHook(const Ref<Transform>& hook) { _hook = hook; }

    Ref<Transform> _hook;
    // Can hold a value of any type, references included, which cloning has to look into.
    Value _any;
};
DESCRIBE(Hoist, Crane, Property(_pHook), _any)

class SceneFilesTest : public testing::Test {
protected:
    SceneFilesTest() {
        // Gathers every log message, so that an empty text means a load without complaint. It is
        // registered before any test starts the game and thus hears the faults of the first load
        // as well.
        Log::OnMessage.Add([this](const std::string& text, const std::string&, Log::Kind) { messages += text + "\n"; });
    }
    ~SceneFilesTest() override {
        // The handler holds a pointer to this fixture and has to go before the fixture does.
        Log::OnMessage.Clear();
        Game::Stop();
    }
    // Gives the first Crane of the object. Both must exist, as nothing here is checked for null.
    Crane& Find(const std::string& name) { return *SceneObject::FindByName(name)->Get<Crane>(); }

    TestAssets assets;
    std::string messages;
};

TEST_F(SceneFilesTest, AllKindsOfValuesAreRead) {
    // The two assets name each other, so neither can be complete before the other is begun.
    // Following _next twice has to lead back to the same object.
    assets.Write("data/First.json", R"({ "Rules": { "_title": "one", "_next": "Second" } })");
    assets.Write("data/Second.json", R"({ "Rules": { "_title": "two", "_next": "First" } })");
    assets.Write("templates/Barrel.json", R"({ "name": "Barrel" })");
    // "#b" means the object with that id, which may stand later in the file. "#b:Crane:1" means
    // its second Crane, counted from 0, the one with speed 9. A single number for the scale counts
    // for all three axes.
    assets.WriteScene("Bay", R"({ "objects": [
      { "id": "a", "name": "A", "layer": 3, "tag": "tall", "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": 2,
        "components": [ { "Crane": {
          "_speed": 2, "_rig": "BRIG", "_reach": [4, 5, 6.5], "_colour": "#FF000080", "_target": "#b",
          "_rewards": [ { "coins": 5, "chest": "#b" }, { "coins": 6 } ], "_partner": "#b:Crane:1", "_template": "Barrel",
          "_rules": "First", "_onLifted": [ { "on": "#b", "call": "OnLift" }, { "on": "Crane", "call": "OnLift", "with": 10 } ] } },
          { "Crane": {}, "enabled": false } ] },
      { "id": "b", "name": "B", "components": [ { "Crane": { "_rig": 2 } }, { "Crane": { "_speed": 9 } } ] } ] })");
    // The files must be written before this call, since it already loads the scene.
    Game::Start();
    EXPECT_EQ(messages, "");
    Crane &a = Find("A"), &b = Find("B");
    EXPECT_EQ(a.Object().Layer, 3);
    EXPECT_EQ(a.Object().Tag, "tall");
    EXPECT_EQ(a.transform().Position(), (Vec3{1, 2, 3}));
    EXPECT_NEAR(a.transform().Yaw(), 90, 1e-3);
    EXPECT_EQ(a.transform().LocalScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(a._speed, 2);
    EXPECT_EQ(a._rig, Rig::BRIG);
    EXPECT_EQ(a._reach, (Vec3{4, 5, 6.5f}));
    // The last two digits are the alpha: hexadecimal 80 is 128, and 128 / 255 is about 0.502.
    EXPECT_NEAR(a._colour.a, 0.5f, 0.01f);
    EXPECT_TRUE(a._target == &b.transform());
    ASSERT_EQ(a._rewards.size(), 2u);
    EXPECT_TRUE(a._rewards[0].chest == &b.transform());
    EXPECT_EQ(a._partner->_speed, 9);
    EXPECT_EQ(a._template->Name, "Barrel");
    EXPECT_TRUE(a._rules->_next->_next == a._rules);
    EXPECT_EQ(b._rig, Rig::FRIGATE);
    EXPECT_FALSE(a.Object().GetAll<Crane>()[1]->IsRunning());
    // A sibling's authored values are there in the first creation hook.
    EXPECT_EQ(b.Object().GetAll<Crane>()[1]->siblingSpeed, 1);
    // The entry for "#b" has no "with" and passes the 3 on. The entry for the object's own Crane
    // has a fixed 10, which replaces the argument.
    a._onLifted(3);
    EXPECT_EQ(b.lifted, 3);
    EXPECT_EQ(a.lifted, 10);
}

TEST_F(SceneFilesTest, WhatLiesBelowAnInactiveObjectSleepsUntilThatWakes) {
    assets.Write("templates/Crane.json", R"({ "name": "InTemplate", "components": [ { "Crane": {} } ] })");
    assets.WriteScene("Bay", R"({ "objects": [ { "name": "Top", "children": [ { "name": "Yard", "active": false,
      "children": [ { "name": "Plain", "components": [ { "Crane": {} } ] }, { "template": "Crane" } ] } ] } ] })");
    Game::Start();
    Transform& yard = *SceneObject::FindByName("Top")->transform().FindChild("Yard");
    // The pass with false checks the state straight after loading, where the yard is already off.
    // The next one wakes it. The child from a template has to behave like the one written in
    // place.
    for (const bool on : {false, true}) {
        yard.Object().SetActive(on);
        for (const char* const name : {"Plain", "InTemplate"})
            EXPECT_EQ(yard.FindChild(name)->Object().IsActive(), on) << name;
    }
}

TEST_F(SceneFilesTest, NestedTemplatesAreChangedFromOutside) {
    assets.Write("templates/Islands/Crane.json",
                 R"({ "name": "Crane", "components": [ { "Crane": { "_target": "#hook" } } ],
      "children": [ { "id": "hook", "name": "Hook" } ] })");
    assets.Write("templates/Islands/Dock.json",
                 R"({ "name": "Dock", "components": [ { "Crane": { "_speed": 1, "_partner": "#crane" } } ],
      "children": [ { "id": "lamp", "name": "Lamp" }, { "id": "crane", "template": "Islands/Crane" } ] })");
    // The entry for the dock is laid over its template. Its first Crane changes the one from the
    // template, and its second has no counterpart there and is added, which makes two. The keys
    // under "changes" are paths of ids, so "crane/hook" reaches into the template within the
    // template.
    assets.WriteScene("Bay", R"({ "objects": [
      { "id": "vane", "name": "Vane" },
      { "id": "dock", "template": "Islands/Dock", "name": "East", "position": [40, 0, 0], "components": [ { "Crane": { "_speed": 5 } }, { "Crane": {} } ],
        "children": [ { "name": "Extra" } ],
        "changes": { "lamp": { "active": false }, "crane/hook": { "name": "Claw" }, "crane": { "components": [ { "Crane": { "_speed": 8 } } ] } } },
      { "name": "Watcher", "components": [ { "Crane": { "_target": "#dock/crane/hook" } } ] },
      { "id": "west", "template": "Islands/Dock", "name": "West" } ] })");
    Game::Start();
    EXPECT_EQ(messages, "");
    Crane &east = Find("East"), &west = Find("West");
    EXPECT_EQ(east._speed, 5);
    EXPECT_EQ(east.Object().GetAll<Crane>().size(), 2u);
    EXPECT_EQ(east._partner->_speed, 8);
    // The target was set inside the inner template and must point to this dock's own hook, the one
    // renamed from outside.
    EXPECT_EQ(east._partner->_target->Object().Name, "Claw");
    EXPECT_TRUE(east._partner->_target->IsBelow(east.transform()));
    EXPECT_FALSE(east.transform().FindChild("Lamp")->Object().IsActive());
    EXPECT_NE(east.transform().FindChild("Extra"), nullptr);
    // The scene reaches the same hook by a path that starts at the dock's id.
    EXPECT_TRUE(Find("Watcher")._target == east._partner->_target);
    // The second dock comes from the same template and must show nothing of the changes made to
    // the first. Its Crane keeps the default speed of 1, and its references stay within its own
    // copy.
    EXPECT_EQ(west._partner->_speed, 1);
    EXPECT_TRUE(west._partner->_target->IsBelow(west.transform()));
}

// A Hoist is a Crane as well. If an entry were matched by base class, the "Crane" entry would
// overwrite the speed of the first Hoist and not make a component of its own. All three have to be
// there, in file order.
TEST_F(SceneFilesTest, AnEntryMeansAComponentOfJustThatClass) {
    assets.WriteScene("Bay", R"({ "objects": [ { "name": "A", "components": [
        { "Hoist": { "_speed": 2 } }, { "Crane": { "_speed": 3 } }, { "Hoist": { "_speed": 4 } } ] } ] })");
    Game::Start();
    std::vector<float> speeds;
    for (const Crane* crane : SceneObject::FindByName("A")->GetAll<Crane>()) speeds.push_back(crane->_speed);
    EXPECT_EQ(speeds, (std::vector<float>{2, 3, 4}));
}

TEST_F(SceneFilesTest, AFaultyHandlerKeepsNobodyFromALoad) {
    assets.Write("data/First.json", R"({ "Rules": { "_title": "one" } })");
    assets.WriteScene("Bay", "{ \"objects\": [] }");
    Game::Start();
    int calls = 0;
    const auto fail = [] { throw std::runtime_error("leak"); };
    // The failing handler is added first, so the counting one behind it is reached only if the
    // exception is caught for each handler separately.
    Scenes::OnChanged.Add(fail);
    Scenes::OnChanged.Add([&] { ++calls; });
    Resources::LoadAsync<Rules>("First", [&](Rules*) { fail(); });
    Resources::LoadAsync<Rules>("First", [&](Rules* rules) { calls += rules != nullptr; });
    const SceneLoad load = Scenes::Load("Bay");
    Game::Step();
    EXPECT_TRUE(load.IsDone());
    // One call comes from the change of scene and one from the loaded asset. The scene load is
    // finished too, although a handler of each kind threw.
    EXPECT_EQ(calls, 2);
    // The counting handler refers to a local variable of this test and must not outlive it.
    Scenes::OnChanged.Clear();
}

TEST_F(SceneFilesTest, TemplatesOfAFolder) {
    assets.Write("templates/Screens/Shop.json", "{}");
    assets.Write("templates/Screens/Home.json", R"({ "name": "Harbour" })");
    assets.Write("templates/Screens/parts/Row.json", "{}");
    assets.Write("templates/Screens/notes.txt", "");
    assets.Write("templates/Other.json", "{}");
    // The names are paths below the templates folder without their ending, in sorted order and
    // with subfolders. The text file and the template outside "Screens" are left out. An unknown
    // folder gives an empty list and no error.
    EXPECT_EQ(Resources::TemplatesBelow("Screens"),
              (std::vector<std::string>{"Screens/Home", "Screens/Shop", "Screens/parts/Row"}));
    EXPECT_TRUE(Resources::TemplatesBelow("Nothing").empty());
    EXPECT_EQ(Resources::Load<SceneObject>("Screens/Home")->Name, "Harbour");
    EXPECT_EQ(Resources::Load<SceneObject>("Screens/parts/Row")->Name, "Row");  // called like its file
}

TEST_F(SceneFilesTest, EachFaultIsToldAndTheRestWorks) {
    // Self holds Other and Other holds Self, so building either would never end. The loader has to
    // notice the circle and report it.
    assets.Write("templates/Self.json", R"({ "name": "Self", "children": [ { "template": "Other" } ] })");
    assets.Write("templates/Other.json", R"({ "children": [ { "template": "Self" } ] })");
    assets.Write("templates/Broken.json", R"({ "name": )");
    assets.WriteScene("Bay", R"({ "objects": [
      { "name": "Bad", "colour": 1, "layer": "Moon", "components": [ { "Krane": {} }, { "Crane": {
        "_sped": 1, "_speed": "fast", "_rig": "CANOE", "_reach": [1, 2], "_target": "#nobody", "_rules": "Nothing",
        "_rewards": [ { "coins": 1.5 } ], "_onLifted": [ { "on": "Crane", "call": "OnDrop" } ] } } ] },
      { "template": "Self" }, { "template": "Broken" }, { "template": "Missing" },
      { "name": "Good", "components": [ { "Crane": { "_speed": 4 } } ] } ] })");
    Game::Start();
    EXPECT_EQ(Find("Good")._speed, 4);
    // A value that can't be read leaves the member at its default: "fast" is no number, so the
    // speed stays 1, and "CANOE" is no Rig, so it stays SLOOP.
    EXPECT_EQ(Find("Bad")._speed, 1);
    EXPECT_EQ(Find("Bad")._rig, Rig::SLOOP);
    // Each piece has to occur somewhere in the gathered messages. One load must therefore report
    // all the faults and not stop at the first. The order of the messages is left open.
    for (const char* part :
         {"unknown key \"colour\"", "no layer \"Moon\"", "no component \"Krane\"",
          "object \"Bad\", Crane._sped: there is no such member", "Crane._speed: ", "Crane._rig: ", "Crane._reach: ",
          "Crane._target: there is no object \"#nobody\"", "Crane._rules: there is no \"Nothing\"", "_rewards[0]",
          "no operation \"OnDrop\"", "lies inside itself", "Broken.json", "there is no template \"Missing\""})
        EXPECT_NE(messages.find(part), std::string::npos) << part << " in\n" << messages;
    EXPECT_EQ(Resources::Load<SceneObject>("Self"), nullptr);
    EXPECT_EQ(Resources::Load<SceneObject>("../templates/Barrel"), nullptr);
}

TEST_F(SceneFilesTest, AReloadDestroysTheOldSceneBeforeTheNewOneBegins) {
    assets.WriteScene("Bay", R"({ "objects": [ { "name": "A", "components": [ { "Crane": {} } ] } ] })");
    assets.WriteScene("More", R"({ "objects": [ { "name": "B" } ] })");
    Game::Start();
    // Refers to the Crane of the first scene. The reload makes another object with the same name,
    // so the reference is what tells old from new.
    const Ref<Crane> old = Find("A");
    SceneObject::Create("Kept").KeepAcrossScenes();
    int changes = 0;
    Scenes::OnChanged.Add([&] { ++changes; });
    // Both loads are merely asked for here. The first replaces the scene; the true makes the
    // second add to what is there.
    const SceneLoad load = Scenes::Load("Bay"), more = Scenes::Load("More", true);
    EXPECT_TRUE(old);
    Game::Step();
    EXPECT_FALSE(old);
    EXPECT_TRUE(load.IsDone());
    // The loads are carried out one per step, in the order in which they were asked for.
    EXPECT_FALSE(more.IsDone());
    EXPECT_NE(SceneObject::FindByName("Kept"), nullptr);
    Game::Step();
    EXPECT_NE(SceneObject::FindByName("A"), nullptr);
    EXPECT_NE(SceneObject::FindByName("B"), nullptr);
    // Two loads have finished but one change was told: adding a scene does not count as a change
    // of scene.
    EXPECT_EQ(changes, 1);
    // A scene that nobody knows gives a load that tests as false.
    EXPECT_FALSE(Scenes::Load("Atlantis"));
    // While the bundle is open its scenes can be loaded like those from files. Closing it takes
    // away the name but not the objects already made from it.
    const auto bundle = AssetBundle::Open(R"({ "Atlantis": { "objects": [ { "name": "C" } ] } })");
    Scenes::Load("Atlantis");
    Game::Step();
    bundle->Close();
    EXPECT_NE(SceneObject::FindByName("C"), nullptr);
    EXPECT_FALSE(Scenes::Has("Atlantis"));
}

TEST_F(SceneFilesTest, ASavedSceneReadsBackTheSame) {
    assets.WriteScene("Bay",
                      R"({ "objects": [ { "id": "x", "name": "A", "rotation": [10, 20, 30], "components": [ { "Crane": {
        "_speed": 0.1, "_rig": "BRIG", "_target": "#y", "_rewards": [ { "coins": 3, "chest": "#x" } ],
        "_onLifted": [ { "on": "#y", "call": "OnLift", "with": 4 } ] } } ],
        "children": [ { "id": "y", "name": "B", "components": [ { "Crane": {} } ] } ] } ] })");
    // Starts without playing, so the scene is loaded but can be saved as it was written, untouched
    // by hooks.
    Game::StartTool();
    EXPECT_EQ(Find("A").siblingSpeed, 0);  // no hooks where the game does not play
    const Quat rotation = Find("A").transform().LocalRotation();
    const auto file = Resources::Folder() / "scenes/Bay.json";
    // Save returns the error as text, and an empty one means that it worked.
    EXPECT_EQ(Scenes::Save(file.string()), "");
    Scenes::LoadNow("Bay");
    Game::Step();
    Crane& a = Find("A");
    EXPECT_EQ(messages, "");
    // Compared by plain equality and not by SameRotation, so saving and loading may not shift the
    // rotation even slightly.
    EXPECT_EQ(a.transform().LocalRotation(), rotation);
    EXPECT_EQ(a._speed, 0.1f);
    EXPECT_EQ(a._rig, Rig::BRIG);
    EXPECT_TRUE(a._target == &Find("B").transform());
    EXPECT_TRUE(a._rewards[0].chest == &a.transform());
    a._onLifted(1);
    // The fixed 4 from the file came through the saving and takes the place of the 1 passed above.
    EXPECT_EQ(Find("B").lifted, 4);
    Destroy(a.Object());
    // Without a playing game the object is gone at once, not at the next step.
    EXPECT_EQ(SceneObject::FindByName("A"), nullptr);
}

TEST_F(SceneFilesTest, ClonesPointIntoThemselves) {
    Game::Start();
    SceneObject& ship = SceneObject::Create("ship");
    Crane& crane = ship.Add<Crane>();
    SceneObject& mast = SceneObject::Create("mast", &ship);
    SceneObject& outside = SceneObject::Create("outside");
    crane._target = mast.transform();
    crane._rewards = {{5, mast.transform()}, {6, outside.transform()}};
    crane.lifted = 3;
    crane.SetEnabled(false);
    // Cloning a component copies its whole object with the children and returns the matching
    // component of the copy.
    Crane* clone = Clone(&crane, Vec3{1, 2, 3}, Quat::About(Vec3::Up(), 90));
    ASSERT_NE(clone, nullptr);
    EXPECT_EQ(clone->Object().Name, "ship(Clone)");
    EXPECT_EQ(clone->transform().Position(), (Vec3{1, 2, 3}));
    // A reference into the cloned tree is turned to the copy of its target, in list elements too.
    // One to an object outside keeps its target, as the second reward shows.
    EXPECT_TRUE(clone->_target->IsBelow(clone->transform()));
    EXPECT_TRUE(clone->_rewards[0].chest == clone->_target);
    EXPECT_TRUE(clone->_rewards[1].chest == &outside.transform());
    EXPECT_EQ(clone->lifted, 0);
    EXPECT_FALSE(clone->IsEnabled());
    // An empty reference gives null and no exception.
    EXPECT_EQ(Clone(Ref<Crane>()), nullptr);
    Hoist& hoist = ship.Add<Hoist>();
    hoist._hook = mast.transform();
    // The reference sits inside a Value, whose type isn't known from the description. It must be
    // turned to the copy like the property's hook.
    hoist._any = Ref<SceneObject>(ship);
    const Hoist& second = *Clone(&hoist);
    EXPECT_TRUE(second._hook->IsBelow(second.transform()));
    EXPECT_TRUE(second._any.As<Ref<SceneObject>>() == &second.Object());
}

TEST_F(SceneFilesTest, LayersAreNamed) {
    // Each number in "_meets" is a set of bits, one per layer in the order of the names. 7 lets
    // Default meet all three, 3 lets Ship meet layers 0 and 1, and 1 lets Ghost meet layer 0
    // alone. So 0 and 2 meet, and 1 and 2 don't.
    assets.Write("data/Layers.json",
                 R"({ "Layers": { "_names": [ "Default", "Ship", "Ghost" ], "_meets": [ 7, 3, 1 ] } })");
    EXPECT_EQ(Layers::Number("Ship"), 1);
    // An unknown name gives -1, which is no valid layer number.
    EXPECT_EQ(Layers::Number("Whale"), -1);
    EXPECT_TRUE(Layers::Meet(0, 2));
    EXPECT_FALSE(Layers::Meet(1, 2));
    // Ship is bit 1 and Ghost is bit 2, so the mask is 2 + 4 = 6.
    EXPECT_EQ(Layers::Mask({"Ship", "Ghost"}), 6u);
}

}  // namespace
