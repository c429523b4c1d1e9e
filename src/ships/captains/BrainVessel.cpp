/*
 * Reads the angles of the fire cones from the blueprint and passes on the fire times of its
 * vessel, or 0 when the owner is no vessel.
 */
#include "ships/captains/BrainVessel.h"

#include "engine/data/DataBlueprint.h"
#include "ships/ActorLogicVessel.h"

BrainVessel::BrainVessel(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorVesselOwner(dynamic_cast<ActorLogicVessel*>(&owner)) {}

float BrainVessel::ReadFromBlueprint(const char* name, float otherwise) const {
    float value;
    // The value is unset until TryGetFloat succeeds, so it may be read only on that branch.
    return _pBlueprint() && _pBlueprint()->TryGetFloat(name, value) ? value : otherwise;
}

void BrainVessel::PopulateDataFromBlurprint() {
    BrainProject::PopulateDataFromBlurprint();
    _angleFireConeFront = ReadFromBlueprint("AngleFireConeFront", 35);
    _angleFireConeSide = ReadFromBlueprint("AngleFireConeSides", 45);
}

float BrainVessel::_pTimeFireCool() const { return _actorVesselOwner ? _actorVesselOwner->_pTimeFireCool() : 0; }
float BrainVessel::_pTimeFireCharge() const { return _actorVesselOwner ? _actorVesselOwner->_pTimeFireCharge() : 0; }
