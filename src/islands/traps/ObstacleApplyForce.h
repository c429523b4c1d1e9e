// A trap that throws pirates about.
#pragma once

#include "islands/traps/ObstacleTrapBase.h"
#include "runtime/core/Enum.h"
#include "runtime/physics/Body.h"

class ObstacleApplyForce : public ObstacleTrapBase {
    DESCRIBED(ObstacleApplyForce)
public:
    enum class eForceDirMode { LOCAL_VECTOR = 0, FROM_ORIGIN = 1, BOTH_ADDED = 2 };

    virtual float _pImpactPercentage() const { return 1; }
    float _pForceAmountCurrent() const { return _forceAmount * _pImpactPercentage(); }
    Vec3 _pDirDefinedWorldSpace() const { return _pTransOrigin().DirectionToWorld(_dirForce); }
    // Once, or in each physics step.
    bool _pApplyForceOnEnter() const { return _mode == ForceMode::Impulse || _mode == ForceMode::VelocityChange; }
    bool _pApplyForceOnStay() const { return !_pApplyForceOnEnter(); }

    // False, and nothing happens, for somebody whom another machine moves.
    virtual bool ApplyForce(const Hopper& hopper);

    void OnActivation() override;

private:
    Vec3 DirectionTo(const ActorLogicIslandHopper& hopper) const;

    // Authored.
    Vec3 _dirForce = Vec3::Up();  // as the origin sees it
    ForceMode _mode = ForceMode::Force;
    float _forceAmount = 0;
    eForceDirMode _forceDirectionMode = eForceDirMode::BOTH_ADDED;
};
DESCRIBE_ENUM(ObstacleApplyForce::eForceDirMode, LOCAL_VECTOR, FROM_ORIGIN, BOTH_ADDED)
