/*
 * Carries runners along a band and lets its picture flow at the matching speed. The trigger events
 * keep a list of runners whose foot is inside, and each physics step moves those listed against
 * the band's forward direction. The picture's speeds are worked out once, on creation, so a later
 * change of _speed would move the runners but not the picture.
 */
#include "race/props/SlimeSurface.h"

#include <algorithm>

#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/CharacterFoot.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/BoxCollider.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(SlimeSurface, Component, _speed, _triggerCollider, _slimeRenderer)

void SlimeSurface::OnCreation() {
    if (_triggerCollider) {
        Vec3 size = _triggerCollider->Size();
        // The size is in local units, so the world scale is divided out: at a scale of 0.5 the
        // height becomes 1, which is 0.5 metres in the world.
        size.y = 2 * COLLIDER_HEIGHT / transform().WorldScale().y;
        _triggerCollider->SetSize(size);
    }
    if (_slimeRenderer) LetItFlow();
}

// Two layers, the second as much slower as its material has it.
void SlimeSurface::LetItFlow() {
    static const int tiling1 = Material::Id("_Slime1_ST"), tiling2 = Material::Id("_Slime2_ST"),
                     speed1 = Material::Id("_Slime1Speed"), speed2 = Material::Id("_Slime2Speed");
    const Ref<Material>& material = _slimeRenderer->SharedMaterial();
    const float first = material ? material->values.Number(speed1) : 0;
    // Without a material, or with a first speed of 0, the share is 0 and the second layer stands
    // still.
    const float share = first != 0 ? material->values.Number(speed2) / first : 0;
    MaterialValues values;
    // The band is one unit long before scaling, so a scale of 30 repeats the picture 3 times.
    for (const int tiling : {tiling1, tiling2})
        values.SetVector(tiling, {1, transform().WorldScale().z / SLIME_TILING_Z, 0, 0});
    // Counted in repeats a second: 5 metres a second give 0.5.
    values.SetNumber(speed1, _speed / SLIME_TILING_Z);
    values.SetNumber(speed2, share * _speed / SLIME_TILING_Z);
    _slimeRenderer->SetOverride(values);
}

// It is his foot that runs through it; where another machine moves him, he has none.
static Ref<ActorLogicCharacter> RunnerOn(const Collider& other) {
    const auto* const foot = other.Object().Get<CharacterFoot>();
    return foot ? foot->_pActorLogic().As<ActorLogicCharacter>() : nullptr;
}

void SlimeSurface::OnTriggerEntered(Collider& other) {
    const Ref<ActorLogicCharacter> runner = RunnerOn(other);
    // A runner listed twice would be carried twice as fast.
    if (runner && std::ranges::find(_collidingCharacters, runner) == _collidingCharacters.end())
        _collidingCharacters.push_back(runner);
}
void SlimeSurface::OnTriggerLeft(Collider& other) { std::erase(_collidingCharacters, RunnerOn(other)); }

void SlimeSurface::EachPhysicsStep() {
    // Only runners that exist are added, so an empty entry is one that has gone since; it must be
    // out before the loop uses it.
    std::erase(_collidingCharacters, nullptr);
    for (const Ref<ActorLogicCharacter>& runner : _collidingCharacters)
        runner->Translate(-transform().Forward() * (_speed * Time::Delta()));
}
