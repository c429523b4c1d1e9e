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
         _icon, _healing)

// Then it may be another ship's.
constexpr float TIME_GROWS = DamageIndicator::TIME_LIFE - 0.1f;  // seconds

void ControllerDamageIndicators::Initialise() {
    _damages = {};
    _sums.clear();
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
    DamageIndicator* const indicator = Spawn();
    if (!indicator) return;
    const Vec2 edge = FreeEdgeOfHull();
    indicator->ShowHealing(amount, edge);
    _sums.push_back({eHit::TAKEN, eHarm::NONE, 0, edge, TIME_GROWS, *indicator});
}

void ControllerDamageIndicators::Update() {
    std::erase_if(_sums, [](Sum& sum) { return (sum._left -= Time::Delta()) <= 0 || !sum._number; });
    KeepUpWithShip();
    UpdateHealing();
    if (_damages.empty() || (_timerDamageTally -= Time::Delta()) > 0) return;
    const DamageToDisplay damage = _damages.front();
    _damages.pop();
    SpawnDamageTally(int(damage._amount), damage._type, damage._hit, damage._harm);
    _timerDamageTally = _damages.empty() ? 0 : TIME_BETWEEN_INDICATOR_SHOW;
}

void ControllerDamageIndicators::OnOwnerDeath() {
    float sum = 0;
    const DamageToDisplay last =
        _damages.empty() ? DamageToDisplay{0, 0, eHit::OF_OTHERS, eHarm::NONE} : _damages.back();
    for (; !_damages.empty(); _damages.pop()) sum += _damages.front()._amount;
    SpawnDamageTally(int(sum), int(eDamageTypeCore::DEFAULT), last._hit, last._harm);
}

// A ball takes about 10 from a ship.
static float SizeOf(int amount, eHit hit) {
    return (hit == eHit::OF_OTHERS ? 0.5f : 1.5f) * Clamp(0.85f + float(amount) / 60, 0.85f, 1.6f);
}

static Vec3 RightOfView() {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    return camera ? camera->transform().Right() : Vec3::Right();
}

// Where fewer ships are in the way: -1 for the left.
float ControllerDamageIndicators::EmptierSide(float reach) const {
    const Vec3 place = _transSpawnTally->Position(), right = RightOfView();
    float crowd = 0;
    for (const ActorBoatInRange& other : ActorDataBoat::GetAllBoatsWithinRange(place, reach, true)) {
        const Vec3 way = other._actorLogicBoat->_pPosition() - place;
        if (const float away = way.Length(); away > 1) crowd += Dot(way / away, right) * (reach - away);
    }
    return crowd > 0 ? -1 : 1;
}

// The player wants to see his ship, and whom he fights; a number stands beyond those that are there.
Vec2 ControllerDamageIndicators::FreeEdgeOfHull() const {
    constexpr float HalfBeam = 3.4f, HalfLength = 4.2f, Wide = 6, Near = 16;  // metres, with some sea around
    const float side = EmptierSide(Near);
    float away = std::max(std::abs(Dot(_transSpawnTally->Forward(), RightOfView())) * HalfLength, HalfBeam);
    for (const Sum& sum : _sums)
        if (sum._hit == eHit::TAKEN && sum._edge.x * side > 0) away = std::max(away, sum._edge.x * side + Wide);
    return {away * side, -3};
}

void ControllerDamageIndicators::KeepUpWithShip() {
    if (!_transSpawnTally) return;
    const Vec3 way = _transSpawnTally->Position() - std::exchange(_place, _transSpawnTally->Position());
    for (const Sum& sum : _sums) sum._number->transform().SetPosition(sum._number->transform().Position() + way);
}

void ControllerDamageIndicators::SpawnDamageTally(int amount, int type, eHit hit, eHarm harm) {
    if (amount <= 0) return;
    if (hit == eHit::OF_OTHERS) {
        DamageIndicator* const indicator = Spawn();
        if (!indicator) return;
        indicator->_pText(std::to_string(amount));
        indicator->_pDamageType(type, hit);
        indicator->_pSize(SizeOf(amount, hit));
        // Beside the ship's name, and beside each other when a broadside strikes.
        static constexpr Vec2 places[] = {{-2.4f, 0.4f}, {-4.8f, -0.3f}, {-2.4f, -1.8f}, {-4.8f, -2.5f}};
        indicator->_pPlace(places[_shown++ % std::size(places)]);
        return;
    }
    const auto grows = [&](const Sum& sum) {
        return sum._hit == hit && (hit == eHit::DEALT || sum._harm == harm) && sum._amount > 0 && sum._number;
    };
    const auto known = std::ranges::find_if(_sums, grows);
    if (known != _sums.end()) {
        known->_amount += amount;
        ShowSum(*known, type);
        return known->_number->_pBurst(1.25f);
    }
    DamageIndicator* const indicator = Spawn();
    if (!indicator) return;
    _sums.push_back(
        {hit, harm, amount, hit == eHit::TAKEN ? FreeEdgeOfHull() : Vec2(4.2f * EmptierSide(12), 0.2f), 0, *indicator});
    ShowSum(_sums.back(), type);
}

// It begins to rise anew.
void ControllerDamageIndicators::ShowSum(Sum& sum, int type) {
    DamageIndicator& indicator = *sum._number;
    sum._left = TIME_GROWS;
    indicator.transform().SetPosition(_transSpawnTally->Position());
    indicator._pText(std::to_string(sum._amount));
    indicator._pDamageType(type, sum._hit);
    indicator._pSize(SizeOf(sum._amount, sum._hit));
    if (sum._hit == eHit::TAKEN) indicator.LeaveHull(sum._edge, HarmCatalogue::Of(sum._harm)._icon);
    else indicator._pPlace(sum._edge);  // beside the ship's name
}

DamageIndicator* ControllerDamageIndicators::Spawn() const {
    if (!_transSpawnTally || !PoolHubLocal::_pExists() || !ControllerCamera::IsInView(_transSpawnTally->Position()))
        return nullptr;
    SceneObject* const object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::DAMAGE_INDICATOR, true);
    if (!object) return nullptr;
    object->transform().SetPose(_transSpawnTally->Position(), _transSpawnTally->Rotation());
    object->SetActive(true);
    return object->Get<DamageIndicator>();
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
    LeaveHull(edge, _healing);  // under the signs beside the ship's bar
}

void DamageIndicator::_pPlace(Vec2 place) {
    _drift = 0;
    _burst = 2;
    if (_picture) _picture->SetActive(false);
    if (Label* const label = Text()) label->transform().SetLocalPosition({place.x, place.y, 0});
}

void DamageIndicator::LeaveHull(Vec2 edge, const Ref<Sprite>& cause) {
    constexpr float Drift = 1.6f, Picture = 2.4f;  // metres a second; metres, with a gap
    Label* const label = Text();
    if (!label) return;
    const float side = edge.x < 0 ? -1 : 1, width = label->TextSize().x * _size;
    const float room = cause && _picture ? Picture : 0;
    _drift = side * Drift;
    _burst = 1.4f;  // not over the own hull
    // The picture stands before the number, whichever side it is.
    const float left = side > 0 ? edge.x : edge.x - width - room;
    label->transform().SetLocalPosition({left + room + width / 2, edge.y, 0});
    if (room == 0) return;
    _icon->SetSprite(cause);
    _picture->transform().SetLocalPosition({left + Picture / 2, edge.y, 0});
    _picture->SetActive(true);
}

// It bursts out, shrinks to its size, and is gone soon.
float DamageIndicator::Swell() const {
    constexpr float burst = 0.14f, fades = 0.75f;  // seconds
    if (_timerLife < burst) return Lerp(_burst, 1, _timerLife / burst);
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
