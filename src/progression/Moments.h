// What happens to the player at this machine, told once by whoever makes it happen. Those who only watch listen, as the
// tutorial and analytics do; what the game itself needs to know goes another way.
#pragma once

#include <string>

#include "progression/eArena.h"
#include "progression/eGameTypes.h"
#include "progression/ePowerUp.h"
#include "runtime/core/Event.h"

namespace Moments {

// ---- in a match ----

inline Event<> _OnMatchPrepared;
inline Event<int> _OnShipSunk;                  // by the player, the so manieth of all
inline Event<ePowerUp, bool> _OnPowerUpGained;  // collected at sea, or else taken over from a sunk ship
inline Event<> _OnSeaChestTaken;
inline Event<> _OnChestCarrierSunk;                        // on the free sea, by the player
inline Event<> _OnIslandChestTaken;                        // by the pirate ashore
inline Event<> _OnChestSold;                               // at an island's shop
inline Event<> _OnChestIslandShown;                        // on the map
inline Event<> _OnIslandRisen;                             // the treasure island
inline Event<> _OnTreasureIslandReached, _OnPrizeReached;  // by the pirate ashore
inline Event<eGameTypes, int> _OnPlace;                    // in the results, as the rules count it

// ---- between matches; ships and crews by their ids ----

inline Event<const std::string&> _OnUnlocked;
inline Event<const std::string&, int> _OnLevelUp;            // to that level
inline Event<const std::string&> _OnShipSet;                 // the player will sail it
inline Event<int, const std::string&> _OnCrewMemberSet;      // as the first or second hand
inline Event<eArena, bool> _OnArenaChange;                   // on the trophy road; true: upwards
inline Event<const std::string&> _OnTutorialModuleFinished;  // by the name of its id, "MODFTUE_BR"

}  // namespace Moments
