// The guns of one side. They train themselves a little on an opponent beside them, and lie abeam when there is none.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicBoat;
class GunRecoil;

class GunDeck : public Component {
    DESCRIBED(GunDeck)
public:
    // Degrees clockwise from abeam: how they lie, and how they would for somebody who lies that way from the ship.
    float _pTraining() const { return _training; }
    float TrainingFor(Vec3 way, Vec3 velocity, float heading) const;

    void OnCreation() override;
    void EachFrame() override;

private:
    static constexpr float WAITS = 65;  // degrees from abeam: so far off they are trained on somebody, or towards him

    float Bearing(Vec3 way, float heading) const;  // degrees clockwise from abeam
    Ref<ActorLogicBoat> Choose() const;
    void Train();

    // Authored.
    float _most = 20;                    // degrees
    float _spread = 12;                  // degrees that an opponent may lie off their middle before they move
    float _swing = 70;                   // degrees a second
    std::vector<Ref<Transform>> _alike;  // what lies abeam, and turns with them

    Ref<ActorLogicBoat> _ship, _target;
    Ref<GunRecoil> _barrels;
    float _abeam = 0, _training = 0;  // degrees
    float _nextLook = 0;              // seconds
};
