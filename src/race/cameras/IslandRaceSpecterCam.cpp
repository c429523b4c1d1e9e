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
    _trackDistNorm = Clamp01(_trackDistNorm + (left ? -1 : 1) * _speedMoveNorm * Time::Delta());
    _pTargetActorVis(nullptr);
}

void IslandRaceSpecterCam::AfterEachFrame() {
    Vec3 place, along, right;
    if (const TrackDataCollector* const tracker = Tracker()) {
        _trackDistNorm = _actorTargetVis->_pDistTrackSplineNorm();  // from there it goes on along the main way
        place = tracker->_pPosTrack();
        along = tracker->_pDirTrackSpline();
        right = tracker->_pDirTrackRight();
    } else {
        const Ref<TrackManager>& track = TrackManager::_pInstance();
        if (!track || !track->GetPathPositionAndForwardFromNormalisedDistance(_trackDistNorm, place, along)) return;
        right = Cross(Vec3::Up(), Vec3{along.x, 0, along.z}.Normalised());
    }
    const Vec3 offset = _offsetFromFocalPoint;
    Glide(place + right * offset.x + Vec3::Up() * offset.y + along * offset.z, place);
}
