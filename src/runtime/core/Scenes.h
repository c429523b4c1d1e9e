// Scenes by name, and changing them.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Event.h"

class JsonNode;
class SceneObject;

// A scene load that was asked for; can be awaited.
class SceneLoad {
public:
    SceneLoad() = default;
    float Progress() const;  // 0 to 1
    bool HasBegun() const;   // a single load has destroyed the old scene; none counts as done
    bool IsDone() const;
    void Drop();  // before it is carried out: nothing is loaded
    explicit operator bool() const { return _state != nullptr; }

    struct State;

private:
    friend class Scenes;
    std::shared_ptr<State> _state;
};

class Scenes {
public:
    // Paths such as "scenes/Empty.json": those that scenes/order.json names, then all others by name. The first one is
    // where the game starts. A scene's name is its file name without extension.
    static const std::vector<std::string>& Built();
    static bool Has(const std::string& name);
    static std::string NameOf(const std::string& path);

    // Loads are carried out one at a time, in order. A single load first destroys all that is not persistent. An unknown
    // name gives an error and none.
    static SceneLoad Load(const std::string& name, bool additive = false);
    static SceneLoad LoadNow(const std::string& name, bool additive = false);  // at the next frame's loading point

    static inline Event<> OnChanged;  // after each single load

    // A key of objects in files that belongs to another part of the runtime. Its function is called before the object
    // gets its components; objects that it makes are addressed by name, like those of a nested template.
    using KeyFunction = std::function<void(SceneObject&, const JsonNode& value)>;
    static void AddKey(const std::string& key, KeyFunction function);
    static const std::map<std::string, KeyFunction>& Keys();

    // Tools: writes all objects of the open scene. What went wrong, or nothing.
    static std::string Save(const std::string& path);

    // Called often by what can take long within a scene load; about once a second it lets others keep their lines open.
    static void GoOnWithLongWork();

private:
    friend class Game;

    static SceneLoad Ask(const std::string& name, bool additive, bool urgent);
    static void CarryOutLoads();
    static void CarryOut(SceneLoad::State& load);
};

// Scenes in one text: a JSON object of scenes by name, data only. While it is open, loads find them first.
class AssetBundle : public Referable {
public:
    static std::shared_ptr<AssetBundle> Open(const std::string& bytes);  // none when it cannot be read
    ~AssetBundle() override { Close(); }
    void Close();  // keeps what was loaded

private:
    AssetBundle() = default;
};
