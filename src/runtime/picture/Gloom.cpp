/*
 * Keeps the active glooms in order of activation; when the newest goes, the one before it counts
 * again.
 */
#include "runtime/picture/Gloom.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(Gloom, Component, _radius, _edge, _light, _greyness)

static std::vector<Gloom*> running;

const Gloom* Gloom::Current() { return running.empty() ? nullptr : running.back(); }
// Only the scale along the object's right axis counts.
float Gloom::Radius() const { return _radius * transform().ToWorld().Vector(Vec3::Right()).Length(); }
void Gloom::OnActivation() { running.push_back(this); }
void Gloom::OnDeactivation() { std::erase(running, this); }
