/*
 * Updates the runner's track data in EachFrame and places the camera from it in AfterEachFrame,
 * where the local player's runner is looked up anew each time. Without track data the camera stays
 * where it is.
 */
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
    // Turns the offset from the track's axes into the world's.
    const Vec3 offset = Quat::Look(tracker->_pDirTrackSpline()) * _offsetFromFocalPoint;
    const Vec3 seen = _actorTargetVis->_pTargetPos();
    Glide(tracker->_pPosTrack() + offset, {seen.x, std::max(seen.y, 0.f), seen.z});  // not under water
}
