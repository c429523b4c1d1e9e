// Preferences with a registry of their keys and types, so that all of them can be listed, written out and read in.
#pragma once

#include <map>

#include "persistence/SaveDataBackend_PlayerPrefs.h"
#include "runtime/core/Enum.h"

namespace TovakEngine {

// What is written past this class is not in the registry.
class PlayerPrefsFacade : public TypedFacade<PlayerPrefsFacade> {
public:
    enum class EValueType { NULL_, STRING, FLOAT, INT, BOOL, LONG, DOUBLE, DATE_TIME, ULONG };

    // The default backend of all save data.
    class SaveDataHandler : public PreferenceBackend<PlayerPrefsFacade> {
    public:
        SaveDataHandler() : PreferenceBackend("PlayerPrefsFacade") {}
    };

    template <class T>
    static T Get(const std::string& key, const T& defaultValue) {
        return PlayerPrefsUtils::Get(key, defaultValue);
    }
    template <class T>
    static void Set(const std::string& key, const T& value) {
        PlayerPrefsUtils::Set(key, value);
        OnSetKey(key, TypeFor<EValueType>(value));
    }
    static void SetDate(const std::string& key, DateTime value);
    static bool HasKey(const std::string& key) { return PlayerPrefsUtils::HasKey(key); }
    static void DeleteKey(const std::string& key);
    static void DeleteAll();  // also what is not in the registry
    static bool Save() { return PlayerPrefsUtils::Save(); }

    // {"coins":250,"ppkd":"{\"coins\":\"INT\",\"ppkd\":\"STRING\"}"}
    static SaveText SerializePlayerPrefs(bool pretty);
    static void DeserializePlayerPrefs(const std::string& text);

    // Player ids are among the preferences: only for the developers' tools.
    static void DebugLogPlayerPrefs();
    static void DebugDumpPlayerPrefs();  // into the folder of saved files

private:
    using KeyData = std::map<std::string, EValueType>;
    static KeyData& Keys();
    static void OnSetKey(const std::string& key, EValueType type);
    static void OnKeyDataChanged();
    static void WriteKeyData();
    static std::optional<KeyData> DeserializeKeyData(const std::string& text);
};
DESCRIBE_ENUM(PlayerPrefsFacade::EValueType, NULL_, STRING, FLOAT, INT, BOOL, LONG, DOUBLE, DATE_TIME, ULONG)

}  // namespace TovakEngine
