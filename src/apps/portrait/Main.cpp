// Takes pictures while the game is built: of a model, portrait ships/Ship00_DeadReconing picture.png, or the view of the
// camera in a template, portrait Pictures/arenas/LOST_LANDS picture.png
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"

namespace {

// Size is that of the hidden window and so of a model's picture. A view is drawn at 1600 by 900
// and brought down to ViewSize.
constexpr ScreenSize Size{512, 512}, ViewSize{800, 450};

void FillSails() {
    // Reaches the renderers that exist at this moment, so both callers make their objects first.
    for (MeshRenderer* renderer : SceneObject::FindAll<MeshRenderer>()) renderer->SetBlend(0, 70);
}

// The model a little from ahead and above.
Camera& SetUp(const std::string& model) {
    SceneObject& sun = SceneObject::Create("Sun");
    sun.transform().SetRotation(Quat::FromEuler({48, -20, 0}));
    sun.Add<Light>();
    SceneObject& object = SceneObject::Create(model);
    Model::AddParts(object, model);
    object.transform().SetRotation(Quat::FromEuler({0, 142, 0}));
    FillSails();

    SceneObject& viewer = SceneObject::Create("Viewer");
    // With a tilt of 20 degrees the middle of the view passes about 1.7 above the model's origin:
    // 6.4 - 13 * tan 20°.
    viewer.transform().SetPosition({0, 6.4f, -13});
    viewer.transform().SetRotation(Quat::FromEuler({20, 0, 0}));
    Camera& camera = viewer.Add<Camera>();
    camera.SetMain(true);
    camera.SetFieldOfView(25);
    return camera;
}

// What shows through is seen by the difference between a black and a white background.
std::unique_ptr<Texture> DrawOnNothing(Camera& camera) {
    // Steps the game once for each background. Whatever else changed between the two frames would
    // be taken for transparency.
    const auto drawOn = [&](float grey) {
        camera.SetBackground({grey, grey, grey, 0});
        Game::Step();
        return Screen::ReadPicture();
    };
    auto picture = drawOn(0);
    const auto onWhite = drawOn(1);
    auto& pixels = picture->WritableBytes();
    for (size_t i = 0; i < pixels.size(); i += 4) {
        // Green stands for all three colours here, and must be read before the loop below
        // overwrites it. A pixel with 64 on black and 191 on white differs by 127, so its opacity
        // is 128.
        const int opacity = 255 - std::clamp(onWhite->Bytes()[i + 1] - pixels[i + 1], 0, 255);
        // On black a colour is already dimmed by its opacity, so it is divided out again: 64 * 255
        // / 128 gives 127. The lower bound of 1 avoids a division by zero where nothing was drawn.
        for (size_t colour = i; colour < i + 3; ++colour)
            pixels[colour] = uint8_t(std::min(pixels[colour] * 255 / std::max(opacity, 1), 255));
        pixels[i + 3] = uint8_t(opacity);
    }
    return picture;
}

// Drawn twice as large, for smooth edges.
std::unique_ptr<Texture> DrawView(const std::string& path) {
    Screen::SetSize(ViewSize.width * 2, ViewSize.height * 2);
    Quality::SetSceneScale(1);
    Clone(Resources::Load<SceneObject>(path));
    FillSails();
    for (int frame = 0; frame < 4; ++frame) Game::Step(0.25f);
    const auto large = Screen::ReadPicture();
    auto picture = std::make_unique<Texture>(ViewSize.width, ViewSize.height);
    for (int y = 0; y < ViewSize.height; ++y)
        for (int x = 0; x < ViewSize.width; ++x) {
            // Averages two neighbours in one row of the large picture; two such rows make one
            // pixel. Pixel (3, 5) comes from (6, 10), (7, 10), (6, 11) and (7, 11).
            const auto row = [&](int dy) {
                return Lerp(large->Pixel(x * 2, y * 2 + dy), large->Pixel(x * 2 + 1, y * 2 + dy), 0.5f);
            };
            Colour colour = Lerp(row(0), row(1), 0.5f);
            // A view is opaque throughout, whatever alpha the frame held.
            colour.a = 1;
            picture->SetPixel(x, y, colour);
        }
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    // The program's own name counts as the first of the three. Nothing has been started yet, so
    // there is no game to stop.
    if (count != 3 || !Window::OpenHidden(Size)) return 1;
    Game::Start("EmptyScene");
    const std::string path = arguments[1];
    std::unique_ptr<Texture> picture;
    if (path.starts_with("Pictures/")) picture = DrawView(path);
    else {
        // The camera belongs to the scene, so the reference has to be used before Game::Stop.
        Camera& camera = SetUp(path);
        Game::Step();
        picture = DrawOnNothing(camera);
    }
    const bool isSaved = picture->Save(arguments[2]);
    Game::Stop();
    return isSaved ? 0 : 1;
}
