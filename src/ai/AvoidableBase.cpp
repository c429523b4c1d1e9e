/*
 * Lets a marked collider find its island by one search up the object tree at creation.
 */
#include "ai/AvoidableBase.h"

#include "ai/AvoidableIsland.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AvoidableBase, Component, _treasureIsland)
DESCRIBE(AvoidableIslandChild, AvoidableBase)

void AvoidableIslandChild::OnCreation() { _parentIsland = Object().GetAbove<AvoidableIsland>(); }
