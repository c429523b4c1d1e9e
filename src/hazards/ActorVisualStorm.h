// How a storm looks and sounds, and how it draws ships in: on every machine those of that machine.
#pragma once

#include "actors/ActorVisualProject.h"
#include "actors/RemoteMotion.h"

class ActorDataStorm;
class ActorMessagesStorm;
class AnimationEventForwarder;
class AudioSource;

class ActorVisualStorm : public ActorVisualProject {
    DESCRIBED(ActorVisualStorm)
public:
    static constexpr float DIST_TO_TELEPORT_SQRD = 256;  // from there a storm of another machine jumps

    // Each synced step of the storm. Other machines go on from there.
    void AddPositionHistoryDelta(Vec3 delta);
    // By its clip, which is as long as the storm lives.
    void OnStormEnded();

    void OnCreation() override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    void ShowActivity();
    void PullShips();

    Ref<SceneObject> _goStorm;  // authored: its look; the forwarder of its clip's end stands there or below

    Ref<ActorDataStorm> _actorDataStorm;
    Ref<ActorMessagesStorm> _actorMsgsStorm;
    Ref<AudioSource> _audioLoop;
    bool _wasActive = false;
    RemoteMotion _remoteMotion{*this, DIST_TO_TELEPORT_SQRD, MovementHistory(4, 1.5f, 10)};
};
