#include "runtime/picture/Light.h"

DESCRIBE(Light, Component, _kind, _colour, _strength, _range)
DESCRIBE(SceneLighting, Component, _ambient, _ambientMode, _skyTop, _horizon)
DESCRIBE(ScreenTint, Component, _colour, _weight)
DESCRIBE(WaterSurface, Component, _waveDirection, _deep, _open, _shallow, _foam)

namespace {

template <class T>
std::vector<T*>& Running() {
    static auto& running = *new std::vector<T*>();
    return running;
}
template <class T>
T* Last() {
    return Running<T>().empty() ? nullptr : Running<T>().back();
}

}  // namespace

const std::vector<Light*>& Light::All() { return Running<Light>(); }
void Light::OnActivation() { Running<Light>().push_back(this); }
void Light::OnDeactivation() { std::erase(Running<Light>(), this); }

SceneLighting* SceneLighting::Current() { return Last<SceneLighting>(); }
void SceneLighting::OnActivation() { Running<SceneLighting>().push_back(this); }
void SceneLighting::OnDeactivation() { std::erase(Running<SceneLighting>(), this); }

const std::vector<ScreenTint*>& ScreenTint::All() { return Running<ScreenTint>(); }
void ScreenTint::OnActivation() { Running<ScreenTint>().push_back(this); }
void ScreenTint::OnDeactivation() { std::erase(Running<ScreenTint>(), this); }

WaterSurface* WaterSurface::Current() { return Last<WaterSurface>(); }
void WaterSurface::OnActivation() { Running<WaterSurface>().push_back(this); }
void WaterSurface::OnDeactivation() { std::erase(Running<WaterSurface>(), this); }
