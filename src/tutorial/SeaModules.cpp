/*
 * Fills in the lessons that speak up at sea, at the start of certain matches and back at home. The
 * constructors set up the steps that the base class runs, and the CheckTrigger overrides look for
 * the moment to begin. SeaModule also watches the match: without one, a lesson still at step 0 is
 * reset and can come again, while a later step counts as finished. The sight and landing lessons
 * reset themselves, too, when their moment has passed.
 */
#include "tutorial/SeaModules.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenIslandHop.h"

namespace {

constexpr eCharacterPosition AT_SEA = eCharacterPosition::BETWEEN;  // a box would hide ships
constexpr float LOOK_OUT_EVERY = 0.25f, NEAR = 15;                  // seconds; metres

bool CanDock() { return ScreenHUD::_pInstance() && ScreenHUD::_pInstance()->_pIsShowingDockButton(); }

bool IsPlayed(eGameModes mode, eGameTypes type) {
    return ControllerNetworkGame::_pGamePlayActive() &&
           ControllerGameRules::_pInstance()->_pCurrentGameMode() == mode &&
           ControllerNetworkGame::_pInstance()->_pCurrentGameType() == type;
}

// Nobody else speaks, nothing is asked, and he hasn't just been sunk.
bool HasEar() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    return own && own->_pIsAlive() && !Facades<ScreenFacade>::Instance()->_pMoreThanOneFlowActive();
}

}  // namespace

void SeaModule::Update() {
    if (ControllerNetworkGame::_pGamePlayActive()) return ModularFTUEBase::Update();
    // Step 0 is where these lessons wait to speak, so nothing has been said yet; from step 1 on
    // the player has had the words.
    if (_pCurrentStep() == 0) ResetFtue();
    else ExitFTUE();
}

RemarkModule::RemarkModule(eModule id, const char* key, float after)
    : SeaModule(id, {eModule::MODFTUE_FREESAIL_WELCOME}) {
    // The clock runs on while nobody has an ear: with after at 3 and a second screen flow open
    // until second 5, the words come at 5.
    _steps = {Once([this, after] { return HasWaited(after) && HasEar(); }, [key] { Say({key}, AT_SEA); })};
}

SightModule::SightModule(eModule id, const char* key) : SeaModule(id, {eModule::MODFTUE_FREESAIL_WELCOME}) {
    _steps = {[this, key] {
        if (HasEar()) return Say({key}, AT_SEA), true;
        // Starting again clears the clock, so each try has a second of its own. The step has to
        // return false after the reset, or Update would go on past the last step and mark the
        // lesson as finished.
        if (HasWaited(1)) ResetFtue();
        return false;
    }};
}

WelcomeModule::WelcomeModule(eModule id, const char* key, float delay, eGameModes mode, eGameTypes type)
    : ModularFTUEBase(id), _mode(mode), _type(type) {
    _steps = {Wait(delay), [this, key] {
                  // If that match is gone after the delay, the step counts as done and the lesson
                  // ends without a word.
                  if (!IsPlayed(_mode, _type)) return true;
                  if (!IsSilent()) return false;
                  Say({key}, AT_SEA);
                  return true;
              }};
}
bool WelcomeModule::CheckTrigger() { return IsPlayed(_mode, _type); }

ModFtueFsDockChestIsland::ModFtueFsDockChestIsland()
    : SeaModule(eModule::MODFTUE_FREESAIL_DOCK_TREASURE, {eModule::MODFTUE_FREESAIL_WELCOME}) {
    _steps = {Once(&HasEar, [] { Say({"FTUE_MSG_04"}, eCharacterPosition::TOP); }), [this] {
                  // At the edge of a landing the button comes and goes.
                  if (CanDock()) KeepFingerAt(*ScreenHUD::_pInstance()->_pTransDockButton());
                  else CloseFinger();
                  // Asked in each frame, button or not, so the 2 seconds run on while it comes and
                  // goes.
                  return HasWaited(2);
              }};
}
// Somebody else may have spoken until he was past it: then the next landing will do.
void ModFtueFsDockChestIsland::Update() {
    // This holds only until the words are said; after that the second step deals with a missing
    // button itself.
    if (_pCurrentStep() == 0 && !CanDock()) return ResetFtue();
    SeaModule::Update();
}
bool ModFtueFsDockChestIsland::CheckTrigger() {
    return _pHasPreReqs() && ControllerNetworkGame::_pGamePlayActive() && CanDock();
}

ModFtueFsChestIslandCollect::ModFtueFsChestIslandCollect()
    : SeaModule(eModule::MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT, {eModule::MODFTUE_FREESAIL_WELCOME}) {
    _steps = {
        Once(&HasEar, [] { Say({"FTUE_MSG_05"}); }), Wait(0.5f),
        Once(&Always,
             [] {
                 // The player may have left the island in the half second before. Then no finger
                 // is shown, and the last step ends at once.
                 if (IsUp<ScreenIslandHop>())
                     ScreenLayerTutorialFinger::ShowFinger(*ScreenIslandHop::_pInstance()->_pTransReturnToShipButton());
             }),
        [this] { return HasWaited(2) || !IsUp<ScreenIslandHop>(); }};
}

bool ModFtueFsEnemy::CheckTrigger() {
    // The clock makes the range search rare: with frames of 0.1 seconds it reads 0.1, 0.2 and 0.3,
    // so the third call looks and starts again from 0.
    if ((_timer += Time::Delta()) <= LOOK_OUT_EVERY) return false;
    _timer = 0;
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || own->_pNumChests() == 0) return false;
    const auto near = ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), NEAR, true, {own->_pIdActor()});
    return std::ranges::any_of(near, [](const ActorBoatInRange& other) {
        return other._actorLogicBoat->_pIsAlive() && other._actorLogicBoat->_pIsInUse();
    });
}

ModFtueFsFinal::ModFtueFsFinal()
    : ModularFTUEBase(
          eModule::MODFTUE_FREESAIL_FINISH,
          {eModule::MODFTUE_FREESAIL_ATTACKED, eModule::MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT,
           eModule::MODFTUE_FREESAIL_COLLECT_LOOT, eModule::MODFTUE_FREESAIL_DOCK_TREASURE,
           eModule::MODFTUE_FREESAIL_ISLAND_RISE, eModule::MODFTUE_FREESAIL_ISLAND_RUN,
           eModule::MODFTUE_FREESAIL_ISLAND_WIN, eModule::MODFTUE_FREESAIL_MINI_MAP, eModule::MODFTUE_FREESAIL_SHOP,
           eModule::MODFTUE_FREESAIL_SINK_ENEMY, eModule::MODFTUE_FREESAIL_WELCOME}) {
    // The second step keeps the lesson running until the popup with both texts is gone.
    _steps = {Once(&IsSilent, [] { Say({"FTUE_MSG_19", "FTUE_MSG_20BR"}, eCharacterPosition::IN_PORT); }), &IsSilent};
}
bool ModFtueFsFinal::CheckTrigger() { return IsUp<ScreenPlayerHome>() && _pHasPreReqs(); }
