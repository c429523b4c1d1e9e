#include "islands/Climate.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(Climate, Component, _land)

void Climate::OnCreation() {
    for (MeshRenderer* piece : Object().GetAllBelow<MeshRenderer>(true))
        if (!piece->SharedMaterial()) piece->SetSharedMaterial(_land);
}
