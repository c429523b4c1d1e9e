/*
 * Lays pickups from the pool in a ring on the water and remembers them, so that they can be
 * returned together. Spawn gets the places from Ring, skips those on land or outside the battle
 * area, and sets up a pickup at each that is left.
 */
#include "match/ControllerCoinTrophySeaPickups.h"

#include <array>

#include "progression/GlobalDefines.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ControllerCoinTrophySeaPickups, Component, _raycastOffsetHeight)

bool ControllerCoinTrophySeaPickups::IsOnLand(Vec3 position, float offsetHeight) {
    constexpr float Depth = 9.8f;
    std::array<RayHit, 16> hits;
    // The ray starts offsetHeight above the point: with 5 it ends 4.8 below it. Only the first
    // count entries of hits are filled.
    const int count = Physics::RayAll(position + Vec3::Up() * offsetHeight, -Vec3::Up(), Depth, Physics::AllLayers,
                                      Triggers::Count, hits);
    return std::any_of(hits.begin(), hits.begin() + count, [](const RayHit& hit) {
        const int layer = hit.collider->Object().Layer;
        return layer == GlobalDefines::LAYER_DEFAULT || layer == GlobalDefines::LAYER_ISLAND ||
               layer == GlobalDefines::LAYER_GROUND;
    });
}

std::vector<Vec3> ControllerCoinTrophySeaPickups::Ring(Vec3 middle, float radius, int number) {
    std::vector<Vec3> places(size_t(std::clamp(number, 1, 360)));
    // Whole degrees: 8 places stand 45 apart, 7 stand 51 apart with 54 left for the last gap. The
    // clamp above keeps the step at 1 or more and the divisor off zero.
    const int step = 360 / int(places.size());  // degrees
    for (size_t i = 0; i < places.size(); ++i)
        places[i] = middle + Quat::About(Vec3::Up(), float(int(i) * step)).Forward() * radius;
    return places;
}

void ControllerCoinTrophySeaPickups::Spawn(ePooledTypeLocal type, float radius, int number, Vec3 middle) {
    constexpr size_t MOST = 400;  // other machines may tell that a ship sinks all the time
    // Pickups that are gone or out of play are forgotten first, so they don't count towards MOST.
    std::erase_if(_spawned, [](const Ref<PickupBase>& pickup) { return !pickup || !pickup->_pInPlay(); });
    for (const Vec3 place : Ring(middle, radius, number)) {
        if (_spawned.size() >= MOST || place.LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd() ||
            IsOnLand(place, _raycastOffsetHeight))
            continue;
        if (PickupBase* const drop = ControllerPickupsInArea::TakeFromPool(type)) {
            drop->SetUp(place, Quat());
            _spawned.emplace_back(drop);
        }
    }
}

void ControllerCoinTrophySeaPickups::CleanUpPools() {
    for (const Ref<PickupBase>& drop : std::exchange(_spawned, {}))
        if (drop) drop->Return();
}
