/*
 * Points at a floating find and lays a ring around it. EachFrame chooses the find and passes its
 * position and icon on; AfterEachFrame lets HUDPointer do its part and then moves the ring to that
 * position on the screen. FindNearest and IsRemedyNear can be asked without a pointer, as HUDFate
 * does.
 */
#include "ui/hud/HUDFindPointer.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/PowerUp.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PowerUpLook.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDFindPointer, HUDPointer, _imgIcon, _transRing)

Ref<PickupBoatPowerUp> HUDFindPointer::FindNearest(ePowerUp kind) {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return nullptr;
    const auto away = [&](const PickupBoatPowerUp* find) {
        return Distance(find->transform().Position(), ship->_pPosition());
    };
    auto finds = SceneObject::FindAll<PickupBoatPowerUp>();
    std::erase_if(finds, [&](const PickupBoatPowerUp* find) {
        // Finds within the storm are left out, so the player isn't sent into it.
        const bool isInStorm = ControllerBattleArea::_pIsNear(find->transform().Position(), 0);
        return !find->_pCanBeTaken() || isInStorm || (kind != ANY && find->_pTypePowerUp() != kind);
    });
    const auto nearest = std::ranges::min_element(finds, {}, away);
    return nearest == finds.end() ? nullptr : Ref<PickupBoatPowerUp>(*nearest);
}

bool HUDFindPointer::IsRemedyNear() {
    constexpr float Near = 50;  // metres
    const auto remedy = FindNearest(ePowerUp::HEALTH);
    // A remedy is found only if there is a ship, so the ship needs no check of its own here.
    return remedy &&
           Distance(remedy->transform().Position(), ActorDataBoat::FindLocalPlayerBoat()->_pPosition()) < Near;
}

// One that is taken meanwhile gives way to the next.
void HUDFindPointer::EachFrame() {
    // Kept until it is taken, even if another comes nearer, or the pointer would jump between two.
    if (!_find || !_find->_pCanBeTaken()) _find = FindNearest(_kind);
    if (!_find) return;
    _pWorldPositionToPointAt(_find->transform().Position());
    Extensions::SetSpriteIfChanged(*_imgIcon, PowerUpCatalogue::Of(_find->_pTypePowerUp())._icon);
}

void HUDFindPointer::AfterEachFrame() {
    HUDPointer::AfterEachFrame();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_transRing || !camera) return;
    const Vec3 place = _pWorldPositionToPointAt();
    // Without a find the point is an old one, and the ring goes.
    const bool isSeen = _find && Extensions::IsInFrontOfCamera(*camera, place);
    Extensions::Show(_transRing->Object(), isSeen);
    if (!isSeen) return;
    const Vec2 onScreen = ScreenHelper::WorldToUISpace(*camera, place, transform());
    _transRing->SetLocalPosition({onScreen.x, onScreen.y, 0});
}
