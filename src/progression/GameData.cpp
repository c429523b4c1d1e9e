/*
 * Holds the game's tables and answers questions about them: ships, crews and abilities by id,
 * looks, names for bots, and which arena or title scene to use. SetUp must run before the lookups
 * by id, since it builds the maps that they search; it also takes in remote config and the saved
 * settings. Getters given something unknown return null or a default value instead of failing, and
 * callers such as ControllerRewards build on that. The choice of arena and scene rests on the
 * current level of ControllerTrophyRoad.
 */
#include "progression/GameData.h"

#include "engine/core/Extensions.h"
#include "online/config/RemoteConfigFacade.h"
#include "online/config/RemoteConfigReader.h"
#include "persistence/PlayerPrefsFacade.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/Achievement.h"
#include "progression/Arena.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GlobalDefines.h"
#include "progression/PowerUp.h"
#include "progression/eGameModes.h"
#include "progression/ePowerUp.h"
#include "progression/eTeamId.h"
#include "runtime/picture/Texture.h"

using namespace TovakEngine;
using Key = BaaS::RemoteConfigReader::ConfigurableKeyValueAttribute;

// Fields wrapped in Marked carry the key that ties them to remote config; the others have no such
// key.
DESCRIBE(GameData, TovakAssetSingleton<GameData>, _namesTextAsset, _arenaData, _shipData, _crewData, _abilityData,
         _powerUpCatalogue, _avatars, _teamDatas, _teamDataCurseMode_Zombies, _teamDataCurseMode_Zorived,
         _rarityData_Common, _rarityData_Uncommon, _rarityData_Rare, _rarityData_Epic, _rarityData_Legendary,
         _skinTones, _eyeTones, _simplifiedCards, _ftueSceneName, _shardsPerLevel, _goldCostPerLevel,
         _statImprovementPercentPerLevel, _shopChestMultipliers, _islandChestGold, _islandChestShards, _brRewards,
         _eventRewards, _runnerRewardBase, _teamRewards, _zombieRewards, _survivorRewards, _kothWinnerRewards,
         _kothLoserRewards, _arenaFsBrRewards, _arenaEventRewards, _ftueRewards, _baseTrophyLossOnDeath,
         _trophiesLostAtPosition, _cardBonusAtPosition, _cardBonusForWinningTeam, _shrinkPerSecondEndOfRound,
         Marked(_damagePerSecondOutOfBounds, Key("GD_DPSOOB", 0)), _captureZoneBonusRateModifier,
         _captureZoneInternalScore, Marked(_zombieDamageTakeModifier, Key("GD_ZDTM", 0)),
         Marked(_zombieDamageGiveModifier, Key("GD_ZDGM", 0)), _maxAOIRadarPips, _numberPlayers,
         Marked(_isFreeSailAlwaysOn, Key("GD_IFSAO")), _aiOnly, _autoSail, _shipWheelSteering, _sensitivity,
         _lockedJoystick, _islandRunnerJoystickMode, _virtualJoystickVisible, _miniMapVisible, _manualFire,
         _boundaryIsPain, _autoMove, _noAttack, _noMove, _showDevButtons, _useIslandCameraV2)

// ---- setting up ----

// Within the load: it is not yet the instance.
void GameData::OnLoaded() { SetUp(); }

void GameData::Initialise() {
    // If OnLoaded has already done the work, a second run would register this object and perhaps
    // the config listener once more, and shuffle the names anew.
    if (!_hasInitialised) SetUp();
}

void GameData::SetUp() {
    CreateLookUpDatas();
    // The config may arrive later than this asset. Until then the asset's own values are in force,
    // so they must be usable by themselves.
    if (BaaS::RemoteConfigFacade::_pIsConfigDataReady()) ReadRemoteConfig();
    else BaaS::RemoteConfigFacade::OnConfigDataReady.Add(this, &GameData::ReadRemoteConfig);
    LoadPlayerAiNames();
    // Without a saved number the asset's value stays. A saved one is held between 4 and 16, so 2
    // becomes 4 and 20 becomes 16.
    if (PlayerPrefsFacade::HasKey(SAVEKEY_NUM_PLAYERS))
        _numberPlayers = std::clamp(PlayerPrefsFacade::GetInt(SAVEKEY_NUM_PLAYERS), 4, 16);
    ControllerDataReloader::_pInstance().RegisterObj(this);
    ReloadData();
    // Set last: until then the functions that hand out bot names do nothing or return the invalid
    // string.
    _hasInitialised = true;
}

// Ships and crews share one space of ids. The common map is filled first and acts as the gate: an
// entry it refuses is left out of its own map and of the iterator too, so the three stay in step.
// As ships are added first, a crew member with a ship's id is the one that drops out.
template <class Entry>
void GameData::AddToLookUp(std::vector<Entry>& entries, std::unordered_map<std::string, Ref<Entry>>& lookUp) {
    for (Entry& entry : entries) {
        const std::string& id = entry._pInternalId();
        if (!_loadoutObjectLookUp.emplace(id, entry).second) {
            Log::Error("GameData - there are two loadout objects \"" + id + "\"; the first one counts", this);
            continue;
        }
        lookUp.emplace(id, entry);
        _loadoutObjectIterator.push_back(entry);
    }
}

void GameData::CreateLookUpDatas() {
    // Everything is emptied first so that the maps can be built again; otherwise each id of the
    // earlier run would be reported as a duplicate.
    _loadoutObjectLookUp.clear();
    _loadoutObjectIterator.clear();
    _shipLookUp.clear();
    if (_shipData) AddToLookUp(_shipData->_pShips(), _shipLookUp);
    _crewLookUp.clear();
    if (_crewData) AddToLookUp(_crewData->_pCrews(), _crewLookUp);
    _abilityLookUp.clear();
    // Leaves early, which is harmless only as long as the abilities come last. Tables added below
    // this line would stay empty when there is no ability data.
    if (!_abilityData) return;
    for (Ability& ability : _abilityData->_pAbilitites())
        if (!_abilityLookUp.emplace(ability._pType(), ability).second)
            Log::Error("GameData - there are two abilities " + ToText(ability._pType()) + "; the first one counts",
                       this);
}

// ---- catalogues ----

namespace {

constexpr const char* NAME_SCENE_FRONT_END = "TitleScreen3D";
constexpr const char* NAME_SCENE_FRONT_END_VOLCANO = "TitleScreen3D_Volcano_Cove";
constexpr const char* NAME_SCENE_FRONT_END_ARTIC = "TitleScreen3D_Arctic_Ice";
constexpr const char* NAME_SCENE_FRONT_END_CORAL = "TitleScreen3D_Coral_Labyrinth";
constexpr const char* NAME_SCENE_FRONT_END_RUINS = "TitleScreen3D_Sunken_Ruins";

// Gives null for an unknown key. ProcessReward depends on this to tell whether an id is a crew
// member, a ship or neither.
template <class Map, class K>
typename Map::mapped_type FindIn(const Map& map, const K& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

}  // namespace

// Lookups by index ask the catalogue itself and not the maps, so an entry refused for its
// duplicate id is still part of what they search.
Ref<Ship> GameData::GetShipDataByIndex(uint32_t index) const {
    return _shipData ? _shipData->GetDataByIndex(index) : nullptr;
}
Ref<Ship> GameData::GetShipDataByInternalId(const std::string& id) const { return FindIn(_shipLookUp, id); }
Ref<Crew> GameData::GetCrewDataByIndex(uint32_t index) const {
    return _crewData ? _crewData->GetDataByIndex(index) : nullptr;
}
Ref<Crew> GameData::GetCrewDataByInternalId(const std::string& id) const { return FindIn(_crewLookUp, id); }
Ref<LoadoutObject> GameData::GetLoadoutObjectDataByInternalId(const std::string& id) const {
    return FindIn(_loadoutObjectLookUp, id);
}
Ref<Ability> GameData::GetAbilityDataByIndex(int index) const {
    return _abilityData ? _abilityData->GetDataByIndex(index) : nullptr;
}
Ref<Ability> GameData::GetAbilityDataByInternalId(eAbility abilityType) const {
    return FindIn(_abilityLookUp, abilityType);
}

// ---- looks ----

TeamData GameData::GetTeamData(eTeamId id) const {
    const int index = int(id);
    // Checked against the enum and the table both, because the table is filled in as data and may
    // be shorter than the number of teams.
    if (index >= 0 && index < int(eTeamId::TEAM_COUNT) && size_t(index) < _teamDatas.size())
        return _teamDatas[size_t(index)];
    Log::Error(Format("Couldn't get team data for team ID \"{0}\"", id));
    return {};
}

Avatar GameData::GetAvatar(int index) const {
    // The index is checked before the cast to size_t, where a negative one would turn into a huge
    // number.
    if (index >= 0 && index < _pNumAvatars()) return _avatars[size_t(index)];
    Log::Error(
        Format("{0}.{1}() - index {2} is out of range [0, {3}]", "GameData", "GetAvatar", index, _pNumAvatars() - 1));
    return {};
}

RarityData GameData::GetRarityData(eLoadoutObjectRarity rarity) const {
    switch (rarity) {
        case eLoadoutObjectRarity::COMMON: return _rarityData_Common;
        case eLoadoutObjectRarity::UNCOMMON: return _rarityData_Uncommon;
        case eLoadoutObjectRarity::RARE: return _rarityData_Rare;
        case eLoadoutObjectRarity::EPIC: return _rarityData_Epic;
        case eLoadoutObjectRarity::LEGENDARY: return _rarityData_Legendary;
        default: break;
    }
    Log::Error(Format("{0}.{1}() - unsupported rarity: {2}", "GameData", "GetRarityData", rarity));
    return {};
}

namespace {

// An empty table shows as a glaring violet.
Colour AnyOf(const std::vector<Colour>& colours) {
    return colours.empty() ? Colour{255, 0, 255, 1} : CollectionExtensions::GetRandom<LooksRandom>(colours);
}

}  // namespace

Colour GameData::GetRandomSkinTone() const { return AnyOf(_skinTones); }
Colour GameData::GetRandomEyeTone() const { return AnyOf(_eyeTones); }

Colour GameData::GetPowerUpColourFromType(ePowerUp type) { return PowerUpCatalogue::Of(type)._colour; }

// ---- names of bots ----

void GameData::LoadPlayerAiNames() {
    _playerNames.clear();
    if (!_namesTextAsset) return;
    std::string text(_namesTextAsset->Text());
    // Makes all kinds of line ends alike. "Ann\r\nBob" becomes "Ann\n\nBob", which splits into
    // Ann, an empty name and Bob; the empty one is erased below.
    std::ranges::replace(text, '\r', '\n');
    _playerNames = Split(text, '\n');
    std::erase(_playerNames, "");
    // Names are later taken from the front, so shuffling here is what makes their order random.
    Extensions::Shuffle(_playerNames);
}

std::string GameData::GetNextBotPlayerNickName() {
    if (!_hasInitialised || _playerNames.empty()) return GlobalDefines::INVALID_STRING;
    // Has to be a copy: the next call removes the name from the list, and a reference to the front
    // would then no longer be valid.
    const std::string name = _playerNames.front();
    RemovePlayerAiNameFromList(name);
    return name;
}

// Once all are in use, they begin anew.
void GameData::RemovePlayerAiNameFromList(const std::string& name) {
    if (!_hasInitialised) return;
    CollectionExtensions::Remove(_playerNames, std::span(&name, 1));
    // Refilling at once keeps the list from being empty between calls, unless the text asset is
    // missing or has no names.
    if (_playerNames.empty()) LoadPlayerAiNames();
}

// ---- where to go ----

std::string GameData::GetArenaName(eArena id) {
    return LocalisationFacade::Instance().GetString(Format("ARENA.{0}.NAME", id));
}

eArena GameData::GetArenaForMode(eGameModes mode, bool freeSailOverride) const {
    // Written as functions so that the road or the event is asked only when the mode needs it.
    // With no event controller the arena is TROPICAL_SANDS.
    const auto ofRoad = [] { return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId; };
    const auto ofEvent = [] {
        const auto& event = ControllerGameEvent::_pInstance();
        return event ? event->_pCurrentEventData()._arenaId : eArena::TROPICAL_SANDS;
    };
    switch (mode) {
        case eGameModes::BATTLE_ROYALE_TREASURE:
        case eGameModes::RANKED_MODE: return ofRoad();
        case eGameModes::EVENTS: return ofEvent();
        // Free sailing follows the player's own road if either the setting or the caller wants it,
        // and otherwise takes place in the arena of the current event.
        case eGameModes::FREE_MODE: return _isFreeSailAlwaysOn || freeSailOverride ? ofRoad() : ofEvent();
        default: return eArena::TROPICAL_SANDS;
    }
}

std::string GameData::GetTitleSceneToLoad() const {
    const Ref<Arena> arena = ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArena();
    // The level may have no arena data, in which case it is treated as tropical and ends in the
    // default scene, as does any location without a case of its own.
    switch (arena ? arena->_pLocation() : eArenaLocation::TROPICAL) {
        case eArenaLocation::VOLCANO: return NAME_SCENE_FRONT_END_VOLCANO;
        case eArenaLocation::ARTIC: return NAME_SCENE_FRONT_END_ARTIC;
        case eArenaLocation::CORAL: return NAME_SCENE_FRONT_END_CORAL;
        case eArenaLocation::RUINS: return NAME_SCENE_FRONT_END_RUINS;
        default: return NAME_SCENE_FRONT_END;
    }
}
