#include "runtime/core/Game.h"

int main() {
    Game::Start();
    Game::Run();
}
