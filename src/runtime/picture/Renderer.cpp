#include "runtime/picture/Renderer.h"

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"

DESCRIBE(Renderer, Component, _materials)
DESCRIBE(MeshRenderer, Renderer, _mesh, _blend0, _blend1)
DESCRIBE(Cloth, Component, _externalAcceleration, _randomAcceleration)
DESCRIBE(Outline, Component, _colour)

const Ref<Material>& Renderer::SharedMaterial() const {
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
    if (!_own[slot] || !(_own[slot] == _materials[slot]))
        _own[slot] = _materials[slot] = _materials[slot] ? _materials[slot]->Copy() : DataAsset::Make<Material>();
    return *_own[slot];
}

void Renderer::SetOverride(const MaterialValues& values, int slot) {
    std::erase_if(_overrides, [&](const auto& entry) { return entry.first == slot; });
    if (!values.IsEmpty()) _overrides.emplace_back(slot, values);
}
const MaterialValues* Renderer::Override(size_t slot) const {
    const MaterialValues* forAll = nullptr;
    for (const auto& [index, values] : _overrides) {
        if (index == int(slot)) return &values;
        if (index < 0) forAll = &values;
    }
    return forAll;
}
const Ref<Material>& Renderer::MaterialOf(size_t slot) const {
    static const Ref<Material> none;
    return slot < _materials.size() ? _materials[slot] : none;
}

// ---- meshes ----

namespace {
std::vector<MeshRenderer*> meshRenderers;
std::vector<Outline*> outlines;
}  // namespace

const std::vector<MeshRenderer*>& MeshRenderer::All() { return meshRenderers; }
void MeshRenderer::OnActivation() {
    _place = meshRenderers.size();
    meshRenderers.push_back(this);
}
void MeshRenderer::OnDeactivation() {
    meshRenderers[_place] = meshRenderers.back();
    meshRenderers[_place]->_place = _place;
    meshRenderers.pop_back();
}
void MeshRenderer::SetBlend(size_t index, float weight) {
    if (!std::isfinite(weight)) return;
    if (index < 2) (index ? _blend1 : _blend0) = Clamp(weight, 0, 100);
    else Log::Error("A mesh has two blends at most", this);
}

const std::vector<Outline*>& Outline::All() { return outlines; }
void Outline::OnActivation() { outlines.push_back(this); }
void Outline::OnDeactivation() { std::erase(outlines, this); }

// ---- without objects ----

std::vector<Drawing::Submitted>& Drawing::OfFrame() {
    static auto& submitted = *new std::vector<Submitted>();
    return submitted;
}
void Drawing::Submit(const Ref<Mesh>& mesh, size_t slot, const Ref<Material>& material, const Mat4& matrix, int layer,
                     const Ref<Camera>& camera) {
    if (mesh && matrix.IsFinite()) OfFrame().push_back({mesh, slot, material, matrix, layer, camera, !camera});
}
// Also where nothing draws: what was submitted in the last frame goes.
static const int clearing = (Game::InPhase(Phase::LAST_DRAWINGS, [] { Drawing::OfFrame().clear(); }), 0);
