// Twelve pictures each of what can happen to the player's ship in a battle.
#pragma once

#include <string>

namespace ShipSeries {

bool IsScene(const std::string& name);
std::string List();  // a line for each: its name, and what it shows
// So many seconds after it has begun. False: it could not be drawn.
bool Show(const std::string& name, const std::string& file, float seconds);

}  // namespace ShipSeries
