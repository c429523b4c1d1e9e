// Scene objects from JSON: first everything exists, then members and references are set.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Cloner.h"
#include "runtime/core/ValueFiles.h"

// An object template, and what its objects are called from outside.
struct ObjectTemplate {
    std::unique_ptr<SceneObject> root;
    std::map<std::string, SceneObject*> names;  // "crane", "crane/hook"
};

class ObjectReader : public ReadContext {
public:
    explicit ObjectReader(std::string file) : ReadContext(std::move(file)) {}

    // The objects of a scene file, outside all scenes. Empty, after an error, when it cannot be used at all.
    std::vector<SceneObject*> ReadScene(const JsonNode& scene);
    // None, after an error, when it cannot be used at all.
    static std::unique_ptr<ObjectTemplate> ReadTemplate(const std::string& path, const JsonNode& object);

    Referable* Resolve(const std::string& text, const Type& reference) override;

private:
    struct Waiting {  // a component whose members are read when all objects exist
        Component* component;
        const JsonNode* members;
    };

    SceneObject& ReadObject(const JsonNode& node, SceneObject* parent, int depth);
    SceneObject& MakeObject(const JsonNode& node, const std::string& name);
    void ReadKeys(SceneObject& object, const JsonNode& node, const std::string& name, int depth);
    void ReadPose(SceneObject& object, const JsonNode& node);
    void ReadComponents(SceneObject& object, const JsonNode& entries);
    void ReadWaiting();
    SceneObject* FindObject(const std::string& name) const;

    std::vector<std::unique_ptr<SceneObject>> _roots;
    std::map<std::string, SceneObject*> _names;
    std::vector<Waiting> _waiting;
};
