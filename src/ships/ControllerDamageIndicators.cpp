#include "ships/ControllerDamageIndicators.h"

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Harm.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Texture.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(DamageIndicator, Component, _colourDefault, _colourFire, _colourDealt, _colourTaken, _colourHealed, _picture,
         _icon)

void ControllerDamageIndicators::Initialise() {
    _damages = {};
    _timerDamageTally = 0;
    _healed = 0;
}

void ControllerDamageIndicators::TallyHealing(float amount) {
    constexpr float Together = 0.1f;  // seconds
    if (_healed == 0) _untilHealingShows = Together;
    _healed += amount;
}

// A trickle waits until it has become a fair sip.
void ControllerDamageIndicators::UpdateHealing() {
    constexpr float Sip = 10;  // health
    if (_healed == 0 || (_untilHealingShows -= Time::Delta()) > 0 || _healed < Sip) return;
    const int amount = RoundHalfEven(std::exchange(_healed, 0));
    Spawn([&](DamageIndicator& indicator) { indicator.ShowHealing(amount, EdgeOfHull(-1)); });
}

void ControllerDamageIndicators::Update() {
    UpdateHealing();
    if (_damages.empty() || (_timerDamageTally -= Time::Delta()) > 0) return;
    const DamageToDisplay damage = _damages.front();
    _damages.pop();
    SpawnDamageTally(int(damage._amount), damage._type, damage._hit, damage._harm, damage._damagerId);
    _timerDamageTally = _damages.empty() ? 0 : TIME_BETWEEN_INDICATOR_SHOW;
}

void ControllerDamageIndicators::OnOwnerDeath() {
    float sum = 0;
    const DamageToDisplay last =
        _damages.empty() ? DamageToDisplay{0, 0, eHit::OF_OTHERS, eHarm::NONE, -1} : _damages.back();
    for (; !_damages.empty(); _damages.pop()) sum += _damages.front()._amount;
    SpawnDamageTally(int(sum), int(eDamageTypeCore::DEFAULT), last._hit, last._harm, last._damagerId);
}

// A ball takes about 10 from a ship.
static float SizeOf(int amount, eHit hit) {
    return (hit == eHit::OF_OTHERS ? 0.5f : 1.4f) * Clamp(0.85f + float(amount) / 60, 0.85f, 1.6f);
}

// The player wants to see his ship, and who fires at it: the number leaves on the other side.
Vec2 ControllerDamageIndicators::EdgeOfHull(int damagerId) const {
    constexpr float HalfBeam = 2.6f, HalfLength = 3.8f;  // metres, with some sea around
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    const Vec3 right = camera ? camera->transform().Right() : Vec3::Right();
    const float reach = std::max(std::abs(Dot(_transSpawnTally->Forward(), right)) * HalfLength, HalfBeam);
    const ActorLogicBoat* const damager = ActorDataBoat::FindActorLogicBoat(damagerId);
    const bool isFromRight = damager && Dot(damager->_pPosition() - _transSpawnTally->Position(), right) > 0;
    return {isFromRight ? -reach : reach, -2 - 1.6f * float(_shown % 3)};
}

void ControllerDamageIndicators::SpawnDamageTally(int amount, int type, eHit hit, eHarm harm, int damagerId) {
    if (amount <= 0) return;
    Spawn([&](DamageIndicator& indicator) {
        indicator._pText(std::to_string(amount));
        indicator._pDamageType(type, hit);
        indicator._pSize(SizeOf(amount, hit));
        // Beside the ship's name, and beside each other when a broadside strikes.
        static constexpr Vec2 places[] = {{2.4f, 0.4f}, {4.8f, -0.3f}, {2.4f, -1.8f}, {4.8f, -2.5f}};
        indicator._pPlace(places[_shown++ % std::size(places)]);
        if (hit == eHit::TAKEN) indicator.LeaveHull(EdgeOfHull(damagerId), harm);
    });
}

template <class F>
void ControllerDamageIndicators::Spawn(const F& setUp) {
    if (!_transSpawnTally || !PoolHubLocal::_pExists() || !ControllerCamera::IsInView(_transSpawnTally->Position()))
        return;
    SceneObject* const object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::DAMAGE_INDICATOR, true);
    if (!object) return;
    if (DamageIndicator* const indicator = object->Get<DamageIndicator>()) setUp(*indicator);
    object->transform().SetPose(_transSpawnTally->Position(), _transSpawnTally->Rotation());
    object->SetActive(true);
}

Label* DamageIndicator::Text() {
    if (!_textMesh) _textMesh = Object().GetBelow<Label>(true);
    return _textMesh.Get();
}
void DamageIndicator::_pText(const std::string& text) {
    _timerLife = 0;
    if (Label* const label = Text()) label->SetText(text);
}
void DamageIndicator::_pDamageType(int type, eHit hit) {
    Label* const label = Text();
    if (!label) return;
    const bool burns = type == int(eDamageTypeCore::FIRE);
    label->SetColour(hit == eHit::TAKEN   ? _colourTaken
                     : hit == eHit::DEALT ? _colourDealt
                     : burns              ? _colourFire
                                          : _colourDefault);
}
void DamageIndicator::_pSize(float size) {
    _size = size;
    if (Label* const label = Text()) label->transform().SetLocalScale(Vec3::One() * (_size * Swell()));
    if (_picture) _picture->transform().SetLocalScale(Vec3::One() * Swell());
}

void DamageIndicator::ShowHealing(int amount, Vec2 edge) {
    _pText("+" + std::to_string(amount));
    _pPlace({});
    _pSize(Clamp(1 + float(amount) / 40, 1, 2));
    if (Label* const label = Text()) label->SetColour(_colourHealed);
    LeaveHull({edge.x, 0}, eHarm::NONE);
}

void DamageIndicator::_pPlace(Vec2 place) {
    _drift = 0;
    if (_picture) _picture->SetActive(false);
    if (Label* const label = Text()) label->transform().SetLocalPosition({place.x, place.y, 0});
}

void DamageIndicator::LeaveHull(Vec2 edge, eHarm harm) {
    constexpr float Drift = 1.6f, Picture = 2.4f;  // metres a second; metres, with a gap
    Label* const label = Text();
    if (!label) return;
    const float side = edge.x < 0 ? -1 : 1, width = label->TextSize().x * _size;
    const Ref<Sprite>& icon = HarmCatalogue::Of(harm)._icon;
    const float room = icon && _picture ? Picture : 0;
    _drift = side * Drift;
    // The picture stands before the number, whichever side it is.
    const float left = side > 0 ? edge.x : edge.x - width - room;
    label->transform().SetLocalPosition({left + room + width / 2, edge.y, 0});
    if (room == 0) return;
    _icon->SetSprite(icon);
    _picture->transform().SetLocalPosition({left + Picture / 2, edge.y, 0});
    _picture->SetActive(true);
}

// It bursts out, shrinks to its size, and is gone soon.
float DamageIndicator::Swell() const {
    constexpr float burst = 0.14f, fades = 0.75f;  // seconds
    const float size = _drift == 0 ? 2 : 1.4f;     // not over the own hull
    if (_timerLife < burst) return Lerp(size, 1, _timerLife / burst);
    return _timerLife < fades ? 1 : Clamp01((TIME_LIFE - _timerLife) / (TIME_LIFE - fades));
}

void DamageIndicator::EachFrame() {
    _timerLife += Time::Delta();
    if (_timerLife >= TIME_LIFE && PoolHubLocal::_pExists()) {
        PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), ePooledTypeLocal::DAMAGE_INDICATOR);
        return;
    }
    _pSize(_size);
    if (_camera)
        transform().SetPosition(transform().Position() +
                                (transform().Up() * RISE_RATE + transform().Right() * _drift) * Time::Delta());
}

void DamageIndicator::AfterEachFrame() {
    if (!_camera) _camera = ControllerCamera::_pCamera();
    if (_camera) transform().SetRotation(Quat::Look(_camera->transform().Forward(), _camera->transform().Up()));
}
