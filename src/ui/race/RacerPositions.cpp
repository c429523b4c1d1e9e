/*
 * Writes the names of the runners into a fixed set of slots, in the order in which the race lists
 * them, again whenever that order changes.
 */
#include "ui/race/RacerPositions.h"

#include "net/UserData.h"
#include "race/ControllerNetworkGameIsland.h"

DESCRIBE(PositionSlot, Component, _txtName)
DESCRIBE(RacerPositions, Component)

void RacerPositions::OnCreation() {
    // Gathered once, before UpdatePositions switches slots off, so the hidden ones stay in the
    // list.
    for (PositionSlot* const slot : Object().GetAllBelow<PositionSlot>()) _slots.emplace_back(slot);
}
void RacerPositions::OnActivation() {
    // Changes made while it was inactive were not heard.
    UpdatePositions();
    ControllerNetworkGameIsland::_OnCharacterPositionsChanged.Add(this, &RacerPositions::UpdatePositions);
}
void RacerPositions::OnDeactivation() {
    ControllerNetworkGameIsland::_OnCharacterPositionsChanged.Remove(this, &RacerPositions::UpdatePositions);
}

void RacerPositions::UpdatePositions() {
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    for (size_t i = 0; i < _slots.size(); ++i) {
        // With 5 slots and 3 runners the last 2 slots are hidden; with 8 runners the last 3 have
        // no row.
        const bool isTaken = race && i < race->_pCharacterPositions().size();
        if (isTaken) _slots[i]->_pName(race->_pCharacterPositions()[i]._userData->_pNickName());
        _slots[i]->Object().SetActive(isTaken);
    }
}
