// A volcano throws boulders into the sea around it, one after the other.
#pragma once

#include "hazards/BaseEnvironmentHazard.h"

class EnvVolcanicHazard;
class ParticleSystem;

class VolcanicBarrageController : public BaseEnvironmentHazard {
    DESCRIBED(VolcanicBarrageController)
public:
    void StartHazard(int indexSpawnPoint) override;  // nothing while a barrage is running
    void StopHazard();                               // boulders in the air still come down
    void CalculateNextFallTime();

    void EachFrame() override;

private:
    void ShowEruption();
    void DropBoulder();

    // Authored.
    Ref<ParticleSystem> _pfxEruption;              // where the volcano is; sleeps, and goes back to sleep by itself
    std::vector<Ref<EnvVolcanicHazard>> _bolders;  // of one barrage, in this order
    float _barrageRadius = 0;                      // metres that a boulder strays from its place
    float _fallFrequency = 1, _fallTimeRandomness = 0;  // seconds between two, more or less
    Vec3 _spawnCentre;                                  // of all places

    size_t _nextBoulderIndex = 0;
    float _time = 0, _timeToNextBoulder = 0;  // seconds
    bool _isPlaying = false;
};
