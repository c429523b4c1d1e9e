// Draws everything that the runtime can show into one picture: gallery [picture.png] [seconds]. Without arguments it opens
// a window.
#include <cstdlib>
#include <fstream>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/Renderer.h"
#include "runtime/picture/Window.h"

namespace {

std::string Read(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

}  // namespace

int main(int count, char** arguments) {
    const bool isPicture = count > 1;
    if (!(isPicture ? Window::OpenHidden({1280, 720}) : Window::Open("Gallery", {1280, 720}))) return 1;
    const auto bundle = AssetBundle::Open(Read(TEST_FOLDER "/Gallery.json"));
    Game::Start("Gallery");
    for (MeshRenderer* renderer : SceneObject::FindAll<MeshRenderer>())
        renderer->SetSharedMaterial(Resources::Load<Material>("Materials/ShipDefault"));
    if (!isPicture) {
        Game::Run();
        return 0;
    }
    Game::RunFor(count > 2 ? std::strtof(arguments[2], nullptr) : 2);
    const bool isSaved = Screen::SavePicture(arguments[1]);
    Log::Info(Format("{0} draw calls, {1} meshes, {2} quads", Painter::OfFrame().calls, Painter::OfFrame().meshes,
                     Painter::OfFrame().quads));
    Game::Stop();
    return isSaved ? 0 : 1;
}
