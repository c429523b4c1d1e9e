/*
 * Turns a hull's movement between frames into a smoothed share of its full speed, which sets both
 * the rate of its spray and the opacity of its foam. Active waves stand in one shared list, from
 * which AddSeen picks those to draw; their quads are made later, when the stored function is
 * called.
 */
#include "runtime/picture/BowWave.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/WaterSurface.h"

DESCRIBE(BowWave, Component, _halfWidth, _bow, _stern, _fullSpeed, _spray)

static std::vector<const BowWave*> running;

void BowWave::OnActivation() {
    running.push_back(this);
    _place = transform().Position();
    _speed = 0;
    // Once only: EachFrame overwrites the rates, so a second activation would take throttled ones
    // for the full ones. Missing sprays get 0 to keep the indices matched.
    if (!_sprayRates.empty()) return;
    for (const Ref<ParticleSystem>& spray : _spray) _sprayRates.push_back(spray ? spray->_rate : 0);
}
void BowWave::OnDeactivation() { std::erase(running, this); }

// It neither dives nor sinks.
bool BowWave::IsAfloat() const { return std::abs(transform().Position().y) < 0.5f && transform().Up().y > 0.85f; }

void BowWave::EachFrame() {
    constexpr float adapts = 3;  // shares of the difference in a second
    // Leaves _place alone too, so that movement without time counts in the next frame.
    if (Time::Delta() <= 0) return;
    const Vec3 here = transform().Position(), step = here - std::exchange(_place, here);
    const bool isAfloat = IsAfloat();
    const float ahead = Dot(step, transform().Forward()) / Time::Delta() / _fullSpeed;
    const float wanted = isAfloat && ahead < 5 ? Clamp01(ahead) : 0;  // faster: it was put elsewhere
    // At 0.02 seconds a frame it closes 6% of the difference; out of the water it drops to 0 at
    // once.
    _speed = isAfloat ? Lerp(_speed, wanted, Clamp01(Time::Delta() * adapts)) : 0;
    // No spray up to a third of full speed, a quarter at half, all of it at full.
    for (size_t i = 0; i < _sprayRates.size(); ++i)
        if (_spray[i]) _spray[i]->_rate = _sprayRates[i] * std::max(0.f, _speed * 1.5f - 0.5f);
}

void BowWave::AddQuads(QuadBatch& quads) const {
    constexpr float wide = 1.9f, before = 0.08f, behind = 0.14f;  // beyond the hull, in its sizes
    const float length = _bow - _stern;
    const Vec3 forward = Vec3{transform().Forward().x, 0, transform().Forward().z}.Normalised(),
               right{forward.z, 0, -forward.x}, middle = transform().Position();
    const WaterSurface* const sea = WaterSurface::Current();
    Colour colour = sea ? sea->Foam() : Colour();
    colour.a = _speed;
    // x counts half widths from the middle; along runs from 0 at the stern to 1 at the bow.
    const auto corner = [&](float x, float along) {
        Vec3 place = middle + right * (x * _halfWidth) + forward * (_stern + along * length);
        place.y = 0.025f;
        return QuadVertex{place, {x, along}, Bytes(colour), {}, uint8_t(QuadKind::HULL), 0, 0, 0};
    };
    quads.Add(nullptr,
              {corner(-wide, -behind), corner(wide, -behind), corner(wide, 1 + before), corner(-wide, 1 + before)});
}

void BowWave::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const auto planes = camera.Planes();
    for (const BowWave* wave : running) {
        const Vec3 place = wave->transform().Position();
        // The margin of 6 metres keeps foam whose hull's middle is just out of view.
        const bool isSeen = std::ranges::all_of(planes, [&](const Plane& p) { return p.DistanceTo(place) > -6; });
        // The function holds a bare pointer, so it must be called while the wave still exists.
        if (isSeen && wave->_speed > 0.03f && wave->IsAfloat() && camera.Layers() >> (wave->Object().Layer & 31) & 1)
            things.push_back({WorldQuads::OnTheSea, [=](QuadBatch& quads) { wave->AddQuads(quads); }});
    }
}
