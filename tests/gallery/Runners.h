// Those who run the race, as pictures.
#pragma once

#include <string>

namespace Runners {

// Bots on a small course: six pictures a second, of the one who is so many seconds after the start at that place in the race.
int ShowRace(const std::string& picture, float seconds, int place);

int ShowOne(const std::string& picture);

}  // namespace Runners
