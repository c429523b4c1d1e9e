// Settings of the player, and what a server changes.
#include "engine/data/ExtensionsJson.h"
#include "online/config/RemoteConfigFacade.h"
#include "online/config/RemoteConfigReader.h"
#include "persistence/PlayerPrefsFacade.h"
#include "persistence/SaveSlotFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"

using namespace TovakEngine;

// Sets the fields directly, because the public setters would write the values straight back into
// the slot.
void GameData::ReloadData() {
    _shipWheelSteering = SaveSlotFacade::GetBool(SAVEKEY_STEERING);
    _sensitivity = SaveSlotFacade::GetFloat(SAVEKEY_SENSITIVITY);
    const bool isAnchored = SaveSlotFacade::GetBool(SAVEKEY_ANCHORED_JOYSTICK);
    // Listeners hear of a reload only when the anchoring differs; a new sensitivity alone raises
    // no event.
    if (isAnchored != _lockedJoystick) AnchorJoystick(isAnchored);
}

// The limited number is what gets stored: 2 becomes 4 and 20 becomes 16. It lies in the player
// prefs, so ReloadData leaves it alone.
void GameData::_pNumberPlayersMax(int players) {
    _numberPlayers = std::clamp(players, 4, 16);
    PlayerPrefsFacade::SetInt(SAVEKEY_NUM_PLAYERS, _numberPlayers);
}

void GameData::_pShipsWheelSteering(bool on) {
    _shipWheelSteering = on;
    SaveSlotFacade::SetBool(SAVEKEY_STEERING, on);
}

// Stored as given; the limits apply only in GetAppliedSensitivity.
void GameData::_pSensitivity(float sensitivity) {
    _sensitivity = sensitivity;
    SaveSlotFacade::SetFloat(SAVEKEY_SENSITIVITY, sensitivity);
}
// Runs backwards: a setting of 0 gives 1, 0.4 gives 0.6, and 0.95 is held at 0.1, so input is
// never scaled down to nothing.
float GameData::GetAppliedSensitivity() const { return std::clamp(1 - _sensitivity, 0.1f, 1.f); }

void GameData::_pAnchoredJoystick(bool on) {
    // Saved first, so listeners called by AnchorJoystick already find the new value in the slot.
    SaveSlotFacade::SetBool(SAVEKEY_ANCHORED_JOYSTICK, on);
    AnchorJoystick(on);
}

// Both fields are set before _OnInputSettingsChanged, so its listeners see them in step. That
// event comes even when nothing changed, which is why ReloadData compares first.
void GameData::AnchorJoystick(bool on) {
    using enum eIslandRunnerJoystickMode;
    _lockedJoystick = on;
    _pIslandRunnerJoystickMode(on ? MOVE_TO_FINTER_WITH_OFFSET : STATIC);
    _OnInputSettingsChanged();
}

void GameData::_pIslandRunnerJoystickMode(eIslandRunnerJoystickMode mode) {
    // The exchange stores the new mode before the event and hands back the old one for the
    // comparison, so setting the same mode twice stays silent.
    if (std::exchange(_islandRunnerJoystickMode, mode) != mode) _OnIslandRunnerJoystickModeChanged(mode);
}

// ---- what a server changes ----

void GameData::ReadRemoteConfig() {
    using namespace BaaS::RemoteConfigReader;
    const auto section = &BaaS::RemoteConfigFacade::GetConfigDataSection;
    ConfigureObjectFromKeyValueArray("GameData", PlaceOf(*this), section("GlobalData"));
    for (const auto& [name, table] : {std::pair{"RewardsBattleRoyale", &_brRewards},
                                      {"RewardsEvents", &_eventRewards},
                                      {"RewardsRunner", &_runnerRewardBase}})
        ConfigureArray(name, {&TypeOf<RewardTable>(), table}, section(name));

    // Must keep the order of _loadoutObjectIterator, as the matching below uses the index to find
    // the object's id there.
    std::vector<Place> objects;
    for (const auto& object : _loadoutObjectIterator) objects.push_back(PlaceOf(*object));
    ConfigureObjectArray("LoadoutObjects", objects, section("LoadoutObjects"),
                         [&](int index, const JsonNode::Ptr& element) {
                             return Extensions::TryGetString(element, "InternalId") ==
                                    _loadoutObjectIterator[size_t(index)]->_pInternalId();
                         });
    if (_abilityData)
        ConfigureArray("AbilityData", {&TypeOf<std::vector<Ability>>(), &_abilityData->_pAbilitites()},
                       section("AbilityData"));
    ReadSkinCosts(section("ShipSkinCosts"));
}

void GameData::ReadSkinCosts(const JsonNode::Ptr& costs) {
    // Without this section the skins keep their costs.
    if (!costs) return;
    for (const JsonNode::Ptr& entry : costs->Elements()) {
        const Ref<Ship> ship = GetShipDataByInternalId(Extensions::TryGetString(entry, "InternalId"));
        if (!ship) continue;
        // Keys count skins from 1, indices from 0, so "Skin2" is index 1. The first skin has no
        // key and keeps its cost.
        for (const auto& [key, skin] : {std::pair{"Skin2", 1}, {"Skin3", 2}}) {
            // A ship with two skins has indices 0 and 1, so "Skin3" is skipped.
            if (skin >= ship->_pNumSkins()) continue;
            int cost = ship->GetSkin(skin)->_pCost();
            // `cost` starts as the present price and is written back only when SetHelper reports
            // success.
            if (BaaS::RemoteConfigReader::SetHelper(key, cost, entry, key, 0)) ship->GetSkin(skin)->_pCost(cost);
        }
    }
}
