// Runs actions one after another, as fast as its owner lets it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"
#include "runtime/core/Value.h"

namespace TovakEngine {

// A synchronous action has ended when its callback returns, an asynchronous one when its owner reports it by id. Ids are
// unique across all queues.
class ActionQueue {
public:
    enum class EActionState { NULL_ = 0, WAITING = 1, ACTIVE = 2, COMPLETE = 3, CANCELLED = 4 };
    enum class EActionStart {
        LAST = 0,  // behind everything
        NEXT = 1,  // before all that wait
        NOW = 2,   // before all that wait, and started at once
    };
    // When ended actions leave the queue.
    enum class EActionRemovePolicy { ON_ALL_ENDED = 0, ON_ONE_ENDED = 1, UNMANAGED = 2 };

    using Action = std::function<void()>;

    // An object, or any value that can be compared: a text, a number.
    class GroupId {
    public:
        GroupId() = default;
        template <class T>
        GroupId(const Ref<T>& object) : _object(object) {}
        template <std::derived_from<Referable> T>
        GroupId(T& object) : _object(object) {}
        template <Holdable T>
        requires(!std::derived_from<T, Referable>) GroupId(const T& value) : _value(value) {}
        GroupId(const char* text) : _value(text) {}

        bool IsNone() const { return !_object.SharedHandle() && _value.IsNone(); }
        bool operator==(const GroupId& other) const { return _object == other._object && _value == other._value; }

    private:
        Ref<Referable> _object;
        Value _value;
    };

    explicit ActionQueue(std::string name = "unnamed queue") : _name(std::move(name)) {}

    void Reset();  // forgets all actions, without events
    void SetActionRemovePolicy(EActionRemovePolicy removePolicy) { _removePolicy = removePolicy; }

    // The new id, -1 without an action. `onActionAdded` gets the id before the action can start.
    int AddAction(Action action, const std::function<void(int id)>& onActionAdded = nullptr, bool isAsyncAction = false,
                  const std::string& name = "", const GroupId& groupId = {}, EActionStart start = EActionStart::LAST);
    void OnActionComplete(int actionId);

    void DoActions(const std::function<bool()>& isNextActionAllowed = nullptr);
    void DoActions(int maxActions);  // active together at most
    void DoActions(float maxSeconds, const std::function<float()>& getSystemSeconds);

    void CancelAction(int actionId);
    void CancelActions(const GroupId& groupId);

    bool _pIsNextAction() const { return _nextNode < _nodes.size(); }
    bool _pIsEmpty() const { return !_pIsNextAction(); }  // nothing left to start
    bool _pIsAllActionsEnded() const { return _pIsEmpty() && _numActive == 0; }
    bool IsAllActionsEnded(const GroupId& groupId) const;
    int _pTotalCount() const { return int(_nodes.size()); }
    int _pActiveCount() const { return _numActive; }

    Event<int> _pOnActionStarted, _pOnActionEnded;
    Event<> _pOnAllActionsEnded;

private:
    struct Node {
        int _actionId;
        Action _action;
        bool _isAsync;
        std::string _name;
        EActionState _state = EActionState::NULL_;
    };
    using NodePtr = std::shared_ptr<Node>;

    std::string _pLogTag() const { return "[ActionQueue:" + _name + "] "; }
    NodePtr Find(int actionId) const;
    void DoNextAction();
    void SetState(const NodePtr& node, EActionState state);
    void OnEnded(const NodePtr& node);

    std::string _name;
    EActionRemovePolicy _removePolicy = EActionRemovePolicy::ON_ALL_ENDED;
    std::vector<NodePtr> _nodes;                         // in run order
    std::vector<std::pair<GroupId, int>> _actionGroups;  // each action with a group
    size_t _nextNode = 0;                                // those before it have been started or skipped
    int _numActive = 0;
};
DESCRIBE_ENUM(ActionQueue::EActionState, NULL_, WAITING, ACTIVE, COMPLETE, CANCELLED)

}  // namespace TovakEngine
