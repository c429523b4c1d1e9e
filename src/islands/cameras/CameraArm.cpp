/*
 * Shortens and lifts the line from a head to the camera, so that rock doesn't come between. Hold
 * tries steeper angles when the direct way is short, eases towards the best one, pulls in at once
 * and lets out slowly. Length, rise and time carry over between calls, and a length of 0 or less
 * makes it begin afresh without easing.
 */
#include "islands/cameras/CameraArm.h"

#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"

namespace {

constexpr float BEFORE_ROCKS = 0.35f;        // metres
constexpr float CLOSEST = 1.8f, ENOUGH = 4;  // metres from the head
constexpr float LOWEST_EYE = 1;              // metres over the sea
constexpr float BACK_SPEED = 7;              // metres a second
constexpr float RISE_RATE = 7;               // a second
constexpr float STEEPEST = 80;               // degrees

Vec3 Raised(Vec3 direction, float degrees) {
    const Vec3 level = Vec3{direction.x, 0, direction.z}.Normalised();
    // Capped so that it can't tip over to the other side: 50 degrees raised by 60 gives 80, not
    // 110. A direction that is already steeper than the cap keeps its pitch.
    const float pitch = std::asin(Clamp(direction.y, -1, 1)) + degrees * DegreesToRadians;
    const float most = std::max(STEEPEST * DegreesToRadians, std::asin(Clamp(direction.y, -1, 1)));
    return level * std::cos(std::min(pitch, most)) + Vec3::Up() * std::sin(std::min(pitch, most));
}

}  // namespace

float CameraArm::Room(Vec3 head, Vec3 direction, float wanted) const {
    // The ray is longer by the margin, so a rock just behind the eye counts too. A hit at 3 m
    // leaves 2.65.
    const auto rock = Physics::Ray(head, direction, wanted + BEFORE_ROCKS,
                                   uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore);
    return rock ? std::max(rock->distance - BEFORE_ROCKS, 0.05f) : wanted;
}

Vec3 CameraArm::Hold(Vec3 head, Vec3 eye) {
    eye.y = std::max(eye.y, LOWEST_EYE);
    const Vec3 way = eye - head;
    const float full = way.Length();
    if (full < 0.1f) return eye;
    const Vec3 direction = way / full;

    float rise = 0, most = 0;
    for (const float tried : {0.f, 20.f, 40.f, 60.f}) {
        const float room = Room(head, Raised(direction, tried), full);
        // A steeper angle must gain over half a metre: after 2 m at 0 degrees, 2.3 at 20 is passed
        // over, but 3 at 40 is taken.
        if (room > most + 0.5f) most = room, rise = tried;
        if (room >= std::min(full, ENOUGH)) break;
    }
    const bool begins = _length <= 0;
    const float seconds = float(Time::Now() - std::exchange(_time, Time::Now()));
    _rise = begins ? rise : Lerp(_rise, rise, 1 - std::exp(-RISE_RATE * seconds));
    // The eased angle lies between those tried and may meet rock itself, so it is measured again.
    float room = Room(head, Raised(direction, _rise), full);
    if (room < CLOSEST && most > room) _rise = rise, room = most;  // no time to lose, or it sees into his hat
    // Inwards there is no easing, or rock would cover the view; outwards, 2 m to 5.5 takes half a
    // second.
    _length = begins ? room : std::min(room, _length + BACK_SPEED * seconds);
    return head + Raised(direction, _rise) * _length;
}
