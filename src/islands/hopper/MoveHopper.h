// What a pirate ashore can do with his body.
#pragma once

#include "actors/MovementSystemProject.h"
#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;
class ActorVisualIslandHopper;
class BrainHopper;
class ControllerIslandHopPrize;
class MovementSystemHopper;
enum class eCameraMods;

class MoveHopper : public MoveProject {
public:
    using MoveProject::MoveProject;

    MovementSystemHopper* _pMoveSysHop() const;
    ActorLogicIslandHopper* _pActorHopper() const;
    ActorVisualIslandHopper* _pActorVisHopper() const;
    BrainHopper* _pBrainHopper() const;

    bool ShouldStart() const override { return false; }  // only when somebody asks

protected:
    // He can: on his own machine only from the ground.
    bool IsReady(bool needsGround) const;
    void SetTrigger(const char* name) const;
    bool IsIn(int state, int layer) const;
};

// A short skip, in which he turns to where he goes.
class MoveHopperHop : public MoveHopper {
public:
    static constexpr uint32_t MOVE_STATIC_HASH = 600114477;
    static constexpr int MOVE_PRIORITY = MOVE_PRIORITY_HOP;
    static constexpr float TIME_ACTIVE = 0.55f;  // seconds
    using MoveHopper::MoveHopper;

    uint32_t _pHashId() const override { return MOVE_STATIC_HASH; }
    int _pPriority() const override { return MOVE_PRIORITY; }
    bool _pAllowsMovement() const override { return true; }
    bool _pHasCompleted() const override { return _timeSinceStart >= TIME_ACTIVE; }
    bool Start(const std::vector<Value>& parameters) override;

protected:
    void UpdatePlaying() override;

private:
    Vec3 _dirOrientAtStart;
};

class MoveHopperJump : public MoveHopper {
public:
    static constexpr uint32_t MOVE_STATIC_HASH = 695600546;
    static constexpr int MOVE_PRIORITY = MOVE_PRIORITY_SPECIAL;
    using MoveHopper::MoveHopper;

    uint32_t _pHashId() const override { return MOVE_STATIC_HASH; }
    int _pPriority() const override { return MOVE_PRIORITY; }
    bool _pIsAJump() const override { return true; }
    bool _pAllowsMovement() const override { return true; }
    bool _pAllowsOrientation() const override { return true; }
    bool _pCanAbort() const override { return false; }
    bool _pHasCompleted() const override { return _hasCompleted; }
    bool Start(const std::vector<Value>& parameters) override;

protected:
    void UpdatePlaying() override;

private:
    bool _hasCompleted = false, _hasBlendedIntoJump = false;
};

// A blow all round. Each machine hurts its own pirates.
class MoveHopperMelee : public MoveHopper {
public:
    static constexpr uint32_t MOVE_STATIC_HASH = 791873006;
    static constexpr int MOVE_PRIORITY = MOVE_PRIORITY_ATTACK;
    static constexpr float RANGE_MELEE = 2;  // metres
    using MoveHopper::MoveHopper;

    uint32_t _pHashId() const override { return MOVE_STATIC_HASH; }
    int _pPriority() const override { return MOVE_PRIORITY; }
    bool _pIsAnAttack() const override { return true; }
    bool _pHasCompleted() const override { return _hasCompleted; }
    bool Start(const std::vector<Value>& parameters) override;

protected:
    void UpdatePlaying() override;

private:
    void HitOthers() const;
    void ShowSwing() const;

    bool _hasCompleted = false, _hasBlendedIntoAttackAnim = false;
};

// From the ship to the island, in an arch; on his own machine only. Parameters: from where, to where.
class MoveHopperCannonFly : public MoveHopper {
public:
    static constexpr uint32_t MOVE_STATIC_HASH = 1254229902;
    static constexpr int MOVE_PRIORITY = MOVE_PRIORITY_DEATH;
    static constexpr float SPEED_MOVE = 5, HEIGHT_ARCH = 5, TIME_FLY_MIN = 2;  // metres a second, metres, seconds
    using MoveHopper::MoveHopper;

    uint32_t _pHashId() const override { return MOVE_STATIC_HASH; }
    int _pPriority() const override { return MOVE_PRIORITY; }
    bool _pIsAJump() const override { return true; }
    bool _pHasCompleted() const override { return _lerpVal >= 1; }
    bool Start(const std::vector<Value>& parameters) override;

protected:
    void UpdatePlaying() override;
    void OnFinishAndAbort() override;

private:
    void TellShip(bool flies) const;

    float _timeToTravel = 0, _lerpVal = 0;
    Vec3 _posStart, _posEnd, _posLast;
};

// A dance for the treasure; on his own machine he goes home after it. Parameter: the prize.
class MoveHopperCelebrate : public MoveHopper {
public:
    static constexpr uint32_t MOVE_STATIC_HASH = 1253705613;
    static constexpr int MOVE_PRIORITY = MOVE_PRIORITY_SPECIAL;
    static constexpr float FINISH_DELAY = 2;  // seconds after the dance
    using MoveHopper::MoveHopper;

    uint32_t _pHashId() const override { return MOVE_STATIC_HASH; }
    int _pPriority() const override { return MOVE_PRIORITY; }
    bool _pHasCompleted() const override { return _finishDelay >= FINISH_DELAY; }
    bool Start(const std::vector<Value>& parameters) override;

protected:
    void UpdatePlaying() override;
    void OnFinishAndAbort() override;

private:
    bool _finishedDance = false, _hasLeftIdle = false;
    float _finishDelay = 0;  // seconds
    eCameraMods _modWas{};   // NUM_MODS: the camera was left alone
    Ref<ControllerIslandHopPrize> _prize;
};
