/*
 * Turns a pair of shares from 0 to 1 into a world position, with 0.5 and 0.5 at the object itself.
 */
#include "islands/LandingArea.h"

#include "runtime/core/Transform.h"
#include "runtime/physics/BoxCollider.h"

DESCRIBE(LandingArea, Component, _spawnArea)

Vec3 LandingArea::GetSpawnLocation(Vec2 normalisedPos) const {
    if (!_spawnArea) return transform().Position();
    const Vec3 size = _spawnArea->Size();
    return transform().PointToWorld({(normalisedPos.x - 0.5f) * size.x, 0, (normalisedPos.y - 0.5f) * size.z});
}
