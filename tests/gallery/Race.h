// The island race, as pictures.
#pragma once

#include <string>

namespace Race {

bool IsScene(const std::string& scene);
// After the seconds, of which the race has most. How: x,y,z,pitch,yaw for an eye at that place; "series" for 24 pictures,
// four a second, of who leads then; "way" for one each two seconds, from behind a runner, until he is at the finish;
// "watch" for what those see who watch.
bool Show(const std::string& scene, const std::string& picture, float seconds, const std::string& how);

}  // namespace Race
