// The ghost ship's values and state, and searches among all ghost ships.
#pragma once

#include "actors/ActorDataProject.h"
#include "actors/ActorRegistry.h"

class ActorLogicGhost;

enum class eGhostFlags { DIVING = 1 };  // it goes under, or is there

struct ActorGhostInRange : ActorProjectInRange {
    ActorGhostInRange() = default;
    ActorGhostInRange(ActorLogicGhost* ghost, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    Ref<ActorLogicGhost> _actorLogicGhost;
};

class ActorDataGhost : public ActorDataProject {
    DESCRIBED(ActorDataGhost)
public:
    static const std::vector<Ref<ActorLogicGhost>>& _pListGhosts() { return _actorLogicGhosts._pAll(); }
    static ActorLogicGhost* FindActorLogicGhost(int idActor);  // or none
    // Of those that can be aimed at.
    static std::optional<ActorGhostInRange> GetNearestGhostToPos(Vec3 pos, std::initializer_list<int> exclusions = {});
    static std::vector<ActorGhostInRange> GetAllGhostsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                  std::initializer_list<int> exclusions = {});

    bool CheckFlagGhost(eGhostFlags flag) const { return _flagsGhost & int(flag); }
    void SetFlagGhost(eGhostFlags flag, bool set);
    void ClearFlags() override;  // the actor's, too

    float _pTimeFireCool() const { return _timeFireCool; }
    float _pTimeFireCharge() const { return _timeFireCharge; }
    float _pDamagePerProjectile() const { return _damagePerBall; }
    float _pSphereCastRadius() const { return _sphereCastRadius; }

    void OnCreation() override;
    void OnDestruction() override;

private:
    // Authored.
    float _timeFireCool = 0, _timeFireCharge = 0;  // seconds
    float _damagePerBall = 0;
    float _sphereCastRadius = 0;  // metres, about the hull

    int _flagsGhost = 0;
    Ref<ActorLogicGhost> _actorLogicGhost;

    static inline ActorRegistry<ActorLogicGhost, ActorGhostInRange> _actorLogicGhosts;
};
