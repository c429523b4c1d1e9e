/*
 * Decides in each frame which team holds a circle of sea. FindBoats has to come first, as all the
 * rest reads its list; UpdateHolder then moves the point between its states, and the holder's
 * ships are told that they are in the zone. A capture raises _pOnZoneCaptured, but a release
 * raises nothing, so whoever needs to know of it must read the state.
 */
#include "match/SeaCapturePoint.h"

#include <array>

#include "engine/core/Extensions.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(SeaCapturePoint, Component, _collisionRadius, _releaseTime)

void SeaCapturePoint::EnableZone() { Extensions::SetActiveIfChanged(Object(), true); }
void SeaCapturePoint::DisableZone() { Extensions::SetActiveIfChanged(Object(), false); }

bool SeaCapturePoint::IsBoatInZone(int actorId) const {
    return std::ranges::any_of(_boats,
                               [&](const Ref<ActorLogicBoat>& ship) { return ship && ship->_pIdActor() == actorId; });
}

void SeaCapturePoint::EachFrame() {
    FindBoats();
    UpdateHolder();
    if (_occupyingTeam < 0) return;
    for (const Ref<ActorLogicBoat>& ship : _boats)
        if (ship->_pActorDataBoat()->_pTeamId() == _occupyingTeam) ship->BoatInCaptureZone();
}

void SeaCapturePoint::FindBoats() {
    _boats = ActorDataBoat::GetBoatsTouching(transform().Position(), _collisionRadius, MAX_BOATS);
    // A sunken ship neither holds the point nor contests it.
    std::erase_if(_boats, [](const Ref<ActorLogicBoat>& ship) { return !ship->_pIsAlive(); });
}

int SeaCapturePoint::FindLeadingTeam() const {
    std::array<int, MAX_BOATS> occupants{};  // of each team
    // The cast makes a negative team a huge number, so one comparison guards both ends of the
    // array.
    for (const Ref<ActorLogicBoat>& ship : _boats)
        if (const auto team = size_t(ship->_pActorDataBoat()->_pTeamId()); team < occupants.size()) ++occupants[team];
    const auto most = std::ranges::max_element(occupants);
    // Just one team may have the highest number: 3 against 1 gives the first, 2 against 2 gives
    // -1. With no ships all entries are equal, which is -1 too.
    return std::ranges::count(occupants, *most) == 1 ? int(most - occupants.begin()) : -1;
}

// A draw takes the point from its holder at once; a stronger team, or nobody at all, only after a while.
void SeaCapturePoint::UpdateHolder() {
    if (_boats.empty()) {
        if (HasHeldOut()) Release(eCaptureState::EMPTY);
        return;
    }
    const int leader = FindLeadingTeam();
    // After a draw the state is CONTESTED, not EMPTY, so the team that then leads has to wait out
    // _releaseTime as well. The timer runs only while another team than the holder leads, or
    // nobody is here.
    if (leader < 0) Release(eCaptureState::CONTESTED);
    else if (leader != _occupyingTeam && (_currentState == eCaptureState::EMPTY || HasHeldOut())) Capture(leader);
}

bool SeaCapturePoint::HasHeldOut() {
    _releaseTimer += Time::Delta();
    if (_releaseTimer <= _releaseTime) return false;
    _releaseTimer = 0;
    return true;
}

void SeaCapturePoint::Release(eCaptureState state) {
    _currentState = state;
    _occupyingTeam = -1;
}

void SeaCapturePoint::Capture(int team) {
    _currentState = eCaptureState::CAPTURING;
    _occupyingTeam = team;
    for (const Ref<ActorLogicBoat>& ship : _boats)
        if (ship->_pActorDataBoat()->_pTeamId() == team)
            ship->AddCaptureScore(GameData::_pInstance()->_captureZoneInternalScore);
    // Raised last, so that a listener who asks this point already finds the new holder.
    _pOnZoneCaptured(_id, team);
}
