// The game's one central data asset: what there is to sail with and where, and the numbers that balance it.
#pragma once

#include <unordered_map>

#include "engine/core/TovakAssetSingleton.h"
#include "persistence/ControllerDataReloader.h"
#include "progression/GameDataRecords.h"
#include "progression/LoadoutCatalogue.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"

class Ability;
class AbilityData;
class PowerUpCatalogue;
class ArenaData;
enum class eGameModes;
enum class ePowerUp;
enum class eTeamId;

enum class eIslandRunnerJoystickMode { STATIC = 0, MOVE_TO_FINGER = 1, MOVE_TO_FINTER_WITH_OFFSET = 2 };
DESCRIBE_ENUM(eIslandRunnerJoystickMode, STATIC, MOVE_TO_FINGER, MOVE_TO_FINTER_WITH_OFFSET)

// Balancing data from a server changes ships, crew, abilities and some numbers in place.
class IConfigScriptableObject {
public:
    virtual ~IConfigScriptableObject() = default;
    virtual void ReadRemoteConfig() = 0;
};

class GameData : public TovakAssetSingleton<GameData>, public iReloadableObj, public IConfigScriptableObject {
    DESCRIBED(GameData)
public:
    using Avatar = ::Avatar;
    using TeamData = ::TeamData;
    using RarityData = ::RarityData;
    using RewardBaseValues = ::RewardBaseValues;
    using LoadoutRewardChance = ::LoadoutRewardChance;
    using RewardTable = std::vector<RewardBaseValues>;

    static constexpr int NUM_STAGES_PER_TOURNAMENT = 1;
    static constexpr const char *SAVEKEY_STEERING = "gdss", *SAVEKEY_SENSITIVITY = "gdsns",
                                *SAVEKEY_ANCHORED_JOYSTICK = "gdaj", *SAVEKEY_NUM_PLAYERS = "gdnp";

    void OnLoaded() override;
    void Initialise() override;
    void ReloadData() override;  // the settings that belong to a save slot
    void ReadRemoteConfig() override;

    // ---- catalogues; none for what is not there ----

    const Ref<ShipData>& _pShipData() const { return _shipData; }
    const Ref<CrewData>& _pCrewData() const { return _crewData; }
    const Ref<AbilityData>& _pAbilityData() const { return _abilityData; }
    const Ref<PowerUpCatalogue>& _pPowerUpCatalogue() const { return _powerUpCatalogue; }
    const Ref<ArenaData>& _pArenaData() const { return _arenaData; }

    Ref<Ship> GetShipDataByIndex(uint32_t index) const;
    Ref<Ship> GetShipDataByInternalId(const std::string& id) const;
    Ref<Crew> GetCrewDataByIndex(uint32_t index) const;
    Ref<Crew> GetCrewDataByInternalId(const std::string& id) const;
    Ref<LoadoutObject> GetLoadoutObjectDataByInternalId(const std::string& id) const;  // ships and crew
    const std::vector<Ref<LoadoutObject>>& _pLoadoutObjects() const { return _loadoutObjectIterator; }
    Ref<Ability> GetAbilityDataByIndex(int index) const;
    Ref<Ability> GetAbilityDataByInternalId(eAbility abilityType) const;

    // ---- looks ----

    TeamData GetTeamData(eTeamId id) const;
    const TeamData& _pTeamDataCurseMode_Zombies() const { return _teamDataCurseMode_Zombies; }
    const TeamData& _pTeamDataCurseMode_Zorived() const { return _teamDataCurseMode_Zorived; }
    int _pNumAvatars() const { return int(_avatars.size()); }
    Avatar GetAvatar(int index) const;
    RarityData GetRarityData(eLoadoutObjectRarity rarity) const;
    Ref<Sprite> GetCardFrame(eLoadoutObjectRarity rarity) const { return GetRarityData(rarity)._cardFrame; }
    Ref<Sprite> GetLevelBadge(eLoadoutObjectRarity rarity) const { return GetRarityData(rarity)._levelBadge; }
    Colour GetRarityColor(eLoadoutObjectRarity rarity) const { return GetRarityData(rarity)._color; }
    Colour GetRarityColorDark(eLoadoutObjectRarity rarity) const { return GetRarityData(rarity)._colorDark; }
    Colour GetRandomSkinTone() const;
    Colour GetRandomEyeTone() const;
    static Colour GetPowerUpColourFromType(ePowerUp type);

    // ---- names of bots: none comes twice before all were used ----

    void LoadPlayerAiNames();
    std::string GetNextBotPlayerNickName();
    void RemovePlayerAiNameFromList(const std::string& name);
    const std::vector<std::string>& _pPlayerNames() const { return _playerNames; }

    // ---- where to go ----

    static std::string GetArenaName(eArena id);
    eArena GetArenaForMode(eGameModes mode, bool freeSailOverride = false) const;
    std::string GetTitleSceneToLoad() const;
    const std::string& _pFtueSceneName() const { return _ftueSceneName; }

    // ---- upgrades ----

    int GetShardsRequiredToUpgradePowerLevel(int currentLevel) const { return currentLevel * _shardsPerLevel; }
    int GetCostToUpgradePowerLevel(int currentLevel) const { return currentLevel * _goldCostPerLevel; }
    float GetUpgradedStatValue(float stat, int level) const;

    // ---- rewards: places begin at 0, what lies beyond a table is worth nothing ----

    static int ArenaMultiplier(eArena arena);
    RewardBaseValues GetBRRewardsForPosition(int pos) const;
    RewardBaseValues GetBRRewardsForPosition(int pos, eArena arena) const;  // as that arena pays them
    RewardBaseValues GetEventsRewardsForPosition(int pos, bool isTeamGame = false, bool isWinningTeam = true) const;
    RewardBaseValues GetRewardsForKOTH(int pos, bool isWinningTeam = true) const;
    RewardBaseValues GetRunnerRewards(eArena arena) const;
    int GetChestIslandGold(eArena arena) const { return _islandChestGold * ArenaMultiplier(arena); }
    int GetChestIslandShard(eArena arena) const { return _islandChestShards * ArenaMultiplier(arena); }
    float GetMultiplierForChests(int numberOfChests) const;
    int GetCardBonusForPosition(int position) const;
    int GetCardBonusForWinningTeam() const { return _cardBonusForWinningTeam; }

    // ---- trophies: beyond a table its last row counts ----

    int TrophiesLostOnDeathInArena(eArena arena) const { return _baseTrophyLossOnDeath * ArenaMultiplier(arena); }
    int TrophiesWonInArenaAtPosition(int position, eArena arena, bool isTeamGame = false) const;
    int TrophiesLostOnDeathInArenaAtPosition(int position, eArena arena, bool isTeamGame = false) const;
    int KOTHTrophiesWonLost(int pos, bool winningTeam) const;

    // ---- the curse ----

    RewardBaseValues GetZombieRewards(int kills) const;
    RewardBaseValues GetSurvivorRewards(float time) const;  // seconds
    int GetCurseScore(int zKills, float sTime) const { return CombinedCursedRewards(zKills, sTime)._pTrophies; }
    RewardBaseValues CombinedCursedRewards(int zKills, float sTime) const {
        return GetZombieRewards(zKills) + GetSurvivorRewards(sTime);
    }

    // ---- cards to be won ----

    std::vector<LoadoutRewardChance> GetBrFsRewardChancesForArena(eArena arena) const;
    std::vector<LoadoutRewardChance> GetEventsRewardChancesForArena(eArena arena) const;
    const std::vector<std::string>& _pFtueRewards() const { return _ftueRewards; }
    std::string GetNextLockedEventLoadoutObjForArena(eArena arena) const;  // empty when all are unlocked
    Ref<Sprite> GetRewardCardForEvent(eArena arena) const;
    int GetTrophyUnlockForLoadoutObj(const std::string& id) const;  // trophies from which it can be won

    // ---- the match ----

    float _shrinkPerSecondEndOfRound = 0.5f;  // unused: the battle area brings its own steps
    float _damagePerSecondOutOfBounds = 5;
    float _captureZoneBonusRateModifier = 0.05f;  // unused: a point is taken at once
    int _captureZoneInternalScore = 10;           // for each step in a zone
    float _zombieDamageTakeModifier = 0.2f, _zombieDamageGiveModifier = 2;
    int _maxAOIRadarPips = 0;         // markers on the mini-map
    bool _isFreeSailAlwaysOn = true;  // with a button of its own; events then are never free sailing
    int _pNumberPlayersMax() const { return _numberPlayers; }
    void _pNumberPlayersMax(int players);  // kept on the device, 4 to 16

    // ---- settings of the player, and switches for developers ----

    bool _pShipsWheelSteering() const { return false; }  // the wheel is out of use, whatever was chosen
    void _pShipsWheelSteering(bool on);
    float _pSensitivity() const { return _sensitivity; }
    void _pSensitivity(float sensitivity);
    float GetAppliedSensitivity() const;
    bool _pAnchoredJoystick() const { return _lockedJoystick; }
    void _pAnchoredJoystick(bool on);
    eIslandRunnerJoystickMode _pIslandRunnerJoystickMode() const { return _islandRunnerJoystickMode; }
    void _pIslandRunnerJoystickMode(eIslandRunnerJoystickMode mode);

    Event<eIslandRunnerJoystickMode> _OnIslandRunnerJoystickModeChanged;
    Event<> _OnInputSettingsChanged;

    bool _autoSail = true;  // ships keep sailing without a hand on them
    bool _virtualJoystickVisible = true, _miniMapVisible = true;
    bool _manualFire = true;       // cannons wait for the player
    bool _boundaryIsPain = false;  // only told by the developers' menu: what the storm does is up to the rules
    bool _aiOnly = false;          // nobody but bots
    bool _autoMove = false, _noAttack = false, _noMove = false, _showDevButtons = true, _useIslandCameraV2 = false;

private:
    void SetUp();
    void CreateLookUpDatas();
    void AnchorJoystick(bool on);
    void ReadSkinCosts(const std::shared_ptr<class JsonNode>& costs);
    template <class Entry>
    void AddToLookUp(std::vector<Entry>& entries, std::unordered_map<std::string, Ref<Entry>>& lookUp);

    Ref<TextResource> _namesTextAsset;  // a name in each line
    Ref<ArenaData> _arenaData;
    Ref<ShipData> _shipData;
    Ref<CrewData> _crewData;
    Ref<AbilityData> _abilityData;
    Ref<PowerUpCatalogue> _powerUpCatalogue;
    std::vector<Avatar> _avatars;
    std::vector<TeamData> _teamDatas;  // by eTeamId
    TeamData _teamDataCurseMode_Zombies, _teamDataCurseMode_Zorived;
    RarityData _rarityData_Common, _rarityData_Uncommon, _rarityData_Rare, _rarityData_Epic, _rarityData_Legendary;
    std::vector<Colour> _skinTones, _eyeTones;  // of those who go ashore
    std::vector<SimplifiedCardData> _simplifiedCards;
    std::string _ftueSceneName;

    int _shardsPerLevel = 0, _goldCostPerLevel = 0, _statImprovementPercentPerLevel = 0;
    std::vector<float> _shopChestMultipliers;  // by the number of chests sold at once
    int _islandChestGold = 0, _islandChestShards = 0;
    RewardTable _brRewards, _eventRewards;  // by place
    RewardTable _runnerRewardBase;          // only the first row counts
    RewardTable _teamRewards;               // winners, losers
    RewardTable _zombieRewards;             // by ships sunk
    RewardTable _survivorRewards;           // for every 30 seconds
    RewardTable _kothWinnerRewards, _kothLoserRewards;
    std::vector<ArenaLoadoutRewardData> _arenaFsBrRewards, _arenaEventRewards;
    std::vector<std::string> _ftueRewards;
    int _baseTrophyLossOnDeath = 0;
    std::vector<int> _trophiesLostAtPosition, _cardBonusAtPosition;
    int _cardBonusForWinningTeam = 0;
    int _numberPlayers = 16;

    bool _shipWheelSteering = false, _lockedJoystick = false;
    float _sensitivity = 0;
    eIslandRunnerJoystickMode _islandRunnerJoystickMode = eIslandRunnerJoystickMode::STATIC;

    bool _hasInitialised = false;
    std::unordered_map<std::string, Ref<Ship>> _shipLookUp;
    std::unordered_map<std::string, Ref<Crew>> _crewLookUp;
    std::unordered_map<std::string, Ref<LoadoutObject>> _loadoutObjectLookUp;
    std::vector<Ref<LoadoutObject>> _loadoutObjectIterator;  // ships, then crew, as the catalogues have them
    std::unordered_map<eAbility, Ref<Ability>> _abilityLookUp;
    std::vector<std::string> _playerNames;  // not used yet
};
