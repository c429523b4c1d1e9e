// Values and state of pirates who go ashore, and searches among all of them.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class ActorLogicIslandHopper;
class ActorMessagesBoat;
class ActorVisualIslandHopper;

enum class eIslandHopperFlags {
    JUMP = 1,        // out of use
    QUICK_SAND = 2,  // he stands in it: slow, and going down
    HAS_CHEST = 4,
    ON_ICE = 8
};

struct ActorIslandHopperInRange : ActorProjectInRange {
    ActorIslandHopperInRange() = default;
    ActorIslandHopperInRange(ActorLogicIslandHopper* hopper, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicIslandHopper> _actorLogicIslandHopper;
};

// What it tells other machines goes with the state of his ship.
class ActorDataIslandHopper : public ActorDataProject {
    DESCRIBED(ActorDataIslandHopper)
public:
    // ---- all of them, also those aboard ----

    static const std::vector<Ref<ActorLogicIslandHopper>>& _pListIslandHoppers() {
        return _actorLogicIslandHoppers._pAll();
    }
    static ActorLogicIslandHopper* FindActorLogicIslandHopper(int idActor);  // or none
    static ActorLogicIslandHopper* FindLocalPlayerIslandHopperLogic();       // while ashore, or none
    static ActorVisualIslandHopper* FindLocalPlayerIslandHopperVisual();
    // Of those ashore. Of two that are equally far the later one.
    static std::optional<ActorIslandHopperInRange> GetNearestIslandHopperToPos(
        Vec3 pos, std::initializer_list<int> exclusions = {});
    static std::vector<ActorIslandHopperInRange> GetAllIslandHoppersWithinRange(
        Vec3 pos, float range, bool flatRange, std::initializer_list<int> exclusions = {});

    // ---- flags: bits of eIslandHopperFlags ----

    bool CheckFlagIslandHopper(eIslandHopperFlags flag) const { return _flagsIslandHopper & int(flag); }
    void SetFlagIslandHopper(eIslandHopperFlags flag, bool set);  // and tells the other machines
    void ToggleFlagIslandHopper(eIslandHopperFlags flag) { _flagsIslandHopper ^= int(flag); }
    int _pFlagsIslandHopper() const { return _flagsIslandHopper; }
    void _pFlagsIslandHopper(int value) { _flagsIslandHopper = value; }
    void SetFlag(eFlagsActorBase flag, bool set) override;
    void ClearFlags() override;

    // ---- values ----

    UserData* _pUserData() const override;  // his ship's
    void _pUserData(UserData*) override {}

    float _pJumpForce() const { return _jumpForce; }
    float _pJumpForceHold() const { return _jumpForceHold; }
    float _pJumpMaxForceTime() const { return _jumpMaxTime; }
    float _pAngVelOrientDeg() const { return _angVelOrientDeg; }
    float _pAngVelOrientRad() const { return _angVelOrientDeg * DegreesToRadians; }
    float _pFrictionNormal() const { return _frictionNormal; }
    float _pFrictionIce() const { return _frictionIce; }
    float _pGravityUp() const { return _gravityUp; }
    float _pGravityDown() const { return _gravityDown; }

    void OnCreation() override;
    void OnDestruction() override;

private:
    ActorMessagesBoat* Messages() const;  // of his ship, or none

    // Authored.
    float _jumpForce = 0;        // impulse
    float _jumpForceHold = 0;    // while the button is held; times the length of a physics step it is a force
    float _jumpMaxTime = 0;      // seconds for which that helps
    float _angVelOrientDeg = 0;  // degrees a second: how fast he turns
    float _frictionNormal = 0, _frictionIce = 0;
    float _gravityUp = 20, _gravityDown = 26;  // metres a second, each second: he falls faster than he rises

    int _flagsIslandHopper = 0;
    Ref<ActorLogicIslandHopper> _actorLogicIslandHopper;

    static inline ActorRegistry<ActorLogicIslandHopper, ActorIslandHopperInRange> _actorLogicIslandHoppers;
};
