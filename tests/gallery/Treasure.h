// Series of pictures of how one gets ashore and what one brings back.
#pragma once

#include <string>

namespace Treasure {

bool IsScene(const std::string& name);
// So many seconds after it has begun. False: it could not be drawn.
bool Show(const std::string& name, const std::string& file, float seconds);

}  // namespace Treasure
