// Looks of the game's actors; markers at the edge of the screen can point at them.
#pragma once

#include "actors/ActorVisualBase.h"
#include "actors/IOffscreenMarkerTarget.h"

class ActorDataProject;

class ActorVisualProject : public ActorVisualBase, public IOffscreenMarkerTarget {
    DESCRIBED(ActorVisualProject)
public:
    ActorDataProject* _pActorDataProject() const { return _actorDataProject.Get(); }
    bool _pIsVisible() const override { return _pIsInCameraViewFull(); }
    Vec3 _pPositionWorld() const override { return _pPosition(); }

    void OnCreation() override;

protected:
    void UpdateInCameraView() override;

    Ref<ActorDataProject> _actorDataProject;
};
