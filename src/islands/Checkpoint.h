// A gate between two flags. Whoever has run through it begins there again after a fall.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"
#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;
class ClipPlayer;

class CheckpointFlag : public Component {
    DESCRIBED(CheckpointFlag)
public:
    void Spin();

private:
    Ref<ClipPlayer> _animation;  // authored
};

// The gate reaches beyond the flags on both sides; it is made of a trigger at its creation.
class Checkpoint : public Component {
    DESCRIBED(Checkpoint)
public:
    class CharacterDetector : public Component {
        DESCRIBED(CharacterDetector)
    public:
        Event<ActorLogicIslandHopper&> OnCharacterEnter;
        void OnTriggerEntered(Collider& other) override;
    };

    Vec3 _pRespawnPosition() const { return _respawnPosition; }  // within its own space
    void _pRespawnPosition(Vec3 position) { _respawnPosition = position; }
    const Ref<Transform>& _pRespawnTransform() const { return _respawnTransform; }
    void _pRespawnTransform(const Ref<Transform>& place) { _respawnTransform = place; }

    void OnCreation() override;

private:
    void OnReached(ActorLogicIslandHopper& hopper);

    Ref<CheckpointFlag> _flagL, _flagR;  // authored

    Vec3 _respawnPosition;
    Ref<Transform> _respawnTransform;
};
