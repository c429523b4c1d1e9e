/*
 * Each frame the spot is laid on what a ray finds below the figure, and grows stronger the higher
 * he is. It runs after the frame's other work.
 */
#include "islands/hopper/LandingSpot.h"

#include "islands/hopper/Footing.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(LandingSpot, Component, _figure)

void LandingSpot::OnCreation() { _spot = Object().Get<MeshRenderer>(); }

void LandingSpot::AfterEachFrame() {
    constexpr float Deep = 40, Above = 0.03f;  // metres
    // Its opacity while he stands, and from so many metres above the ground.
    constexpr float Standing = 0.35f, Flying = 0.9f, High = 0.8f;
    if (!_figure || !_spot) return;
    const Vec3 feet = _figure->Position();
    const auto ground = Physics::Ray(feet + Vec3::Up() * Footing::FROM, -Vec3::Up(), Deep,
                                     uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore);
    // Ground at or below height 0 is under water, so the spot then lies level at 0, as it does
    // when the ray finds nothing.
    const bool isLand = ground && ground->point.y > 0;
    const Vec3 normal = isLand ? ground->normal : Vec3::Up(), place{feet.x, isLand ? ground->point.y : 0, feet.z};
    transform().SetPose(place + normal * Above, Quat::FromTo(Vec3::Forward(), normal));

    // Feet 0.4 metres up are halfway to High: 0.625.
    const float strength = Lerp(Standing, Flying, Clamp01((feet.y - place.y) / High));
    // The -1 it starts with equals no strength, so the first frame always sets the colour.
    if (std::exchange(_strength, strength) == strength) return;
    static const int colour = Material::Id("_Color");
    MaterialValues values;
    values.SetColour(colour, {1, 1, 1, strength});
    _spot->SetOverride(values);
}
