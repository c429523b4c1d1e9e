/*
 * Leads the player through his first battle: steering, map, guns, two tricks, victory and loot.
 * The constructor joins these into one list of steps, and their order matters, since FindShips in
 * the first step finds the ships that the later ones use without asking. Most lessons follow one
 * pattern: freeze the ship, speak and show a button, then let it go when the speech is over.
 * Update cuts the lessons short once the battle is decided, and OnExit undoes whatever a step may
 * have left behind.
 */
#include "tutorial/ModFtueBR.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController.h"
#include "ships/abilities/AbilityInGame.h"
#include "ui/frontend/ScreenLayerSpotlight.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/hud/DPadSea.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

constexpr float RANGE_FOR_ATTACK = 14;                                // metres between the ships
constexpr eCharacterPosition IN_FIGHT = eCharacterPosition::BETWEEN;  // a box would hide the foe and his bar
// These number the buttons of the HUD, not the tricks in _usedTricks: there 0 is the upper trick,
// taught first, and 1 the lower one.
enum eButton { FIRE = 0, LOWER_TRICK = 1, UPPER_TRICK = 2 };

void ShowAlone(eButton button) {
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.HideAbilityButtons();
    hud.ShowAbilityButton(button);
    hud.FlashAbilityButton(button);
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

void SpeakOf(ePopupCharacter character, const char* name, const char* key) {
    ScreenLayerCharacterPopup::ShowCharacter(name, IN_FIGHT, {{character, key}});
}

bool IsHelpedByAstro() {
    return ControllerModularFTUE::_pInstance()->_pSelectedCoreFtueChar1() == "Crew11_AstroNautical";
}

}  // namespace

ModFtueBR::ModFtueBR() : ModularFTUEBase(eModule::MODFTUE_BR) {
    AddSteering();
    AddGuns();
    AddTricks();
    // Steering has 9 steps, guns 5 and tricks 9, so this is 23, the index of the step that calls
    // SetFree. Whatever must be skipped when the battle ends early has to be added before this
    // line.
    _firstFreeStep = int(_steps.size());
    AddVictory();
    AddLoot();
}

void ModFtueBR::AddSteering() {
    Add({[this] { return FindShips(); }, Once(&IsSilent, [] { Say({"FTUE_MSG_01_BR"}, eCharacterPosition::TOP); }),
         Once(&IsSilent, [this] { TeachSteering(); }),
         Once(&IsSilent,
              [this] {
                  Freeze(false);
                  // The ship is let go before the next step, which waits for the player to steer
                  // it.
                  CloseSpotlight();
              }),
         [this] { return IsSteering() && HasWaited(5); }, Once(&IsSilent, [this] { ShowMap(); }), Wait(2),
         Once(&Always, [] { Say({"FTUE_MSG_03BR"}, eCharacterPosition::TOP); }), Once(&IsSilent, [this] {
             Freeze(false);
             CloseSpotlight();
         })});
}

void ModFtueBR::AddGuns() {
    Add({Once([this] { return IsInRange(); }, [this] { Freeze(true); }), Once(&IsSilent, [this] { TeachGuns(); }),
         Once(&IsSilent, [this] { Freeze(false); }), Once([this] { return _fireCount > 0; }, &CloseFinger),
         [this] { return HasFiredEnough(); }});
}

void ModFtueBR::AddTricks() {
    // The ships may have drifted apart since the last lesson, so a trick is brought up only when
    // the foe is in range again and nobody speaks.
    const auto isNear = [this] { return IsSilent() && IsInRange(); };
    Add({Once(isNear,
              [this] {
                  // From here on shots are no longer counted. OnExit removes the handler as well,
                  // for a battle that ends before this step.
                  ScreenHUD::_pInstance()->_pOnFirePressed.Remove(this, &ModFtueBR::OnFire);
                  Say({"FTUE_MSG_06_BR_ENEMYATTACK"}, IN_FIGHT);
                  Freeze(true);
              }),
         Once(&IsSilent, [this] { Freeze(false); }), Once(isNear, [this] { TeachFirstTrick(); }),
         Once(&IsSilent, [this] { Freeze(false); }), [this] { return HasUsedFirstTrick(); }, Wait(5),
         Once(&IsSilent,
              [this] {
                  SpeakOf(ePopupCharacter::SPARKY, "CREW.NAME.SPARKY", "FTUE_MSG_08BR");
                  Freeze(true);
                  ShowAlone(LOWER_TRICK);
                  ScreenLayerTutorialFinger::ShowFinger(ScreenHUD::_pInstance()->_pTransAbility2Button());
              }),
         Once(&IsSilent, [this] { Freeze(false); }), Once([this] { return _usedTricks[1]; }, &CloseFinger)});
}

void ModFtueBR::AddVictory() {
    Add({Once(&Always, [this] { SetFree(); }),
         Once([this] { return IsDecided(); },
              [this] {
                  // The step is done whoever has lost; the praise is for a sunk foe alone, and a
                  // player who went down hears nothing.
                  if (_botBoat && _botBoat->_pIsDead()) Say({"FTUE_MSG_08_BR_ENEMYDEFEAT"}, eCharacterPosition::ASIDE);
              }),
         [] { return IsUp<ScreenResultsSeaBattle>() || IsUp<ScreenLootCollected>(); }, Wait(2.5f)});
}

void ModFtueBR::AddLoot() {
    Add({[] {
             const auto& results = ScreenResultsSeaBattle::_pInstance();
             // Asked every frame, as the results may be covered or give way to the loot. The
             // finger stays on their button while they are on top and is closed otherwise.
             if (IsOnTop(results))
                 KeepFingerAt(*results->_pTransContinueButton(), ScreenLayerTutorialFinger::BESIDE_TEXT);
             else CloseFinger();
             return IsUp<ScreenLootCollected>() && IsSilent();
         },
         WaitUntouched(4, [] { Say({"FTUE_MSG_15BR_plural"}, eCharacterPosition::ASIDE); }),
         Once(&IsSilent,
              [] {
                  ScreenLayerTutorialFinger::ShowFinger(ScreenLootCollected::_pInstance()->_pTransBtnContinue(),
                                                        ScreenLayerTutorialFinger::BESIDE_TEXT);
              }),
         [] { return !IsUp<ScreenLootCollected>(); }});
}

// A battle can be over at any time.
void ModFtueBR::Update() {
    // This runs before the steps, which read both ships without a check, and so keeps them from a
    // ship that is gone. Step 0 is left out because the ships have not been looked up yet: a
    // missing one counts as decided, and the lesson would jump to its end before it began.
    if (_pCurrentStep() > 0 && _pCurrentStep() < _firstFreeStep && IsDecided()) GoTo(_firstFreeStep);
    ModularFTUEBase::Update();
}

// ---- its beginning and end ----

bool ModFtueBR::CheckTrigger() {
    return ControllerNetworkGame::_pGamePlayActive() &&
           ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::FTUE &&
           ControllerNetworkGame::_pInstance()->_pCurrentGameType() == eGameTypes::FTUE;
}

void ModFtueBR::OnStart() {
    // The object outlives a match, so the counts of an earlier one must not finish these lessons.
    _fireCount = 0;
    _usedTricks = {};
}

// The match has been left, at whatever step.
bool ModFtueBR::IsOver() const { return !ControllerNetworkGame::_pExists() || IsUp<ScreenLoadingGeneric>(); }

void ModFtueBR::OnExit() {
    const Ref<GameData> data = GameData::_pInstance();
    // The flags lie in GameData, not in this lesson, and would otherwise last beyond it. The
    // lesson may end at any step, so everything here is reset whether it was changed or not, and
    // each screen is checked first.
    data->_noAttack = data->_noMove = data->_aiOnly = false;
    if (const auto& hud = ScreenHUD::_pInstance()) {
        for (const eButton button : {FIRE, LOWER_TRICK, UPPER_TRICK}) hud->ShowAbilityButton(button);
        hud->SetMinimapAlpha(1);
    }
    ForgetButtons();
    if (const auto& pad = DPadSea::_pInstance()) pad->_pHideDpad(true);
    Freeze(false);
    StopSpeaking();
}

void ModFtueBR::ForgetButtons() {
    if (const auto& hud = ScreenHUD::_pInstance()) hud->_pOnFirePressed.Remove(this, &ModFtueBR::OnFire);
    if (_abilityInterface)
        for (int trick = 0; trick < 2; ++trick)
            _abilityInterface->_pBtnsActive()[size_t(trick)]->_pOnButtonPressed.Remove(this, &ModFtueBR::OnTrick,
                                                                                       trick);
    // Forgotten after the handlers are gone, so a second call finds nothing to remove.
    _abilityInterface = nullptr;
}

// ---- the battle ----

bool ModFtueBR::FindShips() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    _playerBoat = ActorDataBoat::FindLocalPlayerBoat();
    // Not there yet: the step is asked again next frame, and nothing has been changed so far.
    if (!roster || !_playerBoat) return false;
    const auto bots = roster->_pUsersBotInRoom();
    // Only the first bot counts. With none, or one without a ship, this is null; the step still
    // succeeds, and Update then takes the battle for decided and goes on to the free part.
    _botBoat = bots.empty() ? nullptr : bots.front()->_pActorAssigned().As<ActorLogicBoat>();
    // The foe starts weakened: of 1000 health he keeps 800 if Astro helps, otherwise 500.
    if (_botBoat) _botBoat->_pHealth(_botBoat->_pHealthMax() * (IsHelpedByAstro() ? 0.8f : 0.5f));
    Freeze(true);
    const Ref<GameData> data = GameData::_pInstance();
    data->_noMove = data->_noAttack = true;
    ScreenHUD::_pInstance()->HideAbilityButtons();
    ScreenHUD::_pInstance()->SetMinimapAlpha(0);
    return true;
}

void ModFtueBR::Freeze(bool on) const {
    // The ship is held by the flag for docking at an island. It is set only when it changes, so
    // steps may freeze a ship that is already frozen. Before FindShips has found a ship, nothing
    // happens.
    ActorDataBoat* const data = _playerBoat ? _playerBoat->_pActorDataBoat() : nullptr;
    if (data && data->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND) != on)
        data->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, on);
}

bool ModFtueBR::IsInRange() const {
    // Both ships must exist; Update sees to that for the steps that ask.
    return Distance(_playerBoat->_pPosition(), _botBoat->_pPosition()) < RANGE_FOR_ATTACK;
}

bool ModFtueBR::IsSteering() const {
    return _playerBoat->_pController() && _playerBoat->_pController()->_pHasActiveInput();
}

// Also when the player has lost it.
bool ModFtueBR::IsDecided() const {
    // A missing ship counts as decided too. The null checks come first because the rest of each
    // test reads the ship.
    return !_botBoat || _botBoat->_pIsDead() || !_botBoat->_pIsInUse() || !_playerBoat || _playerBoat->_pIsDead() ||
           IsUp<ScreenResultsSeaBattle>() || IsUp<ScreenLootCollected>();
}

// ---- lessons ----

void ModFtueBR::TeachSteering() const {
    Say({"FTUE_MSG_02"}, eCharacterPosition::TOP);
    DPadSea& pad = *DPadSea::_pInstance();
    pad._pHideDpad(false);
    PointAt(pad.transform());
    ScreenLayerTutorialFinger::_pInstance()->PlaySlideAnim();
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

void ModFtueBR::ShowMap() const {
    // The ship stands still from here until the words about the map are over, three steps later.
    CloseFinger();
    DPadSea::_pInstance()->_pHideDpad(true);
    Freeze(true);
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    hud.SetMinimapAlpha(1);
    constexpr float Round = 0.74f;  // the light lies close round the map, which stands in a corner
    ScreenLayerSpotlight::ShowSpotlight(hud._pTransMiniMap(), Round);
    SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
}

void ModFtueBR::TeachGuns() {
    Say({"FTUE_MSG_06BR"}, IN_FIGHT);
    ShowAlone(FIRE);
    ScreenHUD& hud = *ScreenHUD::_pInstance();
    ScreenLayerTutorialFinger::ShowFinger(hud._pTransFireButton());
    // Added with the lesson, so earlier shots don't count. The finger goes after the first one.
    hud._pOnFirePressed.Add(this, &ModFtueBR::OnFire);
}

// Whoever cannot stop has his guns taken away, until he knows his tricks.
bool ModFtueBR::HasFiredEnough() {
    constexpr int MOST = 4;
    if (_fireCount >= MOST) {
        // Back to 0 so that the buttons are hidden once and not in every frame in which the step
        // still waits. With three shots or fewer they stay.
        _fireCount = 0;
        ScreenHUD::_pInstance()->HideAbilityButtons();
    }
    return HasWaited(5);
}

void ModFtueBR::TeachFirstTrick() {
    if (IsHelpedByAstro()) SpeakOf(ePopupCharacter::ASTRO, "CREW.ARMSTRONG.NAME", "FTUE_MSG_07BR");
    else SpeakOf(ePopupCharacter::SCURVY, "CREW.SCURVY.NAME", "FTUE_MSG_09BR");
    Freeze(true);
    ShowAlone(UPPER_TRICK);
    const ScreenHUD& hud = *ScreenHUD::_pInstance();
    ScreenLayerTutorialFinger::ShowFinger(hud._pTransAbility1Button());
    // Two buttons are needed, as both tricks are listened to from here on. The set is kept in a
    // member because ForgetButtons must remove the handlers from the same buttons; if several fit,
    // the last one is taken.
    for (const Ref<AbilityInterface>& buttons : hud._pAbilityInterfaces())
        if (buttons->Object().IsActive() && buttons->_pBtnsActive().size() > 1) _abilityInterface = buttons;
    for (int trick = 0; _abilityInterface && trick < 2; ++trick)
        _abilityInterface->_pBtnsActive()[size_t(trick)]->_pOnButtonPressed.Add(this, &ModFtueBR::OnTrick, trick);
}

// Beyond its reach it does nothing: the finger goes, and comes back near the foe.
bool ModFtueBR::HasUsedFirstTrick() const {
    // The reach comes from the data of the first active ability, so it is a different distance
    // from RANGE_FOR_ATTACK.
    const float reach = _playerBoat->_pAbilitiesActive().front()->_pData()->_pUniqueData();
    if (_usedTricks[0] || Distance(_playerBoat->_pPosition(), _botBoat->_pPosition()) > reach) CloseFinger();
    else KeepFingerAt(ScreenHUD::_pInstance()->_pTransAbility1Button());
    return _usedTricks[0];
}

void ModFtueBR::SetFree() const {
    StopPointing();
    StopSpeaking();
    // Also reached by the jump from Update, so it cannot tell which buttons were hidden or whether
    // the ship was frozen, and sets everything.
    for (const eButton button : {FIRE, LOWER_TRICK, UPPER_TRICK}) ScreenHUD::_pInstance()->ShowAbilityButton(button);
    Freeze(false);
    // _noAttack is not lifted here; it stays set until OnExit.
    GameData::_pInstance()->_noMove = false;
}
