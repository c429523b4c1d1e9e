/*
 * Turns collider notices into one enter and one exit per hopper, keyed by actor id, and passes
 * them on to the trap above and then to the events. Stays are passed on each time and also noted,
 * so that each physics step can find who has gone without an exit notice.
 */
#include "islands/traps/ObstacleTriggerVolume.h"

#include <algorithm>

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/traps/ObstacleBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"

DESCRIBE(ObstacleTriggerVolume, Component, _triggerGroupId)

void ObstacleTriggerVolume::OnCreation() {
    Object().Layer = GlobalDefines::LAYER_IR_TRIGGER;
    // The owner is looked up once; without one, only the events are raised.
    _obstacleOwner = Object().GetAbove<ObstacleBase>();
    _collider = Object().Get<Collider>();
}

ObstacleTriggerVolume::Hoppers ObstacleTriggerVolume::_pHoppersInVolume() const {
    Hoppers hoppers;
    for (const auto& [id, hopper] : _hoppers) hoppers.push_back(hopper);
    return hoppers;
}
ObstacleTriggerVolume::Hoppers ObstacleTriggerVolume::_pLocalHoppersInVolume() const {
    Hoppers hoppers = _pHoppersInVolume();
    // Empty references go first, so that _pIsLocalActor isn't asked of them.
    std::erase_if(hoppers, [](const Hopper& hopper) { return !hopper || !hopper->_pIsLocalActor(); });
    return hoppers;
}

void ObstacleTriggerVolume::OnDeactivation() {
    // Both lists go together, so a volume activated again starts empty and reports anew whoever
    // enters.
    _hoppers.clear();
    _lastStayIds.clear();
}

void ObstacleTriggerVolume::OnTriggerEntered(Collider& other) {
    const Hopper hopper = other.Object().Get<ActorLogicIslandHopper>();
    // emplace fails if the id is already there, so a repeated notice isn't reported twice. He is
    // on the list before the trap hears of him, and counts in _pNumHoppersInVolume.
    if (!hopper || !_hoppers.emplace(hopper->_pIdActor(), hopper).second) return;
    if (_obstacleOwner) _obstacleOwner->OnHopperEnteredTriggerVolume(_triggerGroupId, hopper);
    _OnHopperEnterTrigger(this, hopper);
}

void ObstacleTriggerVolume::OnTriggerStayed(Collider& other) {
    const Hopper hopper = other.Object().Get<ActorLogicIslandHopper>();
    if (!hopper) return;
    _lastStayIds.push_back(hopper->_pIdActor());
    if (_obstacleOwner) _obstacleOwner->OnHopperStayTriggerVolume(_triggerGroupId, hopper);
    _OnHopperStayTrigger(this, hopper);
}

void ObstacleTriggerVolume::OnTriggerLeft(Collider& other) {
    if (const auto* const hopper = other.Object().Get<ActorLogicIslandHopper>()) TellThatHeLeft(hopper->_pIdActor());
}

void ObstacleTriggerVolume::TellThatHeLeft(int idActor) {
    // Takes him off before anyone is told, so listeners count only those who remain. An id that
    // isn't listed gives an empty handle, which makes a second notice of the same exit harmless.
    const auto found = _hoppers.extract(idActor);
    if (!found) return;
    const Hopper hopper = found.mapped();
    if (_obstacleOwner) _obstacleOwner->OnHopperExitedTriggerVolume(_triggerGroupId, hopper);
    _OnHopperExitTrigger(this, hopper);
}

// Who was called aboard or put elsewhere leaves without a notice; but who is there is felt in every step.
void ObstacleTriggerVolume::EachPhysicsStep() {
    // Takes the ids felt since the last step and leaves an empty list for the next.
    const std::vector<int> felt = std::exchange(_lastStayIds, {});
    std::vector<int> gone;
    for (const auto& [id, hopper] : _hoppers)
        if (std::find(felt.begin(), felt.end(), id) == felt.end()) gone.push_back(id);
    // Told only after the search, because TellThatHeLeft removes entries from the map that the
    // loop above walks through.
    for (const int id : gone) TellThatHeLeft(id);
}
