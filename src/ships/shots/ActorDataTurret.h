// Values of turrets, and searches among all of them.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class ActorLogicTurret;

struct ActorTurretInRange : ActorProjectInRange {
    ActorTurretInRange() = default;
    ActorTurretInRange(ActorLogicTurret* turret, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicTurret> _actorLogicTurret;
};

class ActorDataTurret : public ActorDataProject {
    DESCRIBED(ActorDataTurret)
public:
    static const std::vector<Ref<ActorLogicTurret>>& _pListTurrets() { return _actorLogicTurrets._pAll(); }
    static ActorLogicTurret* FindActorLogicTurret(int idActor);  // or none
    static ActorLogicTurret* FindLocalPlayerTurret();            // or none
    // Of those that stand. Of two that are equally far the later one.
    static std::optional<ActorTurretInRange> GetNearestTurretToPos(Vec3 pos,
                                                                   std::initializer_list<int> exclusions = {});
    static std::vector<ActorTurretInRange> GetAllTurretsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                    std::initializer_list<int> exclusions = {});

    float _pFireInterval() const { return _fireInterval; }  // seconds

    void OnCreation() override;
    void OnDestruction() override;

private:
    float _fireInterval = 0;  // authored
    Ref<ActorLogicTurret> _actorLogicTurret;

    static inline ActorRegistry<ActorLogicTurret, ActorTurretInRange> _actorLogicTurrets;
};
