/*
 * Picks one turret each frame, points the inherited arrow at it and writes its owner's name below
 * it. FindThreat keeps no state, so the choice can change from frame to frame as ships move.
 */
#include "ui/hud/HUDTurretPointer.h"

#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/ActorVisualTurret.h"

DESCRIBE(HUDTurretPointer, HUDPointer, _owner)

Ref<ActorLogicTurret> HUDTurretPointer::FindThreat() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    Ref<ActorLogicTurret> threat;
    float nearest = INFINITY;
    for (const Ref<ActorLogicTurret>& turret : ActorDataTurret::_pListTurrets()) {
        // Without a ship of his own every turret is skipped, and the result is none.
        if (!own || !turret || !turret->_pIsInUse() || !turret->_pActorVisTurret()->_pThreatensPlayer()) continue;
        const float away = Distance(turret->_pPosition(), own->_pPosition());
        if (away < nearest) nearest = away, threat = turret;
    }
    return threat;
}

void HUDTurretPointer::AfterEachFrame() {
    const Ref<ActorLogicTurret> turret = FindThreat();
    // Has to come before the base class runs, which reads this position to place the arrow. With
    // no threat the last position stays.
    if (turret) _pWorldPositionToPointAt(turret->_pPosition());
    HUDPointer::AfterEachFrame();
    const ActorLogicBoat* const owner = turret ? turret->_pActorBoatOwner() : nullptr;
    const UserData* const user = owner ? owner->_pActorDataBoat()->_pUserData() : nullptr;
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_owner || !camera) return;
    _owner->SetText(user ? user->_pNickName() : "");
    constexpr float Below = 62;  // units
    // Measured from this object and not from the arrow's parent, so the name stays with the turret
    // while the arrow runs along the edge.
    const Vec2 place = ScreenHelper::WorldToUISpace(*camera, _pWorldPositionToPointAt(), transform());
    _owner->transform().SetLocalPosition({place.x, place.y - Below, 0});
}
