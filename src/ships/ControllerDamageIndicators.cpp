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
#include "ships/SeaMatch.h"

DESCRIBE(DamageIndicator, Component, _colourDefault, _colourFire, _colourDealt, _colourTaken, _colourHealed, _picture,
         _icon)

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
    Add(RoundHalfEven(std::exchange(_healed, 0)), 0, eHit::HEALED, eHarm::NONE);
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
    const float size = hit == eHit::OF_OTHERS ? 0.5f : hit == eHit::DEALT ? 1.4f : 1.2f;
    return size * Clamp(0.85f + float(amount) / 90, 0.85f, 1.25f);
}

// What happens to the player's ship stands at the right end of its bar, healing farther from the ship than harm: he need not
// look for it, and it covers nobody whom he fights. The bar is as large as ever, however far away the ship is.
Vec2 ControllerDamageIndicators::BesideBar(eHit hit) const {
    constexpr float Height = 1080, End = 104, Row = 62, Over = 38, Climb = 2.4f;  // units of the canvas; metres
    const Vec3 place = _transSpawnTally->Position();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera) return {};
    const Transform& eye = camera->transform();
    const float away = Dot(place - eye.Position(), eye.Forward());
    const float unit = 2 * away * std::tan(camera->FieldOfView() / 2 * DegreesToRadians) / Height;  // in metres
    const float row = hit == eHit::HEALED ? std::copysign(Row, _barHeight) : 0;
    return {End * unit, (_barHeight + row + Over) * unit - place.y * eye.Up().y - Climb};
}

// On the side where the player is not, unless the buttons for guns and tricks are there.
static Vec2 BeyondHull(Vec3 place) {
    constexpr Vec2 Aside{4.2f, 0.2f};      // metres
    constexpr Vec2 Buttons{0.66f, 0.45f};  // shares of the picture, from its lower left corner
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    if (!camera || !player) return Aside;
    const Vec3 seen = camera->WorldToViewport(place);
    const bool isByButtons = seen.x > Buttons.x && seen.y < Buttons.y;
    const bool isOnLeft = Dot(place - player->_pPosition(), camera->transform().Right()) < 0;
    return {isOnLeft || isByButtons ? -Aside.x : Aside.x, Aside.y};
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
    Add(amount, type, hit, harm);
}

void ControllerDamageIndicators::Add(int amount, int type, eHit hit, eHarm harm) {
    const auto known = std::ranges::find(_sums, hit, &Sum::_hit);
    if (known != _sums.end()) {
        known->_amount += amount;
        known->_harm = harm;
        ShowSum(*known, type);
        return known->_number->_pBurst(1.25f);
    }
    DamageIndicator* const indicator = Spawn();
    if (!indicator) return;
    _sums.push_back({hit, harm, amount, 0, *indicator});
    ShowSum(_sums.back(), type);
}

// It begins to rise anew.
void ControllerDamageIndicators::ShowSum(Sum& sum, int type) {
    DamageIndicator& indicator = *sum._number;
    const Vec3 place = _transSpawnTally->Position();
    sum._left = TIME_GROWS;
    indicator.transform().SetPosition(place);
    indicator._pText((sum._hit == eHit::HEALED ? "+" : "") + std::to_string(sum._amount));
    indicator._pDamageType(type, sum._hit);
    indicator._pSize(SizeOf(sum._amount, sum._hit));
    if (sum._hit == eHit::DEALT) indicator._pPlace(BeyondHull(place));
    else
        indicator.StandBeside(BesideBar(sum._hit),
                              sum._hit == eHit::TAKEN ? HarmCatalogue::Of(sum._harm)._icon : nullptr);
}

// Where the camera goes round a ship nobody fights: before the start, and at the winner's. Whoever has just been sunk reads
// by whom, and no numbers.
static bool IsForShow() {
    const bool isOver = SeaMatch::Get() && !SeaMatch::_pGamePlayActive();
    const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
    const eCameraMods view = ControllerCamera::_pCurrentModType();
    return isOver || view == eCameraMods::PAN || (view == eCameraMods::SHIP_FOLLOW && player && player->_pIsDead());
}

DamageIndicator* ControllerDamageIndicators::Spawn() const {
    if (!_transSpawnTally || IsForShow() || !PoolHubLocal::_pExists() ||
        !ControllerCamera::IsInView(_transSpawnTally->Position()))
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
    label->SetColour(hit == eHit::TAKEN    ? _colourTaken
                     : hit == eHit::HEALED ? _colourHealed
                     : hit == eHit::DEALT  ? _colourDealt
                     : burns               ? _colourFire
                                           : _colourDefault);
}
void DamageIndicator::_pSize(float size) {
    _size = size;
    if (Label* const label = Text()) label->transform().SetLocalScale(Vec3::One() * (_size * Swell()));
    if (_picture) _picture->transform().SetLocalScale(Vec3::One() * Swell());
}

void DamageIndicator::_pPlace(Vec2 place) {
    _burst = 2;
    if (_picture) _picture->SetActive(false);
    if (Label* const label = Text()) label->transform().SetLocalPosition({place.x, place.y, 0});
}

void DamageIndicator::StandBeside(Vec2 end, const Ref<Sprite>& cause) {
    constexpr float Picture = 2.4f;  // metres, with a gap
    Label* const label = Text();
    if (!label) return;
    _burst = 1.4f;  // not over the own hull
    const float room = cause && _picture ? Picture : 0;
    label->transform().SetLocalPosition({end.x + room + label->TextSize().x * _size / 2, end.y, 0});
    if (_picture) _picture->SetActive(room > 0);
    if (room == 0) return;
    _icon->SetSprite(cause);
    _picture->transform().SetLocalPosition({end.x + Picture / 2, end.y, 0});
}

DamageIndicator* DamageIndicator::Take(const std::string& text, Vec3 place) {
    if (!PoolHubLocal::_pExists()) return nullptr;
    SceneObject* const object =
        PoolHubLocal::_pInstance()->RequestPooledObject(ePooledTypeLocal::DAMAGE_INDICATOR, true);
    if (!object) return nullptr;
    object->transform().SetPosition(place);
    object->SetActive(true);
    DamageIndicator& indicator = *object->Get<DamageIndicator>();
    indicator._pText(text);
    if (Label* const label = indicator.Text()) label->SetColour({});
    indicator._pPlace({});
    return &indicator;
}

// A word takes longer to read than a number.
void DamageIndicator::Say(const std::string& word, Vec3 place) {
    constexpr float Longer = 0.8f, Size = 0.9f;  // seconds; of a number's
    DamageIndicator* const indicator = Take(word, place);
    if (!indicator) return;
    indicator->_burst = 1;
    indicator->_pSize(Size);
    indicator->_timerLife = -Longer;
}

void DamageIndicator::ShowPicture(const Ref<Sprite>& picture, Vec3 place) {
    DamageIndicator* const indicator = Take("", place);
    if (!indicator || !indicator->_picture) return;
    indicator->_picture->SetActive(true);
    indicator->_picture->transform().SetLocalPosition({});
    indicator->_icon->SetSprite(picture);
    indicator->_pSize(1);
}

// It bursts out, shrinks to its size, and is gone soon.
float DamageIndicator::Swell() const {
    constexpr float burst = 0.14f, fades = 0.75f;  // seconds
    if (_timerLife < burst) return Lerp(_burst, 1, _timerLife / burst);
    return _timerLife < fades ? 1 : Clamp01((TIME_LIFE - _timerLife) / (TIME_LIFE - fades));
}

void DamageIndicator::EachFrame() {
    _timerLife += Time::Delta();
    if ((_timerLife >= TIME_LIFE || IsForShow()) && PoolHubLocal::_pExists()) {
        PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), ePooledTypeLocal::DAMAGE_INDICATOR);
        return;
    }
    _pSize(_size);
    transform().SetPosition(transform().Position() + transform().Up() * (RISE_RATE * Time::Delta()));
}
