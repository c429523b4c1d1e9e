// What the player owns, and how far each of it has grown.
#pragma once

#include "engine/core/ControllerBase.h"
#include "persistence/ControllerDataReloader.h"
#include "progression/LoadoutObject.h"
#include "runtime/core/Event.h"

// Lives in the current save slot. A ship or member of the crew is unlocked when there is a record of its progress.
class ControllerPlayerProfile : public ControllerBase<ControllerPlayerProfile>, public iReloadableObj {
    DESCRIBED(ControllerPlayerProfile)
public:
    static const Ref<ControllerPlayerProfile>& _pInstance();  // made at first use, for the whole run
    static int _pTrophyCount() { return _pInstance()->_trophyCount; }
    // Of a loss, whatever its sign: nobody has fewer than none.
    static int TrophiesToLose(int loss) { return std::min(std::abs(loss), _pTrophyCount()); }

    static inline Event<> _OnNameChanged, _OnAvatarIndexChanged;
    static inline Event<std::string, int> _OnShardValueChanged, _OnLevelValueChanged;  // of whom, the new value
    static inline Event<int> _OnTrophyCountChanged;

    const std::string& _pPlayerName() const { return _playerName; }
    void _pPlayerName(const std::string& name);
    std::string _pDefaultPlayerName() const;
    void CheckPlayerName() { _wantCheckPlayerName = true; }  // in the next frame, with the streaming service

    int _pAvatarIndex() const;
    void _pAvatarIndex(int index);  // SaveData is up to the caller
    Ref<class Sprite> _pAvatarSprite() const;

    bool HasUnlockedLoadoutObj(const std::string& internalId) const { return FindProgress(internalId) != nullptr; }
    void UnlockLoadOutObj(const std::string& internalId);
    int GetLoadoutObjectLevel(const std::string& internalId) const;
    int GetLoadoutObjectShards(const std::string& internalId) const;
    // What is not unlocked yet becomes so.
    void SetLoadoutObjectLevel(const std::string& internalId, int level);
    void AddLoadoutObjectLevel(const std::string& internalId, int levelDelta);
    void SetLoadoutObjectShards(const std::string& internalId, int shards);
    void AddLoadoutObjectShards(const std::string& internalId, int shardsDelta);
    bool CanUpgrade(const std::string& internalId) const;  // enough shards and gold
    bool AnyCanUpgrade() const;

    void AddTrophies(int amount);  // never below 0, nor on beyond the end of the trophy road

    void SaveData() const;  // into the slot; writing the slot is up to others
    void LoadData();
    void ReloadData() override;

    void OnCreation() override;
    void EachFrame() override;

private:
    struct Record {
        std::string internalId;
        LoadoutProgress progress;
    };
    const LoadoutProgress* FindProgress(const std::string& internalId) const;
    LoadoutProgress& EnsureProgress(const std::string& internalId);
    std::string ProgressAsText() const;
    void ReadProgress(const std::string& text);
    void OnMenuVisibilityChanged();
    void OnSlotLoadedAfterMenu();

    std::string _playerName;
    int _trophyCount = 0, _avatarIndex = 0;
    std::vector<Record> _loadoutObjectProgress;  // in the order of unlocking
    bool _wantCheckPlayerName = false;
};
