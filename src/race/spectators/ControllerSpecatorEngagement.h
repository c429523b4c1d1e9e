// All obstacles of the race that can be tapped, by their numbers.
#pragma once

#include <unordered_map>

#include "engine/core/ControllerBase.h"

class ObstacleInteractable;

class ControllerSpecatorEngagement : public ControllerBase<ControllerSpecatorEngagement> {
    DESCRIBED(ControllerSpecatorEngagement)
public:
    void SetUpInteractableObstacles(bool localPlayerIsSpecter);  // when the race starts
    void StopInteractableObstacles();
    bool ValidateObstacleUniqueId(int uniqueId) const { return _obstacleLookup.contains(uniqueId); }
    void OnObstacleTappedByNetworkUser(int userNetworkId, int obstacleUniqueId);

    void LookUpAndAssignUniqueIds();  // of all on its object and below, when none are authored

    void OnCreation() override;

protected:
    bool TakesPlaceOf(ControllerSpecatorEngagement&) override;

private:
    std::vector<Ref<ObstacleInteractable>> _obstacles;  // authored, or all below it

    std::unordered_map<int, Ref<ObstacleInteractable>> _obstacleLookup;
};
