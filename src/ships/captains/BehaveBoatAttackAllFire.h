// Fires both broadsides as soon as the guns are ready: by itself at a target in sight, or when the player asks.
#pragma once

#include "ai/BehaveProject.h"
#include "ships/captains/BrainVessel.h"

class BehaveBoatAttackAllFire : public BehaveProject {
public:
    static constexpr int ID = eBehaviourProject::BOAT_ATTACK_ALL_FIRE;
    int _pBehaviourType() const override { return ID; }

    void RequestManualFire();
    bool _pCanFire() const { return _timerCool >= _brainVesselOwner->_pTimeFireCool(); }
    float _pCoolParametric() const;  // 0 after a shot, 1 when ready

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { ResetData(); }

private:
    void ResetData();
    void Fire();
    bool _pIsFiredByHand() const;

    Ref<BrainVessel> _brainVesselOwner;
    float _timerCool = 0;  // seconds since the last shot
};
