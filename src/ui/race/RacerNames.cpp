/*
 * Keeps one row for each racer, cloned from a template, and orders the rows by race position.
 * PopulateRacers appends to the list, so ClearNames has to come before it is filled again.
 * SortRacers then runs every frame.
 */
#include "ui/race/RacerNames.h"

#include <algorithm>

#include "net/ControllerNetworkUsers.h"

DESCRIBE(RacerNames, Component, _nameTemplate)

void RacerNames::PopulateRacers() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    if (!_nameTemplate || !roster) return;
    _nameTemplate->SetActive(false);
    for (const Ref<UserData>& user : roster->_pFullUserList()) {
        if (user->_pWasKilledAtSea() || !user->_pHasActorAssigned()) continue;
        SceneObject* const row = Clone(_nameTemplate, _nameTemplate->Parent());
        auto* const entry = row ? row->Get<RacerPlayerEntry>() : nullptr;
        // A clone without a RacerPlayerEntry ends the filling; further clones of the same template
        // would lack it too.
        if (!entry) return Destroy(row);
        entry->PopulateFromUserData(user);
        _racers.emplace_back(entry);
        row->SetActive(true);
    }
    SortRacers();
}

void RacerNames::ClearNames() {
    for (const Ref<RacerPlayerEntry>& entry : std::exchange(_racers, {}))
        if (entry) Destroy(entry->Object());
}

void RacerNames::RemoveRacer(const UserData& user) {
    const auto found = std::ranges::find(_racers, user._pUserId(), &RacerPlayerEntry::_pUserNetworkId);
    if (found == _racers.end()) return;
    Destroy((*found)->Object());
    _racers.erase(found);
}

// Those who have the same place, before the start, stay as they are.
void RacerNames::SortRacers() {
    if (std::ranges::is_sorted(_racers, {}, &RacerPlayerEntry::_pCurrentRacePos)) return;
    // Stable, so rows with equal places don't swap. Sorting the vector moves nothing on screen;
    // the loop below gives the rows their new index.
    std::ranges::stable_sort(_racers, {}, &RacerPlayerEntry::_pCurrentRacePos);
    for (size_t i = 0; i < _racers.size(); ++i) _racers[i]->transform().SetIndex(i);
}
