// A stored key that its owner reads and writes like a field.
#pragma once

#include "persistence/PlayerPrefsUtils.h"
#include "persistence/SaveDataFacade.h"

namespace TovakEngine {

//     static PlayerPrefsValue<float> volume("VOL", 0.8f);
//
// Read from the store once, written when it changes. Copies go their own ways.
template <class T, class Store>
class BoundValue {
public:
    using DGetDefaultValue = std::function<T()>;

    T _pValue() {
        if (!_value) _value = _store.HasKey() ? _store.Get(_pDefaultValue()) : _pDefaultValue();
        return *_value;
    }
    void _pValue(const T& value) {
        if (_value && *_value == value) return;
        _value = value;
        _store.Set(value);
        if (_saveOnSet) _store.Save();
    }
    T _pDefaultValue() const { return _getDefaultValue ? _getDefaultValue() : _defaultValue; }
    void Delete() {
        _value.reset();
        _store.Delete();
        if (_saveOnSet) _store.Save();
    }

protected:
    BoundValue(Store store, T defaultValue, bool saveOnSet)
        : _store(std::move(store)), _defaultValue(std::move(defaultValue)), _saveOnSet(saveOnSet) {}
    BoundValue(Store store, DGetDefaultValue getDefaultValue, bool saveOnSet)
        : _store(std::move(store)), _getDefaultValue(std::move(getDefaultValue)), _saveOnSet(saveOnSet) {}

private:
    Store _store;
    T _defaultValue{};
    DGetDefaultValue _getDefaultValue;  // asked whenever the default is needed
    std::optional<T> _value;
    bool _saveOnSet;
};

struct PreferenceKey {
    std::string key;

    bool HasKey() const { return PlayerPrefsUtils::HasKey(key); }
    auto Get(const auto& defaultValue) const { return PlayerPrefsUtils::Get(key, defaultValue); }
    void Set(const auto& value) const { PlayerPrefsUtils::Set(key, value); }
    void Delete() const { PlayerPrefsUtils::DeleteKey(key); }
    void Save() const { Preferences::StartWriting(); }
};

// In the preferences. With saveOnSet every change is written to disk at once.
template <class T>
class PlayerPrefsValue : public BoundValue<T, PreferenceKey> {
public:
    PlayerPrefsValue(std::string key, T defaultValue, bool saveOnSet = false)
        : BoundValue<T, PreferenceKey>({std::move(key)}, std::move(defaultValue), saveOnSet) {}
    PlayerPrefsValue(std::string key, std::function<T()> getDefaultValue, bool saveOnSet = false)
        : BoundValue<T, PreferenceKey>({std::move(key)}, std::move(getDefaultValue), saveOnSet) {}
};

struct SaveDataKey {
    std::string key;
    SaveDataFacade::Group group;

    bool HasKey() const { return SaveDataFacade::HasKey(key, group); }
    auto Get(const auto& defaultValue) const { return SaveDataFacade::Get(key, defaultValue, group); }
    void Set(const auto& value) const { SaveDataFacade::Set(key, value, group); }
    void Delete() const { SaveDataFacade::DeleteKey(key, group); }
    void Save() const { SaveDataFacade::Save(); }
};

// In a group of save data, by default the global one. With saveOnSet every change saves all groups.
template <class T>
class SaveDataValue : public BoundValue<T, SaveDataKey> {
public:
    SaveDataValue(std::string key, T defaultValue, SaveDataFacade::Group group = nullptr, bool saveOnSet = false)
        : BoundValue<T, SaveDataKey>({std::move(key), std::move(group)}, std::move(defaultValue), saveOnSet) {}
    SaveDataValue(std::string key, std::function<T()> getDefaultValue, SaveDataFacade::Group group = nullptr,
                  bool saveOnSet = false)
        : BoundValue<T, SaveDataKey>({std::move(key), std::move(group)}, std::move(getDefaultValue), saveOnSet) {}
};

}  // namespace TovakEngine
