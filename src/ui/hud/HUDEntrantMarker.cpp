#include "ui/hud/HUDEntrantMarker.h"

#include "engine/core/ViewExtensions.h"
#include "engine/data/MathHelper.h"
#include "match/ControllerNetworkGame.h"
#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/TextLocalisation.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/GameDataRecords.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/RectangleTransform.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Plight.h"

DESCRIBE(HUDEntrantMarker, Component, _txtPlayerName, _tmpHelper, _defualtNameColour, _nameLook, _teamNameLook,
         _nameGroup, _barOwn, _barEnemy, _barOwnLow, _barGroup, _tie, _lostHealth, _plight, _prizes, _goAlarm, _goPrey,
         _preyLook, _preyLookInHunt, _goFrost, _trick, _trickPlate, _ofOthers, _ofPlayer, _canvasGroup,
         _healthBarSlider, _healthBarFill_Green, _healthBarFill_Red, _goLocalPlayer, _gameObjRedTeamIcon,
         _gameObjBlueTeamIcon, _gameObjFlagContainer, _gameObjRedFlag, _gameObjBlueFlag, _gameObjSkullContainer,
         _gameObjZombieContainer, _goCrown, _goChestsRoot, _goCoinRoot, _txtChests, _txtCoins,
         OnHealthSliderValueChanged)

namespace {

constexpr int NO_TEAM_YET = -100;

using Extensions::Show;

void ShowNumber(const Ref<Label>& text, const Ref<SceneObject>& group, int number) {
    if (!text || !group) return;
    if (number != 0) text->SetText(std::to_string(number));
    Show(group, number != 0);
}

Rect About(Vec2 middle, Vec2 size) { return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}; }

const UserData* UserOf(const ActorVisualBoat* ship) {
    return ship && ship->_pActorDataBoat() ? ship->_pActorDataBoat()->_pUserData() : nullptr;
}

}  // namespace

void HUDEntrantMarker::OnCreation() { Show(_goChestsRoot, false); }

int HUDEntrantMarker::_pActorId() const { return _target && _target->_pActorData() ? _target->_pIdActor() : -1; }

float HUDEntrantMarker::_pTargetAlpha() const {
    if (!_target) return 1;
    const ActorDataBoat* const data = _target->_pActorDataBoat();
    const bool isHidden = data && data->CheckFlagBoat(eBoatFlags::DIVING) && !_target->_pIsPlayer();
    // In the film at the beginning all ships are in view, and their names would cover it.
    const bool isFilm = ControllerCamera::_pCurrentModType() == eCameraMods::LOOK_SWOOP_PAN;
    return isHidden || isFilm || _target->_pIsDead() || IsUnderFate() ? 0 : 1;
}

// At his wreck the player reads up there who has sunk him.
bool HUDEntrantMarker::IsUnderFate() const {
    constexpr float Words = 0.2f;  // above the middle: a share of the screen's height
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || own->_pIsAlive() || ControllerCamera::_pCurrentModType() != eCameraMods::SHIP_FOLLOW) return false;
    const auto* const screen =
        transform().Parent() ? transform().Parent()->Object().Get<RectangleTransform>() : nullptr;
    return screen && transform().LocalPosition().y > Words * screen->Size().y;
}

void HUDEntrantMarker::SetTarget(const Ref<ActorVisualBoat>& ship) {
    if (_target) Listen(*_target, false);
    _target = ship;
    _team = NO_TEAM_YET;
    Show(_gameObjRedTeamIcon, false);
    Show(_gameObjBlueTeamIcon, false);
    const bool isOwn = _target && _target->_pIsPlayer();
    Show(_goLocalPlayer, isOwn);
    if (_tie) Show(_tie->Object(), !isOwn);
    if (_plight) Show(_plight->Object(), isOwn);
    if (_healthBarFill_Red) _healthBarFill_Red->Get<Image>()->SetColour(isOwn ? _barOwnLow : _barEnemy);
    if (RectangleTransform* const bar = Bar()) bar->SetSize({isOwn ? BAR_WIDTH : BAR_WIDTH_OF_OTHERS, bar->Size().y});
    OnHealthSliderValueChanged();
    SetTeamColour(_defualtNameColour);
    UpdateName();
    UpdateTeamColours();
    _aside = _slide = _shift = {};
    _isBelow = _pIsAtHomeBelow();
    _room = {};
    _hidesName = false;
    if (RectangleTransform* const bar = Bar()) bar->SetLocalScale(Vec3::One());
    FollowShip();
    _slide = At(_isBelow);
    Push({});
    if (_lostHealth && _target) _lostHealth->Forget(_target->_pHealthNormalised());
    if (_canvasGroup) _canvasGroup->SetAlpha(_pTargetAlpha());

    const ActorLogicBoat* const logic = _target ? _target->_pActorLogicBoat() : nullptr;
    const ActorMessagesBoat* const synced = _target ? _target->_pActorMsgsBoat() : nullptr;
    SetChestNumber(logic ? logic->_pNumChests() : 0);
    SetCoinNumber(synced ? synced->_pCoinSync() : 0);
    SetFlagVisibility(_target && _target->_pHasFlag());
    SetSkullVisibility(_target && _target->_pHasSkull());
    SetZombieVisibility(false);
    if (_target) Listen(*_target, true);
    else SetCrownVisisbility(false);
}

void HUDEntrantMarker::Listen(ActorVisualBoat& ship, bool on) {
    const auto listen = [&](auto& event, auto operation) {
        if (on) event.Add(this, operation);
        else event.Remove(this, operation);
    };
    listen(ship._OnBoatChestNumberChange, &HUDEntrantMarker::SetChestNumber);
    listen(ship._OnHasFlagChanged, &HUDEntrantMarker::SetFlagVisibility);
    listen(ship._OnHasSkullChanged, &HUDEntrantMarker::SetSkullVisibility);
    listen(ship._OnHasCurseChanged, &HUDEntrantMarker::SetZombieVisibility);
    listen(ship._OnSetCrownVisibilityChanged, &HUDEntrantMarker::SetCrownVisisbility);
    if (ship._pActorMsgsBoat()) listen(ship._pActorMsgsBoat()->_pOnCoinSyncChanged, &HUDEntrantMarker::SetCoinNumber);
}

// After all ships have moved.
void HUDEntrantMarker::AfterEachFrame() {
    if (!_target) return;
    StackOutwards();
    GiveWay();
    PointAtShip();
    if (_healthBarSlider)
        _healthBarSlider->SetValue(
            MoveTowards(_healthBarSlider->Value(), _target->_pHealthNormalised(), SPEED_MOVE_FILL * Time::Delta()));
    Show(_goFrost, _target->_pActorLogicBoat() && _target->_pActorLogicBoat()->_pFreezesAttackers());
    ShowTrick();
    if (_target->_pIsPlayer()) _target->_pBarHeight(HeightOf(_pIsBelow()));
    if (_lostHealth && _healthBarSlider) _lostHealth->Follow(*_target, _healthBarSlider->Value());
    if (_canvasGroup && _canvasGroup->Alpha() != _pTargetAlpha())
        _canvasGroup->SetAlpha(MoveTowards(_canvasGroup->Alpha(), _pTargetAlpha(), SPEED_FADE * Time::Delta()));
    UpdateName();
    UpdateTeamColours();
}

void HUDEntrantMarker::FollowShip() {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_target || !camera || !transform().Parent()) return;
    const Vec3 position = _target->_pPosition();
    const float distance = (position - ControllerCamera::_pTransformCamera()->Position()).Length();
    if (_target->_pIsPlayer() && _target->_pIsAlive()) _referenceDistance = distance;
    // What is behind the camera has no place on the screen.
    const bool isAhead = Extensions::IsInFrontOfCamera(*camera, position);
    const float scale =
        std::min(_referenceDistance / (distance + 0.01f), SCALE_MAX) * (_target->_pIsPlayer() ? 1 : SCALE_OF_OTHERS);
    transform().SetLocalScale(isAhead ? Vec3::One() * scale : Vec3());
    if (!isAhead) return;
    if (_txtPlayerName) Show(_txtPlayerName->Object(), scale >= SCALE_TO_READ);
    _place = ScreenHelper::WorldToUISpace(*camera, position, *transform().Parent());
    Push({});
}

void HUDEntrantMarker::GiveWay() {
    const float step = 2 * SPEED_FADE * Time::Delta();
    const bool hidesName = _hidesName || (_plight && _plight->_pIsShown());
    if (_nameGroup) _nameGroup->SetAlpha(MoveTowards(_nameGroup->Alpha(), hidesName ? 0 : 1, step));
    if (_barGroup) _barGroup->SetAlpha(MoveTowards(_barGroup->Alpha(), _room.alpha, step));
    if (RectangleTransform* const bar = Bar()) {
        const float size = MoveTowards(bar->LocalScale().x, _room.scale, step);
        bar->SetLocalScale(Vec3::One() * size);
        if (_goLocalPlayer) _goLocalPlayer->transform().SetLocalScale({size, _pIsBelow() ? -size : size, 1});
    }
}

// Or the player would not know whose it was.
void HUDEntrantMarker::ShowTrick() {
    if (!_trick || !_trickPlate) return;
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    const bool fights = own && own->_pIsAlive() && !_target->_pIsPlayer();
    const eAbility ofOther = fights ? own->_pPlight()._pTrickBy(_pActorId()) : eAbility::NONE;
    const eAbility shown = fights && ofOther == eAbility::NONE
                               ? _target->_pActorLogicBoat()->_pPlight()._pTrickBy(own->_pIdActor())
                               : ofOther;
    Show(_trickPlate->Object(), shown != eAbility::NONE);
    if (shown == eAbility::NONE) return;
    constexpr float Beside = 104, Clearly = 2;  // units, metres
    const float east = _target->_pPosition().x - own->_pPosition().x;
    if (std::abs(east) > Clearly) _sideOfTrick = east > 0 || ControllerNetworkGame::_pIsTeamGame() ? 1 : -1;
    const Vec3 place = _trickPlate->transform().LocalPosition();
    _trickPlate->transform().SetLocalPosition({Beside * _sideOfTrick, place.y, place.z});
    _trickPlate->SetColour(ofOther == eAbility::NONE ? _ofPlayer : _ofOthers);
    Extensions::SetSpriteIfChanged(*_trick, GameData::_pInstance()->GetAbilityDataByInternalId(shown)->_pHudButton());
}

// None of it lies between the bar and its ship.
void HUDEntrantMarker::StackOutwards() const {
    const RectangleTransform* const bar = Bar();
    if (!bar) return;
    const auto place = [&](auto& part, float beyond) {
        if (part) Extensions::SetLocalY(part->transform(), bar->AnchoredPosition().y + Outwards() * beyond);
    };
    place(_txtPlayerName, TO_NAME);
    place(_plight, TO_PLIGHT);
    place(_prizes, TO_PRIZES);
}

// However far the bar has been pushed away; from below it points up.
void HUDEntrantMarker::PointAtShip() {
    constexpr float Length = 20, Overlap = 4, Corner = 20;
    const RectangleTransform* const bar = Bar();
    if (!_tie || !bar || transform().LocalScale().x <= 0) return;
    const Vec2 shift = _shift / (transform().LocalScale().x * bar->LocalScale().x);
    const bool isUnder = shift.y < BELOW_HULL / 2;
    const float most = bar->Size().x / 2 - Corner;
    _tie->SetSize({_tie->Size().x, isUnder ? Length : Length + std::max(shift.y, 0.f)});
    _tie->SetLocalScale({1, isUnder ? -1.f : 1.f, 1});
    _tie->SetAnchoredPosition({Clamp(-shift.x, -most, most), isUnder ? bar->Size().y - Overlap : Overlap});
}

RectangleTransform* HUDEntrantMarker::Bar() const {
    return _healthBarSlider ? _healthBarSlider->Object().Get<RectangleTransform>() : nullptr;
}
Rect HUDEntrantMarker::Around(Vec2 shift, const Rect& part) const {
    const float scale = transform().LocalScale().x;
    const Vec2 home = Bar() ? Bar()->AnchoredPosition() : Vec2();
    const Vec2 low = _place + shift + (home + part.Minimum()) * scale;
    return {low.x, low.y, part.width * scale, part.height * scale};
}
// Seen from near by the player's ship is larger, and his bar isn't.
float HUDEntrantMarker::HeightOf(bool isBelow) const {
    constexpr float Usual = 38;  // metres from the camera
    const float height = isBelow ? BELOW_HULL : Bar() ? Bar()->AnchoredPosition().y : 0;
    return _target && _target->_pIsPlayer() ? height * std::max(Usual / _referenceDistance, 1.f) : height;
}
bool HUDEntrantMarker::_pIsAtHomeBelow() const { return _target && _target->_pIsPlayer(); }

Vec2 HUDEntrantMarker::At(bool isBelow) const {
    const float home = Bar() ? Bar()->AnchoredPosition().y : 0;
    return Vec2{0, HeightOf(isBelow) - home} * transform().LocalScale().x;
}
Rect HUDEntrantMarker::_pBar(bool isBelow) const {
    return Bar() ? Around(At(isBelow), About({}, Bar()->Size() * Bar()->LocalScale().x)) : Rect();
}
Rect HUDEntrantMarker::_pBarWithSigns(bool isBelow) const { return Bar() ? Around(At(isBelow), Signs()) : Rect(); }
Rect HUDEntrantMarker::_pShownBar() const { return Bar() ? Around(_shift, Signs()) : Rect(); }
Rect HUDEntrantMarker::_pShownPlight() const { return HasPlight() ? AtPlight(_plight->_pPlace()) : Rect(); }
Rect HUDEntrantMarker::_pWordsOfPlight() const { return HasPlight() ? AtPlight(_plight->_pPlaceOfWords()) : Rect(); }
void HUDEntrantMarker::HideWordsOfPlight(bool on) {
    if (_plight) _plight->HideWords(on);
}
bool HUDEntrantMarker::HasPlight() const { return _plight && _plight->Object().IsActive() && _plight->_pIsShown(); }
Rect HUDEntrantMarker::AtPlight(const Rect& plate) const {
    return Around(_shift, {plate.x, plate.y + Outwards() * TO_PLIGHT, plate.width, plate.height});
}
Rect HUDEntrantMarker::_pShownName() const {
    return _txtPlayerName ? Around(_shift, About({0, Outwards() * TO_NAME}, _txtPlayerName->TextSize())) : Rect();
}

// What tells of a trick or of the storm stands before the bar or after it.
Rect HUDEntrantMarker::Signs() const {
    constexpr float Frame = 12, Mark = 44, Sign = 64, FromStorm = 150, ToTrick = 136;
    const float size = Bar()->LocalScale().x;
    const bool isOwn = _target && _target->_pIsPlayer();
    const Vec2 bar = (Bar()->Size() + Vec2{Frame, Frame} * (isOwn ? 1.f : 0.f)) * size;
    const bool isInStorm = isOwn && _target->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    const bool hasTrick = _trickPlate && _trickPlate->Object().IsActive();
    const float left = isInStorm                      ? FromStorm
                       : hasTrick && _sideOfTrick < 0 ? ToTrick
                                                      : bar.x / 2,
                right = hasTrick && _sideOfTrick > 0 ? ToTrick : bar.x / 2,
                height = isInStorm || hasTrick ? Sign
                         : _pIsNearlySunk()    ? std::max(bar.y, Mark * size)
                                               : bar.y;
    return {-left, -height / 2, left + right, height};
}
Rect HUDEntrantMarker::_pHull() const {
    constexpr float Deck = 0.5f, Sails = 3.2f, Masts = 0.5f;  // metres above the water; from the middle, a share
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_target || !camera || !transform().Parent()) return {};
    const HullShape hull = _target->Shape();
    const Vec3 aside = Cross(Vec3::Up(), hull.forward) * hull.halfWidth;
    const auto at = [&](float along, float height) { return hull.place + hull.forward * along + Vec3::Up() * height; };
    Vec2 low{INFINITY, INFINITY}, high = -low;
    for (const Vec3 place :
         {at(hull.bow, Deck), at(hull.stern, 0) + aside, at(hull.stern, 0) - aside, aside + hull.place,
          hull.place - aside, at(hull.bow * Masts, Sails), at(hull.stern * Masts, Sails)}) {
        const Vec2 seen = ScreenHelper::WorldToUISpace(*camera, place, *transform().Parent());
        low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
        high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 HUDEntrantMarker::_pWay() const {
    constexpr float Soon = 0.4f;  // seconds
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_target || !camera || !transform().Parent()) return {};
    const Vec3 there = _target->_pPosition() + _target->_pVelocity() * Soon;
    return ScreenHelper::WorldToUISpace(*camera, there, *transform().Parent()) - _place;
}

// Ships that only pass each other keep their bars where they are.
void HUDEntrantMarker::TakeSide(bool isBelow, bool isUrgent) {
    _sinceMove += Time::Delta();
    _sinceWish = isBelow == _isBelow ? 0 : _sinceWish + Time::Delta();
    if (_sinceWish <= TIME_TO_DECIDE || _sinceMove <= (isUrgent ? TIME_TO_SETTLE : TIME_AWAY)) return;
    _sinceMove = _sinceWish = 0;
    _isBelow = isBelow;
}

void HUDEntrantMarker::SlideTo(Vec2 aside) {
    constexpr float Slides = 0.08f;  // the eye can follow it
    _aside = aside;
    _slide = MathHelper::LambdaApproach(_slide, At(_isBelow) + aside, Slides);
    Push({});
}
void HUDEntrantMarker::Push(Vec2 way) {
    _shift = _slide + way;
    transform().SetLocalPosition({_place.x + _shift.x, _place.y + _shift.y, 0});
}

bool HUDEntrantMarker::_pIsNearlySunk() const {
    return _healthBarSlider && _healthBarSlider->Value() < HEALTH_GREEN_THRESHOLD;
}

void HUDEntrantMarker::UpdateName() {
    if (!_txtPlayerName) return;
    const UserData* const user = UserOf(_target.Get());
    if (!user) return _txtPlayerName->SetText("");
    if (_txtPlayerName->Text() == user->_pNickName()) return;
    _txtPlayerName->SetText(user->_pNickName());
    if (_tmpHelper) _tmpHelper->OnLanguageChanged();
}

void HUDEntrantMarker::UpdateTeamColours() {
    const UserData* const user = UserOf(_target.Get());
    if (!user || user->_pTeamId() == _team || !ControllerNetworkGame::_pGamePlayActive()) return;
    _team = user->_pTeamId();
    const bool isTeamGame = ControllerNetworkGame::_pIsTeamGame();
    const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    SetTeamColour(isTeamGame ? rules->GetTeamData(_team)._color : _defualtNameColour);
    const bool hasIcon = isTeamGame && !rules->_pHasCurse();
    Show(_gameObjRedTeamIcon, hasIcon && _team == 0);
    Show(_gameObjBlueTeamIcon, hasIcon && _team != 0);
}

// Who has no team is an enemy.
void HUDEntrantMarker::SetTeamColour(Colour colour) {
    const bool hasTeam = colour != _defualtNameColour, isOwn = _target && _target->_pIsPlayer();
    if (_healthBarFill_Green)
        _healthBarFill_Green->Get<Image>()->SetColour(isOwn ? _barOwn : hasTeam ? colour : _barEnemy);
    if (!_txtPlayerName) return;
    _txtPlayerName->SetColour(colour);
    _txtPlayerName->SetFontMaterial(hasTeam ? _teamNameLook : _nameLook);
}
void HUDEntrantMarker::SetChestNumber(int chests) { ShowNumber(_txtChests, _goChestsRoot, chests); }
void HUDEntrantMarker::SetCoinNumber(int coins) { ShowNumber(_txtCoins, _goCoinRoot, coins); }

// A ship carries the flag of the others.
void HUDEntrantMarker::SetFlagVisibility(bool visible) {
    Show(_gameObjFlagContainer, visible);
    Show(_gameObjRedFlag, _team != 0);
    Show(_gameObjBlueFlag, _team == 0);
}
void HUDEntrantMarker::SetSkullVisibility(bool visible) { Show(_gameObjSkullContainer, visible); }
void HUDEntrantMarker::SetZombieVisibility(bool) { Show(_gameObjZombieContainer, false); }
void HUDEntrantMarker::SetCrownVisisbility(bool visible) { Show(_goCrown, visible); }

void HUDEntrantMarker::OnHealthSliderValueChanged() {
    const bool isLow = _pIsNearlySunk();
    Show(_healthBarFill_Green, !isLow);
    Show(_healthBarFill_Red, isLow);
    Show(_goAlarm, isLow && _target && _target->_pIsPlayer());
    const bool isPrey = isLow && _target && !_target->_pIsPlayer();
    Show(_goPrey, isPrey);
    if (!isPrey || !_goPrey) return;
    const Ref<BaseSeaGameModeRules> rules =
        ControllerNetworkGame::_pExists() ? ControllerNetworkGame::_pInstance()->_pCurrentGameRules() : nullptr;
    const bool isHunt = rules && rules->_pObjective() == eObjective::SKULL;  // there a skull is what all are after
    Extensions::SetSpriteIfChanged(*_goPrey->Get<Image>(), isHunt ? _preyLookInHunt : _preyLook);
}
