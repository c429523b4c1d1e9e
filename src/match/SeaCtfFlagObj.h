// What ships carry off: a team's flag, which the others want, or the skull, which everybody wants.
#pragma once

#include "net/NetBehaviourTovak.h"

class ActorLogicBoat;
class SeaCtfFlagVisual;

// The owner of its view decides where it is and who gets it: the host, or the player whose ship has it. That a ship has
// it stands in the state of that ship, so it can neither be lost with a machine nor be there twice.
class SeaCtfFlagObj : public NetBehaviourTovak, public OwnershipListener {
    DESCRIBED(SeaCtfFlagObj)
public:
    int _pTeamOwner() const { return _teamOwner; }
    float _pReturnTimer() const { return _returnTimer; }  // seconds that it has been adrift
    float _pReturnTime() const { return _returnTime; }
    bool _pIsAtBase() const;
    Ref<ActorLogicBoat> FindCarrier() const;  // or none
    Ref<Transform> FindPlace() const;         // its own, or that of the ship that has it

    void EnableFlag();
    void RemoveCallbackTarget();  // when the room is left

    void DropFlag(ActorLogicBoat& ship);    // where the ship is, if that one has it; by the owner
    void ReturnFlag(ActorLogicBoat& ship);  // by the owner

    void MessageReceive_AllInstances_MoveCTF(int id, Vec3 position);

    void OnOwnershipRequest(NetView& view, const NetPlayerPtr& player) override;
    void OnOwnershipTransfered(NetView& view, const NetPlayerPtr& previous) override;
    void OnOwnershipTransferFailed(NetView&, const NetPlayerPtr&) override {}

    void OnCreation() override;
    void EachFrame() override;

protected:
    int _teamOwner = -1;           // authored; -1: nobody's
    bool _hasReturnTimer = false;  // authored: adrift it goes home by itself

private:
    static constexpr float ON_ENABLE_COLLISION_DELAY = 0.8f;  // seconds adrift until it can be taken
    static constexpr double TIME_BETWEEN_REQUESTS = 0.5;

    bool IsHome(Vec3 position) const;
    bool MayHave(const ActorLogicBoat& ship) const;
    bool Has(const ActorLogicBoat& ship) const;
    bool IsCarriedFromHere() const;
    void SettleWhoHasIt();
    void UpdateCollisions();
    void UpdateReturnTimer();
    void TakeOwnership(ActorLogicBoat& ship);
    void ResetPosition();
    void MessageSend_Owner_MoveCTF(Vec3 position);

    // Authored.
    Ref<Transform> _homePosition;
    float _collisionRadius = 6;  // metres
    float _returnTime = 0;       // seconds

    Ref<SeaCtfFlagVisual> _flagVisualObj;
    float _onEnableDelay = 0, _returnTimer = 0;  // seconds
    double _lastRequest = 0;                     // game time
};
