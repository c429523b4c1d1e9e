// Where the skull is that everybody hunts.
#pragma once

#include "engine/core/ControllerBase.h"

class ActorLogicBoat;
class SeaSkullObj;

class ControllerSkullHunt : public ControllerBase<ControllerSkullHunt> {
    DESCRIBED(ControllerSkullHunt)
public:
    void EnableSkullHunt();
    void CleanSkullHunt();  // when the room is left

    // Of the ship that has it, too.
    Ref<Transform> GetSkullLocationTransform() const;
    Vec3 GetSkullPosition() const { return GetSkullLocationTransform()->Position(); }

    void DropSkull(ActorLogicBoat& ship) const;  // where the ship is, if that one has it

private:
    Ref<SeaSkullObj> _skull;  // authored
};
