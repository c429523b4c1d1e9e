// Chases the player's runner along the track.
#pragma once

#include "engine/core/ControllerBase.h"
#include "race/cameras/IslandRaceCam.h"

class IslandRaceFollowCam : public ControllerBase<IslandRaceFollowCam, IslandRaceCam> {
    DESCRIBED(IslandRaceFollowCam)
public:
    void EachFrame() override;
    void AfterEachFrame() override;

protected:
    // Warns, destroys the camera it is called on and answers false; the one passed in is left as
    // it is.
    bool TakesPlaceOf(IslandRaceFollowCam&) override;
};
