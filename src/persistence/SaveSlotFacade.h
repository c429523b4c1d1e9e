// One save slot for each player profile; the current one holds progress and settings.
#pragma once

#include "persistence/BoundValue.h"

namespace TovakEngine {

// Slots are groups of save data, numbered from 0. Without a current slot (-1) reads give defaults and writes are dropped.
// All slots use the same backend, but only the current one is on it.
class SaveSlotFacade : public TypedFacade<SaveSlotFacade> {
public:
    using Group = SaveDataFacade::Group;
    using BackendParams = SaveDataGroup::BackendParams;

    static inline Event<> _OnSaveCurrentSlot;
    static inline Event<bool> _OnSaveCurrentSlotResult;
    static inline Event<> _OnCurrentSlotLoaded;  // in the frame after the slot has loaded

    // ---- the current slot ----

    static int _pCurrentSlot() { return _pCurrSlotIdx(); }
    static int _pCurrSlotIdx();
    static Group _pCurrSlotData();
    static bool _pHasCurrentSlotLoaded();
    static bool _pIsCurrentSlotLoading();
    static bool _pIsCurrentSlotSaving();

    template <class T>
    static T Get(const std::string& key, const T& defaultValue) {
        const Group slot = _pCurrSlotData();
        return slot ? slot->Get(key, defaultValue) : defaultValue;
    }
    template <class T>
    static void Set(const std::string& key, const T& value) {
        if (const Group slot = SlotToWrite()) slot->Set(key, value);
    }
    static bool HasKey(const std::string& key);
    static void DeleteKey(const std::string& key);
    static void DeleteAll();
    static void SaveCurrentSlot(const DOnLoadSaveResult& onResult = nullptr);

    // ---- all slots ----

    static void SetCurrentSlot(int newSlotIdx, bool forceChanged);
    static void SetBackend(const BackendParams& backendParams);
    // Where slots come from that have no backend yet. None: the default backend, where slots begin.
    static void SetBackendHistory(const std::vector<BackendParams>& backendHistory);

    static Group FindOrCreateSlotData(int slotIdx);
    static Group CreateSlotData(int slotIdx);
    static void EnsureSlotData(int slotIdx) { FindOrCreateSlotData(slotIdx); }
    static Group FindSlotData(int slotIdx);
    static bool HasSlotData(int slotIdx);
    static void DeleteSlotData(int slotIdx);
    static std::string SlotGroupId(int slotIdx) { return "slot" + std::to_string(slotIdx); }
    static const std::vector<int>& _pSlotIdxList();  // of all slots that ever had data

    static void InitOnLoad();

private:
    static Group SlotToWrite();
    static std::vector<BackendParams> PathToBackend();
    static void LeadToBackend(SaveDataGroup& slot);
    static void RefreshSlotBackend(int slotIdx);
    static void Link(const Group& slot, bool isLinked);
    static void OnSave() { _OnSaveCurrentSlot(); }
    static void OnSaveResult(bool success) { _OnSaveCurrentSlotResult(success); }
    static void OnGroupLoaded();
    static void TryAgainLater();
    static void TryAgain();
    static void OnCurrentSlotLoaded();
    static void RememberSlots(const std::vector<int>& slots);
};

}  // namespace TovakEngine
