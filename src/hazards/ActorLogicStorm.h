// A whirlwind that wanders over the sea and after ships. Nothing harms it.
#pragma once

#include "actors/ActorLogicProject.h"

class ActorDataStorm;
class ActorMessagesStorm;
class ActorVisualStorm;
class BrainStorm;

// The host steps it; the other machines show it as it is synced.
class ActorLogicStorm : public ActorLogicProject {
    DESCRIBED(ActorLogicStorm)
public:
    ActorDataStorm* _pActorDataStorm() const { return _actorDataStorm.Get(); }
    ActorVisualStorm* _pActorVisStorm() const { return _actorVisStorm.Get(); }
    ActorMessagesStorm* _pActorMsgsStorm() const { return _actorMsgsStorm.Get(); }
    BrainStorm* _pBrainStorm() const { return _brainStorm.Get(); }

    bool _pIsLockedInPlace() const override;
    bool _pIsImmuneToDamage() const override { return true; }
    void TakeDamage(float, Vec3, Vec3, int, bool, int) override {}

    void InitialiseActor() override;
    void OnFlowContinue();

    void OnCreation() override;
    void EachFrame() override;

protected:
    void FindReferenceVelocityAndSpeed() override;
    void CreateBrainForActorTypeClass() override;
    void DisposeOfActorObject() override;

private:
    Ref<ActorDataStorm> _actorDataStorm;
    Ref<ActorVisualStorm> _actorVisStorm;
    Ref<ActorMessagesStorm> _actorMsgsStorm;
    Ref<BrainStorm> _brainStorm;
};
