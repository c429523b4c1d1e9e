// The course of a race on foot, who runs and what moves on it, and its cameras, drawn into the world.
#pragma once

namespace RaceGizmos {
void Draw();  // for this frame
}
