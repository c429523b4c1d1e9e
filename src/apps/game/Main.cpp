#include "runtime/audio/AudioOutput.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Window.h"

int main() {
    if (!Window::Open("Pirate Ships", {1280, 720})) return 1;
    AudioOutput::Open();
    Game::Start();
    Game::Run();
    AudioOutput::Close();
}
