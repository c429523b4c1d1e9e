// Keys that only work where the tools are: P sinks the player's ship, Y puts a chest into its hold, G sinks all ships but
// one, H brings the sea's hazard, C shows the match by its next camera.
#pragma once

#include "runtime/core/Component.h"

class DeveloperKeys : public Component {
    DESCRIBED(DeveloperKeys)
public:
    void EachFrame() override;

private:
    void ShowNextCamera();

    size_t _nextCamera = 0;
};
