// On the ship that has won: its crew comes on deck and jumps for joy, and its guns fire a salute.
#pragma once

#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

class ActorVisualBoat;
class ParticleSystem;

class VictoryFeast : public Component {
    DESCRIBED(VictoryFeast)
public:
    void Begin(const ActorVisualBoat& ship);

private:
    void CallOnDeck(const ActorVisualBoat& ship) const;
    std::vector<Ref<ParticleSystem>> LoadGuns(const ActorVisualBoat& ship) const;
    Routine Salute(Ref<Transform> hull, std::vector<Ref<ParticleSystem>> guns);

    // Authored.
    Ref<SceneObject> _sailor, _shot;            // templates
    float _untilSalute = 0, _betweenShots = 0;  // seconds
};
