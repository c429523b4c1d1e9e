// What the game can show: gallery [scene] [picture.png]. The scenes are "Gallery", "Elements" and "Controls"; without the
// name of a picture it opens a window.
#include <cmath>

#include "engine/core/ViewExtensions.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Graphic.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/Renderer.h"
#include "runtime/picture/Window.h"

namespace {

class CirclingShot : public Component {
    DESCRIBED(CirclingShot)
public:
    void EachFrame() override {
        const float angle = float(Time::Now()) * 3;
        transform().SetPosition({std::cos(angle) * 7 + 3, 2, std::sin(angle) * 7});
    }
};
DESCRIBE(CirclingShot, Component)

// What the lookout sees, as a picture in the interface.
void ShowLookout() {
    SceneObject* lookout = SceneObject::FindByName("Lookout");
    if (!lookout) return;
    RenderTexture& view = Resources::Make<RenderTexture>(512, 512);
    lookout->Get<Camera>()->SetTarget(view);
    SceneObject::Find<RawImage>()->SetTexture(view);
}

// For the picture: a finger on each control that is called so.
void PressControls() {
    int finger = 0;
    for (const RectangleTransform* element : SceneObject::FindAll<RectangleTransform>())
        if (element->Object().Name == "Pressed")
            Input::InjectTouch(++finger, Extensions::GetScreenSpaceRect(*element).Centre(), TouchPhase::Began);
}

}  // namespace

int main(int count, char** arguments) {
    const bool isPicture = count > 2;
    if (!(isPicture ? Window::OpenHidden({1280, 720}) : Window::Open("Gallery", {1280, 720}))) return 1;
    const auto bundle = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Gallery.json").value_or(""));
    Game::Start(count > 1 ? arguments[1] : "Gallery");
    ShowLookout();
    if (!isPicture) {
        Game::Run();
        return 0;
    }
    Game::Step();
    PressControls();
    Game::RunFor(2);
    const bool isSaved = Screen::SavePicture(arguments[2]);
    Log::Info(Format("{0} draw calls, {1} meshes, {2} quads", Painter::OfFrame().calls, Painter::OfFrame().meshes,
                     Painter::OfFrame().quads));
    Game::Stop();
    return isSaved ? 0 : 1;
}
