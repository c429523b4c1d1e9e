// How things of the sea show whose they are.
#pragma once

#include "runtime/core/Maths.h"

class SceneObject;

Colour TeamColour(int team);  // -1: white

// All below the object that can take a colour wears that of the team. It stays as opaque as it was.
void WearTeamColour(const SceneObject& object, int team);
