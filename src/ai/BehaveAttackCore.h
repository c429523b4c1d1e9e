// Plain attacks: they turn the actor towards its target and ask for an attack. How it looks is the actor's business.
#pragma once

#include "ai/BehaveBase.h"

class BehaveAttackMeleeCore : public BehaveBase {
public:
    static constexpr int ID = eBehaviourCore::ATTACK_MELEE_CORE;
    int _pBehaviourType() const override { return ID; }

    // Numbered from 1; without any it does nothing.
    void _pNumMeleeAttacks(int value) { _numMeleeAttacks = value; }
    bool _pHasMeleeAttacks() const { return _numMeleeAttacks > 0; }
    bool _pShouldUpdate() const override { return _pHasMeleeAttacks() && BehaveBase::_pShouldUpdate(); }

    void InitialiseData() override { _timeOfLastRequest = _numMeleeAttacks = 0; }
    void OnUpdate() override;
    void OnFixedUpdate() override;

private:
    static constexpr float _rangeMelee = 5, _movingAttackDelay = 3;  // seconds between attacks on the way

    int _numMeleeAttacks = 0;
    double _timeOfLastRequest = 0;
};

class BehaveAttackRangedCore : public BehaveBase {
public:
    static constexpr int ID = eBehaviourCore::ATTACK_RANGED_CORE;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;
    void OnFixedUpdate() override;

private:
    static constexpr float _cFireAngle = 25;  // degrees

    bool _pMayAttack() const;  // the player of this machine aims himself
};
