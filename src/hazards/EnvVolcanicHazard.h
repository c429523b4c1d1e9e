// A boulder that a volcano has thrown. It blows up where it lands.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ParticleSystem;

// Stands below the boulder's root, which sleeps between two flights. The clip beside it lets the boulder fall.
class EnvVolcanicHazard : public Component {
    DESCRIBED(EnvVolcanicHazard)
public:
    bool _isFinished() const { return _hasFinished; }  // since the last start
    float _pDamage() const;                            // in this mode

    void SetPosition(Vec3 position);
    void StartHazard();
    void PlayExplosion();  // by the clip, when it lands
    void HazardExplode();

    void OnActivation() override { _hasFinished = false; }
    void EachFrame() override;

private:
    SceneObject& Root() const;

    // Authored.
    Ref<ParticleSystem> _pfxExplosion;  // switches its object off when it has ended
    float _blastRadius = 0, _damage = 0;
    float _brDamage = 0.5f;  // share in battle royale

    bool _playingParticleFX = false, _hasFinished = false;
};
