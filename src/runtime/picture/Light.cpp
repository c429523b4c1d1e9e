/*
 * Keeps the list of active lights, which each joins on activation and leaves on deactivation.
 */
#include "runtime/picture/Light.h"

DESCRIBE(Light, Component, _kind, _colour, _strength, _range, _reserved)

static std::vector<Light*> lights;

const std::vector<Light*>& Light::All() { return lights; }
void Light::OnActivation() { lights.push_back(this); }
void Light::OnDeactivation() { std::erase(lights, this); }
