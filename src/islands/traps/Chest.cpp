/*
 * Brings a chest and its tentacle up and down. Show and Hide set the animator's flag, ask for a
 * splash and change the showing state, but leave the meshes alone: the submerged animation state
 * switches those by its callbacks. Show also refills the hit points, which each cannonball hit
 * lowers by one.
 */
#include "islands/traps/Chest.h"

#include "actors/MovementNoise.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(Chest, Component, _initialHitpoints, _numCoinsToSpawn, _maxCoinRadius, _particlesSplash, _preWarnHintParticles,
         _animator, _chest, _movementNoise, _meshRenderers)

void Chest::OnCreation() {
    // Starts out of sight, without waiting for the animation's first callback.
    SetMeshRenderersActive(false);
    _pIsPreWarnHintActive(false);
}
void Chest::AfterEachFrame() {
    if (_chest) _attackablePosition = _chest->transform().Position();
}

void Chest::_pIsPreWarnHintActive(bool active) {
    _isPreWarnHintActive = active;
    if (!_preWarnHintParticles) return;
    if (active) _preWarnHintParticles->Play();
    else _preWarnHintParticles->Stop();
}

void Chest::Show() {
    // A second Show would refill the hit points of a chest already under fire.
    if (_isShowing) return Log::Error("Can't show - already showing");
    _hitpoints = _initialHitpoints;
    if (_animator) _animator->SetBool(ANIMATOR_PARAM__TENTACLE_DOWN, false);
    PlaySplash();
    if (_chest) _chest->SetActive(true);
    _isShowing = true;
}
// The meshes go when the tentacle is under water.
void Chest::Hide() {
    if (!_isShowing) return Log::Error("Can't hide - not showing");
    if (_animator) _animator->SetBool(ANIMATOR_PARAM__TENTACLE_DOWN, true);
    PlaySplash();
    _isShowing = false;
}

void Chest::PlaySplash() { Start(SplashLater()); }
Routine Chest::SplashLater() {
    if (!_particlesSplash) co_return;
    co_await Seconds(_particlesSplash->_startDelay);
    // The particle system may have gone during the wait, so it is tested again.
    if (_particlesSplash) _particlesSplash->Restart();
}

void Chest::SetMeshRenderersActive(bool active) {
    for (const Ref<MeshRenderer>& mesh : _meshRenderers)
        if (mesh) mesh->SetEnabled(active);
    if (_movementNoise) _movementNoise->SetEnabled(active);
}

// Hits at zero leave it at zero.
void Chest::CannonballHit(Vec2, Vec2, float) { _hitpoints = std::max(_hitpoints - 1, 0); }

Vec3 Chest::_pPositionWorld() const { return transform().Position(); }
