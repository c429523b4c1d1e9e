#include "runtime/picture/Drawing.h"

#include "runtime/core/Game.h"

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
