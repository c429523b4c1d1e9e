// The pirate who speaks, the finger and the spotlight. Their pictures lie in build/<preset>/pictures.
#include "Messages.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerSpotlight.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenPlayerHome.h"

namespace {

using eWho = ePopupCharacter;

// Puts the tutorial overlays through their paces in a running game on simulated time. A test has
// someone speak through the popup, lets time run, sends taps or keys, and reads the answer from
// the label in the scene or from the popup's own state. The finger and the spotlight are measured
// against a target that moves. A second fixture opens a hidden window and saves pictures of the
// same overlays, for a person to look at.
struct TutorialOverlaysTest : testing::Test {
    TutorialOverlaysTest() {
        Game::Start();
        Game::RunFor(1.5f);
    }
    ~TutorialOverlaysTest() override {
        // Stopping comes before the check, so a problem reported during shutdown fails the test as
        // well.
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }

    static ScreenLayerCharacterPopup& Popup() { return *ScreenLayerCharacterPopup::_pInstance(); }
    static void Say(const ScreenLayerCharacterPopup::Texts& texts) {
        ScreenLayerCharacterPopup::ShowCharacter("FTUE_BUBBLE_BEARD", eCharacterPosition::BOTTOM, texts);
    }
    // Reads the label in the scene rather than asking the popup, so a text that was chosen but not
    // put on display is noticed.
    static std::string Shown() {
        return Popup().transform().FindChild("Lower/Bottom/Text")->Object().Get<Label>()->Text();
    }
    // Expected texts go through the same localisation as the popup's, so the tests hold whatever
    // the wording is.
    static std::string Text(const char* key) { return LocalisationFacade::Instance().GetString(key); }
    // The tap takes 0.4 s of game time with it, which counts in the timing of the tests.
    static void Tap() {
        Input::InjectTap({400, 300});
        Game::RunFor(0.4f);
    }

    // Members are made before the constructor's body and destroyed after the destructor's, so both
    // stand before Game::Start and outlast Game::Stop.
    TestSaves saves;
    Messages messages;
};

TEST_F(TutorialOverlaysTest, EachTapLeadsToTheNextText) {
    Say({{eWho::BUBBLE_BEARD, "FTUE_MSG_16"}, {eWho::SPARKY, "FTUE_MSG_17BR"}, {eWho::SCURVY, "FTUE_MSG_18BR"}});
    Game::RunFor(0.5f);
    // This one comes 0.5 s after the popup was called and must be ignored. With the 0.4 s that it
    // takes, the check below is made at 0.9 s.
    Tap();
    EXPECT_EQ(Shown(), Text("FTUE_MSG_16")) << "the first second belongs to the game below";
    // Brings the time to 1.2 s, past the span in which input is ignored.
    Game::RunFor(0.3f);
    // The key stays down for a whole second. If holding it counted again and again, the second
    // text would be gone by the time of the check.
    Input::InjectKey(Key::D, true);  // a key leads on like a finger, but once only
    Game::RunFor(1);
    Input::InjectKey(Key::D, false);
    EXPECT_EQ(Shown(), Text("FTUE_MSG_17BR"));
    // The second of three texts is up, so two calls only 0.05 s apart have to bring the popup to
    // its end, without the second being lost.
    Popup().OnBtnTap();  // in haste
    Game::RunFor(0.05f);
    Popup().OnBtnTap();
    Game::RunFor(0.5f);
    EXPECT_FALSE(Popup()._pIsShowing());
    // A block left behind would keep the player from the game after the popup has gone.
    EXPECT_FALSE(TovakEngine::UIInputBlocker::_pIsInputBlocked());
}

TEST_F(TutorialOverlaysTest, WhoeverSpeaksNextTakesThePlace) {
    Say({{eWho::BUBBLE_BEARD, "FTUE_MSG_16"}});
    Game::RunFor(1.2f);
    // The first speaker has not been closed. The new text is checked with no frame in between, so
    // it must be set within the call.
    Say({{eWho::SPLINTERS, "FTUE_MSG_17BR"}});
    EXPECT_EQ(Shown(), Text("FTUE_MSG_17BR"));
    Game::RunFor(1.2f);
    Popup().CloseScreen(true);
    Game::RunFor(0.05f);
    Say({{eWho::ASTRO, "FTUE_MSG_18BR"}});  // while it leaves
    // Long enough for the interrupted closing to run out. If its end still took effect, it would
    // hide the new speaker.
    Game::RunFor(1.5f);
    EXPECT_TRUE(Popup()._pIsShowing());
    EXPECT_EQ(Shown(), Text("FTUE_MSG_18BR"));
    Popup().CloseScreen(false);
    Game::RunFor(1);
    EXPECT_FALSE(Popup()._pIsShowing()) << "it came back by itself";
}

TEST_F(TutorialOverlaysTest, FingerAndLightFollowTheirTarget) {
    Say({{eWho::BUBBLE_BEARD, "FTUE_MSG_16"}});
    Game::RunFor(1.2f);
    RectangleTransform& target = *SceneObject::FindByName("Bottom")->Get<RectangleTransform>();
    // With the pivot in a corner, the target's position is no longer its middle, so followers that
    // copy the position alone would miss.
    target.SetPivot({0, 0});
    ScreenLayerTutorialFinger::ShowFinger(target);
    ScreenLayerSpotlight::ShowSpotlight(target);
    // Moved after both were shown, so a place worked out once at the start is not enough.
    target.SetAnchoredPosition({100, 300});
    Game::RunFor(0.5f);
    const Vec3 middle = ScreenLayerSpotlight::MiddleOf(target);
    const auto& light = ScreenLayerSpotlight::_pInstance()->_pGameobjectSpotlight();
    EXPECT_LT(Distance(light->Position(), middle), 0.01f);
    EXPECT_LT(Distance(SceneObject::FindByName("FingerPlace")->transform().Position(), middle), 0.01f);
    // The light is 110 units larger than its target each way: a target of 200 by 100 gets a light
    // of 310 by 210.
    EXPECT_EQ(light->GetRect().Size(), (target.GetRect().Size() + Vec2{110, 110}));
    ScreenLayerTutorialFinger::_pInstance()->CloseScreen();
    ScreenLayerSpotlight::_pInstance()->CloseScreen();
    Popup().CloseScreen(true);
    Game::RunFor(0.5f);
    EXPECT_FALSE(Facades<ScreenFacade>::Instance()->_pMoreThanOneFlowActive());
}

struct TutorialPicturesTest : testing::Test, Pictures {
    TutorialPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
    }
    ~TutorialPicturesTest() override { Game::Stop(); }
    // Steps are an eighth of a second and the last is not cut short: 0.6 s becomes five steps,
    // 0.625 s in all. An eighth is exact in binary, so no rounding error adds a step.
    static void RunFor(float seconds) {
        for (; seconds > 0; seconds -= 0.125f) Game::Step(0.125f);
    }
    TestSaves saves;
};

TEST_F(TutorialPicturesTest, OfWhoSpeaksAndWhatIsPointedAt) {
    RunFor(2);
    const auto& screens = Facades<ScreenFacade>::Instance();
    // The home screen has to be up first, since its trophy road is what the light and the finger
    // point at later.
    screens->ShowScreen(ScreenPlayerHome::_pInstance(), true, false);
    RunFor(1.5f);
    const std::tuple<eWho, const char*, const char*> speakers[] = {
        {eWho::BUBBLE_BEARD, "FTUE_BUBBLE_BEARD", "FTUE_MSG_16"}, {eWho::SPARKY, "CREW.NAME.SPARKY", "FTUE_MSG_08BR"},
        {eWho::ASTRO, "CREW.ARMSTRONG.NAME", "FTUE_MSG_07BR"},    {eWho::SPLINTERS, "FTUE_BUBBLE_BEARD", "FTUE_MSG_13"},
        {eWho::OLMCGUFFIN, "FTUE_BUBBLE_BEARD", "FTUE_MSG_14"},   {eWho::SCURVY, "CREW.SCURVY.NAME", "FTUE_MSG_09BR"}};
    for (const auto& [who, name, key] : speakers) {
        // Each speaker takes over from the one before without a closing in between.
        ScreenLayerCharacterPopup::ShowCharacter(
            name, who == eWho::SPARKY ? eCharacterPosition::TOP : eCharacterPosition::BOTTOM, {{who, key}});
        RunFor(0.6f);
        Save("speaks_" + ToText(int(who)), {{640, 360}});
    }
    const Transform& road = *ScreenPlayerHome::_pInstance()->_pTransTrophyRoad();
    ScreenLayerSpotlight::ShowSpotlight(road, 0.9f);
    ScreenLayerTutorialFinger::ShowFinger(road);
    RunFor(0.5f);
    Save("tutorial");
    // The speaker is sent away before the finger's series, while the light and the finger stay.
    ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
    // Eight pictures, one step of 0.125 s apart, cover one second of the finger's movement.
    for (int i = 0; i < 8; ++i) {
        RunFor(0.125f);
        Save("finger_" + std::to_string(i), {{640, 360}});
    }
}

}  // namespace
