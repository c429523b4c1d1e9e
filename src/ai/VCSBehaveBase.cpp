/*
 * Walks an actor from node to node along random links, with a stop where a node asks for one. GoOn
 * moves the route info in the brain on before the walk begins, so the current node is already the
 * goal while the actor is under way. The behaviours share that info and hand over by pushing the
 * next one; a push that fails, or no link to go on by, ends the walk through Finish.
 */
#include "ai/VCSBehaveBase.h"

#include "ai/BrainActorBase.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

const PathNode* VCSBehaveBase::_pPathNode() const {
    if (!_pBrain()) return nullptr;
    const VcsInfo& info = _pBrain()->_pVcsInfo();
    return info._group ? info._group->GetNode(info._pathNodeCurrent) : nullptr;
}

void VCSBehaveBase::Finish() {
    if (_pBrain()) _pBrain()->DuvezConstructorScriptExit();
    BehaveMoveCore::Finish();
}

const NodeLink* VCSBehaveBase::GoOn() {
    VcsInfo& info = _pBrain()->_pVcsInfo();
    const NodeLink* const link = info._group->GetRandomLink(info._pathNodeCurrent, info._pathNodePrevious);
    // Without a link both nodes stay as they are. Going from 3 to 7 leaves 7 as current and 3 as
    // previous.
    if (link) info._pathNodePrevious = std::exchange(info._pathNodeCurrent, link->_linkToNodeId);
    return link;
}

void VCSBehaveAtNodeDefault::InitialiseData() {
    VCSBehaveBase::InitialiseData();
    const PathNode* const node = _pPathNode();
    _timeAtNode = node ? Random::Float(node->_stopTimeMin, node->_stopTimeMax) : 0;
}

void VCSBehaveAtNodeDefault::OnUpdate() {
    _timeAtNode -= Time::Delta();
    if (_timeAtNode > 0) return;
    const NodeLink* const link = GoOn();
    if (!link || !_pBrain()->DuvezConstructorScriptPushBehaviour(link->_traverseLinkBehaviour, true)) Finish();
}

void VCSBehaveTraverseLinkDefault::OnUpdate() {
    const VcsInfo& info = _pBrain()->_pVcsInfo();
    if (!_pIsUnderWay()) SetOff(info._group->GetWorldPos(info._pathNodeCurrent));
    else if (HasArrived()) ArriveAtNode();
}

void VCSBehaveTraverseLinkDefault::ArriveAtNode() {
    const PathNode& node = *_pPathNode();
    if (node._pShouldStopAtNode()) {
        if (!_pBrain()->DuvezConstructorScriptPushBehaviour(node._atNodeBehaviour, true)) Finish();
    } else if (GoOn()) {
        Stand();  // and sets off again in the next frame
    } else {
        Finish();
    }
}

void VCSBehaveTraverseLinkWaitOnThreat::OnUpdate() {
    // A target does not hold up an actor that is at its destination: it goes on to the arrival
    // below. One that stands waits until the target is gone, then sets off for the same node.
    if (_pIsUnderWay() && !_pBrain()->_pIsAtCurrentDestination() && _pBrain()->_pHasTargetValid()) return Stand();
    if (_pIsUnderWay() || !_pBrain()->_pHasTargetValid()) VCSBehaveTraverseLinkDefault::OnUpdate();
}
