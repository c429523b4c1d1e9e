// Values of storms, and searches among all of them.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class ActorLogicStorm;

enum class eStormFlags { ACTIVE = 1 };

struct ActorStormInRange : ActorProjectInRange {
    ActorStormInRange() = default;
    ActorStormInRange(ActorLogicStorm* storm, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicStorm> _actorLogicStorm;
};

class ActorDataStorm : public ActorDataProject {
    DESCRIBED(ActorDataStorm)
public:
    static const std::vector<Ref<ActorLogicStorm>>& _pListStorms() { return _actorLogicStorms._pAll(); }
    static ActorLogicStorm* FindActorLogicStorm(int idActor);  // or none
    // Of those that can be aimed at. Of two that are equally far the later one.
    static std::optional<ActorStormInRange> GetNearestStormToPos(Vec3 pos, std::initializer_list<int> exclusions = {});
    static std::vector<ActorStormInRange> GetAllStormsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                  std::initializer_list<int> exclusions = {});

    float _pRadiusMax() const { return _radiusMax; }  // metres
    float _pSpeedPull() const { return _speedPull; }  // metres a second, in the middle

    int _pFlagsStorm() const { return _flagsStorm; }
    void _pFlagsStorm(int value) { _flagsStorm = value; }  // as it came from the owner
    bool CheckFlagStorm(eStormFlags flag) const { return _flagsStorm & int(flag); }
    void SetFlagStorm(eStormFlags flag, bool set);  // and tells the other machines
    void ToggleFlagStorm(eStormFlags flag) { _flagsStorm ^= int(flag); }
    void ClearFlags() override;  // the actor's, too

    void OnCreation() override;
    void OnDestruction() override;

private:
    float _radiusMax = 0, _speedPull = 0;  // authored; without a radius it draws nobody in

    int _flagsStorm = 0;
    Ref<ActorLogicStorm> _actorLogicStorm;

    static inline ActorRegistry<ActorLogicStorm, ActorStormInRange> _actorLogicStorms;
};
