// The one upgrade that calls the player. Others that he could pay for as well stay calm.
#pragma once

#include <string>

namespace NextUpgrade {

// Among those who sail with him: what gains most for its price. None when there is no gold for any, and none before
// the first one is taught, as a hand leads there.
std::string Find();

}  // namespace NextUpgrade
