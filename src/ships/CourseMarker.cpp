/*
 * Shows an arrow on the water in the direction steered, the brighter the further the ship still
 * has to turn. Each call works out the angle between course and bow, moves the light towards it,
 * and places the arrow only while there is a course.
 */
#include "ships/CourseMarker.h"

#include "engine/core/PlaneExtensions.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(CourseMarker, Component, _arrow, _distance, _least, _enough)

void CourseMarker::Show(const ActorLogicBoat& ship) {
    constexpr float Quick = 7;  // shares a second
    if (!_arrow) return;
    const Vec2 course = ship._pCourse();
    const bool turns = course != Vec2() && ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::SHOW_DIRECTION_MARKER);
    const float angle = turns ? std::abs(SignedAngle(course, ship._pForward2D())) : 0;
    // With 10 and 40 degrees, an angle of 25 gives a light of 0.5. At 7 shares a second, going
    // from dark to full takes a seventh of a second.
    _light = MoveTowards(_light, Clamp01((angle - _least) / (_enough - _least)), Quick * Time::Delta());
    // A dead ship's arrow goes at once, without fading.
    if (!ship._pIsAlive()) _light = 0;
    _arrow->Object().SetActive(_light > 0);
    if (_light <= 0) return;
    _arrow->SetAlpha(_light);
    // Without a course there is no direction to place it by, so the arrow fades out where it last
    // was.
    if (!turns) return;
    const Vec3 way = Extensions::XYtoXZ(course).Normalised(), place = ship._pPosition() + way * _distance;
    _arrow->transform().SetPosition({place.x, transform().Position().y, place.z});
    // The second turn tips the arrow by 90 degrees, so that it lies flat on the water.
    _arrow->transform().SetRotation(Quat::Look(way) * Quat::FromEuler({90, 0, 0}));
}
