#include "ui/hud/HUDGivesWay.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDGivesWay, Component, _group)

void HUDGivesWay::AfterEachFrame() {
    if (!_group) return;
    const float wanted = IsOverShip() ? ALPHA_OVER_SHIPS : 1;
    if (_group->Alpha() != wanted)
        _group->SetAlpha(MoveTowards(_group->Alpha(), wanted, Time::Delta() / FADE_DURATION));
}

bool HUDGivesWay::IsOverShip() const {
    const auto* const place = dynamic_cast<const RectangleTransform*>(&transform());
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!place || !camera) return false;
    const Rect own = Extensions::GetScreenSpaceRect(*place);
    const float room = float(camera->Height()) / 15;  // half a ship; its bar is twice as far above it
    const Rect around{own.x - room, own.y - 3 * room, own.width + 2 * room, own.height + 4 * room};
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& ship) {
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead()) return false;
        const Vec3 at = camera->WorldToScreen(ship->_pPosition());
        return at.z > 0 && around.Contains(Vec2{at.x, at.y});
    });
}
