/*
 * Puts one material on the tagged parts below a model. A tagged part without a renderer is logged,
 * with the object attached to the message, and the loop goes on to the others.
 */
#include "progression/ShipModel.h"

#include "engine/core/Extensions.h"
#include "runtime/picture/MeshRenderer.h"

void SetMaterialOfTagged(SceneObject& model, const std::string& tag, const Ref<Material>& material) {
    const auto found = Extensions::FindChildrenWithTag(&model.transform(), tag);
    for (const Ref<Transform>& part : found) {
        SceneObject& object = part->Object();
        if (auto* renderer = object.Get<Renderer>()) renderer->SetSharedMaterial(material);
        else Log::Error("\"" + object.Name + "\" does not have a renderer attached", &object);
    }
}
