#include "ships/shots/ActorDataTurret.h"

#include "ships/ActorLogicBoat.h"
#include "ships/shots/ActorLogicTurret.h"

DESCRIBE(ActorDataTurret, ActorDataProject, _fireInterval)

ActorTurretInRange::ActorTurretInRange(ActorLogicTurret* turret, float dist, Vec3 dirFromPosToThis,
                                       eBoatSides sideOfBoat)
    : ActorProjectInRange(turret, dist, dirFromPosToThis, sideOfBoat), _actorLogicTurret(turret) {}

namespace {

template <class Fits>
ActorLogicTurret* First(const std::vector<Ref<ActorLogicTurret>>& turrets, Fits fits) {
    const auto found = std::ranges::find_if(turrets, [&](const auto& turret) { return turret && fits(*turret); });
    return found == turrets.end() ? nullptr : found->Get();
}

bool Stands(const Ref<ActorLogicTurret>& turret, std::initializer_list<int> exclusions) {
    return turret && turret->_pIsAlive() && turret->_pIsInUse() &&
           std::ranges::find(exclusions, turret->_pIdActor()) == exclusions.end();
}

}  // namespace

ActorLogicTurret* ActorDataTurret::FindActorLogicTurret(int idActor) {
    return First(_actorLogicTurrets, [&](const ActorLogicTurret& turret) { return turret._pIdActor() == idActor; });
}
ActorLogicTurret* ActorDataTurret::FindLocalPlayerTurret() {
    return First(_actorLogicTurrets,
                 [](const ActorLogicTurret& turret) { return turret._pIsInUse() && turret._pIsPlayer(); });
}

std::optional<ActorTurretInRange> ActorDataTurret::GetNearestTurretToPos(Vec3 pos,
                                                                         std::initializer_list<int> exclusions) {
    std::optional<ActorTurretInRange> nearest;
    for (const Ref<ActorLogicTurret>& turret : _actorLogicTurrets) {
        if (!Stands(turret, exclusions)) continue;
        const Vec3 way = turret->_pPosition() - pos;
        if (!nearest || way.Length() <= nearest->_dist)
            nearest = ActorTurretInRange(turret.Get(), way.Length(), way.Normalised(), eBoatSides::NUM_SIDES);
    }
    return nearest;
}

std::vector<ActorTurretInRange> ActorDataTurret::GetAllTurretsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                          std::initializer_list<int> exclusions) {
    std::vector<ActorTurretInRange> found;
    for (const Ref<ActorLogicTurret>& turret : _actorLogicTurrets) {
        if (!Stands(turret, exclusions)) continue;
        Vec3 way = turret->_pTargetPos() - pos;
        if (flatRange) way.y = 0;
        if (way.Length() <= range)
            found.emplace_back(turret.Get(), way.Length(), way.Normalised(), eBoatSides::NUM_SIDES);
    }
    return found;
}

void ActorDataTurret::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicTurret = Object().Get<ActorLogicTurret>();
    if (_actorLogicTurret) _actorLogicTurrets.push_back(_actorLogicTurret);
}
void ActorDataTurret::OnDestruction() {
    std::erase(_actorLogicTurrets, _actorLogicTurret);
    ActorDataProject::OnDestruction();
}
