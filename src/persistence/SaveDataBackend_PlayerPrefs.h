// The preferences as a save-data backend.
#pragma once

#include "persistence/ISaveDataBackend.h"
#include "persistence/PlayerPrefsUtils.h"

namespace TovakEngine {

// Always accessible and always loaded.
template <class Store>
class PreferenceBackend : public ISaveDataBackend {
public:
    explicit PreferenceBackend(std::string id) : _id(std::move(id)) {}

    std::string _pSaveDataBackendId() const override { return _id; }
    bool _pIsAccessible() const override { return true; }
    Event<>& _pOnAccessibleStateChanged() override { throw std::logic_error(_id + " is always accessible"); }
    bool HasKey(const std::string& key) override { return Store::HasKey(key); }
    void DeleteKey(const std::string& key) override { Store::DeleteKey(key); }
    void Load(const DOnLoadSaveResult& onResult) override { onResult(true); }
    void Save(const DOnLoadSaveResult& onResult) override { onResult(Store::Save()); }

protected:
    SaveValue Read(const std::string& key, const SaveValue& defaultValue) override {
        return std::visit([&](const auto& held) { return SaveValue(Store::Get(key, held)); }, defaultValue);
    }
    void Write(const std::string& key, const SaveValue& value) override {
        std::visit([&](const auto& held) { Store::Set(key, held); }, value);
    }

private:
    std::string _id;
};

// Past the registry of PlayerPrefsFacade.
class SaveDataBackend_PlayerPrefs : public PreferenceBackend<PlayerPrefsUtils> {
public:
    SaveDataBackend_PlayerPrefs() : PreferenceBackend("PlayerPrefs") {}
};

}  // namespace TovakEngine
