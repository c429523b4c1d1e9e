// Takes the picture of a model while the game is built: portrait ships/Ship00_DeadReconing picture.png
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"

namespace {

constexpr ScreenSize Size{512, 512};

// The model a little from ahead and above.
Camera& SetUp(const std::string& model) {
    SceneObject& sun = SceneObject::Create("Sun");
    sun.transform().SetRotation(Quat::FromEuler({48, -20, 0}));
    sun.Add<Light>();
    SceneObject& object = SceneObject::Create(model);
    Model::AddParts(object, model);
    object.transform().SetRotation(Quat::FromEuler({0, 142, 0}));
    for (MeshRenderer* renderer : SceneObject::FindAll<MeshRenderer>()) renderer->SetBlend(0, 70);

    SceneObject& viewer = SceneObject::Create("Viewer");
    viewer.transform().SetPosition({0, 6.4f, -13});
    viewer.transform().SetRotation(Quat::FromEuler({20, 0, 0}));
    Camera& camera = viewer.Add<Camera>();
    camera.SetMain(true);
    camera.SetFieldOfView(25);
    return camera;
}

// What shows through is seen by the difference between a black and a white background.
std::unique_ptr<Texture> DrawOnNothing(Camera& camera) {
    const auto drawOn = [&](float grey) {
        camera.SetBackground({grey, grey, grey, 0});
        Game::Step();
        return Screen::ReadPicture();
    };
    auto picture = drawOn(0);
    const auto onWhite = drawOn(1);
    auto& pixels = picture->WritableBytes();
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const int opacity = 255 - std::clamp(onWhite->Bytes()[i + 1] - pixels[i + 1], 0, 255);
        for (size_t colour = i; colour < i + 3; ++colour)
            pixels[colour] = uint8_t(std::min(pixels[colour] * 255 / std::max(opacity, 1), 255));
        pixels[i + 3] = uint8_t(opacity);
    }
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3 || !Window::OpenHidden(Size)) return 1;
    Game::Start("EmptyScene");
    Camera& camera = SetUp(arguments[1]);
    Game::Step();
    const bool isSaved = DrawOnNothing(camera)->Save(arguments[2]);
    Game::Stop();
    return isSaved ? 0 : 1;
}
