#include "ui/play/TestSight.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/hud/ScreenHUD.h"

namespace {

constexpr float REACH = 28;      // metres that a ball flies
constexpr float RESTLESS = 0.1f;  // of its size a second: the own ship grows or shrinks visibly
constexpr float BARELY = 0.3f;  // what is fainter hides nothing

float Opacity(const Graphic& element) {
    float alpha = element.GetColour().a;
    for (const Transform* at = &element.transform(); at; at = at->Parent())
        if (const CanvasGroup* const group = at->Object().Get<CanvasGroup>()) alpha *= group->Alpha();
    return alpha;
}

// Where the letters stand, not their whole place.
Rect Ink(const Label& label) {
    const RectangleTransform* const place = label.Rectangle();
    const Rect all = Extensions::GetScreenSpaceRect(*place), own = place->GetRect();
    if (own.width <= 0 || own.height <= 0) return {};
    const float scale = all.width / own.width;
    const Vec2 size = label.TextSize() * scale;
    const int column = int(label.Alignment()) % 3, row = int(label.Alignment()) / 3;  // from the upper left
    return {all.x + (all.width - size.x) * float(column) / 2, all.y + (all.height - size.y) * float(2 - row) / 2, size.x,
            size.y};
}

bool Meet(const Rect& a, const Rect& b) {
    return a.width > 0 && a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

// The hull on the screen, without sails.
Rect Hull(const Camera& camera, const ActorLogicBoat& ship) {
    const Vec3 middle = camera.WorldToScreen(ship._pPosition() + Vec3{0, 0.8f, 0});
    const float metre = float(Screen::Height()) / (2 * middle.z * std::tan(camera.FieldOfView() / 2 * DegreesToRadians));
    const float half = 1.3f * metre;
    return {middle.x - half, middle.y - half, 2 * half, 2 * half};
}

}  // namespace

Sight::Sight() {
    ActorLogicBase::_OnActorDamageAny.Add([this](float, int actor, int damager) {
        const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        if (own && own->_pIdActor() == actor && damager != actor) _hits[damager] = Time::Now();
    });
}
Sight::~Sight() { ActorLogicBase::_OnActorDamageAny.Clear(); }

void Sight::Look() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!ControllerNetworkGame::_pGamePlayActive() || !own || !own->_pIsAlive() || !camera) return _hits.clear();
    if (Time::Now() < _next) return;
    _next = Time::Now() + STEP;
    std::erase_if(_hits, [](const auto& hit) { return Time::Now() - hit.second > REMEMBERED; });
    if (_hits.empty()) return;  // only fights count

    ++_looks;
    const float distance = Distance(own->_pPosition(), ControllerCamera::_pTransformCamera()->Position());
    if (_distance > 0 && Time::Now() - _lookedAt < 2 * STEP && std::abs(distance / _distance - 1) > RESTLESS * float(Time::Now() - _lookedAt)) ++_restless;
    _distance = distance, _lookedAt = Time::Now();
    _smallest = std::min(_smallest, distance), _largest = std::max(_largest, distance);
    const Rect hull = Hull(*camera, *own);
    std::string text;
    for (const Label* label : SceneObject::FindAll<Label>())
        if (label->Rectangle() && !label->Text().empty() && Opacity(*label) > BARELY && Meet(Ink(*label), hull))
            text = label->Object().Name + " " + label->Text();
    if (!text.empty()) ++_ownUnderText, ++_texts[text];

    const ScreenHUD& hud = *ScreenHUD::_pInstance();
    for (const auto& [id, when] : _hits) {
        const ActorLogicBoat* const other = ActorDataBoat::FindActorLogicBoat(id);
        if (!other || !other->_pIsAlive() || Distance(other->_pPosition(), own->_pPosition()) > REACH) continue;
        ++_attackers;
        const Vec2 place = Hull(*camera, *other).Centre();
        if (!Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(place)) {
            ++_offScreen;
            const Vec3 way = other->_pPosition() - own->_pPosition();
            ++_buttons[std::string("Beyond") + (place.y < 0 ? "South" : place.y > Screen::Height() ? "North" : place.x < 0 ? "West" : "East") +
                       std::to_string(int(way.Length() / 5) * 5)];
            continue;
        }
        const char* const parts[] = {"Fire", "Lower", "Upper", "Map", "SteeringPad", "MiniMap"};
        for (const RectangleTransform* part : hud.Object().GetAllBelow<RectangleTransform>()) {
            const std::string& name = part->Object().Name;
            if (std::ranges::find(parts, name) == std::end(parts) ||
                !Extensions::GetScreenSpaceRect(*part).Contains(place))
                continue;
            ++_underButtons, ++_buttons[name];
            break;
        }
    }
}

std::string Sight::Tell() const {
    std::string text = Format(
        "{0:0} s of fights: looks {1}, under text {2}; attackers {3}, under buttons {4}, off screen {5}; the camera {6:0} "
        "to {7:0} m away, restless {8}\n",
        _pSeconds(), _looks, _ownUnderText, _attackers, _underButtons, _offScreen, _smallest, _largest, _restless);
    for (const auto& [name, count] : _texts) text += Format("  {0}: {1}\n", name, count);
    for (const auto& [name, count] : _buttons) text += Format("  {0}: {1}\n", name, count);
    return text;
}
