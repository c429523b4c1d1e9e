// The way of those who make the game into the race on foot.
#pragma once

namespace ControllerIslandLoader {

inline constexpr const char *SCENE_RACE = "TropicalSands_Run", *SCENE_LOBBY = "InterimLobby";

// Looks for a room. Quick: the race begins at once, and the player without a delay; else its host says when.
void LoadIsland(bool quickStart);

}  // namespace ControllerIslandLoader
