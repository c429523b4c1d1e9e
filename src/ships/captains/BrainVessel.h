// The brain of what sails and fires as ships do.
#pragma once

#include "ai/BrainProject.h"

class ActorLogicVessel;

class BrainVessel : public BrainProject {
public:
    BrainVessel(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicVessel* _pActorVesselOwner() const { return _actorVesselOwner.Get(); }
    float _pTimeFireCool() const;  // seconds
    float _pTimeFireCharge() const;

    // Half the angles in which it sees and fires, in degrees: over the bow, and to each side.
    float _pFireConeAngleFront() const { return _angleFireConeFront; }
    float _pFireConeAngleSide() const { return _angleFireConeSide; }

protected:
    void PopulateDataFromBlurprint() override;
    float ReadFromBlueprint(const char* name, float otherwise) const;
    void UpdateDefaultLookDirection() override {}

private:
    float _angleFireConeFront = 35, _angleFireConeSide = 45;
    Ref<ActorLogicVessel> _actorVesselOwner;
};
