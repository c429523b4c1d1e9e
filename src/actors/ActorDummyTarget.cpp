/*
 * Describes the dummy target as an ActorLogicBase without further fields.
 */
#include "actors/ActorDummyTarget.h"

DESCRIBE(ActorDummyTarget, ActorLogicBase)
