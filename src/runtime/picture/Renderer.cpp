/*
 * Keeps the materials of a renderer by slot, along with copies of its own and values that override
 * them.
 */
#include "runtime/picture/Renderer.h"

DESCRIBE(Renderer, Component, _materials)

const Ref<Material>& Renderer::SharedMaterial() const {
    // Static, since a reference to it is returned.
    static const Ref<Material> none;
    return _materials.empty() ? none : _materials.front();
}
void Renderer::SetSharedMaterial(const Ref<Material>& material) {
    if (_materials.empty()) _materials.emplace_back();
    _materials.front() = material;
}

Material& Renderer::OwnMaterial(size_t slot) {
    if (_materials.size() <= slot) _materials.resize(slot + 1);
    if (_own.size() <= slot) _own.resize(slot + 1);
    // A copy counts only while it still lies in its slot; after a new shared material another is
    // made. An empty slot gets a fresh material.
    if (!_own[slot] || !(_own[slot] == _materials[slot]))
        _own[slot] = _materials[slot] = _materials[slot] ? _materials[slot]->Copy() : DataAsset::Make<Material>();
    return *_own[slot];
}

void Renderer::SetOverride(const MaterialValues& values, int slot) {
    // Each slot has at most one entry, and empty values just remove it.
    std::erase_if(_overrides, [&](const auto& entry) { return entry.first == slot; });
    if (!values.IsEmpty()) _overrides.emplace_back(slot, values);
}
const MaterialValues* Renderer::Override(size_t slot) const {
    const MaterialValues* forAll = nullptr;
    for (const auto& [index, values] : _overrides) {
        // The slot's own entry wins over the one for all, wherever that stands in the list.
        if (index == int(slot)) return &values;
        if (index < 0) forAll = &values;
    }
    return forAll;
}
const Ref<Material>& Renderer::MaterialOf(size_t slot) const {
    static const Ref<Material> none;
    return slot < _materials.size() ? _materials[slot] : none;
}
