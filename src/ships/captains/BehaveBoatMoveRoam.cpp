/*
 * Steers a ship in short legs: each plan sets a destination some way off, and the next plan
 * follows once that point is reached or the leg has lasted too long. OnUpdate switches between
 * planning and sailing through _isUnderWay, so whatever clears that flag leads to a new plan on
 * the next update. Distances from the middle are measured from the world's origin.
 */
#include "ships/captains/BehaveBoatMoveRoam.h"

#include <array>

#include "progression/GlobalDefines.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "weather/ControllerBattleArea.h"

namespace {

Vec3 Turned(Vec3 direction, float degrees) { return Quat::About(Vec3::Up(), degrees) * direction; }

}  // namespace

void BehaveBoatMoveRoam::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    _isUnderWay = false;
}

void BehaveBoatMoveRoam::OnUpdate() {
    _timerState += Time::Delta();
    if (!_isUnderWay) Plan();
    else _isUnderWay = _timerState < TIME_MOVE_MAX && !_pIsAtDestination();
}

void BehaveBoatMoveRoam::Plan() {
    // In a battle area of radius 30 a leg is 7.5 long; from 40 upwards it stays at 10.
    const float radius =
        std::min(RADIUS_ROAM_MAX, RADIUS_ROAM_AREA_PROPORTION * ControllerBattleArea::_pRadiusCurrent());
    Vec3 direction = FindDirection(radius);
    if (direction == Vec3()) direction = _pForward();  // in the very middle every way leads out
    _pPosDestination(_pPosition() + direction * radius);
    _isUnderWay = true;
    _timerState = 0;
}

Vec3 BehaveBoatMoveRoam::FindDirection(float radius) const {
    const Vec3 position = _pPosition(), outwards = position.Normalised();
    const float turn = Random::Float(ROTATION_MIN, ROTATION_MAX) * (Random::Float() > 0.5f ? 1.f : -1.f);

    std::array<Ref<Collider>, 5> islands;
    const int count = Physics::Overlap(position, radius, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore, islands);
    if (count > 0) {
        Vec3 middle;
        for (int i = 0; i < count; ++i) middle += islands[size_t(i)]->transform().Position() / float(count);
        const Vec3 towards = (middle - position).Normalised();
        if (count > 1) return -towards;
        const bool headsOut = Dot(_pForward(), outwards) >= 0;
        // Ninety degrees to one side of the island, give or take the random 10 to 30, so the
        // course ends up 60 to 120 degrees off it.
        return Turned(towards, (headsOut ? -1.f : 1.f) * ROTATION_AVOID_SINGLE_OBSTACLE + turn);
    }
    const float distance = position.Length(), area = ControllerBattleArea::_pRadiusCurrent();
    if (distance <= area * GlobalDefines::QUARTER) return Turned(outwards, turn);
    if (distance >= area * GlobalDefines::TWO_THIRDS) return Turned(-outwards, turn);
    return Turned(_pForward(), turn);
}
