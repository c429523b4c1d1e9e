/*
 * Shows damage as rising numbers. Hits wait in a queue, Update takes one at a time and has it
 * drawn from a pool, and when the owner dies the rest is shown as one sum. Each DamageIndicator
 * then moves by itself and goes back to the pool when its time is up.
 */
#include "ships/ControllerDamageIndicators.h"

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"

DESCRIBE(DamageIndicator, Component, _colourDefault, _colourFire)

void ControllerDamageIndicators::Initialise() {
    _damages = {};
    _timerDamageTally = 0;
}

void ControllerDamageIndicators::Update() {
    // The timer runs only while something waits.
    if (_damages.empty() || (_timerDamageTally -= Time::Delta()) > 0) return;
    const DamageToDisplay damage = _damages.front();
    _damages.pop();
    // The cast cuts off fractions, so 12.9 shows as 12, and 0.8 becomes 0 and shows nothing.
    SpawnDamageTally(int(damage._amount), damage._type);
    // The pause is kept only if more are waiting. After the last one the timer is zero, so the
    // next hit shows at the next update.
    _timerDamageTally = _damages.empty() ? 0 : TIME_BETWEEN_INDICATOR_SHOW;
}

void ControllerDamageIndicators::OnOwnerDeath() {
    float sum = 0;
    // Fractions are added before the cut: two hits of 0.6 show as 1 here, but would show nothing
    // one by one.
    for (; !_damages.empty(); _damages.pop()) sum += _damages.front()._amount;
    // The cap keeps the sum within what an int can hold.
    SpawnDamageTally(int(std::min(sum, 1e9f)), int(eDamageTypeCore::DEFAULT));
}

void ControllerDamageIndicators::SpawnDamageTally(int amount, int type) const {
    if (amount <= 0 || !_transSpawnTally || !PoolHubLocal::_pExists() ||
        !ControllerCamera::IsInView(_transSpawnTally->Position()))
        return;
    SceneObject* const object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::DAMAGE_INDICATOR, true);
    if (!object) return;
    if (DamageIndicator* const indicator = object->Get<DamageIndicator>()) {
        indicator->_pText(std::to_string(amount));
        indicator->_pDamageType(type);
    }
    // Placed before it is switched on, so it is never seen where it was last used.
    object->transform().SetPose(_transSpawnTally->Position(), _transSpawnTally->Rotation());
    object->SetActive(true);
}

Label* DamageIndicator::Text() {
    if (!_textMesh) _textMesh = Object().GetBelow<Label>(true);
    return _textMesh.Get();
}
void DamageIndicator::_pText(const std::string& text) {
    // A pooled indicator still has its old age, so setting the text has to start its life anew.
    _timerLife = 0;
    if (Label* const label = Text()) label->SetText(text);
}
void DamageIndicator::_pDamageType(int type) {
    if (Label* const label = Text())
        label->SetColour(type == int(eDamageTypeCore::FIRE) ? _colourFire : _colourDefault);
}

void DamageIndicator::EachFrame() {
    _timerLife += Time::Delta();
    // Without a pool there is nowhere to go back to, and it just rises on.
    if (_timerLife >= TIME_LIFE && PoolHubLocal::_pExists()) {
        PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), ePooledTypeLocal::DAMAGE_INDICATOR);
        return;
    }
    transform().SetPosition(transform().Position() + transform().Up() * (RISE_RATE * Time::Delta()));
}
