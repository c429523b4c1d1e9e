/*
 * Switches a hopper's ice parameters on at entry and off at exit, and drops the loop when nobody
 * is left.
 */
#include "islands/traps/ObstacleIceRink.h"

#include "islands/hopper/ActorLogicIslandHopper.h"

DESCRIBE(ObstacleIceRink, ObstacleBase)

void ObstacleIceRink::OnHopperEnteredTriggerVolume(int, const Hopper& hopper) { hopper->SetOnIceParameters(true); }
void ObstacleIceRink::OnHopperExitedTriggerVolume(int, const Hopper& hopper) {
    if (hopper) hopper->SetOnIceParameters(false);
    if (_pNumHoppersInVolume() == 0) DropLoop();
}
