// The pile of treasure that a pirate wins an island by.
#pragma once

#include <vector>

#include "runtime/core/Component.h"

class ActorLogicIslandHopper;
class ControllerIslandHop;
class ParticleSystem;
class StateMachine;

// With a trigger collider. Its animation tells when it is all collected: without one that is at once.
class ControllerIslandHopPrize : public Component {
    DESCRIBED(ControllerIslandHopPrize)
public:
    const Ref<ControllerIslandHop>& _pOwnerControllerIsland() const { return _ownerControllerIsland; }
    void _pOwnerControllerIsland(const Ref<ControllerIslandHop>& island) { _ownerControllerIsland = island; }
    bool _pWinnerIsLocalplayer() const;
    void ResetPrizeForCollection();
    void OnCollectComplete();

    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;
    void OnTriggerStayed(Collider& other) override;

private:
    void SetTrigger(const char* name);
    bool IsThere(const ActorLogicIslandHopper& hopper) const;
    void WonBy(const Ref<ActorLogicIslandHopper>& hopper);

    std::vector<Ref<ParticleSystem>> _fxAttract;  // authored: while it can be won

    Ref<StateMachine> _animsPrizePile;
    Ref<ActorLogicIslandHopper> _comer;  // touches it, but may not be there yet
    Ref<ActorLogicIslandHopper> _winner;
    bool _isGone = false;  // its animation has taken it away, until the next reset
    Ref<ControllerIslandHop> _ownerControllerIsland;
};
