#include "race/cameras/IslandRaceFollowCam.h"

#include "race/runner/ActorDataCharacter.h"

DESCRIBE(IslandRaceFollowCam, IslandRaceCam)

bool IslandRaceFollowCam::TakesPlaceOf(IslandRaceFollowCam&) {
    Log::Warning("IslandRaceFollowCam - second follow cam instance created, sort out the scene setup", this);
    Destroy(this);
    return false;
}

void IslandRaceFollowCam::EachFrame() {
    if (TrackDataCollector* const tracker = Tracker()) tracker->Update();
}

void IslandRaceFollowCam::AfterEachFrame() {
    _pTargetActorVis(ActorDataCharacter::FindLocalPlayerCharacterVisual());
    const TrackDataCollector* const tracker = Tracker();
    if (!tracker) return;
    const Vec3 offset = Quat::Look(tracker->_pDirTrackSpline()) * _offsetFromFocalPoint;
    Glide(tracker->_pPosTrack() + offset, _actorTargetVis->_pTargetPos());
}
