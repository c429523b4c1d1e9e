/*
 * Keeps one marker over one ship: name, team icon, health bar, chests, coins, flag, skull and
 * crown. SetTarget binds it: it lets go of the former ship's events, draws the new ship's state at
 * once and then listens to the new ship. From there on the things carried change through those
 * events, while AfterEachFrame polls place, health, name, team and alpha. The markers share
 * _referenceDistance, which the marker of the player's own living ship writes and the others read
 * for their size.
 */
#include "ui/hud/HUDEntrantMarker.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/TextLocalisation.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameDataRecords.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(HUDEntrantMarker, Component, _txtPlayerName, _tmpHelper, _defualtNameColour, _nameLook, _teamNameLook,
         _canvasGroup, _healthBarSlider, _healthBarFill_Green, _healthBarFill_Red, _gameObjRedTeamIcon,
         _gameObjBlueTeamIcon, _gameObjFlagContainer, _gameObjRedFlag, _gameObjBlueFlag, _gameObjSkullContainer,
         _gameObjZombieContainer, _goCrown, _goChestsRoot, _goCoinRoot, _txtChests, _txtCoins,
         OnHealthSliderValueChanged)

namespace {

constexpr int NO_TEAM_YET = -100;

using Extensions::Show;

// Zero hides the group and leaves the old text in it, unseen; 3 writes "3" and shows it. With
// either part missing nothing changes.
void ShowNumber(const Ref<Label>& text, const Ref<SceneObject>& group, int number) {
    if (!text || !group) return;
    if (number != 0) text->SetText(std::to_string(number));
    Show(group, number != 0);
}

const UserData* UserOf(const ActorVisualBoat* ship) {
    return ship && ship->_pActorDataBoat() ? ship->_pActorDataBoat()->_pUserData() : nullptr;
}

}  // namespace

int HUDEntrantMarker::_pActorId() const { return _target && _target->_pActorData() ? _target->_pIdActor() : -1; }

// The alpha to fade towards, not the present one: 0 on the swoop, for a dead ship and for
// another's dive. The player still sees his own marker while diving, and a marker without a ship
// stays at 1.
float HUDEntrantMarker::_pTargetAlpha() const {
    if (!_target) return 1;
    // On its flight at the beginning of an event the camera looks along the sea: all names would lie upon each other.
    if (ControllerCamera::_pCurrentModType() == eCameraMods::LOOK_SWOOP_PAN) return 0;
    const ActorDataBoat* const data = _target->_pActorDataBoat();
    const bool isHidden = data && data->CheckFlagBoat(eBoatFlags::DIVING) && !_target->_pIsPlayer();
    return isHidden || _target->_pIsDead() ? 0 : 1;
}

void HUDEntrantMarker::SetTarget(const Ref<ActorVisualBoat>& ship) {
    // Before _target changes, or the former ship would go on calling this marker.
    if (_target) Listen(*_target, false);
    _target = ship;
    // Forgotten before UpdateTeamColours, which skips a team it has already shown; and that call
    // comes before SetFlagVisibility, which picks the flag's colour by _team.
    _team = NO_TEAM_YET;
    Show(_gameObjRedTeamIcon, false);
    Show(_gameObjBlueTeamIcon, false);
    OnHealthSliderValueChanged();
    SetTeamColour(_defualtNameColour);
    UpdateName();
    UpdateTeamColours();
    if (_target) Place(*_target);
    // Set outright: a new target must not fade in from the alpha of the former one.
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

// Adds and removes through one list, so that what SetTarget subscribes it can also take back.
// Another event belongs in this list, not in SetTarget.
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
    Place(*_target);
    // The bar glides instead of jumping: at 1.5 bars a second a fall from 1 to 0.4 takes 0.4
    // seconds.
    if (_healthBarSlider)
        _healthBarSlider->SetValue(
            MoveTowards(_healthBarSlider->Value(), _target->_pHealthNormalised(), SPEED_MOVE_FILL * Time::Delta()));
    if (_canvasGroup && _canvasGroup->Alpha() != _pTargetAlpha())
        _canvasGroup->SetAlpha(MoveTowards(_canvasGroup->Alpha(), _pTargetAlpha(), SPEED_FADE * Time::Delta()));
    UpdateName();
    UpdateTeamColours();
}

void HUDEntrantMarker::Place(const ActorVisualBoat& ship) {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera || !transform().Parent()) return;
    const Vec3 position = ship._pPosition();
    const float distance = (position - ControllerCamera::_pTransformCamera()->Position()).Length();
    // Kept when the player's ship is sunk: the other markers go on being measured by its last
    // distance.
    if (ship._pIsPlayer() && ship._pIsAlive()) _referenceDistance = distance;
    // What is behind the camera has no place on the screen.
    const bool isAhead = Extensions::IsInFrontOfCamera(*camera, position);
    // Size against the player's own ship: with a reference of 33 metres a ship at 66 gets about
    // 0.5, one at 10 would get 3.3 and is held at 2. The 0.01 keeps the divisor above zero.
    const float scale = std::min(_referenceDistance / (distance + 0.01f), SCALE_MAX);
    // Scale zero hides it without touching its active state or its alpha.
    transform().SetLocalScale(isAhead ? Vec3::One() * scale : Vec3());
    if (!isAhead) return;
    const Vec2 place = ScreenHelper::WorldToUISpace(*camera, position, *transform().Parent());
    transform().SetLocalPosition({place.x, place.y, 0});
}

void HUDEntrantMarker::UpdateName() {
    if (!_txtPlayerName) return;
    const UserData* const user = UserOf(_target.Get());
    if (!user) return _txtPlayerName->SetText("");
    // Called each frame; the text is written and _tmpHelper told only when the nickname differs.
    if (_txtPlayerName->Text() == user->_pNickName()) return;
    _txtPlayerName->SetText(user->_pNickName());
    if (_tmpHelper) _tmpHelper->OnLanguageChanged();
}

void HUDEntrantMarker::UpdateTeamColours() {
    const UserData* const user = UserOf(_target.Get());
    // Until play is active _team stays as it was, so the next frame tries again; afterwards the
    // rest runs only when the team changes.
    if (!user || user->_pTeamId() == _team || !ControllerNetworkGame::_pGamePlayActive()) return;
    _team = user->_pTeamId();
    const bool isTeamGame = ControllerNetworkGame::_pIsTeamGame();
    const Ref<BaseSeaGameModeRules>& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    SetTeamColour(isTeamGame ? rules->GetTeamData(_team)._color : _defualtNameColour);
    const bool hasIcon = isTeamGame && !rules->_pHasCurse();
    Show(_gameObjRedTeamIcon, hasIcon && _team == 0);
    Show(_gameObjBlueTeamIcon, hasIcon && _team != 0);
}

void HUDEntrantMarker::SetTeamColour(Colour colour) {
    if (!_txtPlayerName) return;
    _txtPlayerName->SetColour(colour);
    _txtPlayerName->SetFontMaterial(colour == _defualtNameColour ? _nameLook : _teamNameLook);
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
    // 0.333 itself still counts as green; without a slider the red fill is shown.
    const bool isWell = _healthBarSlider && _healthBarSlider->Value() >= HEALTH_GREEN_THRESHOLD;
    Show(_healthBarFill_Green, isWell);
    Show(_healthBarFill_Red, !isWell);
}
