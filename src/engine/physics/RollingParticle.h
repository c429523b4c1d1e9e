// A wheel or ball with ground contact on top of a point mass: drive, brakes and friction change its roll speed and the
// mass's velocity. Within one update the contact with the ground comes before its friction. Steps are longer than 0.
#pragma once

#include "engine/data/Rotation3d.h"
#include "engine/physics/Particles.h"

namespace TovakEngine::Physics {

class RollingParticle {
public:
    struct Parameters {
        virtual ~Parameters() = default;

        float _rollMass = 0;  // above 0 in use
        float _startSlipSpeedMph = 0, _stopSlipSpeedMph = 0;
        float _staticFriction = 0;
        float _dynamicFrictionScale = 1;  // while slipping
        float _accelFrictionScale = 1;    // along the roll, while the rim drives
        float _brakeFrictionScale = 1;    // along the roll otherwise
        float _sideFrictionScale = 1;

        float _pInvRollMass() const { return 1 / _rollMass; }
        void _pInvRollMass(float value) { _rollMass = 1 / value; }
        float _pStartSlipSpeedSq() const;
        float _pStopSlipSpeedSq() const;
        virtual void CopyFrom(const Parameters& src) { *this = src; }

        Parameters() = default;
        Parameters(const Parameters&) = default;

    protected:
        Parameters& operator=(const Parameters&) = default;
    };

    virtual ~RollingParticle() = default;

    virtual void SetParameters(const Parameters& params) { _params->CopyFrom(params); }
    float _pScale() const { return _scale; }
    void _pScale(float newScale) { _scale = newScale; }

    float _pRollSpeed() const { return _rollSpeed; }
    void _pRollSpeed(float newRollSpeed);
    bool _pIsLocked() const { return _isLocked; }  // it does not roll, whatever drives it
    void _pIsLocked(bool value);
    bool _pIsOnGround() const { return _isOnGround; }
    bool _pIsSlipping() const { return _isSlipping; }
    // Held while the slip changes in several steps; holds nest.
    bool _pIsSlippingStateLocked() const { return _numSlippingStateLocks > 0; }
    void _pIsSlippingStateLocked(bool value);

    virtual Vec2 _pSlipVelocity() const = 0;  // to the side, along the roll

    void BeginUpdate();
    void EndUpdate() { OnEndUpdate(); }
    // What happens in between can be made good by friction, as far as that reaches.
    void BeginSlipChange();
    void EndSlipChange(bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    void AttemptRestoreSlipVelocity(bool wasSlipping, float extraNormalForce, float dt);
    void ApplyRollForce(float force, bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    void ApplyBrakeForce(float force, bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    void DoGroundFriction(float extraNormalForce, float dt) {
        DoGroundFriction2D({}, _isSlipping, extraNormalForce, dt);
    }
    void DoGroundFriction2D(Vec2 slipVelWant, bool isSlipping, float extraNormalForce, float dt);
    float CalculateFrictionMagnitude(bool isSlipping, float normalForce) const;
    void ApplyGroundFriction2DForce(Vec2 fricForce, float dt) { OnApplyGroundFriction2DForce(fricForce, dt); }
    void Initialise();

protected:
    RollingParticle(IParticle& part, std::shared_ptr<Parameters> params) : _params(std::move(params)), _part(part) {}

    virtual void OnBeginUpdate() = 0;
    virtual void OnEndUpdate() {}
    virtual void OnApplyGroundFriction2DForce(Vec2 fricForceLocal, float dt) = 0;

    std::shared_ptr<Parameters> _params;  // several particles may share one set
    float _rollSpeed = 0;                 // of the rim
    bool _isOnGround = false;
    float _groundImpulse = 0;  // change of speed pressed into the ground in this update

private:
    void CheckSlipping();
    float ScaledRollMass() const { return _params->_rollMass * _scale * _scale * _scale; }

    IParticle& _part;
    bool _isLocked = false, _isSlipping = false;
    int _numSlippingStateLocks = 0;
    Vec2 _slipVelCached;
    float _scale = 1;
};

// Rolls on a plane, in a direction of its own.
class RollingParticle2D : public RollingParticle {
public:
    explicit RollingParticle2D(IParticle2D& part)
        : RollingParticle(part, std::make_shared<Parameters>()), _part(part) {}

    float _pRollDirectionAngle() const { return _rollDirAng; }  // radians from +y towards +x
    void _pRollDirectionAngle(float angle);
    Vec2 _pRollDirectionVector() const { return _rollDirVec; }
    void _pRollDirectionVector(Vec2 dir);
    Vec2 _pRollVelocity() const { return _rollDirVec * _rollSpeed; }
    Vec2 _pFrictionImpulse() const { return _frictionImpulse; }  // since the update began

    using RollingParticle::ApplyRollForce;
    void ApplyRollForce(Vec2 force, bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    void DoGroundCollision(bool isOnGround, float dt);
    Vec2 _pSlipVelocity() const override;

protected:
    void OnBeginUpdate() override { _frictionImpulse = {}; }
    void OnApplyGroundFriction2DForce(Vec2 fricForceLocal, float dt) override;

private:
    Vec2 Right() const { return {_rollDirVec.y, -_rollDirVec.x}; }
    void SetRollDirection(float angle, Vec2 dir);

    IParticle2D& _part;
    float _rollDirAng = 0;
    Vec2 _rollDirVec{0, 1}, _frictionImpulse;
};

// Rolls along its forward axis; up is the normal of the ground.
class RollingParticle3D : public RollingParticle {
public:
    struct Parameters : RollingParticle::Parameters {
        float _collisionRadius = 0;
        void CopyFrom(const RollingParticle::Parameters& src) override;  // the radius only from a set that has one
    };

    RollingParticle3D(IParticle3D& part, IRotation3D& rotation)
        : RollingParticle3D(part, rotation, std::make_shared<Parameters>()) {}

    Vec3 _pPosition() const { return _part._pPosition(); }
    void _pPosition(Vec3 value) { _part._pPosition(value); }
    Vec3 _pVelocity() const { return _part._pVelocity(); }
    void _pVelocity(Vec3 value);
    IRotation3D& _pRotation() { return _rotation; }
    Vec3 _pGroundVelocity() const;  // without the part along the normal
    void _pGroundVelocity(Vec3 value);
    Vec3 _pRollVelocity() const { return _rotation._pForward() * _rollSpeed; }
    float _pCollisionRadius() const { return _parameters->_collisionRadius * _pScale(); }
    Vec3 _pFrictionImpulse() const { return _frictionImpulse; }

    void ChangeRotation(Quat newRot, bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    using RollingParticle::ApplyRollForce;
    void ApplyRollForce(Vec3 force, bool isWantRestoreSlipVel, float extraNormalForce, float dt);
    // Forced, it is pulled down onto the ground as well.
    void DoGroundCollision(Vec3 groundPosition, Vec3 groundNormal, bool isForceOnGround);
    void OnGroundImpulse(Vec3 impulse);
    Vec2 _pSlipVelocity() const override;

protected:
    void OnBeginUpdate() override { _frictionImpulse = {}; }
    void OnApplyGroundFriction2DForce(Vec2 fricForceLocal, float dt) override;

private:
    RollingParticle3D(IParticle3D& part, IRotation3D& rotation, std::shared_ptr<Parameters> params)
        : RollingParticle(part, params), _parameters(std::move(params)), _part(part), _rotation(rotation) {}
    void EnforceGroundPlane(float groundDistance, Vec3 groundNormal, bool isAirAllowed);

    std::shared_ptr<Parameters> _parameters;  // the same set, by its own type
    IParticle3D& _part;
    IRotation3D& _rotation;
    Vec3 _frictionImpulse;
};

}  // namespace TovakEngine::Physics
