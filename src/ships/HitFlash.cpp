/*
 * Mixes two things into one colour for the meshes below: a light that fades by itself, and a tint
 * that lasts while it is on. Show keeps the light and writes whichever has the greater alpha.
 */
#include "ships/HitFlash.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(HitFlash, Component, _duration)

void HitFlash::Strike(float light, Colour colour) {
    _colour = colour;
    Show(std::max(_light, light));
}

void HitFlash::Tint(bool on, Colour tint) {
    _isTinted = on;
    // When switched off, the old tint stays, since EachFrame still needs it to fade out.
    if (!on || _tint == tint) return;
    _tint = tint;
    Show(_light);
}

void HitFlash::EachFrame() {
    constexpr float tintsPerSecond = 4;
    const float wanted = _isTinted ? 1 : 0;
    if (_light == 0 && _tintShown == wanted) return;
    _tintShown = MoveTowards(_tintShown, wanted, tintsPerSecond * Time::Delta());
    Show(std::max(_light - Time::Delta() / _duration, 0.f));
}

void HitFlash::OnDeactivation() {
    _isTinted = false;
    _tintShown = 0;
    Show(0);
}

void HitFlash::Show(float light) {
    _light = light;
    constexpr float Most = 0.35f;  // one goes on seeing whose hull it is
    Colour shown = _colour;
    shown.a = light * Most;
    // A tint of alpha 0.2, fully in, takes over once the light drops below 0.2 / 0.35, about 0.57.
    if (const float tint = _tint.a * _tintShown; tint > shown.a) {
        shown = _tint;
        shown.a = tint;
    }
    for (MeshRenderer* const mesh : Object().GetAllBelow<MeshRenderer>(true)) mesh->SetFlash(shown);
}
