// Snow and wind over a part of the sea: ships in it are slow, and the cold gnaws at them.
#pragma once

#include <vector>

#include "ships/ActorDataBoat.h"

class ParticleSystem;

// Its object sleeps between two blizzards. One lasts as long as the snow falls.
class Env_BlizzardAOE : public Component {
    DESCRIBED(Env_BlizzardAOE)
public:
    bool _isFinished() const { return _hasFinished; }  // since the last start

    void SetPosition(Vec3 position);
    void StartHazard();
    void DoAOE() { BlizzardDamage(); }
    void GetBoatHits();     // finds who is in it, and lets go who has left
    void BlizzardDamage();  // to those who were in it when it last looked
    void OnBlizzardEnd();

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;

private:
    // Authored.
    Ref<ParticleSystem> _pfxSnowFlakes;
    float _blizzardRadius = 0;
    float _damage = 0, _brDamageScale = 0.5f;  // at each check; its share in battle royale
    float _checkFrequency = 1;                 // seconds from one check to the next, and to the first
    float _speedModifier = 1;                  // of ships in it

    bool _playingParticleFX = false, _hasFinished = false;
    float _time = 0;  // seconds since the last check
    std::vector<ActorBoatInRange> _previousBoatHits;
};
