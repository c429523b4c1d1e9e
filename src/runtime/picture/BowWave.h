// Foam round a hull, and the wave before its bow: the more the faster it goes. None while the hull is under water.
#pragma once

#include <vector>

#include "runtime/picture/Quads.h"

class ParticleSystem;

class BowWave : public Component {
    DESCRIBED(BowWave)
public:
    void OnActivation() override;
    void EachFrame() override;
    bool IsForTheEye() const override { return true; }
    void OnDeactivation() override;

    // ---- for drawing ----
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);

private:
    bool IsAfloat() const;
    void AddQuads(QuadBatch& quads) const;

    // Authored.
    float _halfWidth = 1.4f, _bow = 2.9f, _stern = -2.8f;  // metres
    float _fullSpeed = 7;                                  // metres a second
    std::vector<Ref<ParticleSystem>> _spray;               // the same

    std::vector<float> _sprayRates;  // at full speed
    Vec3 _place;                     // in the last frame
    float _speed = 0;                // shares of the full one
};
