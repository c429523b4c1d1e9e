// Islands, and what waits on them, as pictures.
#pragma once

#include <string>

namespace Islands {

// The player's pirate runs and jumps there, in a window.
int Play(const std::string& island);
// From the sea, from above, and as the pirate sees it from where he lands.
int ShowFromAllSides(const std::string& island, const std::string& picture);
// A pirate runs into the traps of the yard, or into one of them: 24 pictures of each, six a second.
int ShowTraps(const std::string& picture, const std::string& onlyTrap);

}  // namespace Islands
