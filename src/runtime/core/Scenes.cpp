/*
 * Loads scenes by name, from open bundles or packaged files, and saves the current one. Load and
 * LoadNow only put a request in a queue; CarryOutLoads takes requests from its front, and CarryOut
 * opens the scene, reads its objects and lets them enter. The caller's SceneLoad shares its state
 * with the queue, which is how it sees progress and can drop the request. Queue, bundles, keys and
 * the list of packaged scenes live in one State behind Get().
 */
#include "runtime/core/Scenes.h"

#include <chrono>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>

#include "runtime/core/Game.h"
#include "runtime/core/Json.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Log.h"
#include "runtime/core/ObjectReader.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/SceneWriter.h"
#include "runtime/core/Time.h"

struct SceneLoad::State {
    std::string name;
    bool isAdditive, isUrgent;
    bool hasBegun = false, isDone = false, isDropped = false;
};

namespace {

struct Bundle {
    // Only compared, to find the entry again in Close; the scenes are kept alive by the pointer
    // beside it.
    const AssetBundle* owner;
    std::shared_ptr<JsonNode> scenes;
};

using Clock = std::chrono::steady_clock;

struct State {
    std::optional<Clock::time_point> lastLongWork;  // while a scene is being loaded
    std::vector<std::string> built;
    bool isBuiltRead = false;
    std::map<std::string, Scenes::KeyFunction> keys;
    std::deque<std::shared_ptr<SceneLoad::State>> loads;
    std::vector<Bundle> bundles;
};

State& Get() {
    // Never deleted, so it still exists while other static objects are destroyed at exit.
    static State& state = *new State();
    return state;
}

// From an open bundle, else from the packaged ones.
std::shared_ptr<JsonNode> FindScene(const std::string& name, std::string& file) {
    // Bundles are searched in the order they were opened, so the first that has the name wins,
    // also over a packaged scene. The file text is what ObjectReader is given as the source.
    for (const Bundle& bundle : Get().bundles) {
        file = "bundle scene " + name;
        if (auto scene = bundle.scenes->Member(name)) return scene;
    }
    for (const std::string& path : Scenes::Built()) {
        file = path;
        if (Scenes::NameOf(path) == name) return Resources::ReadJson(path);
    }
    return nullptr;
}

}  // namespace

float SceneLoad::Progress() const { return IsDone() ? 1.f : 0.f; }
bool SceneLoad::HasBegun() const { return IsDone() || _state->hasBegun; }
bool SceneLoad::IsDone() const { return !_state || _state->isDone; }
void SceneLoad::Drop() {
    // A dropped load counts as done, so whoever waits for it goes on. Dropping is looked at only
    // before CarryOut, so a load already being carried out runs to its end.
    if (_state && !_state->isDone) _state->isDropped = _state->isDone = true;
}

const std::vector<std::string>& Scenes::Built() {
    // The flag is set before anything is read, so the folder is read once, even if that gives no
    // scenes.
    if (std::exchange(Get().isBuiltRead, true)) return Get().built;
    std::vector<std::string>& built = Get().built;
    if (const auto order = Resources::ReadJson("scenes/order.json"))
        for (const auto& path : order->Elements()) built.push_back(path->Text());
    const ptrdiff_t ordered = ptrdiff_t(built.size());
    std::error_code error;
    // With the error code a missing folder gives an empty walk instead of an exception at the
    // start.
    for (const auto& file : std::filesystem::directory_iterator(Resources::Folder() / "scenes", error)) {
        const std::string path = "scenes/" + file.path().filename().string();
        if (path.ends_with(".json") && path != "scenes/order.json" &&
            std::find(built.begin(), built.end(), path) == built.end())
            built.push_back(path);
    }
    // Only what order.json does not list is sorted, as a folder's order is unspecified. If it
    // lists B and the folder holds A, B and C, the result is B, A, C.
    std::sort(built.begin() + ordered, built.end());
    return built;
}

std::string Scenes::NameOf(const std::string& path) { return std::filesystem::path(path).stem().string(); }

bool Scenes::Has(const std::string& name) {
    const auto isIt = [&](const std::string& path) { return NameOf(path) == name; };
    const auto holdsIt = [&](const Bundle& bundle) { return bundle.scenes->Member(name) != nullptr; };
    return std::any_of(Built().begin(), Built().end(), isIt) ||
           std::any_of(Get().bundles.begin(), Get().bundles.end(), holdsIt);
}

SceneLoad Scenes::Ask(const std::string& name, bool additive, bool urgent) {
    SceneLoad load;
    if (!Has(name)) {
        Log::Error("There is no scene \"" + name + "\"");
        // This load has no state, so it is done at once and waiting for it does not hang.
        return load;
    }
    load._state = std::make_shared<SceneLoad::State>(SceneLoad::State{name, additive, urgent});
    Get().loads.push_back(load._state);
    return load;
}
SceneLoad Scenes::Load(const std::string& name, bool additive) { return Ask(name, additive, false); }
SceneLoad Scenes::LoadNow(const std::string& name, bool additive) { return Ask(name, additive, true); }

// One a frame, so that a scene's hooks run before the next one comes; but all up to one that was asked for at once.
void Scenes::CarryOutLoads() {
    auto& loads = Get().loads;
    std::erase_if(loads, [](const auto& load) { return load->isDropped; });
    // Searches from the back for the last urgent load; its distance from the front is the count.
    // With a, b (urgent) and c in the queue the count is 2: a and b are carried out in order and c
    // waits. Without an urgent one it is 1, or 0 when the queue is empty.
    const auto urgent = std::find_if(loads.rbegin(), loads.rend(), [](const auto& load) { return load->isUrgent; });
    ptrdiff_t count = urgent == loads.rend() ? std::min<ptrdiff_t>(1, loads.size()) : loads.rend() - urgent;
    for (; count > 0 && !loads.empty(); --count) {
        const auto load = loads.front();
        // Taken out before it is carried out, so the hooks that run meanwhile can add to the queue
        // without this load being met again.
        loads.pop_front();
        // Asked again because a load carried out earlier in this loop may have run code that
        // dropped this one.
        if (!load->isDropped) CarryOut(*load);
    }
}

void Scenes::CarryOut(SceneLoad::State& load) {
    // Starts the clock for GoOnWithLongWork, which does nothing once this is reset below.
    Get().lastLongWork = Clock::now();
    if (!load.isAdditive) World::DestroyScenes();
    load.hasBegun = true;
    std::string file;
    const auto scene = FindScene(load.name, file);
    Scene& opened = World::Open(load.name);
    // If no scene could be read, the new one stays empty and the load still ends as done.
    if (scene) SceneObject::EnterScene(ObjectReader(file).ReadScene(*scene), opened);
    Get().lastLongWork.reset();
    if (!load.isAdditive) {
        Time::_loadedAt = Time::_now;
        OnChanged.ForEach([](const auto& handler) { Log::Guarded(handler); });
    }
    // Set last, so whoever waits for the load goes on only after the objects have entered and the
    // handlers have run.
    load.isDone = true;
}

void Scenes::AddKey(const std::string& key, KeyFunction function) { Get().keys[key] = std::move(function); }
const std::map<std::string, Scenes::KeyFunction>& Scenes::Keys() { return Get().keys; }

void Scenes::GoOnWithLongWork() {
    const auto now = Clock::now();
    // At least a second lies between two runs. In a load begun at 0 s, a call at 0.4 s returns,
    // one at 1.1 s runs the phase, and the next run comes at 2.1 s at the earliest.
    if (!Get().lastLongWork || now - *Get().lastLongWork < std::chrono::seconds(1)) return;
    // Set before the phase runs, so that a call from inside it returns here.
    Get().lastLongWork = now;
    Game::RunPhases(Phase::ROOM_LIFE, Phase::ROOM_LIFE);
}

std::string Scenes::Save(const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file << SceneWriter().Write(World::Current().roots) << "\n";
    // Closing writes out what is still buffered, so the test below covers failures of opening,
    // writing and closing alike. An empty answer means success.
    file.close();
    return file ? "" : "cannot write " + path;
}

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::string& bytes) {
    JsonNode::Ptr scenes;
    try {
        scenes = JsonNode::Parse(bytes);
    } catch (const JsonError& e) {
        Log::Error(std::string("A scene bundle cannot be read: ") + e.what());
    }
    // The top must be an object, because scenes are looked up as its members by name. After a
    // parse error there is no tree at all, which ends here too.
    if (!scenes || scenes->GetKind() != JsonNode::Kind::Object) return nullptr;
    std::shared_ptr<AssetBundle> bundle(new AssetBundle());
    Get().bundles.push_back({bundle.get(), scenes});
    return bundle;
}

void AssetBundle::Close() {
    // A queued load looks up its scene only when it is carried out, so a bundle that alone holds
    // the scene must stay open until then.
    std::erase_if(Get().bundles, [this](const Bundle& bundle) { return bundle.owner == this; });
}
