/*
 * Fades a group of the HUD while it covers a ship or loot near the player. WantedAlpha compares
 * the widget's own rectangle on the screen with both, and AfterEachFrame moves the group's alpha
 * there, with a delay before it turns opaque again. IsAnyShip takes its test as a function, so the
 * shape of the widget is the caller's matter.
 */
#include "ui/hud/HUDGivesWay.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/PickupBoat.h"

DESCRIBE(HUDGivesWay, Component, _group, _alphaOverShips)

std::optional<Rect> HUDGivesWay::_pPlayersShip() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!ship || !ship->_pIsAlive() || !ship->_pActorVisBoat() || !camera) return {};
    const Vec3 at = camera->WorldToScreen(ship->_pPosition());
    // A point behind the camera has no true place on the screen.
    if (at.z <= 0) return {};
    const float height = float(camera->Height());
    // On a screen 900 high the rectangle is 270 wide and reaches from the ship's y - 180 to y +
    // 60.
    const float signs = 0.2f * height, hull = height / 15;
    return Rect{at.x - 0.15f * height, at.y - signs, 0.3f * height, signs + hull};
}

void HUDGivesWay::AfterEachFrame() {
    if (!_group) return;
    const float now = WantedAlpha();
    // Refilled while the group should be pale, then run down; _wanted stays pale until it reaches
    // 0, or ships that pass by would make the group flicker.
    _stays = now < 1 ? TIME_PALE : std::max(_stays - Time::Delta(), 0.f);
    if (now < 1 || _stays == 0) _wanted = now;
    if (_group->Alpha() != _wanted)
        _group->SetAlpha(MoveTowards(_group->Alpha(), _wanted, Time::Delta() / FADE_DURATION));
}

static bool IsOver(const Rect& round, const Rect& other) {
    const Vec2 middle = round.Centre();
    // The widget counts as a circle. With its middle at 100, 100 and a width of 80, a rectangle
    // that starts at x 130 on the same height is 30 away, less than 40: covered.
    const Vec2 nearest{Clamp(middle.x, other.x, other.x + other.width),
                       Clamp(middle.y, other.y, other.y + other.height)};
    return (nearest - middle).Length() < round.width / 2;
}

bool HUDGivesWay::IsAnyShip(const std::function<bool(const Rect&)>& so) {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera) return false;
    const float room = float(camera->Height()) / 15;  // half a ship; its bar is twice as far above
    const Rect screen{0, 0, float(camera->Width()), float(camera->Height())};
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& ship) {
        // Diving ships are left out, the player's own too.
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() ||
            ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING))
            return false;
        const Vec3 at = camera->WorldToScreen(ship->_pPosition());
        return at.z > 0 && screen.Contains({at.x, at.y}) && so({at.x - room, at.y - room, 2 * room, 3 * room});
    });
}

// What the player could fetch before others do, with its sign.
static bool IsOverLoot(const Camera& camera, const Rect& round) {
    constexpr float Near = 16;  // metres
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || !own->_pIsAlive()) return false;
    return std::ranges::any_of(PickupBoat::_pPickupsActive(), [&](const Ref<PickupBoat>& loot) {
        if (!loot || Distance(loot->transform().Position(), own->_pPosition()) > Near) return false;
        const Vec3 at = camera.WorldToScreen(loot->transform().Position());
        return at.z > 0 && (Vec2{at.x, at.y} - round.Centre()).Length() < round.width / 2;
    });
}

float HUDGivesWay::WantedAlpha() const {
    const auto* const place = dynamic_cast<const RectangleTransform*>(&transform());
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!place || !camera) return 1;
    const Rect own = Extensions::GetScreenSpaceRect(*place);
    const bool isOverShip = IsAnyShip([&](const Rect& ship) { return IsOver(own, ship); });
    return isOverShip || IsOverLoot(*camera, own) ? _alphaOverShips : 1;
}
