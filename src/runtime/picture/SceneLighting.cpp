/*
 * Keeps the active lightings in the order of their activation: the newest counts, and when it goes
 * the one before it takes over.
 */
#include "runtime/picture/SceneLighting.h"

#include <vector>

DESCRIBE(SceneLighting, Component, _ambient, _ambientMode, _skyTop, _horizon)

static std::vector<SceneLighting*> running;

SceneLighting* SceneLighting::Current() { return running.empty() ? nullptr : running.back(); }
void SceneLighting::OnActivation() { running.push_back(this); }
void SceneLighting::OnDeactivation() { std::erase(running, this); }
