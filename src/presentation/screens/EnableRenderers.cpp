/*
 * Switches the renderers found from this object downwards on or off in one call.
 */
#include "presentation/screens/EnableRenderers.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(EnableRenderers, Component, EnableRenderersAllTypes)

void EnableRenderers::EnableRenderersAllTypes(bool enable) {
    for (Renderer* renderer : Object().GetAllBelow<Renderer>()) renderer->SetEnabled(enable);
}
