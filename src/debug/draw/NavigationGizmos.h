// Searches for ways that developers try, and grids over levels, drawn into the world.
#pragma once

namespace NavigationGizmos {
void Draw();  // for this frame
}
