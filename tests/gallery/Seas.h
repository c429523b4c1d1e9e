// A real match of bots in any arena.
#pragma once

#include <optional>
#include <string>

namespace Seas {

bool IsScene(const std::string& scene);
int Play(const std::string& scene);  // in a window
// After the seconds, or so many after its hazard has begun then. How: as the usage of the gallery lists it; "": the ship in
// the thick of it.
int Show(const std::string& scene, const std::string& picture, float seconds, const std::string& how,
         std::optional<float> sinceHazard);

}  // namespace Seas
