/*
 * Keeps the player's name, avatar, trophies and the level and shards of ships and crew, and
 * mirrors them into the current save slot. A change of level, shards or trophies alters the
 * member, has SaveData set the whole profile in the slot and tells listeners. The list of records
 * doubles as the list of what is unlocked, so making a record is the act of unlocking. LoadData
 * and ReadProgress go the other way, at first use and in ReloadData. The name can also come from
 * the streaming service, through a flag that EachFrame picks up.
 */
#include "progression/ControllerPlayerProfile.h"

#include "engine/data/ExtensionsJson.h"
#include "persistence/SaveSlotFacade.h"
#include "platform/streaming/VistrelFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "runtime/picture/Texture.h"

using namespace TovakEngine;

DESCRIBE(ControllerPlayerProfile, Component)

namespace {

constexpr const char* DEBUG_LOG_PREFIX = "ControllerPlayerProfile - ";
constexpr const char *SAVE_KEY_NAME = "CPP_PN", *SAVE_KEY_AVATAR = "CPP_SAI", *SAVE_KEY_PROGRESS = "CPP_LOP";

}  // namespace

const Ref<ControllerPlayerProfile>& ControllerPlayerProfile::_pInstance() {
    if (_pExists()) return ControllerBase::_pInstance();
    Log::Info(std::string(DEBUG_LOG_PREFIX) + "Creating instance.");
    const auto& instance = MakeInstance("ControllerPlayerProfile");
    ControllerDataReloader::_pInstance().RegisterObj(instance.Get());
    // Loaded before the trophy road is updated, as in ReloadData, since the trophy count is 0
    // until then.
    instance->LoadData();
    ControllerTrophyRoad::_pInstance()->UpdateCurrentLevelData();
    return instance;
}

void ControllerPlayerProfile::OnCreation() {
    _playerName = _pDefaultPlayerName();
    VistrelFacade::_OnMenuVisibilityChanged.Add(this, &ControllerPlayerProfile::OnMenuVisibilityChanged);
}

// ---- the name ----

void ControllerPlayerProfile::_pPlayerName(const std::string& name) {
    // exchange hands back the old name, so an unchanged one neither raises the event nor touches
    // the slot. Listeners run before the slot has the new name.
    if (std::exchange(_playerName, name) == name) return;
    _OnNameChanged();
    SaveSlotFacade::SetString(SAVE_KEY_NAME, name);
}

std::string ControllerPlayerProfile::_pDefaultPlayerName() const {
    return LocalisationFacade::Instance().GetString("PLAYER_NAME_DEFAULT");
}

void ControllerPlayerProfile::EachFrame() {
    // The flag falls before the name is handled, so a request made by a listener of _OnNameChanged
    // stands for the next frame.
    if (!std::exchange(_wantCheckPlayerName, false)) return;
    if (const auto identity = VistrelFacade::_pLoggedInIdentity()) _pPlayerName(identity->handle);
    // Without an identity the present name stays; the default steps in just for an empty one, be
    // it loaded or an empty handle.
    if (_playerName.empty()) _pPlayerName(_pDefaultPlayerName());
}

// The player may have changed the name in the service's menu.
void ControllerPlayerProfile::OnMenuVisibilityChanged() {
    Log::Info("Controller player profile on Vistrel Menu Visibility Changed!...");
    if (VistrelFacade::_pIsMenuVisible()) return;
    // A changed name goes into the slot, so without a loaded slot the check waits for the slot's
    // event.
    if (SaveSlotFacade::_pHasCurrentSlotLoaded()) CheckPlayerName();
    else SaveSlotFacade::_OnCurrentSlotLoaded.Add(this, &ControllerPlayerProfile::OnSlotLoadedAfterMenu);
}
void ControllerPlayerProfile::OnSlotLoadedAfterMenu() {
    SaveSlotFacade::_OnCurrentSlotLoaded.Remove(this, &ControllerPlayerProfile::OnSlotLoadedAfterMenu);
    CheckPlayerName();
}

// ---- the avatar ----

void ControllerPlayerProfile::_pAvatarIndex(int index) {
    if (std::exchange(_avatarIndex, index) != index) _OnAvatarIndexChanged();
}
// A newer version of the game may have more faces.
int ControllerPlayerProfile::_pAvatarIndex() const {
    // With 12 avatars a stored 14 shows as face 0, while _avatarIndex stays 14 and is saved as 14.
    return _avatarIndex < GameData::_pInstance()->_pNumAvatars() ? _avatarIndex : 0;
}
Ref<Sprite> ControllerPlayerProfile::_pAvatarSprite() const {
    return GameData::_pInstance()->GetAvatar(_pAvatarIndex())._sprite;
}

// ---- ships and crew ----

const LoadoutProgress* ControllerPlayerProfile::FindProgress(const std::string& internalId) const {
    const auto found = std::ranges::find(_loadoutObjectProgress, internalId, &Record::internalId);
    return found == _loadoutObjectProgress.end() ? nullptr : &found->progress;
}
// Returns a reference into the vector, good until the next record is added. An unknown id gets a
// record at the end and thereby counts as unlocked.
LoadoutProgress& ControllerPlayerProfile::EnsureProgress(const std::string& internalId) {
    const auto found = std::ranges::find(_loadoutObjectProgress, internalId, &Record::internalId);
    if (found != _loadoutObjectProgress.end()) return found->progress;
    return _loadoutObjectProgress.emplace_back(Record{internalId, {}}).progress;
}

int ControllerPlayerProfile::GetLoadoutObjectLevel(const std::string& internalId) const {
    const LoadoutProgress* progress = FindProgress(internalId);
    return progress ? progress->_level : 1;
}
int ControllerPlayerProfile::GetLoadoutObjectShards(const std::string& internalId) const {
    const LoadoutProgress* progress = FindProgress(internalId);
    return progress ? progress->_shards : 0;
}

void ControllerPlayerProfile::UnlockLoadOutObj(const std::string& internalId) {
    if (HasUnlockedLoadoutObj(internalId)) return;
    Log::Info("Unlock character " + internalId);
    // Adding 0 levels makes the record and saves it, but raises no _OnLevelValueChanged.
    AddLoadoutObjectLevel(internalId, 0);
    Moments::_OnUnlocked(internalId);
}

void ControllerPlayerProfile::SetLoadoutObjectLevel(const std::string& internalId, int level) {
    const int before = std::exchange(EnsureProgress(internalId)._level, level);
    if (before == level) return;
    // From 3 to 5 this is raised once, with 5; from 5 to 3 just _OnLevelValueChanged follows.
    if (level > before) Moments::_OnLevelUp(internalId, level);
    SaveData();
    _OnLevelValueChanged(internalId, level);
}

void ControllerPlayerProfile::AddLoadoutObjectLevel(const std::string& internalId, int levelDelta) {
    const int level = EnsureProgress(internalId)._level += levelDelta;
    // Saves for a delta of 0 too, because EnsureProgress may just have made the record.
    SaveData();
    if (levelDelta != 0) _OnLevelValueChanged(internalId, level);
}

void ControllerPlayerProfile::SetLoadoutObjectShards(const std::string& internalId, int shards) {
    if (std::exchange(EnsureProgress(internalId)._shards, shards) == shards) return;
    SaveData();
    _OnShardValueChanged(internalId, shards);
}
void ControllerPlayerProfile::AddLoadoutObjectShards(const std::string& internalId, int shardsDelta) {
    // A delta of 0 leaves something locked as it is. Adding 3 to something locked starts from 0,
    // and the setter makes a record with 3 shards.
    if (shardsDelta != 0) SetLoadoutObjectShards(internalId, GetLoadoutObjectShards(internalId) + shardsDelta);
}

bool ControllerPlayerProfile::CanUpgrade(const std::string& internalId) const {
    const auto gameData = GameData::_pInstance();
    const int level = GetLoadoutObjectLevel(internalId);
    // Shards and gold are both looked up by the present level, not the one to be reached.
    // Something locked is judged as level 1 with 0 shards.
    return GetLoadoutObjectShards(internalId) >= gameData->GetShardsRequiredToUpgradePowerLevel(level) &&
           ControllerInventory::_pCurrencySoft() >= gameData->GetCostToUpgradePowerLevel(level);
}
bool ControllerPlayerProfile::AnyCanUpgrade() const {
    return std::ranges::any_of(GameData::_pInstance()->_pLoadoutObjects(),
                               [&](const auto& object) { return CanUpgrade(object->_pInternalId()); });
}

// ---- trophies ----

// Whoever has more than the road is long won it in a newer version of the game, and keeps it.
void ControllerPlayerProfile::AddTrophies(int amount) {
    // Summed in 64 bits, so a large amount can't overflow int before the clamp.
    const int64_t wanted = int64_t(_trophyCount) + amount;
    // With a road of 1000, 990 plus 30 ends at 1000. A count of 1200 stays 1200 on a gain, and
    // after losing 100 its new limit is 1100.
    const int most = std::max(ControllerTrophyRoad::_pInstance()->_pMaxTrophyCount(), _trophyCount);
    _trophyCount = int(std::clamp<int64_t>(wanted, 0, most));
    ControllerPlayerStats::RegisterNumTrophiesCurrentlyOwned(_trophyCount);
    _OnTrophyCountChanged(_trophyCount);
    SaveData();
}

// ---- the save slot ----

std::string ControllerPlayerProfile::ProgressAsText() const {
    // ReadProgress looks for the same member names, so both must change together. The array
    // follows the vector, which carries the order of unlocking over to the next load.
    const auto list = std::make_shared<JsonNode>();
    list->MakeArray();
    for (const auto& [internalId, progress] : _loadoutObjectProgress) {
        const auto record = std::make_shared<JsonNode>();
        record->SetMember("Iid", std::make_shared<JsonNode>(internalId));
        record->SetMember("Plv", std::make_shared<JsonNode>(progress._level));
        record->SetMember("Shd", std::make_shared<JsonNode>(progress._shards));
        list->Add(record);
    }
    JsonNode document;
    document.SetMember("Lop", list);
    document.SetMember("Tpy", std::make_shared<JsonNode>(_trophyCount));
    return document.AsText();
}

void ControllerPlayerProfile::SaveData() const {
    Log::Info(std::string(DEBUG_LOG_PREFIX) + "Saving profile data.");
    SaveSlotFacade::SetString(SAVE_KEY_NAME, _playerName);
    SaveSlotFacade::SetInt(SAVE_KEY_AVATAR, _avatarIndex);
    SaveSlotFacade::SetString(SAVE_KEY_PROGRESS, ProgressAsText());
}

void ControllerPlayerProfile::LoadData() {
    Log::Info(std::string(DEBUG_LOG_PREFIX) + "Loading saved profile data.");
    // Emptied first because ReadProgress returns early on unreadable text and otherwise merges
    // into the list, so old progress would remain. The members are set directly, without change
    // events.
    _trophyCount = 0;
    _loadoutObjectProgress.clear();
    _playerName = SaveSlotFacade::GetString(SAVE_KEY_NAME, _pDefaultPlayerName()).value_or("");
    _avatarIndex = SaveSlotFacade::GetInt(SAVE_KEY_AVATAR);
    ReadProgress(SaveSlotFacade::GetString(SAVE_KEY_PROGRESS).value_or(""));
}

void ControllerPlayerProfile::ReadProgress(const std::string& text) {
    constexpr int HIGHEST = 1000;  // beyond all bounds no ship sails
    const JsonNode::Ptr document = Extensions::LoadJson(text);
    if (!document) return;
    _trophyCount = Extensions::TryGetInt(document, "Tpy", document->Member("Tpy") ? -1 : 0);
    const JsonNode::Ptr list = document->Member("Lop");
    if (!list) return;
    for (const JsonNode::Ptr& record : list->Elements()) {
        const std::string internalId = Extensions::TryGetString(record, "Iid");
        if (internalId.empty()) continue;
        // A level of 0 becomes 1, 5000 becomes 1000, and -4 shards become 0. If an id occurs
        // twice, the later record overwrites the values but keeps the earlier place.
        EnsureProgress(internalId) = {std::clamp(Extensions::TryGetInt(record, "Plv", 1), 1, HIGHEST),
                                      std::max(Extensions::TryGetInt(record, "Shd"), 0)};
    }
}

void ControllerPlayerProfile::ReloadData() {
    LoadData();
    ControllerTrophyRoad::_pInstance()->UpdateCurrentLevelData();
    CheckPlayerName();
}
