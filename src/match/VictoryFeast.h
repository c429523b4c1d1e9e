// On the ship that has won: its crew comes on deck and jumps for joy, and its guns fire a salute. The masts of all whom it
// has sunk rise round it, and the more there are, the more rockets.
#pragma once

#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

class ActorVisualBoat;
class ParticleSystem;

class VictoryFeast : public Component {
    DESCRIBED(VictoryFeast)
public:
    void Begin(const ActorVisualBoat& ship, int sunk);

private:
    void CallOnDeck(const ActorVisualBoat& ship) const;
    std::vector<Ref<ParticleSystem>> LoadGuns(const ActorVisualBoat& ship) const;
    void CountRockets(int sunk) const;
    std::vector<Ref<Transform>> PlaceMasts(Vec3 ship, int sunk) const;
    Routine Raise(std::vector<Ref<Transform>> masts);  // one after the other
    Routine Raise(Ref<Transform> mast, float seconds);
    Routine Salute(Ref<Transform> hull, std::vector<Ref<ParticleSystem>> guns);

    // Authored.
    Ref<SceneObject> _sailor, _shot, _mast;     // templates
    std::vector<Colour> _flags;                 // one for each mast, over and over
    float _untilSalute = 0, _betweenShots = 0;  // seconds
};
