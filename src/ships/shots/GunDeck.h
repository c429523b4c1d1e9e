// The guns of one side. They are laid a little astern, by as much as the ship's way carries their balls ahead, and so fire
// straight abeam at any speed. Captains who are bots always reckon with full speed, and miss more when they are slow.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicBoat;

class GunDeck : public Component {
    DESCRIBED(GunDeck)
public:
    void OnCreation() override;
    void EachFrame() override;

private:
    Ref<ActorLogicBoat> _ship;
    float _abeam = 0;  // degrees
};
