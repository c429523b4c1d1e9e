// For players who only watch the race: it follows a runner, or they move it along the track.
#pragma once

#include "engine/core/ControllerBase.h"
#include "race/cameras/IslandRaceCam.h"

class IslandRaceSpecterCam : public ControllerBase<IslandRaceSpecterCam, IslandRaceCam> {
    DESCRIBED(IslandRaceSpecterCam)
public:
    bool _pHasRacerToTrack() const { return Tracker() != nullptr; }
    int _pTrackedActorId() const { return _pHasRacerToTrack() ? _actorTargetVis->_pIdActor() : -1; }

    Vec3 _pPosRacer() const { return _actorTargetVis->_pTargetPos(); }  // whom it follows
    Vec3 _pDirTrack() const { return _dirTrack; }
    Vec3 _pDirTrackRight() const { return _dirTrackRight; }

    // In each frame in which it shall move along the track; then it follows nobody.
    void OnMoveLeftRight(bool left);

    void OnCreation() override;
    void AfterEachFrame() override;

protected:
    bool TakesPlaceOf(IslandRaceSpecterCam&) override;

private:
    // Authored, in shares of the track: a second, and where it begins.
    float _speedMoveNorm = 0.1f, _trackDistNormStart = 0;

    float _trackDistNorm = 0;
    Vec3 _dirTrack, _dirTrackRight;  // where it looks
};
