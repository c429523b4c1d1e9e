/*
 * Marks hoppers as sinking for as long as they are in the volume, and keeps one sound loop going
 * while anybody is there. The first to enter starts the loop; the last to leave, or stopping the
 * trap, ends it.
 */
#include "islands/traps/ObstacleQuickSand.h"

#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"

DESCRIBE(ObstacleQuickSand, ObstacleTrapBase)

namespace {

void SetSinking(const ObstacleBase::Hopper& hopper, bool sinks) {
    if (hopper && hopper->_pActorDataIslandHopper())
        hopper->_pActorDataIslandHopper()->SetFlagIslandHopper(eIslandHopperFlags::QUICK_SAND, sinks);
}

}  // namespace

void ObstacleQuickSand::StopOperation() {
    ObstacleTrapBase::StopOperation();
    DropLoop();
}

void ObstacleQuickSand::OnHopperEnteredTriggerVolume(int, const Hopper& hopper) {
    // A second hopper finds the loop running and must not start another.
    if (!_pLoop()) StartLoop("GAME_OBST_QUICKSAND", _pPosOrigin());
    SetSinking(hopper, true);
}
void ObstacleQuickSand::OnHopperExitedTriggerVolume(int, const Hopper& hopper) {
    // The volume strikes a hopper off its list before it tells the trap, so 0 means that the last
    // one has left.
    if (_pNumHoppersInVolume() == 0) DropLoop();
    SetSinking(hopper, false);
}
