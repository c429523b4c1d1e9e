/*
 * Before the first frame, hands the camera beside it one table of draw distances, indexed by
 * layer.
 */
#include "presentation/screens/LayerBasedCulling.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(LayerBasedCulling, Component)

void LayerBasedCulling::BeforeFirstFrame() {
    auto* camera = Object().Get<Camera>();
    if (!camera) return Log::Error("LayerBasedCulling stands on an object without a camera", this);
    // The indices below go up to 28, so they stay inside the 32 entries.
    std::vector<float> distances(32);  // 0: as far as the camera sees
    for (const int layer : {10, 27}) distances[size_t(layer)] = 60;
    for (const int layer : {11, 13, 28}) distances[size_t(layer)] = 50;
    for (const int layer : {15, 16}) distances[size_t(layer)] = 40;
    camera->SetLayerDistances(std::move(distances));
}
