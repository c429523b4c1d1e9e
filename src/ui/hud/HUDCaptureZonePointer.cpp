/*
 * Turns the pointer towards the capture point nearest to the player's ship, searching at intervals
 * while play is active.
 */
#include "ui/hud/HUDCaptureZonePointer.h"

#include "match/ControllerCapturePoints.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDCaptureZonePointer, HUDPointer)

void HUDCaptureZonePointer::OnActivation() {
    // Starts full, so the first active frame searches at once instead of a quarter of a second
    // later.
    _timer = UPDATE_FREQ;
    HUDPointer::OnActivation();
}

void HUDCaptureZonePointer::EachFrame() {
    if (!SeaMatch::_pGamePlayActive()) return;
    _timer += Time::Delta();
    if (_timer < UPDATE_FREQ) return;
    _timer = 0;
    const Ref<ControllerCapturePoints>& zones = ControllerCapturePoints::_pInstance();
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!zones || !ship) return;
    const Ref<Transform> nearest = zones->FindClosestCapturePoint(ship->_pPosition());
    // If none is found, the pointer keeps its last target.
    if (nearest) _pWorldPositionToPointAt(nearest->Position());
}
