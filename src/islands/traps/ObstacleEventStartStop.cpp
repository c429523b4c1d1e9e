/*
 * Starts the idle traps in its list when a hopper enters, and stops the active ones once its
 * volumes are empty.
 */
#include "islands/traps/ObstacleEventStartStop.h"

DESCRIBE(ObstacleEventBase, ObstacleBase)
DESCRIBE(ObstacleEventStartStop, ObstacleEventBase, _obstaclesToControl)

void ObstacleEventStartStop::OnHopperEnteredTriggerVolume(int, const Hopper&) {
    for (const auto& trap : _obstaclesToControl)
        if (trap && !trap->_pActive()) trap->StartOperation();
}
void ObstacleEventStartStop::OnHopperExitedTriggerVolume(int, const Hopper&) {
    // While one of two hoppers remains, the traps keep running.
    if (_pNumHoppersInVolume() > 0) return;
    for (const auto& trap : _obstaclesToControl)
        if (trap && trap->_pActive()) trap->StopOperation();
}
