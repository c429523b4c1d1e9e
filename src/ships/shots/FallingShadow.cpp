/*
 * Keeps a patch of particles on the water straight below its parent and sizes it by the parent's
 * height.
 */
#include "ships/shots/FallingShadow.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(FallingShadow, Component, _height, _sizeAbove, _sizeBelow)

void FallingShadow::OnCreation() { _particles = Object().Get<ParticleSystem>(); }

void FallingShadow::AfterEachFrame() {
    const Transform* const falling = transform().Parent();
    if (!falling) return;
    const Vec3 place = falling->Position();
    transform().SetPosition({place.x, 0.1f, place.z});
    // With the default values: size 1 at 30 metres, 3 at 15, 5 at the water.
    if (_particles) _particles->_startSize = _particles->_endSize = Lerp(_sizeBelow, _sizeAbove, place.y / _height);
}
