// Copies trees of objects, outside all scenes, and knows which copy stands for which source.
#pragma once

#include <vector>

#include "runtime/core/ValueFiles.h"

class SceneObject;

class Cloner {
public:
    // Described members are copied as they are now; all else has its default.
    SceneObject& Copy(const SceneObject& source);
    const Counterparts& Copies() const { return _counterparts; }

private:
    SceneObject& CopyBelow(const SceneObject& source, SceneObject* parent);
    void CopyMembers(const Component& source, Component& copy);

    Counterparts _counterparts;
    std::vector<Component*> _withReferences;
};
