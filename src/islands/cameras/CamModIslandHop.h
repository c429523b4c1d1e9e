// How the camera looks at the player's pirate ashore.
#pragma once

#include "presentation/camera/CamModBase.h"

class ActorLogicIslandHopper;
class ActorLogicProject;
class Collider;

class IslandCameras {
public:
    static eCameraMods Following();  // the one that the game's settings choose
    static bool IsPlayersPirate(const Collider& other);
    // Volumes on islands move these cameras back and up, until he has left them; metres.
    static void SetOffsets(float back, float up);
    static void ResetOffsets() { SetOffsets(0, 0); }
    static constexpr float HEAD_HEIGHT = 1.2f;  // metres
};

// Swings behind him as he runs. It eases its way itself: damped as well, it would hardly move.
class CamModIsalndHop : public CamModBase {
    DESCRIBED(CamModIsalndHop)
public:
    static inline float _offsetDeltaXZ = 0, _offsetDeltaY = 0;  // metres

    eCameraMods _pModType() const override { return eCameraMods::ISLAND_HOPPER_FOLLOW_V1; }
    void StartUse() override;
    void Update() override;

private:
    float _speedRotateMax = 0;                    // authored, degrees a second at his full speed
    float _xzOffset = 0, _yOffset = 0;            // authored, metres
    float _timeEaseLookAt = 0, _timeEasePos = 0;  // authored, seconds

    Ref<ActorLogicIslandHopper> _targetActor;
};

// What the two cameras below have in common: they keep to a ring round him, and what comes between thins out.
class CamModIslandRing : public CamModBase {
public:
    eCameraMods _pModType() const override { return eCameraMods::ISLAND_HOPPER_FOLLOW_V2; }
    bool _pUsesPositionDampingLookAt() const override { return true; }
    bool _pUsesPositionDampingCamPos() const override { return true; }
    Vec3 ValidateFinalCameraPos(Vec3 pos) const override { return InRing(pos); }
    Vec3 KeepClear(Vec3 pos) override;
    Vec3 ValidateFinalLookAtPos(Vec3 pos) const override;

protected:
    virtual float Least() const = 0;  // metres from him, over the ground
    virtual float Most() const = 0;
    virtual float LookAtMost() const = 0;  // metres from where it wants to look
    void TakeTarget();
    Vec3 Seen() const;     // where he is drawn
    Vec3 Forward() const;  // of his model
    Vec3 InRing(Vec3 pos) const;

    Ref<ActorLogicIslandHopper> _targetActor;

private:
    float _height = 0;     // of the eye
    double _placedAt = 0;  // game time
};

// Stays behind his back.
class CamModIslandHop2 : public CamModIslandRing {
    DESCRIBED(CamModIslandHop2)
public:
    static inline float _distDelta = 0, _heightDelta = 0;  // metres

    void StartUse() override;
    void Update() override;
    void SnapToTargets() override;

protected:
    float Least() const override { return _distFromHopper; }
    float Most() const override { return _distFromHopperMax; }
    float LookAtMost() const override { return _distFromLookMax; }

private:
    float _distFromHopper = 4, _distFromHopperMax = 7;  // authored, metres
    float _distFromLookMax = 2, _heightFromHopper = 2;  // authored, metres
};

// Keeps its bearing while he stands or comes towards it, and swings behind him when he runs off. The player can turn it.
class CamModIslandHop3 : public CamModIslandRing {
    DESCRIBED(CamModIslandHop3)
public:
    static inline float _distDelta = 0, _heightDelta = 0;  // metres

    std::optional<float> _pSpeedPosMaxOverride() const override;
    // Under a finger that turns it, it follows at once.
    std::optional<float> _pDistForMaxSpeedOverride() const override;
    std::optional<float> _pAccelPosSpeedOverride() const override;
    void StartUse() override;
    void Update() override;
    void SnapToTargets() override;
    static Vec3 RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 angles);

protected:
    float Least() const override { return _distRadiusMin; }
    float Most() const override { return _distRadiusMax; }
    float LookAtMost() const override { return _distFromLookMax; }

private:
    float _forwardAngle = 60;                           // authored, degrees
    float _lookAtHeight = 2;                            // authored, metres
    float _distRadiusMin = 4, _distRadiusMax = 7;       // authored, metres
    float _distFromLookMax = 2, _heightFromHopper = 2;  // authored, metres
    float _speedRotateMax = 90;                         // authored, degrees a frame for a full drag
    float _speedPosMaxStationaryOverride = 15;          // authored, metres a second while nobody steers

    bool _hasInput = false;
};

// Looks him in the face while he dances.
class CamModPirateCelebrate : public CamModBase {
    DESCRIBED(CamModPirateCelebrate)
public:
    eCameraMods _pModType() const override { return eCameraMods::PIRATE_CELEBRATE; }
    bool _pUsesPositionDampingLookAt() const override { return true; }
    bool _pUsesPositionDampingCamPos() const override { return true; }
    void StartUse() override;
    void Update() override;
    Vec3 KeepClear(Vec3 pos) override;

private:
    void Frame();

    float _offsetFromTarget = 0, _heightFromTarget = 0;  // authored, metres

    Ref<ActorLogicProject> _targetActor;
    Vec3 _dirFlat;  // from him to the camera; stays
};
