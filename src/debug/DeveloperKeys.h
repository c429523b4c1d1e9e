// Keys that only work where the tools are: P sinks the player's ship, Y puts a chest into its hold.
#pragma once

#include "runtime/core/Component.h"

class DeveloperKeys : public Component {
    DESCRIBED(DeveloperKeys)
public:
    void EachFrame() override;
};
