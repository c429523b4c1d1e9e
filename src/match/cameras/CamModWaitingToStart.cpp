#include "match/cameras/CamModWaitingToStart.h"

#include "presentation/camera/ControllerCamera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(CamModWaitingToStart, CamModBase)

void CamModWaitingToStart::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
}

void CamModWaitingToStart::Update() {
    CamModBase::Update();
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ship->_pIsInUse() || ship->_pIsDead()) return;
    ControllerCamera::FadeOut(false, true);
    ControllerCamera::Show(ship->transform(),
                           SeaMatch::_pGamePlayActive() ? eCameraMods::SHIP_FOLLOW : eCameraMods::PAN, true);
}
