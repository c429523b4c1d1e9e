/*
 * Keeps what the player takes along, a ship and two crew members with the chosen ship skins, in a
 * current loadout and several saved sets. Changes go to _current first, then to the save slot if
 * asked, and then the events are raised. ReadSet and WriteSet carry a set from and to the slot as
 * internal ids, which are looked up in the game data again on reading. LoadAll runs at start-up
 * and at each reload, and the order of its steps matters. The last part makes up loadouts for bots
 * and reads only the game data.
 */
#include "progression/ControllerLoadout.h"

#include <ranges>

#include "engine/core/Extensions.h"
#include "persistence/SaveSlotFacade.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"

using TovakEngine::SaveSlotFacade;
using enum eLoadOutObject;

DESCRIBE(ControllerLoadout, InitialisationObject)

namespace {

constexpr const char* DEBUG_LOG_PREFIX = "ControllerLoadout - ";
constexpr const char* SAVE_KEY_LAST_SLOT = "CLO_SLT";
// The order must be that of eLoadOutObject, ship, first and second crew member, as ReadSet casts
// the slot number to that type.
constexpr const char* SAVE_KEY_LOADOUT[] = {"CLO_SI_", "CLO_CI1_", "CLO_CI2_"};  // by slot; the set's number follows
constexpr const char* SAVE_KEY_SHIP_SKINS = "CLO_SSS_";                          // likewise

std::string KeyOf(size_t slot, int set) { return SAVE_KEY_LOADOUT[slot] + ToText(set); }

}  // namespace

// ---- start and reload ----

void ControllerLoadout::startInitialising() {
    _currentState = InitialisationState::INITIALISING;
    Object().KeepAcrossScenes();
    ControllerDataReloader::_pInstance().RegisterObj(this);
    LoadAll();
    _currentState = InitialisationState::FINISHED;
}

void ControllerLoadout::ReloadData() { LoadAll(); }

void ControllerLoadout::LoadAll() {
    PopulateDefaultData();
    // Must come before Load, which may save a new player's first objects to the last assigned set.
    LoadLastAssigned();
    Load();
    // Read only now, since Load makes set 0 the last assigned one for a new player.
    LoadSavedLoadout(_lastAssignedSet);
}

void ControllerLoadout::PopulateDefaultData() {
    _loadoutSets = {};
    // Empties the current slots. Otherwise a reload for a new player would skip a starting object
    // that happens to be in place already.
    _current._loadoutObjs = std::make_shared<Objects>();
}

// ---- what is taken along ----

Ref<LoadoutObject> ControllerLoadout::GetLoadoutObjectData(eLoadOutObject type) {
    // As size_t a negative type is huge, so this one test turns down types on both sides of the
    // three slots.
    return Started() && size_t(type) <= size_t(CREW_2) ? Started()->Slot(type) : nullptr;
}

bool ControllerLoadout::_pHasFullLoadout() {
    return GetLoadoutObjectData(SHIP) && GetLoadoutObjectData(CREW_1) && GetLoadoutObjectData(CREW_2);
}

std::string ControllerLoadout::IdOf(eLoadOutObject type) {
    const Ref<LoadoutObject> object = GetLoadoutObjectData(type);
    return object ? object->_pInternalId() : GlobalDefines::INVALID_STRING;
}
Ref<Ship> ControllerLoadout::_pShip() { return GetLoadoutObjectData(SHIP).As<Ship>(); }
Ref<Crew> ControllerLoadout::_pCrew1() { return GetLoadoutObjectData(CREW_1).As<Crew>(); }
Ref<Crew> ControllerLoadout::_pCrew2() { return GetLoadoutObjectData(CREW_2).As<Crew>(); }

bool ControllerLoadout::IsObjectWithInternalIdInLoadout(const std::string& id) {
    return id == _pCrew1InternalId() || id == _pCrew2InternalId() || id == _pShipInternalId();
}

Ref<LoadoutObject> ControllerLoadout::GetLoadoutDataByInternalId(eLoadOutObject type, const std::string& id) {
    const auto gameData = GameData::_pInstance();
    if (type == SHIP) return gameData->GetShipDataByInternalId(id);
    if (type == CREW_1 || type == CREW_2) return gameData->GetCrewDataByInternalId(id);
    Log::Warning(std::string(DEBUG_LOG_PREFIX) + "no instantiation for object type implemented.");
    return nullptr;
}

void ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject type, const std::string& id,
                                                   bool andUpdateRenderTextures, bool andSave) {
    // An empty slot has INVALID_STRING as its id, so the slot itself is tested first: a request
    // for just that id goes on to the lookup instead of ending in silence.
    if (!Started() || (GetLoadoutObjectData(type) && IdOf(type) == id)) return;
    const Ref<LoadoutObject> object = GetLoadoutDataByInternalId(type, id);
    if (!object)
        return Log::Error(Format("{0}.{1}() - Couldn't find object of type {2} with id \"{3}\"", "ControllerLoadout",
                                 "SetLoadoutObjectInternalId", type, id));
    Started()->Slot(type) = object;
    if (andSave) SaveCurrentToSlot(_lastAssignedSet);
    if (type != SHIP && andUpdateRenderTextures) _OnShipLooksChanged("");
    _OnLoadoutObjectChanged(type);
}

void ControllerLoadout::ClearLoadoutObjectByType(eLoadOutObject type, bool andSave) {
    if (!GetLoadoutObjectData(type)) return;
    Started()->Slot(type) = nullptr;
    if (andSave) Save();
    _OnLoadoutObjectChanged(type);
}

// ---- skins ----

int ControllerLoadout::GetShipSkinIdx(const std::string& internalId) {
    if (!Started()) return 0;
    const Skins& skins = *Started()->_current._shipSkins;
    const auto found = std::ranges::find(skins, internalId, &Skins::value_type::first);
    // A ship without an entry wears skin 0.
    return found == skins.end() ? 0 : found->second;
}
int ControllerLoadout::GetShipSkinIdx(const Ship& ship) { return GetShipSkinIdx(ship._pInternalId()); }

namespace {

void SetSkin(std::vector<std::pair<std::string, int>>& skins, const std::string& ship, int idx) {
    const auto found = std::ranges::find(skins, ship, &std::pair<std::string, int>::first);
    if (found == skins.end()) skins.emplace_back(ship, idx);
    else found->second = idx;
}

}  // namespace

void ControllerLoadout::SetShipSkinIdx(const std::string& internalId, int idx, bool andUpdateRenderTexture,
                                       bool andSave) {
    if (!Started() || idx == GetShipSkinIdx(internalId)) return;
    SetSkin(*Started()->_current._shipSkins, internalId, idx);
    // Save writes the sets, not _current; the new index gets there through the skin list that the
    // last assigned set shares with _current.
    if (andSave) Save();
    if (andUpdateRenderTexture) _OnShipLooksChanged(internalId);
    _OnShipSkinIdxChanged(internalId);
}
void ControllerLoadout::SetShipSkinIdx(const Ship& ship, int idx, bool andUpdateRenderTexture, bool andSave) {
    SetShipSkinIdx(ship._pInternalId(), idx, andUpdateRenderTexture, andSave);
}

// ---- stats ----

float ControllerLoadout::GetStatFromLoadout(eStat statType) {
    // Before start-up the answer is the average value. After it the values are summed: slots with
    // 2, 3 and 4 give 9, and empty slots add nothing.
    if (!Started()) return GlobalDefines::STAT_AVERAGE_VALUE;
    float sum = 0;
    for (const auto& object : *Started()->_current._loadoutObjs)
        if (object) sum += object->GetStatCurrent(statType);
    return sum;
}
float ControllerLoadout::GetStatValueFromExternalLoadout(const Dict& loadout, eStat statType) {
    const auto objects = std::views::values(loadout);
    return GetStatValueFromExternalLoadout(std::vector(objects.begin(), objects.end()), statType);
}
float ControllerLoadout::GetStatValueFromExternalLoadout(const std::vector<Ref<LoadoutObject>>& loadout,
                                                         eStat statType) {
    float sum = 0;
    for (const Ref<LoadoutObject>& object : loadout)
        if (object) sum += object->GetStatCurrent(statType);
    return sum;
}

// ---- the three sets ----

void ControllerLoadout::LoadSavedLoadout(int index) {
    if (!Started() || !IsSet(index)) return;
    Started()->_current = Started()->_loadoutSets[size_t(index)];
    _lastAssignedSet = index;
    SaveLastAssigned();
    _OnShipLooksChanged("");
    // All state is in place before the first event, so listeners may ask the loadout at once. The
    // crew is announced before the ship.
    for (const eLoadOutObject type : {CREW_1, CREW_2, SHIP}) _OnLoadoutObjectChanged(type);
    _OnPresetLoaded();
}

void ControllerLoadout::AssignCurrentLoadoutToSlot(int index) {
    if (!Started() || !IsSet(index)) return;
    const LoadoutData& current = Started()->_current;
    // The objects are copied, so later changes to the current slots leave the set alone until it
    // is assigned again. The skin list is passed on itself: a skin chosen later is in the set at
    // once.
    Started()->_loadoutSets[size_t(index)] = {std::make_shared<Objects>(*current._loadoutObjs), current._shipSkins};
    _lastAssignedSet = index;
    SaveLastAssigned();
}

void ControllerLoadout::SaveCurrentToSlot(int slot, bool andSave) {
    if (!Started() || !IsSet(slot)) return;
    // Also makes this set the last assigned one, which LoadAll makes current at the next start.
    AssignCurrentLoadoutToSlot(slot);
    Started()->WriteSet(slot);
    if (andSave) Save();
}

void ControllerLoadout::Save() {
    if (!Started()) return;
    Log::Info(std::string(DEBUG_LOG_PREFIX) + "Saving Player Loadout");
    for (int i = 0; i < MAX_LOADOUTS; ++i) Started()->WriteSet(i);
}

void ControllerLoadout::WriteSet(int index) const {
    const LoadoutData& set = _loadoutSets[size_t(index)];
    // An empty slot has its key deleted, or ReadSet would bring the former object back.
    for (size_t slot = 0; slot < set._loadoutObjs->size(); ++slot)
        if (const auto& object = (*set._loadoutObjs)[slot])
            SaveSlotFacade::SetString(KeyOf(slot, index), object->_pInternalId());
        else if (SaveSlotFacade::HasKey(KeyOf(slot, index))) SaveSlotFacade::DeleteKey(KeyOf(slot, index));
    std::string text;
    // Two ships give "ShipA:2;ShipB:0"; ReadSet splits by the same signs, so an id must contain
    // neither.
    for (const auto& [ship, idx] : *set._shipSkins) text += Format("{0}{1}:{2}", text.empty() ? "" : ";", ship, idx);
    SaveSlotFacade::SetString(SAVE_KEY_SHIP_SKINS + ToText(index), text);
}

ControllerLoadout::LoadoutData ControllerLoadout::ReadSet(int index) {
    LoadoutData set;
    for (size_t slot = 0; slot < set._loadoutObjs->size(); ++slot)
        if (const auto id = SaveSlotFacade::GetString(KeyOf(slot, index)))
            (*set._loadoutObjs)[slot] = GetLoadoutDataByInternalId(eLoadOutObject(slot), *id);
    const std::string text = SaveSlotFacade::GetString(SAVE_KEY_SHIP_SKINS + ToText(index)).value_or("");
    for (const std::string& piece : Split(text, ';')) {
        const std::vector<std::string> parts = Split(piece, ':');
        // Anything but a ship and a number is skipped without an error. Of two entries for one
        // ship the later wins, as SetSkin overwrites.
        const auto idx = parts.size() == 2 ? TryParse<int>(parts[1]) : std::nullopt;
        if (idx) SetSkin(*set._shipSkins, parts[0], *idx);
    }
    return set;
}

void ControllerLoadout::Load() {
    if (!Started()) return;
    Log::Info(std::string(DEBUG_LOG_PREFIX) + "Loading Player Loadout");
    for (int i = 0; i < MAX_LOADOUTS; ++i) Started()->_loadoutSets[size_t(i)] = ReadSet(i);
    // A fresh list, so that skins from before a reload don't get into the sets just read.
    Started()->_current._shipSkins = std::make_shared<Skins>();
    // The key of the ship in set 0, "CLO_SI_0", alone decides whether this is a new player.
    if (SaveSlotFacade::HasKey(KeyOf(0, 0))) return;

    // A new player.
    SetLoadoutObjectInternalId(CREW_1, "Crew01_FinnOFish");
    SetLoadoutObjectInternalId(CREW_2, "Crew02_Splinters");
    SetLoadoutObjectInternalId(SHIP, "Ship00_DeadReconing");
    // Writes that key, so the next Load stops above, and makes set 0 the last assigned one for
    // LoadAll to pick up.
    SaveCurrentToSlot(0);
}

void ControllerLoadout::LoadLastAssigned() {
    const int set = SaveSlotFacade::GetInt(SAVE_KEY_LAST_SLOT);
    _lastAssignedSet = IsSet(set) ? set : 0;
}
void ControllerLoadout::SaveLastAssigned() { SaveSlotFacade::SetInt(SAVE_KEY_LAST_SLOT, _lastAssignedSet); }

// ---- bots ----

namespace {

constexpr uint32_t NumBotShips = 4, NumBotCrew = 12;

// A ship and two different hands, among the first ones of the catalogues. The shuffle leaves nobody in his place, so
// the first of the crew is never the first of the catalogue.
std::vector<Ref<LoadoutObject>> RandomLoadout(uint32_t crewCount) {
    const auto gameData = GameData::_pInstance();
    // crewCount must be at least 2, since two entries are read below; they differ because each
    // number is in the list once.
    std::vector<uint32_t> crew(crewCount);
    for (uint32_t i = 0; i < crewCount; ++i) crew[i] = i;
    Extensions::Shuffle(crew);
    return {gameData->GetShipDataByIndex(uint32_t(Random::Int(0, NumBotShips))), gameData->GetCrewDataByIndex(crew[0]),
            gameData->GetCrewDataByIndex(crew[1])};
}

// Takes the order ship, first hand, second hand; a list of fewer than three would be read past its
// end.
ControllerLoadout::Dict AsDict(const std::vector<Ref<LoadoutObject>>& objects) {
    return {{SHIP, objects[0]}, {CREW_1, objects[1]}, {CREW_2, objects[2]}};
}

}  // namespace

// Draws the crew from the first 3 of the catalogue, the dictionary from the first 12. With nobody
// left in his place, 3 can only come out as 1, 2, 0 or 2, 0, 1, so the pair is 1 and 2 or 2 and 0.
std::vector<Ref<LoadoutObject>> ControllerLoadout::GetRandomLoadoutList() { return RandomLoadout(3); }
ControllerLoadout::Dict ControllerLoadout::GetRandomLoadoutDict() { return AsDict(RandomLoadout(NumBotCrew)); }

ControllerLoadout::Dict ControllerLoadout::GetFtueBotLoadoutDict() {
    const auto gameData = GameData::_pInstance();
    // One lookup serves ship and crew alike, as the place in this list, not the type, settles the
    // slot.
    return AsDict({gameData->GetLoadoutObjectDataByInternalId(_ftueBotShip),
                   gameData->GetLoadoutObjectDataByInternalId(_ftueBotCrew1),
                   gameData->GetLoadoutObjectDataByInternalId(_ftueBotCrew2)});
}
