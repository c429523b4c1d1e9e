/*
 * Finds packaged things by path, reads them at first use and keeps them in one shared State.
 * LoadFor chooses the way by class: LoadData for data assets, FindTemplate for scene objects and
 * their components, and LoadAny for the rest, which asks the loaders entered with AddKind, so a
 * kind has to be entered before its first load. Resources made at run time lie in a list of their
 * own, and DestroyMade accepts only those. Work given to Later waits for the RESOURCES phase.
 */
#include "runtime/core/Resources.h"

#include <fstream>
#include <map>
#include <sstream>
#include <typeindex>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Game.h"
#include "runtime/core/Json.h"
#include "runtime/core/Log.h"
#include "runtime/core/ObjectReader.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(DataAsset, void)

namespace {

struct Kind {
    std::string folder, extension;
    std::function<std::unique_ptr<Resource>(const std::filesystem::path&, const std::string&)> load;
};

struct State {
    std::filesystem::path folder;
    // One type can have several kinds, such as two extensions; LoadAny tries them in the order in
    // which they were entered.
    std::multimap<std::type_index, Kind> kinds;
    // The type is part of the key, so one path can name resources of different types.
    std::map<std::pair<std::type_index, std::string>, std::unique_ptr<Resource>> loaded;
    // A null entry is a template that was read and proved unusable; it is not read again.
    std::map<std::string, std::unique_ptr<ObjectTemplate>> templates;
    std::vector<std::unique_ptr<Resource>> made;
    std::vector<std::function<void()>> later;
};

State& Get() {
    // Made at first use, because kinds are entered by static initialisers whose order across files
    // is not fixed. It is never destroyed, so other statics can still use it while the program
    // ends.
    static State& state = *new State();
    return state;
}

// Paths also come from other players: none leads out of the packaged folder.
bool StaysInside(const std::filesystem::path& path) {
    // Looks at whole parts of the path: "a/../b" is refused, "a..b" is not. An absolute path has
    // to be refused too, as joining it to a folder with / would replace the folder.
    return !path.empty() && path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
}

// With the extension, or, for kinds of any extension, the first file of that name.
std::filesystem::path FindFile(const std::filesystem::path& path, const std::string& extension) {
    std::error_code error;
    if (!extension.empty()) {
        // Appended as text, since replace_extension would cut a name with a dot: "map.v2" and
        // ".png" give "map.v2.png".
        const std::filesystem::path file = path.string() + extension;
        return std::filesystem::is_regular_file(file, error) ? file : std::filesystem::path();
    }
    std::filesystem::path first;
    // A directory is listed in no fixed order, so the smallest path is taken to get the same file
    // everywhere. With the error code, a missing folder gives no entries instead of an exception.
    for (const auto& entry : std::filesystem::directory_iterator(path.parent_path(), error))
        if (entry.path().stem() == path.filename() && entry.is_regular_file(error) &&
            (first.empty() || entry.path() < first))
            first = entry.path();
    return first;
}

// The variable is there for its initialiser, which enters the work for the phase.
const int entered = (Game::InPhase(Phase::RESOURCES,
                                   [] {
                                       // The list is emptied before the work runs. Work that calls
                                       // Later again therefore waits for the next time and does
                                       // not change the vector being walked.
                                       for (const auto& work : std::exchange(Get().later, {})) Log::Guarded(work);
                                   }),
                     0);

}  // namespace

const std::filesystem::path& Resources::Folder() {
    // On Linux this link leads to the running program, so the assets are sought beside it,
    // whatever the working directory is.
    if (Get().folder.empty()) Get().folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    return Get().folder;
}
void Resources::SetFolder(std::filesystem::path folder) { Get().folder = std::move(folder); }

void Resources::AddKind(const std::type_info& type, std::string folder, std::string extension, Loader load) {
    Get().kinds.emplace(type, Kind{std::move(folder), std::move(extension), std::move(load)});
}

Referable* Resources::LoadAny(const std::type_info& kind, const std::string& path) {
    // The key holds the whole path with its "#" part, so each part of a file becomes a resource of
    // its own.
    const auto key = std::pair(std::type_index(kind), path);
    if (const auto found = Get().loaded.find(key); found != Get().loaded.end()) return found->second.get();
    // "ui/icons#close" gives the file "ui/icons" and the part "close". Without a "#", hash is the
    // length of the path; the second min then keeps substr in range and the part is empty.
    const size_t hash = std::min(path.find('#'), path.size());
    const std::string filePath = path.substr(0, hash), part = path.substr(std::min(hash + 1, path.size()));
    if (!StaysInside(filePath)) return nullptr;
    const auto [from, to] = Get().kinds.equal_range(kind);
    for (auto entry = from; entry != to; ++entry) {
        const auto file = FindFile(Folder() / entry->second.folder / filePath, entry->second.extension);
        auto resource = file.empty() ? nullptr : entry->second.load(file, part);
        // A missing file or a loader that answers none leaves the turn to the next kind. Failure
        // is not remembered: the next call looks again.
        if (!resource) continue;
        resource->_name = path;
        return (Get().loaded[key] = std::move(resource)).get();
    }
    return nullptr;
}

// { "RulesRoyale": { "_gameTimer": 180 } }
Referable* Resources::LoadData(const std::string& path) {
    // Kept under DataAsset and not under the class asked for, so all ways to ask for the path
    // share one object.
    const auto key = std::pair(std::type_index(typeid(DataAsset)), path);
    if (const auto found = Get().loaded.find(key); found != Get().loaded.end()) return found->second.get();
    const std::string file = "data/" + path + ".json";
    const auto node = StaysInside(path) ? ReadJson(file) : nullptr;
    if (!node) return nullptr;
    ReadContext context(file);
    // The file has to be an object with a single member: its key is the class, its value the
    // members.
    const bool hasClass = node->GetKind() == JsonNode::Kind::Object && node->Count() == 1;
    const std::string className = hasClass ? node->Members().front().first : "";
    const Type* type = Type::Find(className);
    // The test for DataAsset is what permits the static_cast below.
    auto made = type && type->Is(TypeOf<DataAsset>()) ? type->Make() : nullptr;
    if (!made) {
        context.Error("there is no data asset \"" + className + "\"");
        return nullptr;
    }
    auto& asset = static_cast<DataAsset&>(*made.release());
    asset._name = path;
    // It can be found before its members are read: assets may refer to each other in circles.
    Get().loaded[key].reset(&asset);
    ReadMembers({type, &asset}, *node->Members().front().second, context);
    // Comes after the members, so OnLoaded can use them. In a circle, another asset may already
    // have got this one before that.
    Log::Guarded([&] { asset.OnLoaded(); });
    return &asset;
}

std::optional<std::string> Resources::ReadBytes(const std::filesystem::path& file) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(file, error)) return std::nullopt;
    std::ifstream stream(file, std::ios::binary);
    std::string bytes;
    // The size only saves reallocations; what counts is how much the loop really reads.
    if (const auto size = std::filesystem::file_size(file, error); !error) bytes.reserve(size);
    for (char part[65536]; stream;) {
        stream.read(part, sizeof part);
        // The last read usually falls short and sets the stream to failed, but gcount still tells
        // what arrived: 70000 bytes come as 65536 and 4464.
        bytes.append(part, size_t(stream.gcount()));
    }
    // Only the end of the file counts as success. A file that could not be opened never enters the
    // loop and has no eof either, so it gives none.
    return stream.eof() ? std::optional(std::move(bytes)) : std::nullopt;
}

std::shared_ptr<JsonNode> Resources::ReadJson(const std::filesystem::path& file) {
    const auto text = ReadBytes(Folder() / file);
    if (!text) return nullptr;
    try {
        return JsonNode::Parse(*text);
    } catch (const JsonError& e) {
        Log::Error(file.string() + ": " + e.what());
        return nullptr;
    }
}

const ObjectTemplate* Resources::FindTemplate(const std::string& path) {
    if (const auto found = Get().templates.find(path); found != Get().templates.end()) return found->second.get();
    const auto node = StaysInside(path) ? ReadJson("templates/" + path + ".json") : nullptr;
    if (!node) return nullptr;
    // The entry is made after ReadTemplate returns, which may itself have called this for inner
    // templates. An unusable template is remembered as null, whereas a missing file is looked for
    // again each time.
    return (Get().templates[path] = ObjectReader::ReadTemplate(path, *node)).get();
}

std::vector<std::string> Resources::TemplatesBelow(const std::string& folder) {
    std::vector<std::string> paths;
    const auto templates = Folder() / "templates";
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(templates / folder, error))
        if (entry.path().extension() == ".json" && entry.is_regular_file(error))
            paths.push_back(entry.path().lexically_relative(templates).replace_extension().string());
    std::sort(paths.begin(), paths.end());
    return paths;
}

SceneObject* Resources::LoadTemplate(const std::string& path) {
    const ObjectTemplate* found = FindTemplate(path);
    return found ? found->root.get() : nullptr;
}

// Looks at the root alone and gives the first component that fits. It is the template's own, not a
// copy.
Component* Resources::FindOnTemplate(const std::string& path, const std::function<bool(Component&)>& fits) {
    const SceneObject* object = LoadTemplate(path);
    if (!object) return nullptr;
    for (const auto& component : object->Components())
        if (fits(*component)) return component.get();
    return nullptr;
}

// A class without a description falls through to LoadAny, which needs only the type_info.
Referable* Resources::LoadFor(const std::type_info& target, const std::string& path) {
    const Type* type = Type::Find(target);
    if (type && type->Is(TypeOf<DataAsset>())) return LoadData(path);
    if (type && type->Is(TypeOf<SceneObject>())) return LoadTemplate(path);
    if (type && type->Is(TypeOf<Component>()))
        return FindOnTemplate(path, [&](Component& component) { return component.DescribedClass().Is(*type); });
    return LoadAny(target, path);
}

// ---- made at run time ----

void Resources::Own(std::unique_ptr<Resource> resource) { Get().made.push_back(std::move(resource)); }

void Resources::DestroyMade(Resource& resource) {
    const auto found =
        std::find_if(Get().made.begin(), Get().made.end(), [&](const auto& made) { return made.get() == &resource; });
    if (found == Get().made.end()) return Log::Error("\"" + resource.Name() + "\" is packaged and cannot be destroyed");
    // References read none from here on, while the object itself passes to World::Bury. The slot
    // is erased last, since found is needed for the move.
    resource.Release();
    resource.EndReferences();
    World::Bury(std::move(*found));
    Get().made.erase(found);
}

void Resources::Later(std::function<void()> work) { Get().later.push_back(std::move(work)); }

Resources::Freeing::Freeing() : _begun(Time::Frame()) {}
// Begun in frame 10, it is done from frame 11 on.
bool Resources::Freeing::IsDone() const { return Time::Frame() > _begun; }
Resources::Freeing Resources::ReleaseUnused() { return {}; }

// The action must not make or destroy resources, as that would change the vector under the loop.
// Templates are not visited.
void Resources::ForEach(const std::function<void(Resource&)>& action) {
    for (const auto& [key, resource] : Get().loaded) action(*resource);
    for (const auto& resource : Get().made) action(*resource);
}

// The empty extension lets FindFile take a file of any. One that cannot be read gives an empty
// text.
static const int textKind = (Resources::AddKind<TextResource>(
                                 "texts", "",
                                 [](const std::filesystem::path& file, const std::string&) {
                                     return std::make_unique<TextResource>(Resources::ReadBytes(file).value_or(""));
                                 }),
                             0);
