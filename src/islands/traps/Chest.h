// A chest in the sea that a tentacle holds up, and takes down again.
#pragma once

#include <vector>

#include "actors/IOffscreenMarkerTarget.h"
#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

class MeshRenderer;
class MovementNoise;
class ParticleSystem;
class StateMachine;

// Showing, the hint and the meshes are separate states. The meshes follow the animation, so they
// can still be drawn after Hide has ended the showing state.
class Chest : public Component, public IOffscreenMarkerTarget {
    DESCRIBED(Chest)
public:
    static constexpr const char* ANIMATOR_PARAM__TENTACLE_DOWN = "TentacleDown";

    bool _pIsShowing() const { return _isShowing; }
    int _pHitpoints() const { return _hitpoints; }
    int _pNumCoinsToSpawn() const { return _numCoinsToSpawn; }
    bool _pIsPreWarnHintActive() const { return _isPreWarnHintActive; }
    void _pIsPreWarnHintActive(bool active);  // one sees that it is about to come up
    // The animation state passes true on entering and false on leaving, hence the negation.
    void _pAnimation_IsTentacleSubmerged(bool submerged) { SetMeshRenderersActive(!submerged); }
    // Taken from _chest after each frame; without a _chest it is not updated.
    Vec3 _pAttackablePosition() const { return _attackablePosition; }

    void Show();
    void Hide();
    void PlaySplash();
    // The movement noise, if there is one, is switched along with the meshes.
    void SetMeshRenderersActive(bool active);
    void CannonballHit(Vec2 point, Vec2 velocityChange, float angularVelocityChange);
    void Kill() {}
    Event<> OnKilled;

    Vec3 _pPositionWorld() const override;
    // The hint counts too, so the place is already marked before the chest comes up.
    bool _pIsVisible() const override { return _isShowing || _isPreWarnHintActive; }

    void OnCreation() override;
    void AfterEachFrame() override;

private:
    Routine SplashLater();

    // Authored.
    int _initialHitpoints = 0;  // each time it comes up
    int _numCoinsToSpawn = 50;
    float _maxCoinRadius = 15;
    Ref<ParticleSystem> _particlesSplash, _preWarnHintParticles;
    Ref<StateMachine> _animator;  // the tentacle's
    Ref<SceneObject> _chest;
    Ref<MovementNoise> _movementNoise;  // may be missing
    std::vector<Ref<MeshRenderer>> _meshRenderers;

    Vec3 _attackablePosition;
    // Zero until the first Show, which sets it from _initialHitpoints.
    int _hitpoints = 0;
    bool _isShowing = false, _isPreWarnHintActive = false;
};
