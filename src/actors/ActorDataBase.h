// An actor's authored values, its id and its flags; and all actors by id.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/data/DataBlueprintBehaviour.h"
#include "runtime/core/Maths.h"

class ActorLogicBase;
class ActorMessagesBase;

enum class eFlagsActorBase { IN_USE = 1, IS_ALIVE = 2, HAS_TELEPORTED = 4 };

class ActorDataBase : public DataBlueprints::DataBlueprintBehaviour {
    DESCRIBED(ActorDataBase)
public:
    using DataBlueprint = DataBlueprints::DataBlueprint;

    // ---- all actors ----

    // None for an id that nobody has. The answer holds for the present call; keep the id, or a Ref.
    static ActorLogicBase* FindActor(int idActor);
    static bool ActorExists(int idActor) { return FindActor(idActor) != nullptr; }
    static const std::unordered_map<int, Ref<ActorLogicBase>>& _pActorDict() { return _actorsDict; }
    static const std::vector<int>& _pActorIds();

    // A clone, active when it is returned. None for a template that is missing or no actor.
    static ActorLogicBase* CreateActor(const std::string& templateName, Vec3 position,
                                       const DataBlueprint* blueprint = nullptr) {
        return CreateActor(templateName, position, Quat(), blueprint);
    }
    static ActorLogicBase* CreateActor(const std::string& templateName, Vec3 position, Quat rotation,
                                       const DataBlueprint* blueprint = nullptr);
    static ActorLogicBase* CreateActor(SceneObject* actorTemplate, Vec3 position, Quat rotation,
                                       const DataBlueprint* blueprint = nullptr);
    // On all machines, where this one may decide that.
    static void DestroyActor(int idActor);

    // ---- this one ----

    // The number of its network view, or from 1001 on; -1 before its creation and after its destruction.
    int _pIdActor() const { return _idActor; }
    bool _pNetworkedActor() const { return _networkedActor; }
    const std::string& _pMoveSystClassName() const { return _moveSystType; }

    virtual float _pHealthMax() const { return _healthMaxBase; }
    virtual float _pSpeedMax() const { return _speedMoveMax; }
    virtual float _pAcceleration() const { return _acceleration; }
    virtual float _pDeceleration() const { return _deceleration; }
    virtual float _pAngVelDeg() const { return _angVelDeg; }
    float _pAngVelRad() const { return _pAngVelDeg() * DegreesToRadians; }

    // Bits of eFlagsActorBase. Only SetFlag tells the other machines.
    int _pFlagsBase() const { return _flags; }
    void _pFlagsBase(int value);  // as they came from the owner
    bool CheckFlag(eFlagsActorBase flag) const { return _flags & int(flag); }
    virtual void SetFlag(eFlagsActorBase flag, bool set);
    void ToggleFlag(eFlagsActorBase flag) { _flags ^= int(flag); }
    virtual void ClearFlags() { _flags = 0; }

    // Derived classes call these first.
    void OnCreation() override;
    void OnDestruction() override;

protected:
    static void Switch(int& flags, int flag, bool set) { flags = set ? flags | flag : flags & ~flag; }

    // Authored. The first: other machines see it, too.
    bool _networkedActor = false;
    float _healthMaxBase = -1;  // this and the move system come from the blueprint only
    float _speedMoveMax = 0, _acceleration = 0, _deceleration = 0;
    float _angVelDeg = 0;  // degrees a second
    std::string _moveSystType;

    int _idActor = -1;
    Ref<ActorLogicBase> _actorLogicBase;
    Ref<ActorMessagesBase> _actorMsgBase;
    int _flags = 0;

private:
    static inline int _nextIdActor = 1001;
    static inline std::unordered_map<int, Ref<ActorLogicBase>> _actorsDict;
    static inline std::vector<int> _actorsIds;
    static inline bool _actorListDirty = false;
};
