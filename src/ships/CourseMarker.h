// Shows the player on the water where he steers, until his ship has come round.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicBoat;
class CanvasGroup;

class CourseMarker : public Component {
    DESCRIBED(CourseMarker)
public:
    void Show(const ActorLogicBoat& ship);  // each frame

private:
    // Authored.
    Ref<CanvasGroup> _arrow;
    float _distance = 5.5f;           // metres from the ship
    float _least = 10, _enough = 40;  // degrees to turn: from where on it is seen, and seen well

    float _light = 0;
};
