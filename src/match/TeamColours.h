// How things of the sea show whose they are.
#pragma once

class SceneObject;

// All below the object that can take a colour wears that of the team; -1: white. It stays as opaque as it was.
void WearTeamColour(const SceneObject& object, int team);
