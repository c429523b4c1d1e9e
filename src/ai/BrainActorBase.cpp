/*
 * Keeps a stack of behaviours for each type and steps the top ones, while those below are paused.
 * They are borrowed from the shared pool and go back when they leave their stack. Initialise has
 * to come first: it clears what the last life left, reads the blueprint, readies the knowledge
 * system and pushes the defaults. Then PhysicsTick samples the actor and measures its target, and
 * Tick judges arrival by those samples, checks the target and steps the behaviours, which move the
 * actor through IssueMoveOrder and StopAllMovement. ShutDown ends the updates until the next
 * Initialise.
 */
#include "ai/BrainActorBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicBase.h"
#include "ai/BehaveAttackCore.h"
#include "ai/BehaveMoveToPosition.h"
#include "ai/BehaveMoveToTarget.h"
#include "ai/BehaveMoveWithinRange.h"
#include "ai/BehavePool.h"
#include "ai/BehaveReturnHome.h"
#include "ai/KnowledgeSystemBase.h"
#include "ai/SenseBase.h"
#include "ai/VCSBehaveBase.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

BrainActorBase::BrainActorBase(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : _actorLogicOwner(owner),
      _actorDataOwner(owner._pActorData()),
      _blueprintName(blueprint ? blueprint->_pName() : "") {}
BrainActorBase::~BrainActorBase() = default;

const DataBlueprints::DataBlueprint* BrainActorBase::_pBlueprint() const {
    // The brain keeps just the name, so the blueprint is looked up on every call.
    return DataBlueprints::BlueprintManager::GetBlueprint(_blueprintName);
}

// ---- life ----

void BrainActorBase::Initialise() {
    _pIdActorBestTarget(-1);
    StopAllMovement(false);
    InitialiseBehaviours();
    // The blueprint comes before the next two steps, as it names the class of the knowledge system
    // and the default behaviours.
    PopulateDataFromBlurprint();
    CreateAndInitialiseKnowledge();
    RevertToDefaultBehaviours(eBType::NUM_BTYPE);
    _shouldUpdate = true;
}

void BrainActorBase::InitialiseBehaviours() {
    for (Stack& stack : _behaviour) {
        // The stack is emptied before its behaviours are shut down, so nothing they do can change
        // the list that is being walked.
        for (const auto& behaviour : std::exchange(stack, {})) {
            behaviour->_pBrain(nullptr);  // it gives no more orders
            BehavePool::_pInstance().FreeBehaviour(*behaviour);
        }
    }
    _defaultBehaviours = {};
}

void BrainActorBase::PopulateDataFromBlurprint() {
    const DataBlueprint* const blueprint = _pBlueprint();
    if (!blueprint) return;
    // An entry that the blueprint lacks leaves the value as it was.
    const auto read = [&](const char* name, float& value) {
        if (float found; blueprint->TryGetFloat(name, found)) value = found;
    };
    read("RangeArrival", _arrivalRange);
    read("LookAheadMin", _lookAheadMin);
    read("LookAheadMax", _lookAheadMax);
    read("TimeKnowledgeFind", _timeKnowledgeFind);
    read("TimeKnowledgeUpdate", _timeKnowledgeUpdate);
    read("TimeMemory", _timeMemory);
    read("SightRange", _sightRange);
    std::string text;
    // An empty entry is read as NONE, since an empty name would match no behaviour and bring a
    // warning.
    for (const auto& [name, type] : {std::pair{"Behave_Root", eBType::ROOT},
                                     {"Behave_Move", eBType::MOVE},
                                     {"Behave_Attack", eBType::ATTACK},
                                     {"Behave_Misc1", eBType::MISC1}})
        if (blueprint->TryGetString(name, text))
            _defaultBehaviours[size_t(type)] = GetBehaviourEnumFromNameString(text.empty() ? "NONE" : text);
    // An empty class name keeps the one that is set, whereas an empty map name below is taken
    // over.
    if (blueprint->TryGetString("KnowledgeSystem", text) && !text.empty()) _knowledgeSysClassName = text;
    if (blueprint->TryGetString("MapActorNameId", text)) _wpMapNameId = text;
}

void BrainActorBase::CreateAndInitialiseKnowledge() {
    if (_knowledgeSystem) return _knowledgeSystem->ClearAllKnowledge();  // that of the last life
    if (_knowledgeSysClassName.empty() || !_actorLogicOwner) return;
    // Made once and then reused by later lives. If the class isn't found, the brain runs on
    // without knowledge.
    _knowledgeSystem = Factories<KnowledgeSystemBase()>::Make(_knowledgeSysClassName);
    if (_knowledgeSystem) _knowledgeSystem->Initialise(*_actorLogicOwner, *this);
    else
        Log::Warning("BrainActorBase - CreateAndInitialiseKnowledge - knowledge sys class type can not be found: " +
                     _knowledgeSysClassName);
}

void BrainActorBase::OnOwnerDeath() {
    if (_knowledgeSystem) _knowledgeSystem->ClearAllKnowledge();
    ShutDown();
}
void BrainActorBase::ShutDown() {
    _shouldUpdate = false;
    RemoveBehaviour(eBType::NUM_BTYPE);
}
// Goes further than OnOwnerDeath, which only clears what is known: the knowledge system is shut
// down and the target info reset.
void BrainActorBase::Kill() {
    if (_knowledgeSystem) _knowledgeSystem->Shutdown();
    RemoveBehaviour(eBType::NUM_BTYPE);
    _targetInfo.Reset();
}

bool BrainActorBase::_pShouldUpdate() const {
    // An actor that isn't local gets no decisions here: the ticks and the updates of the target
    // all ask this first.
    return _shouldUpdate && _actorLogicOwner && _actorLogicOwner->_pIsLocalActor();
}

// ---- steps ----

template <void (BehaveBase::*step)()>
void BrainActorBase::StepTops() {
    // A step may change all stacks.
    for (const Stack& stack : _behaviour)
        if (!stack.empty()) (*stack.back().*step)();
}

void BrainActorBase::Tick() {
    if (!_pShouldUpdate()) return;
    if (_knowledgeSystem) _knowledgeSystem->Tick();
    // The position is that of the last PhysicsTick, not a fresh one.
    _isAtDestination = Distance(_ourPos, _destinationPos) < _arrivalRange;
    UpdateDefaultLookDirection();
    // Comes before the behaviours, so that they don't act on a target that has died since the last
    // tick.
    UpdateTarget();
    StepTops<&BehaveBase::Tick>();
    UpdateAttacks();
}

void BrainActorBase::PhysicsTick() {
    if (!_pShouldUpdate()) return;
    _ourTargetPos = _actorLogicOwner->_pTargetPos();
    _ourPos = _actorLogicOwner->_pPosition();
    _ourForward = _actorLogicOwner->_pForward();
    // Distance and direction are measured before the behaviours step, as these read them from the
    // target info.
    UpdateTargetInfo();
    StepTops<&BehaveBase::PhysicsTick>();
}

void BrainActorBase::LateTick() {
    if (_pShouldUpdate()) StepTops<&BehaveBase::LateTick>();
}

void BrainActorBase::UpdateDefaultLookDirection() {
    // At rest there is no velocity to take a direction from, so the actor keeps the way it faces.
    if (_pShouldUpdate() && _pIsMoving()) _actorLogicOwner->_pForward(_actorLogicOwner->_pVelocity().Normalised());
}

// ---- behaviours ----

template <class F>
void BrainActorBase::ForEachStack(eBType type, F&& work) {
    // NUM_BTYPE stands for all stacks, any other type for its own.
    for (int i = 0; i < int(Stacks); ++i)
        if (type == eBType::NUM_BTYPE || type == eBType(i)) work(eBType(i), _behaviour[size_t(i)]);
}

// Returns the new top, or none if nothing was pushed. NONE empties the stack and USE_DEFAULT
// restores its default, so both return none although they did their work.
BehaveBase* BrainActorBase::PushBehaviour(int id, eBType type, bool replace) {
    if (type == eBType::NUM_BTYPE) {
        Log::Warning(
            "BrainActorBase - PushBehaviour - not type was specified so we dont know which list to add the new "
            "behaviour to, nothing will be done. behaviour: " +
            ToText(id));
        return nullptr;
    }
    if (id == eBehaviourCore::NONE) return RemoveBehaviour(type), nullptr;
    if (id == eBehaviourCore::USE_DEFAULT) return RevertToDefaultBehaviours(type), nullptr;
    // Only the tops are compared, but those of every stack: a number that runs on another stack is
    // refused, one that lies paused below a top is not.
    for (int i = 0; i < int(Stacks); ++i) {
        if (GetCurrentBehaviourIdFromType(eBType(i)) != id) continue;
        Log::Info(
            "BrainActorBase - PushBehaviour - Behaviour not added because we already have one of that kind running. "
            "Behaviour Requested: " +
            ToText(id) + ", Type Requested: " + ToText(type) + ", Type Already Running: " + ToText(eBType(i)));
        return nullptr;
    }

    // The old top goes first. With A below B, replacing B by C frees B, wakes A, pauses A again
    // and then puts C on top. If C can't be made, A goes on running.
    if (replace) PopTop(type);
    BehaveBase* const behaviour = BehavePool::_pInstance().GetBehaviour(id, *this);
    if (behaviour) PutOnTop(*behaviour, type);
    return behaviour;
}

void BrainActorBase::PutOnTop(BehaveBase& behaviour, eBType type) {
    Stack& stack = _behaviour[size_t(type)];
    if (!stack.empty()) stack.back()->Pause();
    // This resets an object that was used before, so callers hand over their data, such as a
    // destination, after the push. The behaviour isn't on the stack yet at this point.
    behaviour.InitialiseData();
    behaviour._pBType(type);
    stack.emplace_back(behaviour);
}

void BrainActorBase::PopTop(eBType type) {
    Stack& stack = _behaviour[size_t(type)];
    if (stack.empty()) return;
    const Ref<BehaveBase> top = stack.back();
    stack.pop_back();
    // The top is shut down before the one below wakes. The other way round, a move that stops its
    // actor on shutdown would cancel the order of the one that has just set off again.
    BehavePool::_pInstance().FreeBehaviour(*top);
    if (!stack.empty()) stack.back()->UnPause();
}

void BrainActorBase::PopBehaviour(int id, eBType type) {
    for (int i = 0; i < int(Stacks); ++i) {
        if (type != eBType::NUM_BTYPE && type != eBType(i)) continue;
        // Only tops are looked at, and the first match ends the search. A behaviour that lies
        // deeper stays.
        if (GetCurrentBehaviourIdFromType(eBType(i)) == id) return PopTop(eBType(i));
    }
}

void BrainActorBase::RemoveBehaviour(eBType type) {
    ForEachStack(type, [](eBType, Stack& stack) {
        // Frees the whole stack at once. Popping one by one would wake each lower behaviour just
        // before its own end.
        for (const auto& behaviour : std::exchange(stack, {})) BehavePool::_pInstance().FreeBehaviour(*behaviour);
    });
}

void BrainActorBase::RevertToDefaultBehaviours(eBType type) {
    ForEachStack(type, [&](eBType of, Stack& stack) {
        const int wanted = GetDefaultBehaviourOfType(of);
        // A default that is already on top runs on undisturbed, without a restart.
        if (!stack.empty() && stack.back()->_pBehaviourType() == wanted) return;
        RemoveBehaviour(of);
        // A push is refused if the number is on top of another stack, so when two stacks share a
        // default, just the first of them gets it.
        if (wanted != eBehaviourCore::NONE) PushBehaviour(wanted, of);
    });
}

// Touches the tops alone, as those below were paused when something was put on them.
void BrainActorBase::PauseAllBehaviours(bool pause) {
    ForEachStack(eBType::NUM_BTYPE, [&](eBType, Stack& stack) {
        if (stack.empty()) return;
        if (pause) stack.back()->Pause();
        else stack.back()->UnPause();
    });
}

BehaveBase* BrainActorBase::GetCurrentBehaviourOfType(eBType type) const {
    // NUM_BTYPE is no index, so it gives none, as an empty stack does.
    if (size_t(type) >= Stacks || _behaviour[size_t(type)].empty()) return nullptr;
    return _behaviour[size_t(type)].back().Get();
}
int BrainActorBase::GetCurrentBehaviourIdFromType(eBType type) const {
    const BehaveBase* const behaviour = GetCurrentBehaviourOfType(type);
    return behaviour ? behaviour->_pBehaviourType() : eBehaviourCore::NONE;
}
int BrainActorBase::GetDefaultBehaviourOfType(eBType type) const {
    return size_t(type) < Stacks ? _defaultBehaviours[size_t(type)] : eBehaviourCore::NONE;
}
int BrainActorBase::GetBehaviourStackSizeOfType(eBType type) const {
    return size_t(type) < Stacks ? int(_behaviour[size_t(type)].size()) : 0;
}

bool BrainActorBase::_pBehaveControllingOrientation() const {
    // One top that claims the orientation is enough. Paused behaviours have no say.
    return std::any_of(_behaviour.begin(), _behaviour.end(), [](const Stack& stack) {
        return !stack.empty() && stack.back()->_pBehaviourControllingOrientation();
    });
}
bool BrainActorBase::_pBehaveControllingPostion() const {
    return std::any_of(_behaviour.begin(), _behaviour.end(), [](const Stack& stack) {
        return !stack.empty() && stack.back()->_pBehaviourControllingPosition();
    });
}

namespace {

// Joins the names that blueprints use to the numbers and makers of the classes. Both functions
// below search it, so a new core behaviour needs one entry here. Names are compared letter by
// letter: a changed spelling would turn the entries of blueprints that use the old one into NONE.
const BrainActorBase::Behaviour CORE[] = {
    BrainActorBase::Kind<BehaveAttackRangedCore>("ATTACK_RANGED_CORE"),
    BrainActorBase::Kind<BehaveMoveWithinRange>("MOVE_WITHIN_RANGE"),
    BrainActorBase::Kind<BehaveMoveToTarget>("MOVE_TO_TARGET"),
    BrainActorBase::Kind<BehaveAttackMeleeCore>("ATTACK_MELEE_CORE"),
    BrainActorBase::Kind<BehaveMoveToPosition>("MOVE_TO_POSIITON"),
    BrainActorBase::Kind<VCSBehaveAtNodeDefault>("VCS_AT_NODE_DEFAULT"),
    BrainActorBase::Kind<VCSBehaveTraverseLinkDefault>("VCS_TRAVERS_LINK_DEFAULT"),
    BrainActorBase::Kind<VCSBehaveTraverseLinkWaitOnThreat>("VCS_TRAVERS_LINK_WAIT_ON_THREAT"),
    BrainActorBase::Kind<BehaveReturnHome>("RETURN_HOME"),
};

}  // namespace

int BrainActorBase::GetBehaviourEnumFromNameString(const std::string& name) const {
    if (name == "NONE") return eBehaviourCore::NONE;
    for (const Behaviour& kind : CORE)
        if (name == kind.name) return kind.id;
    Log::Warning("BrainActorBase - GetBehaviourEnumFromNameString - enum entry not found: " + name);
    return eBehaviourCore::NONE;
}

// The pool calls this on the brain that asks, but lends the result to other brains later. A number
// therefore has to mean the same class in all of them.
std::unique_ptr<BehaveBase> BrainActorBase::CreateBehaviour(int id) const {
    for (const Behaviour& kind : CORE)
        if (id == kind.id) return kind.make();
    Log::Error("BrainActorBase - CreateBehaviour - ERROR, unknown Behaviour type: " + ToText(id));
    return nullptr;
}

// ---- routes of nodes ----

bool BrainActorBase::DuvezConstructorScriptEnter(PathNodeGroup& group) {
    const PathNode* const head = group.GetNode(group.GetHeadNode());
    // Nothing has been changed up to here, so a refused route leaves the brain and the actor's
    // place as they were.
    if (!_actorLogicOwner || !head || head->_atNodeBehaviour == eBehaviourCore::NONE) return false;
    _vcsInfo = {group, group.GetHeadNode(), -1};
    _actorLogicOwner->_pPosition(group.GetWorldPos(_vcsInfo._pathNodeCurrent));
    return DuvezConstructorScriptPushBehaviour(head->_atNodeBehaviour, false);
}

bool BrainActorBase::DuvezConstructorScriptPushBehaviour(int id, bool replace) {
    // Fetched before anything is popped: a failure leaves the stacks alone, and a running
    // behaviour of the same number is still in use, so the pool gives out a different object.
    BehaveBase* const behaviour =
        id == eBehaviourCore::NONE ? nullptr : BehavePool::_pInstance().GetBehaviour(id, *this);
    if (!behaviour) return false;
    if (!behaviour->_pIsVcsBehaviour())
        Log::Warning(
            "BrainActorBase - DuvezConstructorScriptPushBehaviour - was are entering a VCScript but are popping a non "
            "Vcs behaviour this should not happen, Behaviour: " +
            ToText(id));
    if (replace) PopTop(eBType::MOVE);
    // Where PushBehaviour would refuse a number that is already running, this ends the running one
    // and starts afresh.
    PopBehaviour(id, eBType::NUM_BTYPE);
    PutOnTop(*behaviour, eBType::MOVE);
    return true;
}

void BrainActorBase::DuvezConstructorScriptExit() {
    // The node where the route ended becomes home, so BehaveReturnHome later leads there. It has
    // to be read before the info is cleared.
    if (_vcsInfo._group) _homePosition = _vcsInfo._group->GetWorldPos(_vcsInfo._pathNodeCurrent);
    _vcsInfo = {};
}

// ---- the target ----

bool BrainActorBase::_pHasTarget() const { return _idActorBestTarget != -1 && _targetInfo._actorTarget; }
bool BrainActorBase::_pHasTargetValid() const { return _pHasTarget() && _actorLogicOwner; }
float BrainActorBase::_pTimeSinceTargetAssigned() const {
    return _pHasTarget() ? float(Time::Now() - _targetInfo._timeTargetAssigned) : 0;
}

void BrainActorBase::_pIdActorBestTarget(int value) {
    _idActorBestTarget = value;
    const ActorLogicBase* const before = _targetInfo._actorTarget.Get();  // none, too, when it was destroyed
    // Nothing is left to do if the actor is the same, or if there was none: UpdateTarget then
    // finds the actor for a new number. A target destroyed in the meantime leaves no actor but
    // _hadTarget still set, so its old info gets cleared below.
    if (before ? before->_pIdActor() == value : !_hadTarget) return;
    _targetInfo.Reset();
    _targetInfo._timeTargetAssigned = Time::Now();
    // Makes UpdateTarget treat the next target as new and measure it at once, not only in the next
    // PhysicsTick.
    _hadTarget = false;
    UpdateTarget();
}

void BrainActorBase::UpdateTarget() {
    if (!_pShouldUpdate()) return;
    if (_idActorBestTarget != -1) {
        _targetInfo._actorTarget = ActorDataBase::FindActor(_idActorBestTarget);
        // The setter may call UpdateTarget again, but with -1, which skips this block, so it goes
        // no deeper.
        if (!_targetInfo._actorTarget || _targetInfo._actorTarget->_pIsDead()) _pIdActorBestTarget(-1);
    }
    if (_pHasTarget() && !_hadTarget) UpdateTargetInfo();
    _hadTarget = _pHasTarget();
}

void BrainActorBase::UpdateTargetInfo() {
    if (!_pShouldUpdate() || !_pHasTarget()) return;
    const ActorLogicBase& target = *_targetInfo._actorTarget;
    TargetInfo& info = _targetInfo;
    info._fullyOnScreen = target._pIsInCameraViewFull();
    info._speed = target._pVelocity().Length();
    info._moveDir = target._pVelocity().Normalised();
    info._positionFloor = target._pPosition();
    info._positionTarget = target._pTargetPos();
    info._forward = target._pForward();
    // Runs from the actor's look origin to the target point, so height counts. A way of (3, 4, 0)
    // gives a distance of 5 and the direction (0.6, 0.8, 0), but (1, 0, 0) for the flat one.
    const Vec3 way = info._positionTarget - _actorLogicOwner->_pLookOriginPos();
    info._distToTarget = way.Length();
    info._dirToTarget = way.Normalised();
    info._dirToTargetFlat = Vec3{way.x, 0, way.z}.Normalised();
    if (!_knowledgeSystem) return;
    const Knowledge* const known = _knowledgeSystem->GetKnowledgeFromTargetId(_idActorBestTarget);
    // If nothing is known of the target, its numbers fall back to 0, while the sense type below
    // keeps its last value.
    info._threatValue = known ? known->_threatValue : 0;
    info._knowledgeProjectData1 = known ? known->_projectData1.value_or(0) : 0;
    info._knowledgeProjectData2 = known ? known->_projectData2.value_or(0) : 0;
    info._knowledgeProjectData3 = known ? known->_projectData3.value_or(0) : 0;
    if (known) info._senseType = known->_senseType;
}

// ---- the way ----

bool BrainActorBase::IssueMoveOrder(Vec3 destination, float speedNorm) {
    // A dead actor takes no orders, and the old destination stays.
    if (!_actorLogicOwner || !_actorLogicOwner->_pIsAlive()) return false;
    _destinationPos = destination;
    // Judged at once, or a behaviour that asks before the next Tick would still get the answer for
    // the previous destination.
    _isAtDestination = Distance(_ourPos, destination) <= _arrivalRange;
    return _actorLogicOwner->OnBrainGivenDestination(destination, speedNorm);
}

void BrainActorBase::StopAllMovement(bool /*force*/) {
    if (!_actorLogicOwner || !_actorLogicOwner->_pIsAlive()) return;
    // The actor's own place becomes the destination, so later ticks don't measure against the one
    // it gave up.
    _destinationPos = _actorLogicOwner->_pPosition();
    _isAtDestination = true;
    _actorLogicOwner->StopAllMovement();
}

// ---- what it knows of its actor ----

float BrainActorBase::_pSpeedNormalised() const { return _actorLogicOwner ? _actorLogicOwner->_pSpeedNormalised() : 0; }
bool BrainActorBase::_pIsMoving() const { return _actorLogicOwner && _actorLogicOwner->_pIsMoving(); }
// Without the actor's data, this and the values below read as 0.
float BrainActorBase::_pSpeedMax() const { return _actorDataOwner ? _actorDataOwner->_pSpeedMax() : 0; }
float BrainActorBase::_pAcceleration() const { return _actorDataOwner ? _actorDataOwner->_pAcceleration() : 0; }
float BrainActorBase::_pDeceleration() const { return _actorDataOwner ? _actorDataOwner->_pDeceleration() : 0; }
float BrainActorBase::_pAngVelDeg() const { return _actorDataOwner ? _actorDataOwner->_pAngVelDeg() : 0; }
