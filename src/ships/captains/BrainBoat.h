// The brain of every ship. On a player's ship it only looks out and fires; a computer's captain does everything with it.
#pragma once

#include "ships/captains/BrainVessel.h"

class ActorLogicBoat;
class KnowledgeSystemBoat;

class BrainBoat : public BrainVessel {
public:
    BrainBoat(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicBoat* _pActorBoatOwner() const { return _actorBoatOwner.Get(); }
    KnowledgeSystemBoat* _pKnowledgeBoat() const { return _knowledgeBoat.Get(); }

    // The player wants to fire; only with guns that don't fire by themselves.
    void RequestManualFire();
    bool _pHasForwardVision() const { return _pFireConeAngleFront() != 0; }
    float _pChanceOfInterestInChest() const { return _chanceOfInterestInChest; }  // 0 to 1, when there is also a fight

    void Initialise() override;

protected:
    void PopulateDataFromBlurprint() override;
    std::span<const Behaviour> Behaviours() const override;

private:
    float _chanceOfInterestInChest = 0;
    Ref<ActorLogicBoat> _actorBoatOwner;
    Ref<KnowledgeSystemBoat> _knowledgeBoat;
};
