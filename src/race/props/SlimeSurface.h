// A band of slime that carries runners along.
#pragma once

#include "runtime/core/Component.h"

class ActorLogicCharacter;
class BoxCollider;
class Renderer;

// One unit long and wide, and scaled to its size; it flows backwards.
class SlimeSurface : public Component {
    DESCRIBED(SlimeSurface)
public:
    static constexpr float COLLIDER_HEIGHT = 0.25f;  // above and below it, metres
    static constexpr float SLIME_TILING_Z = 10;      // metres after which it looks the same

    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;
    void OnTriggerLeft(Collider& other) override;
    void EachPhysicsStep() override;

private:
    void LetItFlow();

    // Authored.
    float _speed = 0;  // metres a second
    Ref<BoxCollider> _triggerCollider;
    Ref<Renderer> _slimeRenderer;

    std::vector<Ref<ActorLogicCharacter>> _collidingCharacters;
};
