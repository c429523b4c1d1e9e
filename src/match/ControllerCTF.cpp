/*
 * Finds flags and score zones by team, and tells ships and pointers where to go. Most lookups go
 * through First over the two authored lists. Places are given only during play; otherwise the
 * controller's own transform stands in, so that callers needn't handle a missing flag or zone. Who
 * carries a flag isn't kept here: ships and flags are asked.
 */
#include "match/ControllerCTF.h"

#include "match/SeaCTFScoreZone.h"
#include "match/SeaCtfFlagObj.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(ControllerCTF, Component, _flags, _scoreZones)

namespace {

// The order of the list decides if several fit; null if none does.
template <class T, class Condition>
Ref<T> First(const std::vector<Ref<T>>& things, const Condition& fits) {
    const auto found = std::ranges::find_if(things, fits);
    return found == things.end() ? nullptr : *found;
}

}  // namespace

void ControllerCTF::EnableCTF() {
    for (const Ref<SeaCTFScoreZone>& zone : _scoreZones) zone->EnableZone();
    for (const Ref<SeaCtfFlagObj>& flag : _flags) flag->EnableFlag();
}
void ControllerCTF::CleanFlags() {
    for (const Ref<SeaCtfFlagObj>& flag : _flags) flag->RemoveCallbackTarget();
}

Ref<SeaCtfFlagObj> ControllerCTF::FlagOf(int teamId) const {
    return First(_flags, [=](const Ref<SeaCtfFlagObj>& flag) { return flag->_pTeamOwner() == teamId; });
}
Ref<SeaCtfFlagObj> ControllerCTF::FlagAgainst(int teamId) const {
    // With two teams this is the enemy's flag. With more, it is the first in the list that isn't
    // the team's own.
    return First(_flags, [=](const Ref<SeaCtfFlagObj>& flag) { return flag->_pTeamOwner() != teamId; });
}
Ref<SeaCTFScoreZone> ControllerCTF::ZoneOf(int teamId) const {
    return First(_scoreZones, [=](const Ref<SeaCTFScoreZone>& zone) { return zone->_pTeamOwner() == teamId; });
}

int ControllerCTF::_pPlayersTeam() {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    // -1 stands for no local player, which _pOpposingTeam checks before it looks for a flag;
    // otherwise any owned flag would pass as the opponent's.
    return player ? player->_pTeamId() : -1;
}
int ControllerCTF::_pOpposingTeam() const {
    const Ref<SeaCtfFlagObj> flag = _pPlayersTeam() >= 0 ? FlagAgainst(_pPlayersTeam()) : nullptr;
    return flag ? flag->_pTeamOwner() : -1;
}

// ---- where things are ----

Ref<Transform> ControllerCTF::GetFlagPosition(int teamId) const {
    const Ref<SeaCtfFlagObj> flag = SeaMatch::_pGamePlayActive() ? FlagOf(teamId) : nullptr;
    return flag ? flag->FindPlace() : transform();
}
Ref<Transform> ControllerCTF::GetFlagPositionOtherTeam(int ourTeamId) const {
    const Ref<SeaCtfFlagObj> flag = FlagAgainst(ourTeamId);
    // Goes by way of the owner's team, so the check for play and the fallback of GetFlagPosition
    // hold here too. With no foreign flag it asks for team -1.
    return GetFlagPosition(flag ? flag->_pTeamOwner() : -1);
}
Ref<Transform> ControllerCTF::GetDropOffPosition(int teamId) const {
    const Ref<SeaCTFScoreZone> zone = SeaMatch::_pGamePlayActive() ? ZoneOf(teamId) : nullptr;
    return zone ? zone->transform() : transform();
}
bool ControllerCTF::OurFlagIsNotAtHomePos(int ourTeamId) const {
    const Ref<SeaCtfFlagObj> flag = SeaMatch::_pGamePlayActive() ? FlagOf(ourTeamId) : nullptr;
    // A missing flag, or a match not in play, counts as not away.
    return flag && !flag->_pIsAtBase();
}

Vec3 ControllerCTF::GetFlagPointerTarget() const {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    // Without a ship or outside play the target is a default Vec3, not the controller's place.
    if (!ship || !SeaMatch::_pGamePlayActive()) return {};
    const int team = ship->_pActorDataBoat()->_pTeamId();
    // A ship of team 0 that carries a flag is sent to the zone of team 0; without one, to the flag
    // of the other team.
    return (ship->_pHasFlag() ? GetDropOffPosition(team) : GetFlagPositionOtherTeam(team))->Position();
}

// ---- what happens to them ----

void ControllerCTF::DropFlag(ActorLogicBoat& ship) const {
    // Each flag is handed the ship, as the controller doesn't know which of them it carries.
    for (const Ref<SeaCtfFlagObj>& flag : _flags) flag->DropFlag(ship);
}
void ControllerCTF::ShowCapture(int teamId) const {
    // A team without a zone shows nothing.
    if (const Ref<SeaCTFScoreZone> zone = ZoneOf(teamId)) zone->ShowCapture();
}
