// What an actor does on a route of nodes. Its brain knows the route: BrainActorBase::DuvezConstructorScriptEnter begins it.
// Each behaviour puts the next one in its place, until no way leads on; then the one from before the walk goes on.
#pragma once

#include "ai/BehaveMoveCore.h"
#include "ai/PathNodeGroup.h"

class VCSBehaveBase : public BehaveMoveCore {
public:
    bool _pIsVcsBehaviour() const override { return true; }
    bool _pShouldUpdate() const override { return _pPathNode() && BehaveMoveCore::_pShouldUpdate(); }
    void Finish() override;  // the walk, too

protected:
    const PathNode* _pPathNode() const;  // where the actor is, or walks to; none off the route
    // Chooses the next node; none: the route has come to its end.
    const NodeLink* GoOn();
};

class VCSBehaveAtNodeDefault : public VCSBehaveBase {
public:
    static constexpr int ID = eBehaviourCore::VCS_AT_NODE_DEFAULT;
    int _pBehaviourType() const override { return ID; }

    void InitialiseData() override;
    void OnUpdate() override;
    void OnUnPause() override { InitialiseData(); }

private:
    float _timeAtNode = 0;  // seconds still to wait
};

class VCSBehaveTraverseLinkDefault : public VCSBehaveBase {
public:
    static constexpr int ID = eBehaviourCore::VCS_TRAVERS_LINK_DEFAULT;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;

private:
    void ArriveAtNode();
};

// Stands still while its brain has a target.
class VCSBehaveTraverseLinkWaitOnThreat : public VCSBehaveTraverseLinkDefault {
public:
    static constexpr int ID = eBehaviourCore::VCS_TRAVERS_LINK_WAIT_ON_THREAT;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;
};
