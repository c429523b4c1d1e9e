/*
 * Keeps the list of active mesh renderers. Each one knows its place in it, so it can leave without
 * a search.
 */
#include "runtime/picture/MeshRenderer.h"

#include "runtime/core/Log.h"

DESCRIBE(MeshRenderer, Renderer, _mesh, _blend0, _blend1)

static std::vector<MeshRenderer*> meshRenderers;

const std::vector<MeshRenderer*>& MeshRenderer::All() { return meshRenderers; }
void MeshRenderer::OnActivation() {
    _place = meshRenderers.size();
    meshRenderers.push_back(this);
}
void MeshRenderer::OnDeactivation() {
    // The last one fills the gap, so the order changes; the last itself is just written onto its
    // own place.
    meshRenderers[_place] = meshRenderers.back();
    meshRenderers[_place]->_place = _place;
    meshRenderers.pop_back();
}
void MeshRenderer::SetBlend(size_t index, float weight) {
    if (!std::isfinite(weight)) return;
    if (index < 2) (index ? _blend1 : _blend0) = Clamp(weight, 0, 100);
    else Log::Error("A mesh has two blends at most", this);
}
