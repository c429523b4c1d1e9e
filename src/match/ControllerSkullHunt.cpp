/*
 * Hands each call on to the authored skull object, which does the work; that reference must be set
 * before the first call.
 */
#include "match/ControllerSkullHunt.h"

#include "match/SeaSkullObj.h"

DESCRIBE(ControllerSkullHunt, Component, _skull)

void ControllerSkullHunt::EnableSkullHunt() { _skull->EnableFlag(); }
void ControllerSkullHunt::CleanSkullHunt() { _skull->RemoveCallbackTarget(); }
Ref<Transform> ControllerSkullHunt::GetSkullLocationTransform() const { return _skull->FindPlace(); }
void ControllerSkullHunt::DropSkull(ActorLogicBoat& ship) const { _skull->DropFlag(ship); }
