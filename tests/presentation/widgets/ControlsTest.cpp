// The packaged controls: what is heard and felt.
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/InputModule.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Input.h"
#include "runtime/services/Java.h"

namespace {

using testing::ElementsAre;

struct ControlsTest : testing::TestWithParam<const char*> {
    // The saves and the bundle are members with initialisers, so they exist before this body runs
    // and the game can find the scene "Screen" in the bundle.
    ControlsTest() {
        Game::Start("Screen");
        Game::RunFor(0.1f);
    }
    // Stops the game while the bundle and the saves still exist, since members are destroyed after
    // this body.
    ~ControlsTest() override { Game::Stop(); }
    // Taps the middle of the control as it lies on the screen, then lets time pass so that the tap
    // is dealt with. The control must have a rectangle, because the cast is not checked.
    void Tap(SceneObject& control) {
        Input::InjectTap(
            Extensions::GetScreenSpaceRect(static_cast<RectangleTransform&>(control.transform())).Centre());
        Game::RunFor(0.1f);
    }
    // True while some source is playing the clip, so ask soon after the tap.
    bool IsHeard(const char* clip) { return bool(SoundFacade::_pInstance()->GetPlayingAudioSourceByClipName(clip)); }

    TestSaves saves;
    std::shared_ptr<AssetBundle> bundle = AssetBundle::Open(R"({"Screen": {"objects": [
        {"template": "SoundFacade"},
        {"id": "eye", "name": "Eye", "components": [{"Camera": {"_orthographicHeight": 1080}}]},
        {"name": "Root", "rect": {}, "components": [{"Canvas": {"_camera": "#eye"}}, {"RayCaster": {}}]},
        {"name": "Events", "components": [{"EventSystem": {}}, {"InputModule": {}}]}]}})");
};

TEST_P(ControlsTest, APressIsHeardAndFelt) {
    Messages messages;
    SceneObject* control = Clone(Resources::Load<SceneObject>(GetParam()), SceneObject::FindByName("Root"));
    ASSERT_NE(control, nullptr);
    Button& button = *control->Get<Button>();
    int clicks = 0;
    // The button switches itself off during its own click. The sound and the vibration must come
    // all the same.
    button._onClick.Add([&] {
        ++clicks;
        button.SetInteractable(false);  // until it is done
    });
    // First a tap while it is off: nothing may be heard or felt.
    button.SetInteractable(false);
    Tap(*control);
    EXPECT_FALSE(IsHeard("GUI_FORWARD"));
    EXPECT_THAT(Java::VibratorCalls(), ElementsAre());

    button.SetInteractable(true);
    Tap(*control);
    EXPECT_TRUE(IsHeard("GUI_FORWARD"));
    // One tap gives one vibration, not one for the press and another for the release.
    EXPECT_EQ(Java::VibratorCalls().size(), 1u);
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(messages.texts, ElementsAre());
}

// Each value is the name of a packaged template, and the whole test runs for each.
INSTANTIATE_TEST_SUITE_P(All, ControlsTest,
                         testing::Values("Interface/Button", "Interface/ButtonGold", "Interface/ButtonIcon",
                                         "Interface/Toggle"));

}  // namespace
