/*
 * Sends a ray from the main camera through the tapped point and, if it meets the collider of an
 * obstacle, reports that obstacle to the network game as tapped by the local spectre.
 */
#include "race/spectators/IslandSpectatorTapTrigger.h"

#include "race/ControllerNetworkGameIsland.h"
#include "race/props/ObstacleInteractable.h"
#include "runtime/core/Layers.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/PointerData.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/Camera.h"

DESCRIBE(IslandSpectatorTapTrigger, Component, _rayDistance, OnTap)

// Another finger may move the camera meanwhile.
void IslandSpectatorTapTrigger::OnTap(const PointerData& pointer) {
    const Camera* const camera = Camera::Main();
    if (!ControllerNetworkGameIsland::_pGamePlayActive() || !camera) return;
    const auto ray = camera->ScreenRay(pointer.position);
    // Only the layer for taps is felt, triggers included, so scenery in front doesn't catch the
    // tap.
    const auto hit =
        Physics::Ray(ray.origin, ray.direction, _rayDistance, Layers::Mask({"TapObstacle"}), Triggers::Count);
    // The component must sit on the very object that was hit.
    const auto* const tapped = hit ? hit->collider->Object().Get<ObstacleInteractCollider>() : nullptr;
    if (tapped) ControllerNetworkGameIsland::_pInstance()->OnLocalSpecterObstacleInteraciton(tapped->_ObstacleParent());
}
