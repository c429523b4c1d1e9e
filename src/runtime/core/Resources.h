// What is packaged with the game: textures, sounds, models, templates, data, texts.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "runtime/core/Callback.h"
#include "runtime/core/Referable.h"
#include "runtime/core/Text.h"

class DataAsset;
class SceneObject;
class Component;

class Resource : public Referable {
public:
    const std::string& Name() const { return _name; }  // its path below the folder of its kind, without extension
    // Gives back what can be fetched again at the next use.
    virtual void Release() {}
    virtual size_t MemoryBytes() const { return 0; }  // what it holds now; for tools

private:
    friend class Resources;

    std::string _name;
};

class Resources {
public:
    static const std::filesystem::path& Folder();
    static void SetFolder(std::filesystem::path folder);  // for tests; before the first load

    // The one shared object for a path such as "Islands/Dock": below the folder of the kind, without extension, letter
    // case counts. None when it is missing or of another type. T is a resource, a data asset, SceneObject for a
    // template, or a component for the one on a template's root.
    template <class T>
    static T* Load(const std::string& path) {
        if constexpr (std::is_same_v<T, SceneObject>) return LoadTemplate(path);
        else {
            Referable* found = nullptr;
            if constexpr (std::is_base_of_v<Component, T>)
                found = FindOnTemplate(path, [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; });
            else if constexpr (std::is_base_of_v<DataAsset, T>) found = LoadData(path);
            else found = LoadAny(typeid(T), path);
            return dynamic_cast<T*>(found);
        }
    }
    // The callback comes in a later frame.
    template <class T>
    static void LoadAsync(const std::string& path, Callback<void(T*)> callback) {
        Later([path, callback] { callback(Load<T>(path)); });
    }

    // Enters a kind: its folder in Folder(), the extension of its files ("" for any), and what reads one. The loader
    // gets the file and what stood behind "#" in the path, and may answer none.
    template <class T>
    static void AddKind(
        const std::string& folder, const std::string& extension,
        std::function<std::unique_ptr<T>(const std::filesystem::path& file, const std::string& part)> load) {
        AddKind(typeid(T), folder, extension, [load](const std::filesystem::path& file, const std::string& part) {
            return std::unique_ptr<Resource>(load(file, part));
        });
    }

    // A resource made at run time; it lives until Destroy.
    template <class T, class... Args>
    static T& Make(Args&&... args) {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T& result = *made;
        Own(std::move(made));
        return result;
    }

    // Can be awaited; takes a frame and may free nothing.
    class Freeing {
    public:
        Freeing();
        bool IsDone() const;

    private:
        int64_t _begun;
    };
    static Freeing ReleaseUnused();

    // All that is loaded or was made; for tools.
    static void ForEach(const std::function<void(Resource&)>& action);

    // The whole of any file; none when it is missing or cannot be read to its end.
    static std::optional<std::string> ReadBytes(const std::filesystem::path& file);
    // A JSON file below Folder(); none when missing, or, after an error, when it cannot be read.
    static std::shared_ptr<class JsonNode> ReadJson(const std::filesystem::path& file);
    static const struct ObjectTemplate* FindTemplate(const std::string& path);
    // Paths of all templates in a folder and in those below, by name.
    static std::vector<std::string> TemplatesBelow(const std::string& folder);

    // For members that refer to that class: it tells the kind. None when missing.
    static Referable* LoadFor(const std::type_info& target, const std::string& path);

private:
    friend void Destroy(Referable* target);
    using Loader = std::function<std::unique_ptr<Resource>(const std::filesystem::path& file, const std::string& part)>;

    static void AddKind(const std::type_info& type, std::string folder, std::string extension, Loader load);
    static Referable* LoadAny(const std::type_info& kind, const std::string& path);
    static Referable* LoadData(const std::string& path);
    static SceneObject* LoadTemplate(const std::string& path);
    static Component* FindOnTemplate(const std::string& path, const std::function<bool(Component&)>& fits);
    static void Own(std::unique_ptr<Resource> resource);
    static void Later(std::function<void()> work);
    static void DestroyMade(Resource& resource);
};

// A file below `texts/`, of any extension.
class TextResource : public Resource {
public:
    explicit TextResource(std::string bytes) : _bytes(std::move(bytes)) {}
    std::string_view Text() const { return WithoutByteOrderMark(_bytes); }
    const std::string& Bytes() const { return _bytes; }

private:
    std::string _bytes;
};
