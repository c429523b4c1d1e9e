// Scene objects as JSON text, for tools.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/core/Json.h"
#include "runtime/core/ValueFiles.h"

// Passes itself as the context when values are written; the base is private, so callers see only
// Write.
class SceneWriter : private WriteContext {
public:
    std::string Write(const std::vector<SceneObject*>& roots);

private:
    std::string NameOf(Referable& target) override;
    void NameAll(const SceneObject& object);
    void WriteObject(SceneObject& object);

    JsonWriter _writer{true};
    // Filled before writing starts; holds "1", to which NameOf adds the "#".
    std::unordered_map<const SceneObject*, std::string> _ids;
};
