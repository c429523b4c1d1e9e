#include "ships/HitFlash.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(HitFlash, Component, _duration)

void HitFlash::Strike(float light, Colour colour) {
    _colour = colour;
    Show(std::max(_light, light));
}

void HitFlash::EachFrame() {
    if (_light > 0) Show(std::max(_light - Time::Delta() / _duration, 0.f));
}

void HitFlash::OnDeactivation() {
    if (_light > 0) Show(0);
}

void HitFlash::Show(float light) {
    _light = light;
    Colour shown = Lerp(_colour, Colour(), light * light * light * light);
    shown.a = light;
    for (MeshRenderer* const mesh : Object().GetAllBelow<MeshRenderer>(true)) mesh->SetFlash(shown);
}
