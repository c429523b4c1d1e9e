// Looks around now and then: for what is worth sailing to, and for cursed ships. What that is, the way to fight tells.
#pragma once

#include "ships/captains/BehaveBoat.h"

class Transform;
class UserData;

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
    static constexpr float DIST_AVOIDANCE = 90, DIST_GOFOR_MIN = 10, DIST_GOFOR_MAX = 50;

    void ResetData();
    void ChooseWhatToLookFor();
    void LookAround();
    Ref<Transform> FindNearestThing() const;
    Ref<Transform> FindFlagOrDropOff(const UserData& user) const;
    Ref<Transform> FindCapturePoint(const UserData& user) const;
    Ref<Transform> FindCursedShip() const;
    float _pTimeBeforeNextCheck() const;  // seconds

    bool _checkForPickups = false, _checkForCoinDrops = false, _checkForCoinObjectives = false, _checkForSkulls = false,
         _checkForFlag = false, _checkForHill = false, _checkForZombieScum = false;
    float _timerCheckPeripheral = 0;
    Ref<Transform> _currentObjectOfInterest, _currentObjectOfAvoidance;
};
