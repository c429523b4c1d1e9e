// The game's actors: who controls them, what happens after death, and which pool they go back to.
#pragma once

#include "actors/ActorLogicBase.h"
#include "net/pools/ePooledTypeLocal.h"
#include "progression/ePooledTypeNetwork.h"

class ActorDataProject;
class ActorMessagesProject;
class ActorVisualProject;
class Body;
class Collider;

class ActorLogicProject : public ActorLogicBase {
    DESCRIBED(ActorLogicProject)
public:
    ActorDataProject* _pActorDataProject() const { return _actorDataProject.Get(); }
    ActorVisualProject* _pActorVisProject() const { return _actorVisProject.Get(); }
    ActorMessagesProject* _pActorMsgsProject() const { return _actorMsgsProject.Get(); }
    Body* _pRigidbody() const { return _rigidbody.Get(); }
    Collider* _pCollider() const { return _collider.Get(); }
    float _pTimeScale() const { return _timeScale; }
    Vec2 _pForward2D() const;
    Vec2 _pPos2dNormalised() const;  // of length 1 at the edge of the battle area
    Transform& _pCameraTargetTrans() const;
    Vec3 _pCameraTargetPos() const;
    virtual bool _pIsLockedInPlace() const { return false; }
    virtual bool _pIsImmuneToDamage() const { return false; }

    // The user's id in the roster; -1: nobody.
    virtual int _pNetworkIdOfUserInControl() const { return _networkIdOfUserControlling; }
    virtual void _pNetworkIdOfUserInControl(int value) { _networkIdOfUserControlling = value; }
    int _pNetViewActorNumber() const;  // of the player whose machine owns it; -1 for an actor without a network part
    // After the id above has been set: takes team and user from the roster.
    virtual void OnNewNetworkOwnerSet(int idNetworkUser);

    int _pSpawnPointIndexAssigned() const { return _spawnPointIndex; }
    void _pSpawnPointIndexAssigned(int value) { _spawnPointIndex = value; }
    // Seconds to wait in death beside the data part's; negative: it doesn't come back.
    virtual void SetRespawnTime(float time) { _respawnTime = time; }

    void _pPoolTypeLocal(ePooledTypeLocal value) { _poolTypeLocal = value; }
    void _pPoolTypeNetwork(ePooledTypeNetwork value) { _poolTypeNetwork = value; }
    virtual void OnActorHungUpInPool() { _networkIdOfUserControlling = -1; }

    // A point to aim at; the target point when there is none of that number.
    Transform& AttackMarker(int index) const;

    void InitialiseActor() override;
    void StopAllMovement() override;
    void OnCreation() override;
    void EachFrame() override;

protected:
    void DisposeOfActorObject() override;
    virtual void CreateAttackMarkers() {}  // fills _markersAttack
    // Kinds ask for the class of brain that they need. None, with an error, for another one.
    template <class Brain>
    Ref<Brain> BrainAs(const char* kind) const {
        const Ref<Brain> brain = dynamic_cast<Brain*>(_pBrain());
        if (_pBrain() && !brain) TellWrongBrain(kind);
        return brain;
    }

    // Authored.
    Ref<Transform> _cameraTarget;  // the own transform when none
    Ref<Body> _rigidbody;
    Ref<Collider> _collider;
    ePooledTypeLocal _poolTypeLocal = ePooledTypeLocal::NUM_TYPES;  // NUM_TYPES: in no such pool
    ePooledTypeNetwork _poolTypeNetwork = ePooledTypeNetwork::NUM_TYPES;

    float _timeScale = 1;
    int _networkIdOfUserControlling = -1, _spawnPointIndex = -1;
    float _respawnTime = -1;
    std::vector<Ref<Transform>> _markersAttack;

    Ref<ActorDataProject> _actorDataProject;
    Ref<ActorVisualProject> _actorVisProject;
    Ref<ActorMessagesProject> _actorMsgsProject;

private:
    void FindProjectParts();
    void TellWrongBrain(const char* kind) const;
};
