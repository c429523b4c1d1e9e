#include "ui/hud/HUDGivesWay.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDGivesWay, Component, _group, _alphaOverShips)

void HUDGivesWay::AfterEachFrame() {
    if (!_group) return;
    const float wanted = IsOverShip() ? _alphaOverShips : 1;
    if (_group->Alpha() != wanted)
        _group->SetAlpha(MoveTowards(_group->Alpha(), wanted, Time::Delta() / FADE_DURATION));
}

bool HUDGivesWay::IsOverShip() const {
    const auto* const place = dynamic_cast<const RectangleTransform*>(&transform());
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!place || !camera) return false;
    const Rect own = Extensions::GetScreenSpaceRect(*place);
    const float room = float(camera->Height()) / 15;  // half a ship; its bar is twice as far above
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& ship) {
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() ||
            ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING))
            return false;
        const Vec3 at = camera->WorldToScreen(ship->_pPosition());
        const Vec2 nearest{Clamp(own.Centre().x, at.x - room, at.x + room),
                           Clamp(own.Centre().y, at.y - room, at.y + 2 * room)};
        return at.z > 0 && (nearest - own.Centre()).Length() < own.width / 2;
    });
}
