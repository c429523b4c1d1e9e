// What the behaviours of all the game's actors share: the way to their actor and its target.
#pragma once

#include "ai/BehaveBase.h"
#include "ai/BrainProject.h"

class KnowledgeSystemProject;

// It runs only in a brain that has one of the game's knowledge systems.
class BehaveProject : public BehaveBase {
public:
    bool _pHasOwner() const override { return BehaveBase::_pHasOwner() && _brainProjectOwner && _actorProjectOwner; }
    bool _pIsValid() const override { return _knowledgeProjectOwner && _pHasOwner(); }
    virtual bool _pHasTarget() const { return _pIsValid() && _brainProjectOwner->_pHasTargetValid(); }

    // None without a target.
    const TargetInfo* _pTargetInfo() const { return _pHasTarget() ? &_brainProjectOwner->_pTargetInfo() : nullptr; }
    ActorLogicBase* _pActorTarget() const;
    ActorLogicProject* _pActorTargetProject() const;
    int _pIdBestTarget() const { return _brainProjectOwner ? _brainProjectOwner->_pIdActorBestTarget() : -1; }

    void InitialiseData() override;  // derived classes call it first

protected:
    // None when it runs already. With `replace` in place of the top of that stack.
    template <class T>
    T* Push(eBType stack, bool replace) {
        return static_cast<T*>(_brainProjectOwner->PushBehaviour(T::ID, stack, replace));
    }
    // The behaviour on top of another stack of the same brain, if it is of that class.
    template <class T>
    T* Beside(eBType stack) const {
        BehaveBase* const top = _brainProjectOwner ? _brainProjectOwner->GetCurrentBehaviourOfType(stack) : nullptr;
        return top && top->_pBehaviourType() == T::ID ? static_cast<T*>(top) : nullptr;
    }

    Ref<BrainProject> _brainProjectOwner;
    Ref<ActorLogicProject> _actorProjectOwner;
    Ref<KnowledgeSystemProject> _knowledgeProjectOwner;
};

// What several kinds of actors do in the same way, each under a number of its own.
template <class Behaviour, int Number>
class BehaveOfKind : public Behaviour {
public:
    static constexpr int ID = Number;
    int _pBehaviourType() const override { return ID; }
};
