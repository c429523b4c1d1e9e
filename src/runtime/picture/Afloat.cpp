/*
 * Lays the swell over a transform's own pose after each frame, keeping that pose apart so that the
 * swell does not pile up.
 */
#include "runtime/picture/Afloat.h"

#include "runtime/core/Transform.h"
#include "runtime/picture/WaterSurface.h"

DESCRIBE(Afloat, Component)

Afloat::Ride Afloat::On(Vec3 place, const Transform* parent) {
    const Vec3 swell = WaterSurface::SwellAt(place);
    Vec3 slopes{swell.y, 0, swell.z};
    if (parent) slopes = parent->DirectionToLocal(slopes);
    return {swell.x,
            Quat::FromEuler({-std::atan(slopes.z) / DegreesToRadians, 0, std::atan(slopes.x) / DegreesToRadians})};
}

void Afloat::AfterEachFrame() {
    Transform& thing = transform();
    // A pose other than the one last written was set by somebody else and becomes the new rest.
    if (!_isShown || thing.LocalPosition() != _shown) _rest = thing.LocalPosition();
    if (!_isShown || thing.LocalRotation() != _shownTurn) _restTurn = thing.LocalRotation();
    const Ride ride = On(thing.Position(), thing.Parent());
    thing.SetLocalPosition(_rest + Vec3{0, ride.rise, 0});
    thing.SetLocalRotation(ride.tilt * _restTurn);
    // Read back, not computed, so that the comparison in the next frame is exact.
    _shown = thing.LocalPosition(), _shownTurn = thing.LocalRotation();
    _isShown = true;
}
