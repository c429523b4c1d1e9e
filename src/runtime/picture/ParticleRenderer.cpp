/*
 * Describes the one field that it adds to Renderer.
 */
#include "runtime/picture/ParticleRenderer.h"

DESCRIBE(ParticleRenderer, Renderer, _trailMaterial)
