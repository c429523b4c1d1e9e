/*
 * Sends one marker for each power-up along an arch to the ship that gains them. The constructor
 * queues the markers; Update waits until the chain has reached the target, registers HEALTH once
 * and then lets Move advance the queue. Clear empties that queue, and an empty queue is what
 * _pIsFinished reports and what turns Update into a no-op.
 */
#include "ships/links/ShipLinkConkerPowerUp.h"

#include "net/pools/PoolHubLocal.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/PowerUpLook.h"

void PowerUpData::ShutDown() {
    // The hub may be gone before the link is. The reference is dropped either way, so a second
    // call does nothing.
    if (_powerUp && PoolHubLocal::_pExists())
        PoolHubLocal::_pInstance()->ReturnInstance(_powerUp->Object().Id(), ePooledTypeLocal::POWERUP_MARKER);
    _powerUp = nullptr;
}

ShipLinkConkerPowerUp::ShipLinkConkerPowerUp(Vec3 posOrigin, ActorVisualBoat* boatTarget,
                                             const std::map<ePowerUp, int>& levels)
    : ShipLinkVisible(posOrigin, boatTarget) {
    _heightAboveTarget = HEIGHT_ABOVE_TARGETPOS;
    if (!PoolHubLocal::_pExists()) return;
    for (const auto& [type, level] : levels) {
        // The size is read before the entry is added, so the delays run 0, 0.75, 1.5 seconds and
        // so on.
        PowerUpData& powerUp = _powerUps.emplace_back(type, level, float(_powerUps.size()) * MARKER_FIRE_DELAY);
        powerUp._powerUp = PoolHubLocal::Take<MarkerBoatPowerUp>(ePooledTypeLocal::POWERUP_MARKER);
        if (powerUp._powerUp) powerUp._powerUp->_pTypePowerUp(type);
    }
}

float ShipLinkConkerPowerUp::_pWidth() const { return _boatTarget && _boatTarget->_pIsPlayer() ? 2 : 0.7f; }

void ShipLinkConkerPowerUp::Update() {
    if (_powerUps.empty()) return;
    ShipLinkVisible::Update();
    if (!_pIsValid()) return Clear();
    if (!_pLinkComplete()) return;
    if (!std::exchange(_awardedHealth, true)) _boatTarget->_pActorLogicBoat()->RegisterPowerUp(ePowerUp::HEALTH, false);
    if (_goEndObject) _goEndObject->SetActive(false);
    // Move changes each entry as it tests it; those that have arrived leave the queue.
    std::erase_if(_powerUps, [this](PowerUpData& powerUp) { return Move(powerUp); });
    if (_powerUps.empty()) Clear();
}

bool ShipLinkConkerPowerUp::Move(PowerUpData& powerUp) {
    if (!powerUp._pShouldMove()) {
        powerUp._delay -= Time::Delta();
        return false;
    }
    powerUp._moveTimer += Time::Delta();
    const float share = Clamp01(powerUp._moveTimer / MARKER_MOVE_DURATION);
    const Vec3 goal = _boatTarget->_pTargetPos();
    if (powerUp._powerUp) {
        SceneObject& marker = powerUp._powerUp->Object();
        marker.SetActive(true);
        // The sine adds nothing at either end and 3.85 metres halfway.
        marker.transform().SetPosition(Lerp(_pPosOrigin(), goal, share) +
                                       Vec3::Up() * (std::sin(share * Pi) * ARCH_HEIGHT * 1.1f));
    }
    if (share < 1) return false;

    ActorLogicBoat& ship = *_boatTarget->_pActorLogicBoat();
    // A level of 2 takes two calls, and a power-up without a marker is still delivered.
    if (ship._pIsLocalActor())
        for (int i = 0; i < powerUp._level; ++i) ship.RegisterPowerUp(powerUp._type, false);
    PlayFxAndDestroyPowerUp::Show(powerUp._type, goal);
    powerUp.ShutDown();
    return true;
}

void ShipLinkConkerPowerUp::Clear() {
    ShipLinkVisible::Clear();
    for (PowerUpData& powerUp : _powerUps) powerUp.ShutDown();
    _powerUps.clear();
}
