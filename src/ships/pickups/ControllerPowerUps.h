// What a ship has gathered in a battle royale: up to three levels of each power-up, until it sinks.
#pragma once

#include <array>
#include <cmath>
#include <string>

#include "progression/ePowerUp.h"
#include "runtime/core/Referable.h"

class ActorLogicBoat;

class ControllerPowerUps {
public:
    static constexpr char MSG_DATA_SEPARATOR = '|';
    static constexpr int LEVEL_MAX = 3;
    static constexpr float HEALTH_PER_LEVEL = 20;

    explicit ControllerPowerUps(ActorLogicBoat& owner) : _actorOwner(owner) {}
    void InitReset() { *this = ControllerPowerUps(*_actorOwner); }

    // Collected, or won with the ship that had it. False: the ship has all levels of it.
    bool RegisterPowerUp(ePowerUp type, bool collected);
    int Level(ePowerUp type) const { return _levels[size_t(type)]; }
    void UpdateTimers();

    // ---- the levels as text, "0|2|…", for other machines and for who sinks the ship ----

    std::string LocalDataForRemotes() const;
    void RemoteDataSync(const std::string& text);
    std::string GetDataForPowerUpLeachBeam() const;

    // ---- what they do ----

    int _pSpeedStatsAdded() const { return Level(ePowerUp::SPEED); }  // points, as a loadout has them
    int _pHealthStatsAdded() const { return Level(ePowerUp::HEALTH); }
    int _pDamageStatsAdded() const { return Level(ePowerUp::DAMAGE); }
    int _pAdditionalCannons() const { return Level(ePowerUp::RADIUS); }  // on each side
    bool _pHasAnyPowerUps() const;
    float _pFireCoolDownMultiplier() const;
    float _pFireCannonSpeedMultiplier() const;
    float _pDistKnockBack() const;  // metres
    float _pTimeRampage() const;    // seconds
    float _pAbilityCooldownMultiplier() const;

    bool _pCanFreezeOnDamage() const { return Level(ePowerUp::ICE) > 0 && _timerFreeze <= 0; }
    bool _pCanAbsorbDamage() const { return Level(ePowerUp::SHIELD) > 0 && _timerDamageAbsorb <= 0; }
    void OnFrozenOpponent();
    void OnAbsorbedDamage();

    static std::string GetPowerupName(ePowerUp type);  // in the player's language

private:
    using Levels = std::array<int, size_t(ePowerUp::NUM_POWERUPS)>;
    static std::string TextOf(const Levels& levels);
    void TellPlayer(ePowerUp type, bool collected);
    float ValueOf(ePowerUp type) const;  // at the ship's level of it

    Ref<ActorLogicBoat> _actorOwner;
    Levels _levels{};
    float _timerFreeze = 0, _timerDamageAbsorb = 0;  // seconds until the next time
};
