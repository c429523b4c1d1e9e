// All that developers get over the running game.
#pragma once

namespace Tools {
void Open();  // with each start of the game
}
