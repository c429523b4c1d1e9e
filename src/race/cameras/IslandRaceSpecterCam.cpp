/*
 * Places the camera by a point on the track, taken from the followed runner or, without one, from
 * a normalised distance that OnMoveLeftRight changes. Both ways yield a place and two directions,
 * to which the offset is applied at the end.
 */
#include "race/cameras/IslandRaceSpecterCam.h"

#include "race/TrackManager.h"
#include "runtime/core/Time.h"

DESCRIBE(IslandRaceSpecterCam, IslandRaceCam, _speedMoveNorm, _trackDistNormStart)

bool IslandRaceSpecterCam::TakesPlaceOf(IslandRaceSpecterCam&) {
    Log::Warning("IslandRaceSpecterCam - second specter cam instance created, sort out the scene setup", this);
    Destroy(this);
    return false;
}

void IslandRaceSpecterCam::OnCreation() {
    IslandRaceCam::OnCreation();
    _trackDistNorm = _trackDistNormStart;
}

void IslandRaceSpecterCam::OnMoveLeftRight(bool left) {
    // At a speed of 0.1 the whole track takes ten seconds; at its ends the distance is held at 0
    // or 1.
    _trackDistNorm = Clamp01(_trackDistNorm + (left ? -1 : 1) * _speedMoveNorm * Time::Delta());
    // Otherwise AfterEachFrame would overwrite the distance with the runner's.
    _pTargetActorVis(nullptr);
}

void IslandRaceSpecterCam::AfterEachFrame() {
    Vec3 place;
    if (const TrackDataCollector* const tracker = Tracker()) {
        _trackDistNorm = _actorTargetVis->_pDistTrackSplineNorm();  // from there it goes on along the main way
        place = tracker->_pPosTrack();
        _dirTrack = tracker->_pDirTrackSpline();
        _dirTrackRight = tracker->_pDirTrackRight();
    } else {
        const Ref<TrackManager>& track = TrackManager::_pInstance();
        if (!track || !track->GetPathPositionAndForwardFromNormalisedDistance(_trackDistNorm, place, _dirTrack)) return;
        // Flattened first, so that right stays level on slopes: ahead along z gives right along x.
        _dirTrackRight = Cross(Vec3::Up(), Vec3{_dirTrack.x, 0, _dirTrack.z}.Normalised());
    }
    const Vec3 offset = _offsetFromFocalPoint;
    Glide(place + _dirTrackRight * offset.x + Vec3::Up() * offset.y + _dirTrack * offset.z, place);
}
