#include "tutorial/ModFtueBR.h"

#include "ai/BrainActorBase.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController.h"
#include "ui/frontend/ScreenLayerSpotlight.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "weather/ControllerBattleArea.h"

namespace {

constexpr float RANGE_FOR_ATTACK = 14;  // metres between the ships
constexpr float FAR_AWAY = 95;          // the map shows nothing beyond
// Of the foe's health, until all has been tried: the first trick, too, shall be seen on his bar.
constexpr float LEAST_HEALTH = 0.7f, LEAST_HEALTH_AFTER_TRICK = 0.3f;
constexpr eCharacterPosition IN_FIGHT = eCharacterPosition::BETWEEN;  // a box would hide the foe and his bar
enum eButton { FIRE = 0, LOWER_TRICK = 1, UPPER_TRICK = 2 };

void Show(eButton button) {
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.ShowAbilityButton(button);
    hud.FlashAbilityButton(button);
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

void SpeakOf(ePopupCharacter character, const char* name, const char* key) {
    ScreenLayerCharacterPopup::ShowCharacter(name, IN_FIGHT, {{character, key}});
}

bool IsTooEarlyForTaps() { return ScreenLayerCharacterPopup::_pInstance()->_pIsInputBlocked(); }

Ref<ParticleSystem> SignOver(const ActorLogicBoat& ship, const char* sign) {
    return Clone(Resources::Load<SceneObject>(sign), &ship.Object())->Get<ParticleSystem>();
}

bool IsOpenSea(Vec3 place) {
    constexpr float ROOM = 9;
    std::array<Ref<Collider>, 1> found;
    return place.Length() < ControllerBattleArea::_pRadiusCurrent() - ROOM &&
           Physics::Overlap(place, ROOM, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore, found) == 0;
}

}  // namespace

ModFtueBR::ModFtueBR() : ModularFTUEBase(eModule::MODFTUE_BR) {
    AddLessons();
    _firstFreeStep = int(_steps.size());
    AddVictory();
    _firstLootStep = int(_steps.size());
    AddLoot();
}

void ModFtueBR::AddLessons() {
    const auto isNear = [this] { return IsSilent() && IsInRange(); };
    Add({// To steer.
         [this] { return FindShips(); },
         Wait(CountDown::TIME_PER_STAGE),  // until the last word of the countdown is gone
         Once(&IsSilent, [] { Say({"FTUE_MSG_01_BR"}, eCharacterPosition::TOP); }),
         Once(&IsSilent, [this] { TeachSteering(); }), Once(&IsSilent, &CloseSpotlight),
         [this] { return HasSteered(); }});
    Add({// To find the foe.
         Once(&IsSilent,
              [this] {
                  Praise();
                  ShowMap();
              }),
         Wait(2), Once(&Always, [] { Say({"FTUE_MSG_03BR"}, eCharacterPosition::TOP); }),
         Once(&IsSilent, &CloseSpotlight)});
    Add({// To fire.
         Once(isNear, [this] { TeachGuns(); }), [this] { return HasFired(); },
         Once([this] { return HasHit(); },
              [this] {
                  CloseFinger();
                  Praise();
                  DPadSea::_pInstance()->_pHideDpad(true);
              })});
    Add({// To use the tricks.
         Once(isNear,
              [] {
                  Say({"FTUE_MSG_06_BR_ENEMYATTACK"}, IN_FIGHT);
                  ScreenLayerCharacterPopup::_pInstance()->StandFor(2);  // he is still firing
              }),
         Once(isNear, [this] { TeachFirstTrick(); }),
         [this] {
             ShowWhenNear(ScreenHUD::_pInstance()->_pTransAbility2Button());
             HelpCrew();
             return IsSilent() && _usedTricks[0];
         },
         Once(&Always,
              [this] {
                  CloseFinger();
                  Praise();
              }),
         Wait(5), Once(isNear, [this] { TeachSecondTrick(); }),
         [this] {
             ShowWhenNear(ScreenHUD::_pInstance()->_pTransAbility1Button());
             return IsSilent() && _usedTricks[1];
         },
         Once(&Always, [this] {
             CloseFinger();
             Praise();
         })});
}

void ModFtueBR::AddVictory() {
    Add({Once(&Always, [this] { SetFree(); }),
         Once([this] { return IsDecided(); },
              [this] {
                  if (_playerBoat && _playerBoat->_pIsAlive())
                      Say({"FTUE_MSG_08_BR_ENEMYDEFEAT"}, eCharacterPosition::ASIDE);
              }),
         [] { return IsUp<ScreenResultsSeaBattle>() || IsUp<ScreenLootCollected>(); }, Wait(2.5f),
         Once(&Always,
              [] {
                  if (IsUp<ScreenResultsSeaBattle>())
                      ScreenLayerTutorialFinger::ShowFinger(
                          *ScreenResultsSeaBattle::_pInstance()->_pTransContinueButton(),
                          ScreenLayerTutorialFinger::BESIDE_TEXT);
              }),
         Once([] { return IsUp<ScreenLootCollected>() && IsSilent(); }, &CloseFinger)});
}

// Until the player leaves it.
void ModFtueBR::AddLoot() {
    const auto isPresented = [] { return ScreenLootCollected::_pInstance()->_pIsPresented(); };
    Add({Once(&Always, [this] { _pIsInputBlocked(true); }),
         Once(isPresented,
              [this] {
                  _pIsInputBlocked(false);
                  Say({"FTUE_MSG_15BR_plural"}, eCharacterPosition::ASIDE);
                  ScreenLayerTutorialFinger::ShowFinger(ScreenLootCollected::_pInstance()->_pTransBtnContinue(),
                                                        ScreenLayerTutorialFinger::BESIDE_TEXT);
              }),
         [] { return false; }});
}

// A battle can be over at any time.
void ModFtueBR::Update() {
    GrumbleWhenHit();
    if (_pCurrentStep() > 0 && _pCurrentStep() < _firstFreeStep) {
        KeepFoeAfloat();
        const bool isTold = ScreenLayerCharacterPopup::_pInstance()->_pIsSpeaking();
        Freeze(isTold || !_isHelmGiven);
        if (isTold && IsInRange()) TurnWhileTold();
        if (IsDecided()) GoTo(_firstFreeStep);
    }
    if (_pCurrentStep() > 0 && !IsDecided()) KeepFoeNear();
    ModularFTUEBase::Update();
}

// ---- its beginning and end ----

bool ModFtueBR::CheckTrigger() {
    const auto& match = ControllerNetworkGame::_pInstance();
    const auto rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!rules || rules->_pGameType() != eGameTypes::FTUE ||
        ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::FTUE)
        return false;
    if (ControllerNetworkGame::_pGamePlayActive()) return true;
    // Or somebody fires as the match begins, with a button that is gone.
    if (const auto& hud = ScreenHUD::_pInstance()) hud->HideAbilityButtons();
    ShowPad(false);  // it would go again at once
    return false;
}

void ModFtueBR::OnStart() {
    _fireCount = 0;
    _usedTricks = {};
    _isTrickWanted = _isHelmGiven = false;
    ScreenLayerCharacterPopup::_pInstance()->_OnObeyed.Add(this, &ModFtueBR::OnObeyed);
}

// The match has been left, at whatever step.
bool ModFtueBR::IsOver() const {
    return !ControllerNetworkGame::_pExists() || IsUp<ScreenLoadingGeneric>() ||
           (_pCurrentStep() >= _firstLootStep && !IsUp<ScreenLootCollected>());
}

void ModFtueBR::OnExit() {
    const Ref<GameData> data = GameData::_pInstance();
    data->_noAttack = data->_noMove = data->_aiOnly = false;
    if (const auto& hud = ScreenHUD::_pInstance()) {
        for (const eButton button : {FIRE, LOWER_TRICK, UPPER_TRICK}) hud->ShowAbilityButton(button);
        hud->SetMinimapAlpha(1);
    }
    ForgetButtons();
    for (const Ref<ParticleSystem>& sign : {_praise, _grumble})
        if (sign) Destroy(sign->Object());
    if (const auto& pad = DPadSea::_pInstance()) {
        pad->_pHideDpad(true);
        pad->ShowLearnt(0);
    }
    ShowPad(true);
    Freeze(false);
    if (const auto& popup = ScreenLayerCharacterPopup::_pInstance())
        popup->_OnObeyed.Remove(this, &ModFtueBR::OnObeyed);
    if (!IsSilent()) ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
}

void ModFtueBR::ForgetButtons() {
    if (const auto& hud = ScreenHUD::_pInstance()) hud->_pOnFirePressed.Remove(this, &ModFtueBR::OnFire);
    if (_abilityInterface)
        for (int trick = 0; trick < 2; ++trick)
            _abilityInterface->_pBtnsActive()[size_t(trick)]->_pOnButtonPressed.Remove(this, &ModFtueBR::OnTrick,
                                                                                       trick);
    _abilityInterface = nullptr;
}

// ---- the battle ----

bool ModFtueBR::FindShips() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    _playerBoat = ActorDataBoat::FindLocalPlayerBoat();
    if (!roster || !_playerBoat) return false;
    const auto bots = roster->_pUsersBotInRoom();
    _botBoat = bots.empty() ? nullptr : bots.front()->_pActorAssigned().As<ActorLogicBoat>();
    const bool isHelpedByAstro =
        ControllerModularFTUE::_pInstance()->_pSelectedCoreFtueChar1() == "Crew11_AstroNautical";
    if (_botBoat) _botBoat->_pHealth(_botBoat->_pHealthMax() * (isHelpedByAstro ? 0.8f : 0.5f));
    const Ref<GameData> data = GameData::_pInstance();
    data->_noMove = data->_noAttack = true;
    ScreenHUD::_pInstance()->HideAbilityButtons();
    ScreenHUD::_pInstance()->SetMinimapAlpha(0);
    _praise = SignOver(*_playerBoat, "Tutorial/Praise");
    if (_botBoat) _grumble = SignOver(*_botBoat, "Tutorial/Grumble");
    return true;
}

void ModFtueBR::Freeze(bool on) const {
    ActorDataBoat* const data = _playerBoat ? _playerBoat->_pActorDataBoat() : nullptr;
    if (data && data->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND) != on)
        data->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, on);
}

float ModFtueBR::_pDistance() const { return Distance(_playerBoat->_pPosition(), _botBoat->_pPosition()); }
bool ModFtueBR::IsInRange() const { return _playerBoat && _botBoat && _pDistance() < RANGE_FOR_ATTACK; }

void ModFtueBR::KeepFoeNear() const {
    if (_pDistance() > FAR_AWAY) MoveFoeAbeam();
}

// Out of sight, and best due east or west: there no words hide him when the player arrives, and up or down on the pad turns
// a side to him.
void ModFtueBR::MoveFoeAbeam() const {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera || Extensions::IsInView(*camera, _botBoat->_pPosition(), 0.1f)) return;
    const Vec3 own = _playerBoat->_pPosition();
    const float side = _botBoat->_pPosition().x < own.x ? -1 : 1;
    for (const float angle : {90, -90, 70, 110, -70, -110, 50, 130, 20, 160})
        for (const float away : {45, 60}) {
            const Vec3 way = Quat::About(Vec3::Up(), angle * side) * Vec3::Forward(), place = own + way * away;
            if (IsOpenSea(place) && !Extensions::IsInView(*camera, place, 0.1f))
                return _botBoat->Teleport(place, Cross(Vec3::Up(), way));
        }
}

bool ModFtueBR::IsBroadside() const {
    constexpr float Aside = 0.87f;  // within 30 degrees
    const Vec3 way = (_botBoat->_pPosition() - _playerBoat->_pPosition()).Normalised();
    return std::abs(Dot(_playerBoat->_pRight(), way)) > Aside;
}

void ModFtueBR::TurnTo(Vec3 way) const {
    constexpr float HASTE = 2.5f;
    _playerBoat->_pForward((_playerBoat->_pForward() + way.Normalised() * (HASTE * Time::Delta())).Normalised());
}

void ModFtueBR::TurnBroadside() const {
    const Vec3 way = _botBoat->_pPosition() - _playerBoat->_pPosition(), across{way.z, 0, -way.x};
    TurnTo(Dot(_playerBoat->_pForward(), across) < 0 ? -across : across);
}

// Whoever happens to arrive with a side to the foe would not learn to turn it. What he is told to do after that shall hit.
void ModFtueBR::TurnWhileTold() const {
    if (_fireCount > 0) TurnBroadside();
    else if (IsTooEarlyForTaps()) TurnTo(_botBoat->_pPosition() - _playerBoat->_pPosition());
}

// It sees nobody right ahead, nor while the ship lies still; but here the trick can only be meant for him.
void ModFtueBR::HelpCrew() {
    if (IsToBeTurned()) TurnBroadside();
    if (IsInRange() && _playerBoat->_pBrain()) _playerBoat->_pBrain()->_pIdActorBestTarget(_botBoat->_pIdActor());
    if (!_isTrickWanted || _usedTricks[0] || !_playerBoat->_pHasTargetValid()) return;
    _isTrickWanted = false;
    _abilityInterface->_pBtnsActive()[0]->OnBtnUseAbility();
}

// Or the ship would not do what it is told.
void ModFtueBR::OnObeyed() {
    if (_pCurrentStep() == 0 || IsDecided()) return;
    Freeze(false);
    _isTrickWanted = bool(_abilityInterface);
}

// Elsewhere there is nothing to hit, and the arrow shows the way.
void ModFtueBR::ShowWhenNear(const Transform& button) const {
    constexpr float MARGIN = 4;
    const bool isShown = ScreenLayerTutorialFinger::_pInstance()->_pIsAt(button);
    if (isShown && _pDistance() > RANGE_FOR_ATTACK + MARGIN) CloseFinger();
    if (!isShown && IsInRange()) ScreenLayerTutorialFinger::ShowFinger(button);
}

bool ModFtueBR::IsSteering() const {
    return _playerBoat->_pController() && _playerBoat->_pController()->_pHasActiveInput();
}

bool ModFtueBR::IsDecided() const {
    return !_botBoat || _botBoat->_pIsDead() || !_botBoat->_pIsInUse() || !_playerBoat || _playerBoat->_pIsDead() ||
           IsUp<ScreenResultsSeaBattle>() || IsUp<ScreenLootCollected>();
}

void ModFtueBR::Praise() const {
    if (!_praise) return;
    _praise->Play();
    SoundFacade::PlayOneShotSFX("GAME_CREW_CHEER");
}

// He doesn't fire back, but he isn't made of wood.
void ModFtueBR::GrumbleWhenHit() {
    if (!_grumble || !_botBoat) return;
    if (_botBoat->_pIsDead()) return _grumble->Clear();
    const float before = std::exchange(_foeHealth, _botBoat->_pHealth());
    if (_foeHealth >= before || _grumble->IsPlaying()) return;
    _grumble->Play();
    SoundFacade::PlayOneShotSFX("GAME_OBST_GROWL");
}

// There is no third trick to learn, but a second one.
void ModFtueBR::KeepFoeAfloat() const {
    const float least = _usedTricks[0] ? LEAST_HEALTH_AFTER_TRICK : LEAST_HEALTH;
    if (_botBoat && _botBoat->_pIsAlive())
        _botBoat->_pHealth(std::max(_botBoat->_pHealth(), _botBoat->_pHealthMax() * least));
}

// ---- lessons ----

void ModFtueBR::ShowPad(bool on) {
    if (const auto& pad = DPadSea::_pInstance()) pad->Object().SetActive(on);
}

void ModFtueBR::TeachSteering() {
    _isHelmGiven = true;
    ShowPad(true);
    Say({"FTUE_MSG_02"}, eCharacterPosition::TOP);
    DPadSea& pad = *DPadSea::_pInstance();
    pad._pHideDpad(false);
    PointAt(pad.transform());
    ScreenLayerTutorialFinger::_pInstance()->PlaySlideAnim();
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

// Not to who steers: the finger would hide what he does.
void ModFtueBR::ShowStick() const {
    const Transform& pad = DPadSea::_pInstance()->transform();
    if (IsSteering()) return CloseFinger();
    if (ScreenLayerTutorialFinger::_pInstance()->_pIsAt(pad)) return;
    ScreenLayerTutorialFinger::ShowFinger(pad);
    ScreenLayerTutorialFinger::_pInstance()->PlaySlideAnim();
}

bool ModFtueBR::HasSteered() {
    constexpr float LESSON = 5;  // seconds of it
    ShowStick();
    const bool isDone = IsSteering() && HasWaited(LESSON);
    DPadSea::_pInstance()->ShowLearnt(isDone ? 0 : _pWaited() / LESSON);
    return isDone;
}

void ModFtueBR::ShowMap() const {
    CloseFinger();
    MoveFoeAbeam();
    DPadSea::_pInstance()->_pHideDpad(true);
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.SetMinimapAlpha(1);
    constexpr float Round = 0.74f;  // the frame lies close round the map, which stands in a corner
    ScreenLayerSpotlight::ShowSpotlight(hud._pTransMiniMap(), Round, false);  // he is still steering
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

void ModFtueBR::TeachGuns() {
    Say({"FTUE_MSG_06BR"}, IN_FIGHT);
    DPadSea::_pInstance()->_pHideDpad(false);
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.HideAbilityButtons();
    Show(FIRE);
    hud._pOnFirePressed.Add(this, &ModFtueBR::OnFire);
}

// The finger calls for a shot only when one can hit.
void ModFtueBR::GuideShot(bool isHelped) const {
    const Transform& button = ScreenHUD::_pInstance()->_pTransFireButton();
    if (IsBroadside()) {
        if (!ScreenLayerTutorialFinger::_pInstance()->_pIsAt(button)) ScreenLayerTutorialFinger::ShowFinger(button);
    } else if (IsInRange()) {
        ShowStick();
        if (isHelped) TurnBroadside();
    } else CloseFinger();
}

// Who cannot turn his ship is helped.
bool ModFtueBR::IsToBeTurned() {
    constexpr float PATIENCE = 4;  // seconds near the foe
    return IsSilent() && IsInRange() && !IsBroadside() && HasWaited(PATIENCE);
}

bool ModFtueBR::HasFired() {
    if (IsTooEarlyForTaps()) return false;
    GuideShot(IsToBeTurned());
    return IsSilent() && _fireCount > 0;
}

// Who fires into the sea at first has time for another broadside.
bool ModFtueBR::HasHit() {
    constexpr float LONGEST = 5;  // seconds
    GuideShot(true);
    return _botBoat->_pHealthNormalised() < 1 || HasWaited(LONGEST);
}

void ModFtueBR::TeachFirstTrick() {
    const std::string& helper = ControllerModularFTUE::_pInstance()->_pSelectedCoreFtueChar1();
    if (helper == "Crew11_AstroNautical") SpeakOf(ePopupCharacter::ASTRO, "CREW.ARMSTRONG.NAME", "FTUE_MSG_07BR");
    else SpeakOf(ePopupCharacter::SCURVY, "CREW.SCURVY.NAME", "FTUE_MSG_09BR");
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.HideAbilityButtons();
    Show(LOWER_TRICK);
    ScreenLayerTutorialFinger::ShowFinger(hud._pTransAbility2Button());
    ForgetButtons();
    for (const Ref<AbilityInterface>& buttons : hud._pAbilityInterfaces())
        if (buttons->Object().IsActive() && buttons->_pBtnsActive().size() > 1) _abilityInterface = buttons;
    if (!_abilityInterface) return GoTo(_firstFreeStep);
    for (int trick = 0; trick < 2; ++trick)
        _abilityInterface->_pBtnsActive()[size_t(trick)]->_pOnButtonPressed.Add(this, &ModFtueBR::OnTrick, trick);
}

void ModFtueBR::TeachSecondTrick() {
    SpeakOf(ePopupCharacter::SPARKY, "CREW.NAME.SPARKY", "FTUE_MSG_08BR");
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.HideAbilityButtons();
    Show(UPPER_TRICK);
    ScreenLayerTutorialFinger::ShowFinger(hud._pTransAbility1Button());
}

void ModFtueBR::SetFree() {
    StopPointing();
    if (!IsSilent()) ScreenLayerCharacterPopup::_pInstance()->CloseScreen(true);
    for (const eButton button : {FIRE, LOWER_TRICK, UPPER_TRICK}) ScreenHUD::_pInstance()->ShowAbilityButton(button);
    Freeze(false);
}
