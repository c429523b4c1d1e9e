#include "ships/ControllerDamageIndicators.h"

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"

DESCRIBE(DamageIndicator, Component, _colourDefault, _colourFire, _colourDealt, _colourTaken)

void ControllerDamageIndicators::Initialise() {
    _damages = {};
    _timerDamageTally = 0;
}

void ControllerDamageIndicators::Update() {
    if (_damages.empty() || (_timerDamageTally -= Time::Delta()) > 0) return;
    const DamageToDisplay damage = _damages.front();
    _damages.pop();
    SpawnDamageTally(int(damage._amount), damage._type, damage._hit);
    _timerDamageTally = _damages.empty() ? 0 : TIME_BETWEEN_INDICATOR_SHOW;
}

void ControllerDamageIndicators::OnOwnerDeath() {
    float sum = 0;
    const eHit last = _damages.empty() ? eHit::OF_OTHERS : _damages.back()._hit;
    for (; !_damages.empty(); _damages.pop()) sum += _damages.front()._amount;
    SpawnDamageTally(int(sum), int(eDamageTypeCore::DEFAULT), last);
}

// A ball takes about 10 from a ship.
static float SizeOf(int amount, eHit hit) {
    return (hit == eHit::OF_OTHERS ? 0.5f : 1.4f) * Clamp(0.85f + float(amount) / 60, 0.85f, 1.6f);
}

void ControllerDamageIndicators::SpawnDamageTally(int amount, int type, eHit hit) {
    if (amount <= 0 || !_transSpawnTally || !PoolHubLocal::_pExists() ||
        !ControllerCamera::IsInView(_transSpawnTally->Position()))
        return;
    SceneObject* const object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::DAMAGE_INDICATOR, true);
    if (!object) return;
    if (DamageIndicator* const indicator = object->Get<DamageIndicator>()) {
        indicator->_pText(std::to_string(amount));
        indicator->_pDamageType(type, hit);
        indicator->_pSize(SizeOf(amount, hit));
        // Beside the ship's name, and beside each other when a broadside strikes.
        static constexpr Vec2 places[] = {{2.4f, 0.4f}, {4.1f, -0.2f}, {2.4f, -1.2f}, {4.1f, -1.8f}};
        indicator->_pPlace(places[_shown++ % std::size(places)]);
    }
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
}

void DamageIndicator::_pPlace(Vec2 place) {
    if (Label* const label = Text()) label->transform().SetLocalPosition({place.x, place.y, 0});
}

// It bursts out, shrinks to its size, and is gone soon.
float DamageIndicator::Swell() const {
    constexpr float burst = 0.14f, fades = 0.75f;  // seconds
    if (_timerLife < burst) return Lerp(2, 1, _timerLife / burst);
    return _timerLife < fades ? 1 : Clamp01((TIME_LIFE - _timerLife) / (TIME_LIFE - fades));
}

void DamageIndicator::EachFrame() {
    _timerLife += Time::Delta();
    if (_timerLife >= TIME_LIFE && PoolHubLocal::_pExists()) {
        PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), ePooledTypeLocal::DAMAGE_INDICATOR);
        return;
    }
    _pSize(_size);
    if (_camera) transform().SetPosition(transform().Position() + transform().Up() * (RISE_RATE * Time::Delta()));
}

void DamageIndicator::AfterEachFrame() {
    if (!_camera) _camera = ControllerCamera::_pCamera();
    if (_camera) transform().SetRotation(Quat::Look(_camera->transform().Forward(), _camera->transform().Up()));
}
