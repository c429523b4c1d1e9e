/*
 * Keeps a map from names to living references: each enters itself at creation and leaves at
 * destruction, and the lookups in between give null for an unknown name.
 */
#include "engine/core/SceneObjectReference.h"

#include "runtime/core/Log.h"

DESCRIBE(SceneObjectReference, Component, _nameOverride, _component)

SceneObjectReference* SceneObjectReference::Find(const std::string& name) {
    const auto found = _sReferencesDict.find(name);
    return found == _sReferencesDict.end() ? nullptr : found->second.Get();
}
SceneObject* SceneObjectReference::FindSceneObject(const std::string& name) {
    SceneObjectReference* const found = Find(name);
    return found ? &found->Object() : nullptr;
}

void SceneObjectReference::OnCreation() {
    // Kept for OnDestruction, since the object's name may have changed by then and the entry would
    // not be found.
    _registeredName = _pName();
    // The first to take a name keeps it. An entry whose reference has become null counts as free
    // and is overwritten.
    if (Find(_registeredName))
        Log::Error("[SceneObjectReference] Already registered reference named '" + _registeredName + "'", this);
    else _sReferencesDict[_registeredName] = this;
}

// A refused one leaves the other's entry alone.
void SceneObjectReference::OnDestruction() {
    const auto found = _sReferencesDict.find(_registeredName);
    if (found != _sReferencesDict.end() && found->second == this) _sReferencesDict.erase(found);
    else Log::Warning("[SceneObjectReference] Reference named '" + _registeredName + "' not registered", this);
}
