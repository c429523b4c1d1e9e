/*
 * Lists both accelerations in the component's description; they have no logic here.
 */
#include "runtime/picture/Cloth.h"

DESCRIBE(Cloth, Component, _externalAcceleration, _randomAcceleration)
