/*
 * Keeps callbacks in run order and follows each one until it has ended. AddAction places a node,
 * DoActions starts nodes from `_nextNode` on while its limit allows, and an end comes from the
 * callback's return, from OnActionComplete or from a cancellation. SetState carries these changes,
 * keeps the active count right and sends the events. Handlers and callbacks may add, cancel or
 * reset in the middle of this, so the code holds its own node pointers and looks again after
 * calling out.
 */
#include "engine/core/ActionQueue.h"

#include <algorithm>

#include "engine/core/SimpleIntegerIdGenerator.h"
#include "runtime/core/Log.h"

namespace TovakEngine {

namespace {

// One generator serves all queues, so an id handed to the wrong queue is not found there instead
// of hitting another action.
SimpleIntegerIdGenerator _sActionIdGenerator;

}  // namespace

void ActionQueue::Reset() {
    _nodes.clear();
    _actionGroups.clear();
    _nextNode = 0;
    _numActive = 0;
}

ActionQueue::NodePtr ActionQueue::Find(int actionId) const {
    const auto found =
        std::find_if(_nodes.begin(), _nodes.end(), [&](const NodePtr& node) { return node->_actionId == actionId; });
    return found == _nodes.end() ? nullptr : *found;
}

int ActionQueue::AddAction(Action action, const std::function<void(int)>& onActionAdded, bool isAsyncAction,
                           const std::string& name, const GroupId& groupId, EActionStart start) {
    if (!action) return -1;
    const int id = _sActionIdGenerator._pNew();
    const auto node =
        std::make_shared<Node>(Node{id, std::move(action), isAsyncAction, name.empty() ? "unnamed action" : name});
    if (!groupId.IsNone()) _actionGroups.emplace_back(groupId, id);
    node->_state = EActionState::WAITING;
    // With A started and B and C waiting, `_nextNode` is 1 and the new node goes between A and B.
    // Several added this way therefore run in reverse order of adding.
    _nodes.insert(start == EActionStart::LAST ? _nodes.end() : _nodes.begin() + ptrdiff_t(_nextNode), node);
    if (onActionAdded) onActionAdded(id);
    // The handler may also have run or reset the queue. Without this comparison another action
    // could be started in place of the new one.
    const bool isNext = _pIsNextAction() && _nodes[_nextNode] == node;  // not cancelled just now
    if (start == EActionStart::NOW && isNext) DoNextAction();
    return id;
}

void ActionQueue::DoNextAction() {
    // The index moves on before the callback runs, so a callback that calls DoActions does not
    // start itself again. Callers must make sure that there is a next node.
    const NodePtr node = _nodes[_nextNode++];
    if (node->_state == EActionState::CANCELLED) return;
    if (node->_state != EActionState::WAITING)
        return Log::Error(_pLogTag() + "Unexpected action state: " + ToText(node->_state));
    SetState(node, EActionState::ACTIVE);
    // Ended or forgotten by a handler of the event: its callback is gone.
    if (const Action action = node->_action) action();
    // Without this test a cancelled action would turn COMPLETE and send its end event a second
    // time.
    const bool isActive = node->_state == EActionState::ACTIVE;  // it may have cancelled itself
    if (!node->_isAsync && isActive) SetState(node, EActionState::COMPLETE);
}

void ActionQueue::SetState(const NodePtr& node, EActionState state) {
    // What a reset has forgotten changes no count.
    if (node->_state == state || std::find(_nodes.begin(), _nodes.end(), node) == _nodes.end()) return;
    // Only a node that was active gives its place back; one cancelled while waiting was never
    // counted.
    if (node->_state == EActionState::ACTIVE) --_numActive;
    node->_state = state;
    if (state == EActionState::ACTIVE) {
        ++_numActive;
        _pOnActionStarted(node->_actionId);
    } else OnEnded(node);
}

void ActionQueue::OnEnded(const NodePtr& node) {
    // Frees what the callback captured, even if the node stays in the queue. DoNextAction runs a
    // copy, so a callback that ends itself is not destroyed while running.
    node->_action = nullptr;
    _pOnActionEnded(node->_actionId);
    if (_pIsAllActionsEnded()) {
        _pOnAllActionsEnded();
        // A handler may have added some more.
        if (_removePolicy == EActionRemovePolicy::ON_ALL_ENDED && _pIsAllActionsEnded()) Reset();
    }
    if (_removePolicy != EActionRemovePolicy::ON_ONE_ENDED) return;
    const auto found = std::find(_nodes.begin(), _nodes.end(), node);
    if (found == _nodes.end()) return;
    // With A, B, C and `_nextNode` at 2, removing A moves C to 1, so the index follows. A node
    // removed at or behind the index leaves it alone.
    if (size_t(found - _nodes.begin()) < _nextNode) --_nextNode;
    _nodes.erase(found);
}

void ActionQueue::DoActions(const std::function<bool()>& isNextActionAllowed) {
    while (_pIsNextAction() && (!isNextActionAllowed || isNextActionAllowed())) DoNextAction();
}
void ActionQueue::DoActions(int maxActions) {
    // Counting begins with those already active: with 1 active and a limit of 3, two more may
    // start. A synchronous action uses up a place in this call although it has ended.
    DoActions([counter = _numActive, maxActions]() mutable { return counter++ < maxActions; });
}
void ActionQueue::DoActions(float maxSeconds, const std::function<float()>& getSystemSeconds) {
    const float start = getSystemSeconds();
    // The time is checked before each start, so one long action can overrun the limit, and a limit
    // of 0 starts nothing.
    DoActions([&] { return getSystemSeconds() - start < maxSeconds; });
}

void ActionQueue::OnActionComplete(int actionId) {
    const NodePtr node = Find(actionId);
    if (!node) return Log::Warning(_pLogTag() + "Failed to find action " + ToText(actionId));
    // An action cancelled while active may still report its end, which is ignored; a report for
    // one that waits is an error.
    if (node->_state == EActionState::ACTIVE) SetState(node, EActionState::COMPLETE);
    else if (node->_state != EActionState::CANCELLED)
        Log::Error(_pLogTag() + "Unexpected action state: " + ToText(node->_state));
}

void ActionQueue::CancelAction(int actionId) {
    if (const NodePtr node = Find(actionId)) SetState(node, EActionState::CANCELLED);
}
void ActionQueue::CancelActions(const GroupId& groupId) {
    // Goes through a copy, because a cancellation can lead to a Reset that clears the list during
    // the loop.
    for (const auto& [group, id] : std::vector(_actionGroups))
        if (group == groupId) CancelAction(id);
}

bool ActionQueue::IsAllActionsEnded(const GroupId& groupId) const {
    if (groupId.IsNone()) return _pIsAllActionsEnded();
    return std::none_of(_actionGroups.begin(), _actionGroups.end(), [&](const auto& entry) {
        // A node that is no longer in the queue counts as ended, and a group without entries gives
        // true.
        const NodePtr node = entry.first == groupId ? Find(entry.second) : nullptr;
        return node && node->_state != EActionState::COMPLETE && node->_state != EActionState::CANCELLED;
    });
}

}  // namespace TovakEngine
