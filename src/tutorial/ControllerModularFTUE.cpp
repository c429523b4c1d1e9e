/*
 * Runs the tutorial modules one at a time and remembers which are done. Modules wait in a queue;
 * each frame either moves the active one on or starts the first whose trigger holds. A module
 * leaves the active place by being completed, which saves progress, or by being put back at the
 * end of the queue. Progress is kept in the save slot as lists of names, and the last part
 * prepares the offline first battle.
 */
#include "tutorial/ControllerModularFTUE.h"

#include "engine/core/CollectionExtensions.h"
#include "engine/core/DefaultSceneLoader.h"
#include "match/ControllerGameRules.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/Text.h"
#include "runtime/rooms/Rooms.h"
#include "tutorial/ModularFTUEBase.h"
#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(ControllerModularFTUE, Component, _showFtues, _coreFtueCrew1, _coreFtueCrew2, _coreFtueShip,
         _coreFtueEnemyCrew1, _coreFtueEnemyCrew2, _coreFtueEnemyShip)

using TovakEngine::SaveSlotFacade;

namespace {

// The queue under KEY_NEXT is read only if KEY_VERSION exists as well.
constexpr const char *KEY_FINISHED = "FINISHED_FTUES", *KEY_NEXT = "NEXT_FTUES", *KEY_VERSION = "FTUES_VERSION";

}  // namespace

ControllerModularFTUE::~ControllerModularFTUE() = default;

// The scene that holds it was loaded again.
bool ControllerModularFTUE::TakesPlaceOf(ControllerModularFTUE&) {
    // The newcomer destroys itself, so the older controller keeps its modules and whatever is
    // running.
    Destroy(Object());
    return false;
}

void ControllerModularFTUE::OnCreation() {
    Object().KeepAcrossScenes();
    // A lost line ends the active module for good, since leaving it also counts as completing it.
    ScreenConnectionLostPopup::_OnLineLost.Add(this, &ControllerModularFTUE::ExitCurrentFtue);
}

void ControllerModularFTUE::BeforeFirstFrame() {
    // Must come before LoadProgress, which fills the queue from the modules that exist.
    MakeModules();
    ControllerDataReloader::_pInstance().RegisterObj(this);
    LoadProgress();
}

// ---- questions ----

bool ControllerModularFTUE::HasCompletedFtue(eModule id) const {
    return CollectionExtensions::Contains(_finishedFtues, id);
}
ControllerModularFTUE::eModule ControllerModularFTUE::_pCurrentFtue() const {
    return _activeFtue ? _activeFtue->_pId() : eModule::NONE;
}

// ---- from module to module ----

void ControllerModularFTUE::EachFrame() {
    if (!_showFtues) return;
    const auto& title = ScreenTitleLogin::_pInstance();
    if (title && title->_pIsShowing()) return PutOffFtue();
    if (_activeFtue) return GoOnWithFtue();
    // The order of the queue decides when several triggers hold in the same frame.
    const auto next = std::ranges::find_if(_nextFtues, [this](eModule id) { return _ftues.at(id)->CheckTrigger(); });
    if (next == _nextFtues.end()) return;
    // Copied first, because the erase makes the iterator invalid.
    const eModule id = *next;
    _nextFtues.erase(next);
    StartFtue(id);
}

// Another player may have taken over: the match that was up when he came is not his.
void ControllerModularFTUE::PutOffFtue() {
    // A finished module is not reset; it stays active until it is completed.
    if (!_activeFtue || _activeFtue->_pIsFinished()) return;
    _activeFtue->ResetFtue();
    _nextFtues.push_back(std::exchange(_activeFtue, nullptr)->_pId());
}

void ControllerModularFTUE::GoOnWithFtue() {
    if (_activeFtue->_pIsFinished()) return CompleteFtue();
    _activeFtue->Update();
    // Its moment has gone by unheard.
    if (_activeFtue->_pIsToRun()) _nextFtues.push_back(std::exchange(_activeFtue, nullptr)->_pId());
}

bool ControllerModularFTUE::RunFtue(eModule ftueId, bool checkPreReq) {
    if (HasCompletedFtue(ftueId) || !_ftues.contains(ftueId)) return false;
    // Asking for the module that already runs is a success and does not start it again.
    if (_pCurrentFtue() == ftueId) return true;
    if (checkPreReq && !_ftues.at(ftueId)->_pHasPreReqs()) return false;
    return StartFtue(ftueId);
}

bool ControllerModularFTUE::StartFtue(eModule ftueId) {
    if (!_showFtues || HasCompletedFtue(ftueId)) return false;
    // A module may be finished but not yet cleared away by EachFrame. It is completed here, so
    // that it does not block the new one.
    if (_activeFtue && _activeFtue->_pIsFinished()) CompleteFtue();
    if (_activeFtue) return false;
    // A direct call through RunFtue may name a module that still waits, and it must not come up a
    // second time.
    std::erase(_nextFtues, ftueId);
    _activeFtue = _ftues.at(ftueId).get();
    _activeFtue->StartFTUE();
    return true;
}

void ControllerModularFTUE::CompleteFtue() {
    // The place is emptied and the module listed as finished before the listeners are told, so one
    // of them can start the next module at once. The save below then counts that one as finished
    // too.
    const eModule id = std::exchange(_activeFtue, nullptr)->_pId();
    _finishedFtues.push_back(id);
    _onCurrentFtueComplete(id);
    SaveFtueProgress();
}

void ControllerModularFTUE::ExitCurrentFtue() {
    if (!_activeFtue) return;
    if (!_activeFtue->_pIsFinished()) _activeFtue->ExitFTUE();
    CompleteFtue();
}

void ControllerModularFTUE::EnableFtues() { _showFtues = true; }
void ControllerModularFTUE::DisableFtues() {
    ExitCurrentFtue();
    _showFtues = false;
}

// ---- what is learnt ----

void ControllerModularFTUE::ReloadData() {
    // The active module is reset but not completed; what the save slot says decides whether it
    // waits again.
    if (const Ref<ModularFTUEBase> active = std::exchange(_activeFtue, nullptr)) active->ResetFtue();
    LoadProgress();
}

ControllerModularFTUE::Modules ControllerModularFTUE::Read(const std::string& key) {
    Modules modules;
    for (const std::string& name : Split(SaveSlotFacade::GetString(key).value_or(""), ',')) {
        const auto id = name.empty() ? std::nullopt : Enum<eModule>::Parse(name);
        // Drops empty and unknown names, ids from MODFTUE_COUNT upwards and repeats, and keeps the
        // order of the rest. A missing key gives an empty list.
        if (id && *id < eModule::MODFTUE_COUNT && !CollectionExtensions::Contains(modules, *id)) modules.push_back(*id);
    }
    return modules;
}

void ControllerModularFTUE::LoadProgress() {
    _finishedFtues = Read(KEY_FINISHED);
    _nextFtues = SaveSlotFacade::HasKey(KEY_VERSION) ? Read(KEY_NEXT) : Modules();
    // Modules that the saved queue does not name join at its end. With one of three modules saved
    // as next, that one stays in front and the other two follow.
    for (const auto& [id, module] : _ftues)
        if (!CollectionExtensions::Contains(_nextFtues, id)) _nextFtues.push_back(id);
    // Done last, since the saved queue and the loop above can both bring in finished modules.
    std::erase_if(_nextFtues, [this](eModule id) { return HasCompletedFtue(id); });
}

void ControllerModularFTUE::ResetProgress() {
    _finishedFtues.clear();
    SaveFtueProgress();
    ReloadData();
}

void ControllerModularFTUE::CompleteProgress() {
    // Goes first, so that the active module is listed as finished and the loop does not add it
    // again. Listeners hear of that module only, not of those the loop adds.
    ExitCurrentFtue();
    _nextFtues.clear();
    for (const auto& [id, module] : _ftues)
        if (!HasCompletedFtue(id)) _finishedFtues.push_back(id);
    SaveFtueProgress();
}

// A module that runs counts as finished: nobody wants to hear it again.
void ControllerModularFTUE::SaveFtueProgress() {
    const auto write = [](const char* key, const Modules& modules) {
        std::string names;
        for (const eModule id : modules) names += (names.empty() ? "" : ",") + ToText(id);
        SaveSlotFacade::SetString(key, names);
    };
    // A copy, so the running module counts as finished in the save slot only and can still go on
    // here.
    Modules finished = _finishedFtues;
    if (_activeFtue) finished.push_back(_activeFtue->_pId());
    write(KEY_FINISHED, finished);
    write(KEY_NEXT, _nextFtues);
    SaveSlotFacade::SetInt(KEY_VERSION, 1);
}

// Nobody fights the first battle again, and its prize would have made ship and crew his own.
void ControllerModularFTUE::OnQuit() {
    // Only these two are unlocked, because LoadFirstFTUEMatch has already unlocked the first crew
    // member.
    if (_pCurrentFtue() == eModule::MODFTUE_BR)
        for (const std::string& id : {_coreFtueShip, _coreFtueCrew2})
            ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj(id);
    SaveFtueProgress();
}

// ---- the first battle ----

void ControllerModularFTUE::LoadFirstFTUEMatch() {
    Rooms::SetOffline(true);
    const Ref<GameData> data = GameData::_pInstance();
    data->_aiOnly = true;
    ControllerGameRules::_pInstance()->SetFtueRules();
    // Drawn once and kept, so that the unlocked crew member and the one in the loadout are the
    // same.
    _selectedCoreFtueChar1 = CollectionExtensions::GetRandom(_coreFtueCrew1);
    ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj(_selectedCoreFtueChar1);
    ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject::CREW_1, _selectedCoreFtueChar1);
    ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject::CREW_2, _coreFtueCrew2);
    ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject::SHIP, _coreFtueShip);
    ControllerLoadout::Save();
    ControllerLoadout::_ftueBotShip = _coreFtueEnemyShip;
    ControllerLoadout::_ftueBotCrew1 = _coreFtueEnemyCrew1;
    ControllerLoadout::_ftueBotCrew2 = _coreFtueEnemyCrew2;
    // Comes after the loadout is filled, so that the roster takes over the new choice.
    if (const auto& roster = ControllerNetworkUsers::_pInstance()) roster->UpdateLocalPlayerLoadoutData();
    const auto connection = NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>();
    // Without the project's own connection manager the scene is loaded with no offline room.
    // Otherwise the room is created before the level is loaded.
    if (!connection) return ScreenHelper::ShowLoadingScreenAndLoadScene(data->_pFtueSceneName());
    connection->CreateOfflineRoom();
    DefaultSceneLoader::LoadLevel(data->_pFtueSceneName(), true, false, true);
}
