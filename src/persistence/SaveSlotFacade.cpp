#include "persistence/SaveSlotFacade.h"

#include "engine/core/CollectionExtensions.h"
#include "engine/core/Extensions.h"
#include "engine/core/StaticUpdateMessages.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[SaveSlotFacade] ";
constexpr int MostTries = 3;  // to reach a backend, before a slot stays where it is
constexpr float SecondsBetweenTries = 1;

struct State {
    SaveDataGroup::BackendParams backendParams = SaveDataGroup::BackendParams::DEFAULT_GROUP;
    std::vector<SaveDataGroup::BackendParams> backendHistory;
    PlayerPrefsValue<int32_t> currSlotIdx{"SDF_CSI", -1, true};
    PlayerPrefsValue<SaveText> slotIdxListAsStr{"SDF_SIL", SaveText(""), true};
    std::optional<std::vector<int>> slotIdxList;
    bool isOfAnother = false;    // what the game holds, until the current slot has loaded
    bool holdsProgress = false;  // of anybody
    int numTries = 0;
    float pause = 0;  // seconds until the next try
};
State& Slots() {
    static State& state = *new State();
    return state;
}

}  // namespace

// ---- the current slot ----

int SaveSlotFacade::_pCurrSlotIdx() { return Slots().currSlotIdx._pValue(); }

SaveSlotFacade::Group SaveSlotFacade::_pCurrSlotData() {
    const int slotIdx = _pCurrSlotIdx();
    if (slotIdx < 0) return nullptr;
    const Group slot = FindSlotData(slotIdx);
    return slot ? slot : FindOrCreateSlotData(slotIdx);
}

bool SaveSlotFacade::_pHasCurrentSlotLoaded() {
    const Group slot = _pCurrSlotData();
    return slot && slot->_pHasLoaded() && Slots().pause <= 0;
}
bool SaveSlotFacade::_pIsCurrentSlotLoading() {
    const Group slot = _pCurrSlotData();
    return slot && (slot->_pIsLoading() || Slots().pause > 0);
}
bool SaveSlotFacade::_pIsCurrentSlotSaving() {
    const Group slot = _pCurrSlotData();
    return slot && slot->_pIsSaving();
}

bool SaveSlotFacade::HasKey(const std::string& key) {
    const Group slot = _pCurrSlotData();
    return slot && slot->HasKey(key);
}
void SaveSlotFacade::DeleteKey(const std::string& key) {
    if (const Group slot = SlotToWrite()) slot->DeleteKey(key);
}
void SaveSlotFacade::DeleteAll() {
    if (const Group slot = SlotToWrite()) slot->DeleteAll();
}
// The match of the player before may go on until the game holds the next one's progress.
SaveSlotFacade::Group SaveSlotFacade::SlotToWrite() {
    const State& state = Slots();
    const bool isTooEarly = state.isOfAnother && (state.holdsProgress || !_pHasCurrentSlotLoaded());
    return isTooEarly ? nullptr : _pCurrSlotData();
}
void SaveSlotFacade::SaveCurrentSlot(const DOnLoadSaveResult& onResult) {
    if (const Group slot = _pCurrSlotData()) slot->Save(onResult);
    else onResult(false);
}

// ---- backends ----

// A slot without a backend passes the ones that may still keep its entries.
std::vector<SaveDataGroup::BackendParams> SaveSlotFacade::PathToBackend() {
    const State& state = Slots();
    std::vector<BackendParams> path = state.backendHistory;
    if (path.empty()) path.push_back(BackendParams::DEFAULT_GROUP);
    path.push_back(state.backendParams);
    return path;
}
void SaveSlotFacade::LeadToBackend(SaveDataGroup& slot) {
    slot.SetBackend(slot._pBackend() ? std::vector{Slots().backendParams} : PathToBackend());
}

void SaveSlotFacade::SetBackend(const BackendParams& backendParams) {
    State& state = Slots();
    if (BackendParams::Equals(backendParams, state.backendParams)) return;
    state.backendParams = backendParams;
    RefreshSlotBackend(_pCurrSlotIdx());
}

void SaveSlotFacade::SetBackendHistory(const std::vector<BackendParams>& backendHistory) {
    Slots().backendHistory = backendHistory;
}

void SaveSlotFacade::RefreshSlotBackend(int slotIdx) {
    if (slotIdx < 0) return;
    const Group slot = FindSlotData(slotIdx);
    if (slotIdx != _pCurrSlotIdx()) {
        if (slot) slot->SetBackend(BackendParams::NO_BACKEND);
        return;
    }
    Slots().numTries = 1;
    Slots().pause = 0;
    if (!slot) FindOrCreateSlotData(slotIdx);
    else if (!slot->_pBackend() || slot->_pHasLoaded()) LeadToBackend(*slot);
    // Else it is on its way, maybe to none, and tries again from where it arrives.
}

// ---- changing the slot ----

void SaveSlotFacade::SetCurrentSlot(int newSlotIdx, bool forceChanged) {
    const int oldSlotIdx = _pCurrSlotIdx();
    if (newSlotIdx == oldSlotIdx && !forceChanged) return;
    Slots().currSlotIdx._pValue(newSlotIdx);
    Link(FindSlotData(oldSlotIdx), false);
    if (oldSlotIdx != newSlotIdx) {
        Slots().isOfAnother = true;
        RefreshSlotBackend(oldSlotIdx);
    }
    RefreshSlotBackend(newSlotIdx);
    const Group slot = FindSlotData(newSlotIdx);
    Link(slot, true);
    if (slot && slot->_pHasLoaded()) OnGroupLoaded();
}

void SaveSlotFacade::Link(const Group& slot, bool isLinked) {
    if (!slot) return;
    slot->_OnSave.Remove(&SaveSlotFacade::OnSave);
    slot->_OnSaveResult.Remove(&SaveSlotFacade::OnSaveResult);
    slot->_OnLoaded.Remove(&SaveSlotFacade::OnGroupLoaded);
    if (!isLinked) return;
    slot->_OnSave.Add(&SaveSlotFacade::OnSave);
    slot->_OnSaveResult.Add(&SaveSlotFacade::OnSaveResult);
    slot->_OnLoaded.Add(&SaveSlotFacade::OnGroupLoaded);
}

// A slot that has not reached its backend tries again, before anybody plays on with what it has.
void SaveSlotFacade::OnGroupLoaded() {
    State& state = Slots();
    const Group slot = FindSlotData(_pCurrSlotIdx());
    if (slot && !BackendParams::Equals(slot->_pBackendParams(), state.backendParams) && state.numTries < MostTries) {
        ++state.numTries;
        state.pause = SecondsBetweenTries;
        return TryAgainLater();
    }
    StaticUpdateMessages::OnNextUpdate.Add(&SaveSlotFacade::OnCurrentSlotLoaded);
}

void SaveSlotFacade::TryAgainLater() {
    StaticUpdateMessages::OnNextUpdate.Remove(&SaveSlotFacade::TryAgain);
    StaticUpdateMessages::OnNextUpdate.Add(&SaveSlotFacade::TryAgain);
}

void SaveSlotFacade::TryAgain() {
    State& state = Slots();
    if (state.pause <= 0) return;  // another slot has become current
    state.pause -= Time::UnscaledDelta();
    if (state.pause > 0) return TryAgainLater();
    if (const Group slot = FindSlotData(_pCurrSlotIdx())) LeadToBackend(*slot);
}

void SaveSlotFacade::OnCurrentSlotLoaded() {
    if (_pHasCurrentSlotLoaded()) {  // it may be late news of the slot before
        Slots().isOfAnother = false;
        Slots().holdsProgress = true;
    }
    _OnCurrentSlotLoaded();
}

// A game that starts once more finds the slot as the one before has left it, and reads it anew.
void SaveSlotFacade::InitOnLoad() {
    const Group slot = FindSlotData(_pCurrSlotIdx());
    if (slot && slot->_pHasLoaded()) SaveDataFacade::_pOnLoaded.AddOnce(&SaveSlotFacade::OnGroupLoaded);
}
RUN_ON_LOAD(SaveSlotFacade::InitOnLoad)

// ---- the slots' data ----

SaveSlotFacade::Group SaveSlotFacade::FindSlotData(int slotIdx) {
    return slotIdx < 0 ? nullptr : SaveDataFacade::FindSaveDataGroup(SlotGroupId(slotIdx));
}

namespace {

bool CheckSlot(const std::string& operation, int slotIdx) {
    if (slotIdx < 0)
        Log::Error(LOG_TAG + operation + ": Failed to get backend params for slot: " + std::to_string(slotIdx));
    return slotIdx >= 0;
}

}  // namespace

SaveSlotFacade::Group SaveSlotFacade::FindOrCreateSlotData(int slotIdx) {
    if (!CheckSlot("FindOrCreateSlotData", slotIdx)) return nullptr;
    const Group slot = FindSlotData(slotIdx);
    return slot ? slot : CreateSlotData(slotIdx);
}

SaveSlotFacade::Group SaveSlotFacade::CreateSlotData(int slotIdx) {
    if (!CheckSlot("CreateSlotData", slotIdx)) return nullptr;
    std::vector<BackendParams> path = PathToBackend();
    const BackendParams last = slotIdx == _pCurrSlotIdx() ? path.back() : BackendParams::NO_BACKEND;
    path.pop_back();
    if (slotIdx != _pCurrSlotIdx()) path.clear();
    const Group slot = SaveDataFacade::CreateSaveDataGroup(SlotGroupId(slotIdx), last, path);
    if (slotIdx == _pCurrSlotIdx()) Link(slot, true);
    if (slot && !HasSlotData(slotIdx)) {
        std::vector<int> slots = _pSlotIdxList();
        slots.push_back(slotIdx);
        RememberSlots(slots);
    }
    return slot;
}

void SaveSlotFacade::DeleteSlotData(int slotIdx) {
    if (SaveDataFacade::_pIsLocked()) return SaveDataFacade::DeleteSaveDataGroup(SlotGroupId(slotIdx));  // refuses
    // The store is written at once, for the group is gone then.
    const auto deleteAll = [](SaveDataGroup& slot) {
        slot.DeleteAll();
        if (slot._pBackend()) slot.Save();
    };
    if (const Group slot = FindSlotData(slotIdx)) deleteAll(*slot);
    SaveDataFacade::DeleteSaveDataGroup(SlotGroupId(slotIdx));
    // Slots that are not current have no backend; their entries lie where they were left. A store without their names
    // in the keys holds those of the current slot.
    for (const BackendParams& params : PathToBackend()) {
        if (!params._pIsPrefixKeys()) continue;
        SaveDataGroup left(SlotGroupId(slotIdx), params);
        deleteAll(left);
    }
    std::vector<int> slots = _pSlotIdxList();
    if (std::erase(slots, slotIdx)) RememberSlots(slots);
}

bool SaveSlotFacade::HasSlotData(int slotIdx) { return CollectionExtensions::Contains(_pSlotIdxList(), slotIdx); }

const std::vector<int>& SaveSlotFacade::_pSlotIdxList() {
    State& state = Slots();
    if (state.slotIdxList) return *state.slotIdxList;
    state.slotIdxList.emplace();
    const std::string text = state.slotIdxListAsStr._pValue().value_or("");
    if (text.empty()) return *state.slotIdxList;
    for (const std::string& part : Split(text, '|')) {
        const auto slotIdx = TryParse<int32_t>(part);
        if (slotIdx && *slotIdx >= 0) state.slotIdxList->push_back(*slotIdx);
        else if (slotIdx) Log::Error(LOG_TAG + ("get__pSlotIdxList: Unexpected idx: " + part));
        else Log::Error(LOG_TAG + ("get__pSlotIdxList: Unexpected idxStr: " + part));
    }
    return *state.slotIdxList;
}

void SaveSlotFacade::RememberSlots(const std::vector<int>& slots) {
    Slots().slotIdxList = slots;
    Slots().slotIdxListAsStr._pValue(Extensions::StringJoin(slots, "|"));
}

}  // namespace TovakEngine
