// What a pirate ashore is about: the chest, or his way home; and whom he hits.
#pragma once

#include "islands/hopper/BehaveHopper.h"

class BehaveHopperRoot : public BehaveHopper {
public:
    static constexpr int ID = eBehaviourProject::HOPPER_ROOT;
    int _pBehaviourType() const override { return ID; }

    void OnFixedUpdate() override;

private:
    bool _pHasChestToGetTo() const;
};

// Only over a chest: who carries one, or, with one in his own arms, whoever comes near.
class BehaveHopperAttack : public BehaveHopper {
public:
    static constexpr int ID = eBehaviourProject::HOPPER_ATTACK;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { WaitAgain(); }

private:
    static constexpr float REACH = 1.5f;  // metres
    void WaitAgain();

    float _timerFire = 0;  // seconds to the next blow
};
