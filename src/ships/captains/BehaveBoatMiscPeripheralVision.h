// Looks around now and then for what is worth sailing to, and for danger. What that is, the way to fight tells.
#pragma once

#include "ships/captains/BehaveBoat.h"

class SeaRules;
class Transform;

class BehaveBoatMiscPeripheralVision : public BehaveBoat {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MISC_PERIPHERAL_VISION;
    int _pBehaviourType() const override { return ID; }

    bool _pHasObjectOfInterest() const { return bool(_currentObjectOfInterest); }
    bool _pHasObjectOfAvoidance() const { return bool(_currentObjectOfAvoidance); }
    const Ref<Transform>& _pTransOfInterest() const { return _currentObjectOfInterest; }
    const Ref<Transform>& _pTransOfAvoidance() const { return _currentObjectOfAvoidance; }
    void OnInterestPeaked();  // the ship is on its way there

    void InitialiseData() override;
    void OnUpdate() override;
    void OnPause() override { ResetData(); }

private:
    void ResetData();
    void LookAround();
    float _pTimeBeforeNextCheck() const;  // seconds

    Ref<const SeaRules> _rules;
    float _timerCheckPeripheral = 0;
    Ref<Transform> _currentObjectOfInterest, _currentObjectOfAvoidance;
};
