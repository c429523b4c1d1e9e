// For players who only watch the race: it follows a runner, or they move it along the track.
#pragma once

#include "engine/core/ControllerBase.h"
#include "race/cameras/IslandRaceCam.h"

class IslandRaceSpecterCam : public ControllerBase<IslandRaceSpecterCam, IslandRaceCam> {
    DESCRIBED(IslandRaceSpecterCam)
public:
    bool _pHasRacerToTrack() const { return Tracker() != nullptr; }
    int _pTrackedActorId() const { return _pHasRacerToTrack() ? _actorTargetVis->_pIdActor() : -1; }

    // By the player: a runner to follow, or the way along the track in each frame in which it shall move; then it follows
    // nobody.
    void _pTargetActorVis(const Ref<ActorVisualCharacter>& runner);
    void OnMoveLeftRight(bool left);
    // Who is worth watching, until the player has chosen, and once his runner has left.
    void Suggest(const Ref<ActorVisualCharacter>& runner);

    void OnCreation() override;
    void AfterEachFrame() override;

protected:
    bool TakesPlaceOf(IslandRaceSpecterCam&) override;

private:
    // Authored, in shares of the track: a second, and where it begins.
    float _speedMoveNorm = 0.1f, _trackDistNormStart = 0;

    float _trackDistNorm = 0;
    bool _isChosen = false;  // by the player: what it shows
};
