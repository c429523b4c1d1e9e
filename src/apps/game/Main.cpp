// The game. `game Harbour` begins in the scene "Harbour" instead of the first one.
#include <malloc.h>

#include <iostream>

#include "runtime/audio/AudioOutput.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Scenes.h"
#include "runtime/files/Files.h"
#include "runtime/picture/Texture.h"
#include "runtime/picture/Window.h"

int main(int count, char** arguments) {
    // Only the largest pieces go back to the system at once: new ones cost much, and each frame needs some.
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    const std::string scene = count > 1 ? arguments[1] : "";
    if (!scene.empty() && !Scenes::Has(scene)) {
        const bool asksForHelp = scene == "--help" || scene == "-h";
        std::ostream& out = asksForHelp ? std::cout : std::cerr;
        if (asksForHelp) out << "Usage: " << arguments[0] << " [scene]\nWithout a scene the game begins at its start.";
        else out << "There is no scene \"" << scene << "\".";
        out << " There are:\n";
        for (const std::string& path : Scenes::Built()) out << "  " << Scenes::NameOf(path) << "\n";
        return asksForHelp ? 0 : 2;
    }
    if (!Window::Open("Pirate Ships", {1280, 720})) return 1;
    if (const Texture* const skull = Resources::Load<Texture>("avatars/skull")) Window::SetIcon(*skull);
    AudioOutput::Open();
    Log::Info("Progress is saved in " + Files::Persistent().string());  // a second game has a folder of its own
    Game::Start(scene);
    Game::Run();
    AudioOutput::Close();
}
