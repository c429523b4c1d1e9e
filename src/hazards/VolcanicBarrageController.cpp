/*
 * Drops the boulders of the list in turn, each at a random spot around the spawn centre.
 * StartHazard drops the first at once and draws the waiting time; EachFrame drops another when
 * that time has passed, and stops the barrage when the list is used up.
 */
#include "hazards/VolcanicBarrageController.h"

#include "hazards/EnvVolcanicHazard.h"
#include "hazards/HazardTools.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(VolcanicBarrageController, BaseEnvironmentHazard, _pfxEruption, _bolders, _barrageRadius, _fallFrequency,
         _fallTimeRandomness, _spawnCentre)

void VolcanicBarrageController::StartHazard(int indexSpawnPoint) {
    if (_isPlaying || _bolders.empty()) return;
    transform().SetPosition(PlaceOf(indexSpawnPoint));
    _nextBoulderIndex = 0;
    _isPlaying = true;
    ShowEruption();
    DropBoulder();
    CalculateNextFallTime();
}

void VolcanicBarrageController::ShowEruption() {
    if (!_pfxEruption) return;
    _pfxEruption->Object().SetActive(true);
    Hazards::PlaySound("GAME_ISLAND_RAISE", _pfxEruption->transform().Position());
}

void VolcanicBarrageController::StopHazard() {
    _isPlaying = false;
    _nextBoulderIndex = 0;
    _time = 0;
}

void VolcanicBarrageController::CalculateNextFallTime() {
    // With 1 and a randomness of 0.3, the wait lies between 0.7 and 1.3 seconds.
    _timeToNextBoulder = _fallFrequency + Random::Float(-_fallTimeRandomness, _fallTimeRandomness);
}

void VolcanicBarrageController::EachFrame() {
    if (!_isPlaying) return;
    // Must come before the drop, which uses the index unchecked. The barrage therefore ends in the
    // frame after its last boulder.
    if (_nextBoulderIndex >= _bolders.size()) return StopHazard();
    _time += Time::Delta();
    if (_time <= _timeToNextBoulder) return;
    _time = 0;
    DropBoulder();
}

void VolcanicBarrageController::DropBoulder() {
    // The index moves on even if the entry is empty, so a gap in the list costs one turn and does
    // not halt the barrage.
    const Ref<EnvVolcanicHazard>& boulder = _bolders[_nextBoulderIndex++];
    const Vec3 stray = Random::InSphere() * _barrageRadius;
    if (!boulder) return;
    // Only the level part of the stray counts; all boulders start at the height of the centre.
    boulder->SetPosition(_spawnCentre + Vec3{stray.x, 0, stray.z});
    boulder->StartHazard();
}
