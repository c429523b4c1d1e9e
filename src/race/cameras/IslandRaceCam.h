// What the cameras of the race have in common: they look at a runner, and glide to where they want to be.
#pragma once

#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Transform.h"

class Camera;

class IslandRaceCam : public Component {
    DESCRIBED(IslandRaceCam)
public:
    const Ref<Camera>& _pCamera() const { return _cam; }
    Vec3 _pPosCamera() const { return transform().Position(); }
    void _pTargetActorVis(const Ref<ActorVisualCharacter>& runner) { _actorTargetVis = runner; }

    TrackDataCollector* Tracker() const { return _actorTargetVis ? _actorTargetVis->_pTrackData() : nullptr; }

    // Where it wants to be and to look, and where it looks by now.
    Vec3 _pPosDesired() const { return _posDesired; }
    Vec3 _pPosLookAtDesired() const { return _posLookAtDesired; }
    Vec3 _pPosLookAtActual() const { return _posLookAtActual; }
    bool _renderDebugInfo = false;  // authored: gizmos show that

    void OnCreation() override;

protected:
    void Glide(Vec3 place, Vec3 lookAt);  // this frame's part of the way

    Vec3 _offsetFromFocalPoint;  // authored: to the right of the track, up, and along it; metres

    Ref<ActorVisualCharacter> _actorTargetVis;

private:
    Ref<Camera> _cam;
    Vec3 _posDesired, _posLookAtDesired, _posLookAtActual;
};
