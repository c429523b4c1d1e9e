// Presses, clicks and drags.
#include "InterfaceParty.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/EventTrigger.h"
#include "runtime/interface/ScrollView.h"
#include "runtime/interface/TextField.h"

namespace {

// Notes the pointer hooks it gets.
class Witness : public Component {
    // Together with DESCRIBE below this makes the class known by its name, which is how the JSON
    // in AddWitness can ask for it.
    DESCRIBED(Witness)
public:
    std::string calls;
    void OnPointerDown(const PointerData&) override { calls += "d"; }
    void OnPointerUp(const PointerData&) override { calls += "u"; }
    void OnPointerExit(const PointerData&) override { calls += "x"; }
    void OnPointerClick(const PointerData&) override { calls += "c"; }
};
DESCRIBE(Witness, Component)

class EventsTest : public InterfaceParty {
protected:
    // The place is in interface units from the middle of the root, not in pixels. Tests turn it
    // into pixels with PlaceOf before they touch it.
    Witness& AddWitness(const std::string& name, Vec2 place) {
        SceneObject& object = Add(R"({"name": ")" + name + R"(", "rect": {"position": [)" + ToText(place.x) + ", " +
                                  ToText(place.y) + R"(]}, "components": [{"Image": {}}, {"Witness": {}}]})");
        return *object.Get<Witness>();
    }
};

TEST_F(EventsTest, APressIsFollowedToItsEnd) {
    Witness& witness = AddWitness("A", {0, 0});
    Tap(PlaceOf("A"));
    // Down, up, click and then exit: a lifted finger is no longer over anything, so every complete
    // tap ends with x.
    EXPECT_EQ(witness.calls, "ducx");
    witness.calls.clear();
    Touch(1, PlaceOf("A"), TouchPhase::Began);
    // The finger leaves for the corner of the screen. The exit is told at once, while the up still
    // goes to what was pressed. There is no click, as the finger was lifted elsewhere.
    Touch(1, {5, 5}, TouchPhase::Moved);
    EXPECT_EQ(witness.calls, "dx");
    Touch(1, {5, 5}, TouchPhase::Ended);
    EXPECT_EQ(witness.calls, "dxu");
}

TEST_F(EventsTest, EveryFingerHasItsOwnPress) {
    // Presses are kept by finger id. The second finger comes and goes on B while the first one
    // still holds A, and neither may end the other's press.
    Witness &a = AddWitness("A", {-300, 0}), &b = AddWitness("B", {300, 0});
    Touch(1, PlaceOf("A"), TouchPhase::Began);
    Touch(2, PlaceOf("B"), TouchPhase::Began);
    Touch(2, PlaceOf("B"), TouchPhase::Ended);
    EXPECT_EQ(a.calls, "d");
    EXPECT_EQ(b.calls, "ducx");
    Touch(1, PlaceOf("A"), TouchPhase::Ended);
    EXPECT_EQ(a.calls, "ducx");
}

TEST_F(EventsTest, ClearThingsTakeClicksUnlessTheirGroupLetsThemThrough) {
    Witness& below = AddWitness("A", {0, 0});
    // Added after A and so in front of it. Neither the group's alpha of 0 nor the clear colour
    // lets a tap through. That takes SetBlocksHits(false).
    SceneObject& cover = Add(R"({"name": "Cover", "rect": {"size": [500, 500]}, "components": [
        {"CanvasGroup": {"_alpha": 0}}, {"Image": {"_colour": "#00000000"}}]})");
    auto& group = *cover.Get<CanvasGroup>();
    Tap(PlaceOf("A"));
    EXPECT_EQ(below.calls, "");
    group.SetBlocksHits(false);
    Tap(PlaceOf("A"));
    EXPECT_EQ(below.calls, "ducx");
    group.SetAlpha(0.35f);
    // Read back exactly as it was set, not rounded to the steps of a colour.
    EXPECT_EQ(group.Alpha(), 0.35f);
}

TEST_F(EventsTest, AButtonThatIsOffStopsTheFinger) {
    int clicks = 0;
    Witness& below = AddWitness("A", {0, 0});
    // The button covers the witness at the same place. When it is off it does nothing itself but
    // still takes the hit, so the witness below hears nothing.
    Button& button = *Add(R"({"name": "B", "rect": {}, "components": [{"Image": {}}, {"Button": {}}]})").Get<Button>();
    button._onClick.Add([&] { ++clicks; });
    Tap(PlaceOf("B"));
    EXPECT_EQ(clicks, 1);
    button.SetInteractable(false);
    Tap(PlaceOf("B"));
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(below.calls, "");
    // A call from code is not stopped by the button being off; that holds for fingers only.
    button.Click();
    EXPECT_EQ(clicks, 2);
}

TEST_F(EventsTest, AScrollViewTakesDragsFromItsButtons) {
    Add(R"({"name": "View", "rect": {"size": [400, 300]}, "components": [{"Image": {}}, {"RectangleMask": {}},
        {"ScrollView": {"_content": "#content"}}], "children": [
        {"id": "content", "name": "Content", "rect": {"size": [400, 900]}, "children": [
            {"name": "Inside", "rect": {}, "components": [{"Image": {}}, {"Button": {}}, {"EventTrigger": {}}]},
            {"name": "Cut", "rect": {"position": [0, 400]}, "components": [{"Image": {}}, {"Button": {}}]}]}]})");
    int clicks = 0, downs = 0;
    for (Button* button : root->GetAllBelow<Button>()) button->_onClick.Add([&] { ++clicks; });
    root->GetBelow<EventTrigger>()->_down.Add([&](const PointerData&) { ++downs; });
    ScrollView& view = *root->GetBelow<ScrollView>();
    // Content of 900 in a view of 300 can travel 600, and it starts in the middle, which is 0.5.
    EXPECT_FLOAT_EQ(view.Normalised().y, 0.5f);
    const Vec2 place = PlaceOf("Inside");
    Touch(1, place, TouchPhase::Began);
    // 60 pixels are enough to make a drag of the press. The button loses its click, the trigger
    // has been told of the press already, and the content follows by 60 units.
    Touch(1, place + Vec2{0, 60}, TouchPhase::Moved);
    Touch(1, place + Vec2{0, 60}, TouchPhase::Ended);
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(downs, 1);
    EXPECT_NEAR(Find("Content").LocalPosition().y, 60, 0.1f);
    // Cut lies at 400 + 60 = 460 above the middle. That is still on the screen, but the view ends
    // at 150.
    Tap(PlaceOf("Cut"));  // outside the mask
    EXPECT_EQ(clicks, 0);
    Tap(PlaceOf("Inside"));
    EXPECT_EQ(clicks, 1);
    // 1 is the upper end, where the content cannot go further down, so the drag below must change
    // nothing.
    view.SetNormalised(1, 1);
    EXPECT_FLOAT_EQ(view.Normalised().y, 1);
    Touch(1, place, TouchPhase::Began);
    Touch(1, place - Vec2{0, 100}, TouchPhase::Moved);
    EXPECT_FLOAT_EQ(view.Normalised().y, 1);  // stays within its ends
}

TEST_F(EventsTest, ALargerViewBringsContentBack) {
    Add(R"({"name": "View", "rect": {"size": [400, 300]}, "components": [{"ScrollView": {"_content": "#content"}}],
        "children": [{"id": "content", "name": "Content", "rect": {"size": [900, 900]}}]})");
    RectangleTransform& view = Find("View");
    view.Object().Get<ScrollView>()->SetNormalised({1, 0});
    Game::Step();
    // The content is 500 wider than the view, 250 on either side, and 1 shows its right end.
    EXPECT_FLOAT_EQ(Find("Content").LocalPosition().x, -250);
    view.SetSize({800, 800});
    Game::Step();
    // With a view of 800 just 50 are left on either side, so both the -250 across and the 300
    // upwards must be drawn back to that.
    EXPECT_FLOAT_EQ(Find("Content").LocalPosition().x, -50);
    EXPECT_FLOAT_EQ(Find("Content").LocalPosition().y, 50);
}

// The counterpart of the scroll view: with nothing above that takes drags, 30 pixels of movement
// do not cost the click.
TEST_F(EventsTest, AMovedFingerStillClicksWhereNothingIsDragged) {
    Witness& witness = AddWitness("A", {0, 0});
    Touch(1, PlaceOf("A"), TouchPhase::Began);
    Touch(1, PlaceOf("A") + Vec2{30, 0}, TouchPhase::Moved);
    Touch(1, PlaceOf("A") + Vec2{30, 0}, TouchPhase::Ended);
    EXPECT_EQ(witness.calls, "ducx");
}

TEST_F(EventsTest, WithoutAnEventSystemNothingIsTold) {
    Witness& witness = AddWitness("A", {0, 0});
    Touch(1, PlaceOf("A"), TouchPhase::Began);
    EventSystem* system = EventSystem::Current();
    system->SetEnabled(false);
    EXPECT_EQ(EventSystem::Current(), nullptr);
    Game::Step();
    // Switching the system off ends the running press with exit and up but without a click, so
    // nothing stays pressed.
    EXPECT_EQ(witness.calls, "dxu");
    // The finger still lies on the screen and rays still find the element. Only the telling has
    // stopped.
    EXPECT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(RayCaster::Cast(PlaceOf("A")).size(), 1u);
    // Lifted while the system is off, so this adds nothing to the calls. The next tap starts
    // afresh.
    Touch(1, PlaceOf("A"), TouchPhase::Ended);
    system->SetEnabled(true);
    Tap(PlaceOf("A"));
    EXPECT_EQ(witness.calls, "dxuducx");
}

// Presses by a replaced source.
class Ghost : public InputSource {
    DESCRIBED(Ghost)
public:
    // Counts how often it is asked. There is one finger until two touches have been read, then
    // none.
    int TouchCount() override { return ++counts, frame < 2 ? 1 : 0; }
    // Moves on with every call, not with every game frame: the first call gives Began, the next
    // Ended. If it were asked twice in one frame, the press would begin and end at once.
    TouchPoint2D GetTouch(int) override {
        ++touches;
        return {5, place, frame++ == 0 ? TouchPhase::Began : TouchPhase::Ended, 1};
    }
    Vec2 place;
    int frame = 0, counts = 0, touches = 0;
};
DESCRIBE(Ghost, InputSource)

TEST_F(EventsTest, TheSourceIsAskedOnceAFrame) {
    Witness& witness = AddWitness("A", {0, 0});
    Ghost& ghost = SceneObject::Create("ghost").Add<Ghost>();
    ghost.place = PlaceOf("A");
    SceneObject::Find<InputModule>()->SetInputSource(ghost);
    Game::Step();
    EXPECT_EQ(witness.calls, "d");
    Game::Step();
    EXPECT_EQ(witness.calls, "ducx");
    Game::Step();
    // Three steps, three questions for the count. The third answer was none, so only two touches
    // were read.
    EXPECT_EQ(ghost.counts, 3);
    EXPECT_EQ(ghost.touches, 2);
}

TEST_F(EventsTest, TypedLettersAreNoGameKeys) {
    Add(R"({"name": "Field", "rect": {}, "components": [{"Image": {}}, {"TextField": {"_label": "#l", "_limit": 6}}],
        "children": [{"id": "l", "name": "L", "rect": {}, "components": [{"Label": {"_text": "Be"}}]}]})");
    TextField& field = *root->GetBelow<TextField>();
    std::string told;
    field._onEditEnd.Add([&](const std::string& text) { told = text; });
    Tap(PlaceOf("Field"));
    EXPECT_TRUE(field.IsEditing());
    Input::InjectKey(Key::P, true);
    // The limit of 6 counts letters, not bytes, and ß is one letter of two bytes. "Be" grows to
    // "Beß" and "Beßxyz", "more" finds no room, and Backspace takes the z away.
    Input::InjectText({"ß", Key::None});
    Input::InjectText({"xyz", Key::None});
    Input::InjectText({"more", Key::None});
    Input::InjectKey(Key::Backspace, true);
    Game::Step();
    // While a field is edited, keys belong to it, and the game must not see them as pressed.
    EXPECT_FALSE(Input::KeyPressed(Key::P));
    EXPECT_EQ(field.Text(), "Beßxy");
    // Escape ends the editing but keeps the text and tells it to the listeners. The game does not
    // see this key either.
    Input::InjectKey(Key::Escape, true);
    Game::Step();
    EXPECT_FALSE(Input::KeyPressed(Key::Escape));
    EXPECT_FALSE(field.IsEditing());
    EXPECT_EQ(told, "Beßxy");
    EXPECT_EQ(root->GetBelow<Label>()->Text(), "Beßxy");
    Tap(PlaceOf("Field"));
    // A tap beside the field ends the editing too.
    Tap({3, 3});
    EXPECT_FALSE(field.IsEditing());
}

}  // namespace
