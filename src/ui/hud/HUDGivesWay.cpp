#include "ui/hud/HUDGivesWay.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDGivesWay, Component, _group, _alphaOverShips, _alphaOverPlayers, _sizeOverShips)

std::optional<Rect> HUDGivesWay::_pPlayersShip() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!ship || !ship->_pIsAlive() || !camera) return {};
    const Vec3 at = camera->WorldToScreen(ship->_pPosition());
    if (at.z <= 0) return {};
    const float height = float(camera->Height());
    return Rect{at.x - 0.15f * height, at.y - height / 15, 0.3f * height, 0.27f * height};
}

void HUDGivesWay::AfterEachFrame() {
    if (_sizeOverShips < 1) Shrink();
    if (!_group) return;
    const float wanted = WantedAlpha();
    if (_group->Alpha() != wanted)
        _group->SetAlpha(MoveTowards(_group->Alpha(), wanted, Time::Delta() / FADE_DURATION));
}

// What lies before the player's guns.
static bool IsInLineOfFire(const Camera& camera, const Rect& place) {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ship->_pIsAlive() || !ship->_pIsAllowedToFireCannons()) return false;
    for (const float metres : {-28.f, -22.f, -16.f, 16.f, 22.f, 28.f}) {
        const Vec3 at = camera.WorldToScreen(ship->_pPosition() + ship->_pRight() * metres);
        if (at.z > 0 && (Vec2{at.x, at.y} - place.Centre()).Length() < 0.75f * place.width) return true;
    }
    return false;
}

static bool IsOver(const Rect& round, const Rect& other) {
    const Vec2 middle = round.Centre();
    const Vec2 nearest{Clamp(middle.x, other.x, other.x + other.width),
                       Clamp(middle.y, other.y, other.y + other.height)};
    return (nearest - middle).Length() < round.width / 2;
}

static bool IsOverShip(const Camera& camera, const Rect& round) {
    const float room = float(camera.Height()) / 15;  // half a ship; its bar is twice as far above
    const Rect screen{0, 0, float(camera.Width()), float(camera.Height())};
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& ship) {
        if (!ship || !ship->_pIsInUse() || ship->_pIsDead() ||
            ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING))
            return false;
        const Vec3 at = camera.WorldToScreen(ship->_pPosition());
        return at.z > 0 && screen.Contains({at.x, at.y}) &&
               IsOver(round, {at.x - room, at.y - room, 2 * room, 3 * room});
    });
}

// It looks at the room that it needs in full size, or it would grow again at once.
void HUDGivesWay::Shrink() {
    const auto* const place = dynamic_cast<const RectangleTransform*>(&transform());
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!place || !camera) return;
    const float size = place->LocalScale().x;
    const Rect now = Extensions::GetScreenSpaceRect(*place);
    const Vec2 full = Vec2{now.width, now.height} / size, more = full - Vec2{now.width, now.height};
    const Rect whole{now.x - more.x * place->Pivot().x, now.y - more.y * place->Pivot().y, full.x, full.y};
    _small = IsOverShip(*camera, whole) ? TIME_SMALL : std::max(_small - Time::Delta(), 0.f);
    const float wanted = _small > 0 ? _sizeOverShips : 1;
    if (size != wanted)
        transform().SetLocalScale(Vec3::One() *
                                  MoveTowards(size, wanted, (1 - _sizeOverShips) * Time::Delta() / FADE_DURATION));
}

float HUDGivesWay::WantedAlpha() const {
    const auto* const place = dynamic_cast<const RectangleTransform*>(&transform());
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!place || !camera) return 1;
    const Rect own = Extensions::GetScreenSpaceRect(*place);
    if (const auto players = _pPlayersShip(); _alphaOverPlayers >= 0 && players && IsOver(own, *players))
        return _alphaOverPlayers;
    if (_alphaOverPlayers >= 0 && IsInLineOfFire(*camera, own)) return _alphaOverShips;
    return IsOverShip(*camera, own) ? _alphaOverShips : 1;
}
