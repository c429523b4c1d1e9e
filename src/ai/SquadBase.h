// Actors that share out their targets among themselves. Kinds of squads decide who may belong to them.
#pragma once

#include <map>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicBase;
struct Knowledge;

// A kind of squad has to supply the three checks CanMemberBeAddedToThisSquad,
// CanTargetBeAddedToThisSquad and IsValidTarget. Actors are named by id throughout, and -1 stands
// for nobody.
class SquadBase : public Component {
    DESCRIBED(SquadBase)
public:
    static constexpr float TIME_TARGETING_MIN_DEFAULT = 1.5f, SCORE_KICK_THRESHOLD_DEFAULT = 5;

    // ---- members ----

    virtual void AddMember(ActorLogicBase* actor);
    // With freeActorAsWell the actor is also returned by ReturnActor; otherwise it just leaves the
    // squad.
    virtual void RemoveMember(int idActor, bool freeActorAsWell);
    void ClearAllMembers(bool freeAsWell);
    bool IsMemberOfSquad(int idActor) const { return _members.contains(idActor); }
    int _pNumMembersTotal() const { return int(_members.size()); }
    int _pNumMembers() const;  // without those that belong to another actor
    bool _pHasMembers() const { return _pNumMembers() != 0; }
    // Children take no room: with a limit of 4, three members and two children leave one place. A
    // limit of 0 is full from the start.
    bool _pIsFull() const { return _maxMembers >= 0 && _pNumMembers() >= _maxMembers; }
    ActorLogicBase* GetMemberActorByIndex(int index) const;
    ActorLogicBase* GetSquadMemberActor(int idActorMember) const;
    int IsMemberTargeting(int idActorMember) const;  // whom; -1: nobody
    // The target only while the attack status is set; -1 otherwise, and for strangers to the
    // squad.
    int IsMemberAttacking(int idActorMember) const;
    void UpdateAttackStatus(int targeterIdActor, bool attacking);

    virtual void OnSquadMemberDeath(int idActor);
    virtual void OnSquadMemberTakeDamage(int /*idActor*/, float& /*amount*/) {}  // may change it

    // ---- targets ----

    // The member's target for now, out of what it knows, which begins with the greatest threat; -1: none.
    virtual int IssueBestTargetFromCollection(const std::vector<Knowledge>& knowledge, int idActorMember);
    // Without a targeter it asks whether there is room for one more. With one, a member that
    // already aims there may stay, and an actor outside the squad is refused.
    virtual bool CanBeTargeted(int targetIdActor, int targeterIdActor = -1) const;
    virtual bool CanBeAttacked(int targetIdActor, int targeterIdActor = -1) const;
    bool AddTargeter(int idActorTargeter, int idActorTarget, float score);
    // Without a target given, it lets go of whatever the member aims at now.
    void RemoveTargeter(int idActorTargeter, int idActorTarget = -1);
    void AddTarget(ActorLogicBase* actor);
    void RemoveTarget(int idActor);
    bool IsTargetOfSquad(int idActor) const { return _targets.contains(idActor); }
    int _pNumTargets() const { return int(_targets.size()); }
    ActorLogicBase* GetSquadTargetActor(int idActorTarget) const;

    virtual int _pMaxTargetersPerTarget() const;
    virtual void _pMaxTargetersPerTarget(int value) { _maxTargetersPerTarget = value; }
    virtual float _pScoreKickThreshold() const { return SCORE_KICK_THRESHOLD_DEFAULT; }
    virtual float _pTimeTargetingMin() const { return TIME_TARGETING_MIN_DEFAULT; }

    // ---- all together ----

    int GetNearestSquadMember(Vec3 refPosition, int memberIdToIgnore = -1) const;  // -1: none
    void RestoreAllMemberHealth();
    void DamageAllMembers(float amount, int type);
    // These four are as of the last physics step, not of the moment of asking, and leave out
    // children.
    bool _pAnyMembersVisiblePart() const { return _anyMembersVisiblePart; }
    bool _pAnyMembersVisibleFull() const { return _anyMembersVisibleFull; }
    bool _pAllMembersVisiblePart() const { return _allMembersVisiblePart; }
    bool _pAllMembersVisibleFull() const { return _allMembersVisibleFull; }

    void EachPhysicsStep() override;
    void OnDestruction() override;

protected:
    // Asked before the actor is entered, so it isn't among the members yet.
    virtual bool CanMemberBeAddedToThisSquad(const ActorLogicBase& actor) const = 0;
    virtual bool CanTargetBeAddedToThisSquad(const ActorLogicBase& actor) const = 0;
    virtual bool IsValidTarget(int idActor) const = 0;
    // Called with 1 or -1 once the table has changed, so counts asked for here are already the new
    // ones.
    virtual void OnNumMembersChanged(int /*change*/) {}
    virtual void OnNumTargetsChanged() {}
    virtual void OnTargetersChanged() {}

    // Authored.
    int _maxMembers = -1;             // -1: no limit
    int _maxTargetersPerTarget = 15;  // negative: all members
    // Counts members whose attack status is set, which are a part of the targeters.
    int _maxAttackersPerTarget = 1;

private:
    struct SquadMember {
        // Can become null while the entry remains, so it is tested before use; EachPhysicsStep
        // then removes the entry.
        Ref<ActorLogicBase> _memberActor;
        int _idActorTarget = -1;
        float _targetScore = 0;          // the threat for which it was taken
        double _targetingStartTime = 0;  // Time::Now() then
        bool _isAttacking = false;
    };
    struct SquadTarget {
        Ref<ActorLogicBase> _targetActor;
        // Has to match the members whose _idActorTarget is this target. Change it only together
        // with that field, as AddTargeter and RemoveTargeter do.
        int _numTargeters = 0;
    };

    // Not a mere question: when true, the weakest targeter has already lost its target.
    bool KicksWeakerTargeter(int idActorMember, int idActorTarget, float targetScore);
    void UpdateVisibility();

    // Ordered by id, which settles ties between equally near members or equally weak targeters.
    std::map<int, SquadMember> _members;  // by the actor's id
    std::map<int, SquadTarget> _targets;
    bool _anyMembersVisiblePart = false, _anyMembersVisibleFull = false, _allMembersVisiblePart = true,
         _allMembersVisibleFull = true;
};
