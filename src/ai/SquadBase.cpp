/*
 * Shares out targets by two tables, members and targets, both keyed by actor id. A member hands
 * its knowledge to IssueBestTargetFromCollection, which picks a target and notes the choice
 * through AddTargeter and RemoveTargeter; these keep each target's number of targeters in step
 * with what the members aim at. A target leaves the table with its last targeter. EachPhysicsStep
 * clears out actors that are gone and renews the visibility flags.
 */
#include "ai/SquadBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicBase.h"
#include "ai/KnowledgeSystemBase.h"
#include "runtime/core/Time.h"

DESCRIBE(SquadBase, Component, _maxMembers, _maxTargetersPerTarget, _maxAttackersPerTarget)

namespace {

// Null when the id is unknown. Map entries stay where they are while others come and go, so the
// pointer holds until its own entry is erased.
template <class Map>
auto* Find(Map& map, int id) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

// ---- members ----

void SquadBase::AddMember(ActorLogicBase* actor) {
    if (!actor || IsMemberOfSquad(actor->_pIdActor()) || !CanMemberBeAddedToThisSquad(*actor)) return;
    actor->_pSquad(this);
    _members[actor->_pIdActor()]._memberActor = actor;
    OnNumMembersChanged(1);
}

void SquadBase::RemoveMember(int idActor, bool freeActorAsWell) {
    if (!IsMemberOfSquad(idActor)) return;
    // Has to come while the member is still in the table, or its target would keep counting it.
    RemoveTargeter(idActor);
    // The entry is out before the actor hears of it, so a call that comes back here for the same
    // id ends at the check above.
    const Ref<ActorLogicBase> actor = _members.extract(idActor).mapped()._memberActor;
    if (actor) actor->_pSquad(nullptr);
    if (actor && freeActorAsWell) actor->ReturnActor();
    OnNumMembersChanged(-1);
}

// Takes the first member until none is left, as RemoveMember changes the map. An override of
// RemoveMember must really take the member out, or this never ends.
void SquadBase::ClearAllMembers(bool freeAsWell) {
    while (!_members.empty()) RemoveMember(_members.begin()->first, freeAsWell);
}

int SquadBase::_pNumMembers() const {
    return int(std::count_if(_members.begin(), _members.end(), [](const auto& member) {
        return member.second._memberActor && !member.second._memberActor->_pIsChild();
    }));
}

ActorLogicBase* SquadBase::GetMemberActorByIndex(int index) const {
    if (index < 0 || index >= _pNumMembers()) return nullptr;
    return std::next(_members.begin(), index)->second._memberActor.Get();
}
ActorLogicBase* SquadBase::GetSquadMemberActor(int idActorMember) const {
    const SquadMember* const member = Find(_members, idActorMember);
    return member ? member->_memberActor.Get() : nullptr;
}
int SquadBase::IsMemberTargeting(int idActorMember) const {
    const SquadMember* const member = Find(_members, idActorMember);
    return member ? member->_idActorTarget : -1;
}
int SquadBase::IsMemberAttacking(int idActorMember) const {
    const SquadMember* const member = Find(_members, idActorMember);
    return member && member->_isAttacking ? member->_idActorTarget : -1;
}
void SquadBase::UpdateAttackStatus(int targeterIdActor, bool attacking) {
    if (SquadMember* const member = Find(_members, targeterIdActor)) member->_isAttacking = attacking;
}

void SquadBase::OnSquadMemberDeath(int idActor) { RemoveMember(idActor, false); }

// ---- targets ----

void SquadBase::AddTarget(ActorLogicBase* actor) {
    if (!actor || IsTargetOfSquad(actor->_pIdActor()) || !CanTargetBeAddedToThisSquad(*actor)) return;
    _targets[actor->_pIdActor()]._targetActor = actor;
    OnNumTargetsChanged();
}
void SquadBase::RemoveTarget(int idActor) {
    if (_targets.erase(idActor)) OnNumTargetsChanged();
}
ActorLogicBase* SquadBase::GetSquadTargetActor(int idActorTarget) const {
    const SquadTarget* const target = Find(_targets, idActorTarget);
    return target ? target->_targetActor.Get() : nullptr;
}

// The total includes children, so a negative setting never holds a member back.
int SquadBase::_pMaxTargetersPerTarget() const {
    return _maxTargetersPerTarget < 0 ? _pNumMembersTotal() : _maxTargetersPerTarget;
}

// A target the squad doesn't have yet has no targeters and is free. With a limit of 15 and 15
// targeters, one of these 15 still gets true when it names itself, a sixteenth member false.
bool SquadBase::CanBeTargeted(int targetIdActor, int targeterIdActor) const {
    if (!IsValidTarget(targetIdActor)) return false;
    const SquadTarget* const target = Find(_targets, targetIdActor);
    if (!target) return true;
    if (targeterIdActor != -1) {
        if (!IsMemberOfSquad(targeterIdActor)) return false;
        if (IsMemberTargeting(targeterIdActor) == targetIdActor) return true;
    }
    return target->_numTargeters < _pMaxTargetersPerTarget();
}

// Stricter than CanBeTargeted: the squad must have the target already, and a named targeter must
// aim at it. Dead attackers don't count, but the one who asks does if it is attacking: with a
// limit of 1 it gets false then.
bool SquadBase::CanBeAttacked(int targetIdActor, int targeterIdActor) const {
    if (!IsValidTarget(targetIdActor) || !IsTargetOfSquad(targetIdActor)) return false;
    if (targeterIdActor != -1 && IsMemberTargeting(targeterIdActor) != targetIdActor) return false;
    const auto attackers = std::count_if(_members.begin(), _members.end(), [&](const auto& entry) {
        const SquadMember& member = entry.second;
        return member._isAttacking && member._idActorTarget == targetIdActor && member._memberActor &&
               !member._memberActor->_pIsDead();
    });
    return attackers < _maxAttackersPerTarget;
}

bool SquadBase::AddTargeter(int idActorTargeter, int idActorTarget, float score) {
    SquadMember* const member = Find(_members, idActorTargeter);
    ActorLogicBase* const actor = ActorDataBase::FindActor(idActorTarget);
    if (!member || !actor || !CanBeTargeted(idActorTarget)) return false;
    // The squad may have lost sight of a target that the member still has.
    if (member->_idActorTarget != idActorTarget || !IsTargetOfSquad(idActorTarget)) RemoveTargeter(idActorTargeter);
    AddTarget(actor);
    // Looked up only now, since RemoveTargeter may have erased the entry and AddTarget made a new
    // one.
    SquadTarget* const target = Find(_targets, idActorTarget);
    if (!target) return true;
    member->_targetScore = score;
    // For the same target only the score is renewed. Counting again would keep the target from
    // ever falling to 0, and a new start time would prolong the minimum stay.
    if (member->_idActorTarget == idActorTarget) return true;
    member->_idActorTarget = idActorTarget;
    member->_targetingStartTime = Time::Now();
    ++target->_numTargeters;
    OnTargetersChanged();
    return true;
}

void SquadBase::RemoveTargeter(int idActorTargeter, int idActorTarget) {
    SquadMember* const member = Find(_members, idActorTargeter);
    if (!member || member->_idActorTarget == -1) return;
    const int id = idActorTarget == -1 ? member->_idActorTarget : idActorTarget;
    SquadTarget* const target = Find(_targets, id);
    // The last targeter takes the target with it: a count of 1 falls to 0 and the entry goes.
    if (target && --target->_numTargeters <= 0) RemoveTarget(id);
    // Without a target, a second call returns early, so the count falls only once.
    member->_idActorTarget = -1;
    member->_targetingStartTime = 0;
    member->_targetScore = 0;
}

// A much greater threat takes the place of the least.
bool SquadBase::KicksWeakerTargeter(int idActorMember, int idActorTarget, float targetScore) {
    // A member can't push itself out.
    if (IsMemberTargeting(idActorMember) == idActorTarget) return false;
    int weakest = -1;
    float least = std::numeric_limits<float>::infinity();
    for (const auto& [id, member] : _members) {
        if (member._idActorTarget != idActorTarget || member._targetScore >= least) continue;
        weakest = id;
        least = member._targetScore;
    }
    // With a threshold of 5 and a least score of 10, the newcomer needs 15. The one pushed out is
    // left without a target until it asks again.
    if (weakest == -1 || targetScore - least < _pScoreKickThreshold()) return false;
    RemoveTargeter(weakest);
    return true;
}

// Goes through the knowledge in its order, greatest threat first, and spreads the members. Say A
// has threat 20 and two others aim at it with scores 18 and 19, while B with 12 is new to the
// squad: A becomes the fallback, as 20 - 18 is less than 5, and the member takes B. Only if
// nothing better turns up does it join the others at A.
int SquadBase::IssueBestTargetFromCollection(const std::vector<Knowledge>& knowledge, int idActorMember) {
    SquadMember* const member = Find(_members, idActorMember);
    if (!member) return -1;
    // The sweep in EachPhysicsStep may have removed the target while the member still names it;
    // this clears the member's side.
    if (knowledge.empty() || !IsTargetOfSquad(member->_idActorTarget)) RemoveTargeter(idActorMember);
    if (knowledge.empty()) return -1;
    const int present = member->_idActorTarget;
    // Holds a fresh target for a while whatever the knowledge says now, so that aim doesn't jump
    // with small changes of threat.
    if (present != -1 && Time::Now() - member->_targetingStartTime < _pTimeTargetingMin()) return present;

    const Knowledge* fallback = nullptr;
    for (const Knowledge& known : knowledge) {
        const int id = known._idActorTarget;
        const SquadTarget* const target = Find(_targets, id);
        // Nobody else aims at it, so there is no reason to look further down the list.
        if (target && target->_numTargeters <= 1 && present == id) {
            member->_targetScore = known._threatValue;
            return id;
        }
        if (!fallback && target && CanBeTargeted(id, idActorMember)) fallback = &known;
        // A kick can erase the entry when the weaker one was its only targeter, so target mustn't
        // be used after this; AddTargeter enters it anew.
        if (!target || KicksWeakerTargeter(idActorMember, id, known._threatValue)) {
            AddTargeter(idActorMember, id, known._threatValue);
            return id;
        }
    }
    if (!fallback) {
        RemoveTargeter(idActorMember);
        return -1;
    }
    AddTargeter(idActorMember, fallback->_idActorTarget, fallback->_threatValue);
    return fallback->_idActorTarget;
}

// ---- all together ----

int SquadBase::GetNearestSquadMember(Vec3 refPosition, int memberIdToIgnore) const {
    // Squared distances are enough to compare. Of two equally near members the one with the lower
    // id wins.
    int nearest = -1;
    float least = std::numeric_limits<float>::infinity();
    for (const auto& [id, member] : _members) {
        if (id == memberIdToIgnore || !member._memberActor || member._memberActor->_pIsChild()) continue;
        const float distance = (member._memberActor->_pPosition() - refPosition).LengthSqr();
        if (distance >= least) continue;
        nearest = id;
        least = distance;
    }
    return nearest;
}

void SquadBase::RestoreAllMemberHealth() {
    for (const auto& [id, member] : _members)
        if (member._memberActor) member._memberActor->_pHealth(member._memberActor->_pHealthMax());
}
void SquadBase::DamageAllMembers(float amount, int type) {
    // Goes over a copy, so that members may leave the squad while damage is dealt.
    for (const auto& [id, member] : std::map(_members)) {
        ActorLogicBase* const actor = member._memberActor.Get();
        if (actor && !actor->_pIsChild()) actor->TakeDamage(amount, actor->_pPosition(), Vec3::Up(), -1, false, type);
    }
}

void SquadBase::EachPhysicsStep() {
    UpdateVisibility();
    // A copy again, as RemoveTarget erases from the map. Targets that nobody aims at go too, even
    // those added by AddTarget alone.
    for (const auto& [id, target] : std::map(_targets))
        if (!target._targetActor || !target._targetActor->_pIsAlive() || target._numTargeters == 0) RemoveTarget(id);
    for (const auto& [id, member] : std::map(_members)) {
        const ActorLogicBase* const actor = member._memberActor.Get();
        // A dead member stays as long as it is in use; it goes when it is neither alive nor in
        // use, or no longer exists.
        if (!actor || (!actor->_pIsAlive() && !actor->_pIsInUse())) RemoveMember(id, false);
    }
}

void SquadBase::UpdateVisibility() {
    _anyMembersVisiblePart = _anyMembersVisibleFull = false;
    // Starts true and is narrowed by each member, so a squad without members counts as all visible
    // and none visible at once.
    _allMembersVisiblePart = _allMembersVisibleFull = true;
    for (const auto& [id, member] : _members) {
        const ActorLogicBase* const actor = member._memberActor.Get();
        if (!actor || actor->_pIsChild()) continue;
        _anyMembersVisiblePart |= actor->_pIsInCameraViewPart();
        _anyMembersVisibleFull |= actor->_pIsInCameraViewFull();
        _allMembersVisiblePart &= actor->_pIsInCameraViewPart();
        _allMembersVisibleFull &= actor->_pIsInCameraViewFull();
    }
}

void SquadBase::OnDestruction() {
    // With the targets gone first, removing the members doesn't report each lost target through
    // OnNumTargetsChanged.
    _targets.clear();
    ClearAllMembers(true);
}
