// Not built yet: the ways over an island, for those who go there by themselves.
#pragma once

#include <string>

#include "runtime/core/Component.h"

class WpMaps : public Component {
    DESCRIBED(WpMaps)
public:
    bool HasMapForActorType(const std::string& /*mapNameId*/) const { return false; }
};
