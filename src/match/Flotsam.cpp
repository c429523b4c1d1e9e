/*
 * Strews models at random over a ring round the middle, once, and then moves those near the camera
 * each frame. Things on the surface keep a speed of their own, which ships add to and the water
 * takes away; things below only turn on the spot, if at all. The place kept for each thing stays
 * at sea level, and the swell is added only to the pose that is shown.
 */
#include "match/Flotsam.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/Afloat.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/Model.h"

DESCRIBE(Flotsam, Component, _models, _count, _from, _to, _room, _isBelow, _swims)

bool Flotsam::IsFree(Vec3 place) const {
    constexpr float apart = 25;  // metres
    const auto isNear = [&](const Thing& thing) { return Distance(thing.place, place) < apart; };
    // Compares with what has been placed so far, so earlier things win the room.
    if (_isBelow && std::ranges::any_of(_things, isNear)) return false;
    std::array<Ref<Collider>, 1> found;
    return Physics::Overlap(place, _room, Physics::AllLayers, Triggers::Ignore, found) == 0;
}

void Flotsam::BeforeFirstFrame() {
    if (_models.empty()) return;
    for (int i = 0; i < _count; ++i) {
        const Vec2 way = LooksRandom::OnCircle();
        // The root spreads them evenly by area. From 24 to 165 metres, a draw of 0.5 gives about
        // 118 metres; without the root the inner ring would be crowded.
        const float away = std::sqrt(Lerp(_from * _from, _to * _to, LooksRandom::Float()));
        const Vec3 place{way.x * away, 0, way.y * away};
        // There is no second try, so fewer than _count may float.
        if (!IsFree(place)) continue;
        SceneObject& object = SceneObject::Create("Flotsam", &Object());
        Model::AddParts(object, _models[size_t(i) % _models.size()]);
        const float size = LooksRandom::Float(0.8f, 1.25f);
        object.transform().SetLocalScale({size, size, size});
        _things.push_back({object.transform(), place, {}, LooksRandom::Float(0, 360)});
        // Posed at once, because EachFrame passes over what is far away or lies still.
        Move(_things.back());
    }
}

void Flotsam::EachFrame() {
    constexpr float seen = 90;  // metres; what is farther away waits
    if (_isBelow && _swims == 0) return;
    const Camera* const camera = Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->transform().Position();
    for (Thing& thing : _things)
        if (std::abs(thing.place.x - eye.x) < seen && std::abs(thing.place.z - eye.z) < seen) Move(thing);
}

void Flotsam::Move(Thing& thing) const {
    if (!_isBelow) return Float(thing);
    thing.yaw += _swims * Time::Delta();
    thing.object->SetPose(thing.place, Quat::About(Vec3::Up(), thing.yaw));
}

void Flotsam::Float(Thing& thing) const {
    constexpr float near = 3.4f, push = 14, slows = 1.2f;  // metres; metres a second, each second; shares a second
    for (const KeptInView* ship : KeptInView::All()) {
        Vec3 way = thing.place - ship->transform().Position();
        // Level, so that a push never lifts a thing or drives it under.
        way.y = 0;
        if (way.LengthSqr() < near * near) thing.speed += way.Normalised() * (push * Time::Delta());
    }
    // Exponential, so that the loss hardly depends on the frame rate: about 30% of the speed is
    // left after a second.
    thing.speed *= std::exp(-slows * Time::Delta());
    thing.place += thing.speed * Time::Delta();
    // Turns 2 degrees a second at rest, and 32 when it drifts at one metre a second.
    thing.yaw += (thing.speed.Length() * 30 + 2) * Time::Delta();
    const Afloat::Ride ride = Afloat::On(thing.place, nullptr);
    thing.object->SetPose(thing.place + Vec3{0, ride.rise, 0}, ride.tilt * Quat::About(Vec3::Up(), thing.yaw));
}
