// The ship and the two hands a player sails with, the skins of the ships, and three sets of them to change between.
#pragma once

#include <array>
#include <map>
#include <memory>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationObject.h"
#include "persistence/ControllerDataReloader.h"
#include "progression/LoadoutObject.h"
#include "progression/eLoadOutObject.h"
#include "progression/eStat.h"

class Crew;
class Ship;

class ControllerLoadout : public ControllerBase<ControllerLoadout, InitialisationObject>, public iReloadableObj {
    DESCRIBED(ControllerLoadout)
public:
    using Objects = std::array<Ref<LoadoutObject>, size_t(eLoadOutObject::NUM_OBJECTS)>;  // each may be none
    using Dict = std::map<eLoadOutObject, Ref<LoadoutObject>>;

    static constexpr int MAX_LOADOUTS = 3;

    static inline Event<eLoadOutObject> _OnLoadoutObjectChanged;
    static inline Event<std::string> _OnShipSkinIdxChanged;  // of which ship
    static inline Event<> _OnPresetLoaded;
    static inline Event<const std::string&> _OnShipLooksChanged;  // of that ship, or without an id of all

    // ---- what is taken along ----

    static bool _pHasFullLoadout();
    static Ref<LoadoutObject> GetLoadoutObjectData(eLoadOutObject type);
    static Ref<Ship> _pShip();
    static Ref<Crew> _pCrew1();
    static Ref<Crew> _pCrew2();
    static std::string _pShipInternalId() { return IdOf(eLoadOutObject::SHIP); }  // "INVALID" for an empty slot
    static std::string _pCrew1InternalId() { return IdOf(eLoadOutObject::CREW_1); }
    static std::string _pCrew2InternalId() { return IdOf(eLoadOutObject::CREW_2); }
    static bool IsObjectWithInternalIdInLoadout(const std::string& id);
    static void SetLoadoutObjectInternalId(eLoadOutObject type, const std::string& id,
                                           bool andUpdateRenderTextures = true, bool andSave = false);
    static void ClearLoadoutObjectByType(eLoadOutObject type, bool andSave = false);

    static int GetShipSkinIdx(const std::string& internalId);  // 0: the default skin
    static int GetShipSkinIdx(const Ship& ship);
    static void SetShipSkinIdx(const std::string& internalId, int idx, bool andUpdateRenderTexture = true,
                               bool andSave = false);
    static void SetShipSkinIdx(const Ship& ship, int idx, bool andUpdateRenderTexture = true, bool andSave = false);

    // ---- its stats, at the player's levels ----

    static float GetStatFromLoadout(eStat statType);
    static float _pStatSpeed() { return GetStatFromLoadout(eStat::SPEED); }
    static float _pStatHealth() { return GetStatFromLoadout(eStat::HEALTH); }
    static float _pStatDamage() { return GetStatFromLoadout(eStat::DAMAGE); }
    static float _pAverageStatValue() { return (_pStatSpeed() + _pStatDamage() + _pStatHealth()) / 3; }
    static float GetStatValueFromExternalLoadout(const Dict& loadout, eStat statType);
    static float GetStatValueFromExternalLoadout(const std::vector<Ref<LoadoutObject>>& loadout, eStat statType);

    // ---- the three sets ----

    static int _pLastAssignedSetIndex() { return _lastAssignedSet; }
    static void LoadSavedLoadout(int index);            // it becomes what is taken along, changes included
    static void AssignCurrentLoadoutToSlot(int index);  // a copy
    static void SaveCurrentToSlot(int slot, bool andSave = false);
    // Into the save slot and out of it; writing the slot is up to others.
    static void Save();
    static void Load();
    static void SaveLastAssigned();
    static void LoadLastAssigned();

    // ---- loadouts of bots ----

    static std::vector<Ref<LoadoutObject>> GetRandomLoadoutList();
    static Dict GetRandomLoadoutDict();
    static Dict GetFtueBotLoadoutDict();
    // What that bot sails with; the tutorial may change it.
    static inline std::string _ftueBotShip = "Ship01_Huntmaster", _ftueBotCrew1 = "Crew11_AstroNautical",
                              _ftueBotCrew2 = "Crew08_Sparky";
    static Ref<LoadoutObject> GetLoadoutDataByInternalId(eLoadOutObject type, const std::string& id);

    void ReloadData() override;

protected:
    void startInitialising() override;

private:
    // None before start-up: what is asked then has neutral answers, and what is said is lost.
    static ControllerLoadout* Started() {
        const bool isStarted = _pExists() && _pInstance()->_currentState != InitialisationState::WAITING_TO_START;
        return isStarted ? _pInstance().Get() : nullptr;
    }
    using Skins = std::vector<std::pair<std::string, int>>;  // ship and index, in the order of choosing

    // What is taken along and the set it came from are the same object until one of them is replaced.
    struct LoadoutData {
        std::shared_ptr<Objects> _loadoutObjs = std::make_shared<Objects>();
        std::shared_ptr<Skins> _shipSkins = std::make_shared<Skins>();
    };

    static std::string IdOf(eLoadOutObject type);
    static bool IsSet(int index) { return index >= 0 && index < MAX_LOADOUTS; }
    static LoadoutData ReadSet(int index);
    void WriteSet(int index) const;
    Ref<LoadoutObject>& Slot(eLoadOutObject type) { return (*_current._loadoutObjs)[size_t(type)]; }
    void PopulateDefaultData();
    void LoadAll();

    static inline int _lastAssignedSet = 0;

    LoadoutData _current;
    std::array<LoadoutData, MAX_LOADOUTS> _loadoutSets;
};
