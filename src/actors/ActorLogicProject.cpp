/*
 * Adds to the base actor its controlling user, the wait after death and the way back to a pool. On
 * the machine that updates a dead actor, EachFrame counts the time and then calls RespawnActor or
 * ReturnActor. The latter ends in DisposeOfActorObject, which chooses between local pool, network
 * pool, room and the base's way. OnNewNetworkOwnerSet carries the new user's team to the brain and
 * the user to the data part.
 */
#include "actors/ActorLogicProject.h"

#include "actors/ActorDataProject.h"
#include "actors/ActorMessagesProject.h"
#include "actors/ActorVisualProject.h"
#include "ai/BrainActorBase.h"
#include "engine/core/PlaneExtensions.h"
#include "net/ControllerNetworkUsers.h"
#include "net/UserData.h"
#include "net/pools/PoolHubLocal.h"
#include "net/pools/PoolHubNetwork.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/rooms/Rooms.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ActorLogicProject, ActorLogicBase, _cameraTarget, _rigidbody, _collider, _poolTypeLocal, _poolTypeNetwork)

Vec2 ActorLogicProject::_pForward2D() const {
    const Vec3 forward = _pForward();
    // Height is dropped before normalising, so a climbing actor still gets full length: (0.6, 0.8,
    // 0) becomes (1, 0).
    return Vec2{forward.x, forward.z}.Normalised();
}
Vec2 ActorLogicProject::_pPos2dNormalised() const {
    // Scaled by the inverse radius: with a radius of 500, an x of 250 becomes 0.5. Outside the
    // area the values can pass 1.
    return Extensions::XZtoXY(_pPosition()) * ControllerBattleArea::_pRadiusCurrentInv();
}
Transform& ActorLogicProject::_pCameraTargetTrans() const { return _cameraTarget ? *_cameraTarget : transform(); }
Vec3 ActorLogicProject::_pCameraTargetPos() const { return _pCameraTargetTrans().Position(); }
void ActorLogicProject::TellWrongBrain(const char* kind) const {
    // For use after a brain was made from the blueprint, so data part, blueprint and brain
    // blueprint must all exist.
    const DataBlueprints::DataBlueprint* const brain = _actorData->_pBlueprint()->GetBlueprint("BrainBlueprint");
    Log::Error(std::string(DescribedClass().Name()) + " - invalid brain type created for " + kind +
                   ". Type:" + brain->GetString("BrainClassName"),
               this);
}
Transform& ActorLogicProject::AttackMarker(int index) const {
    // A negative index, one past the end or an empty entry gives the target transform, so callers
    // need no test of their own.
    const bool isThere = index >= 0 && size_t(index) < _markersAttack.size() && _markersAttack[size_t(index)];
    return isThere ? *_markersAttack[size_t(index)] : _pTargetTrans();
}

int ActorLogicProject::_pNetViewActorNumber() const {
    return _actorMsgsProject ? _actorMsgsProject->_pNetViewActorNumber() : -1;
}

void ActorLogicProject::OnNewNetworkOwnerSet(int idNetworkUser) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    if (!roster) return;
    const bool isBots = _networkIdOfUserControlling != -1 && roster->IsActorAssignedToBotUser(_pIdActor());
    const Ref<UserData> user = roster->GetUserDataFromNetworkId(idNetworkUser);
    if (!user) return;
    // A bot's actor isn't the player, even when the user who owns it is the local one.
    _pIsPlayer(!isBots && user->_pIsUserLocalPlayer());
    _pAllegiance(user->_pTeamId());
    if (_actorDataProject) _actorDataProject->_pUserData(user.Get());
}

void ActorLogicProject::StopAllMovement() {
    if (!_rigidbody) return;
    _rigidbody->SetVelocity({});
    _rigidbody->SetAngularVelocity({});
}

// ---- life ----

void ActorLogicProject::FindProjectParts() {
    if (!_actorVisProject) _actorVisProject = Object().Get<ActorVisualProject>();
    if (!_actorDataProject) _actorDataProject = Object().Get<ActorDataProject>();
    if (!_actorMsgsProject) _actorMsgsProject = Object().Get<ActorMessagesProject>();
}

void ActorLogicProject::OnCreation() {
    ActorLogicBase::OnCreation();
    FindProjectParts();
    CreateAttackMarkers();
}

void ActorLogicProject::InitialiseActor() {
    _timeScale = 1;
    // Before the base, whose virtual calls may reach overrides that use these parts.
    FindProjectParts();
    ActorLogicBase::InitialiseActor();
}

void ActorLogicProject::EachFrame() {
    ActorLogicBase::EachFrame();
    if (!_pIsInUse() || !_pShouldUpdateLogic() || _pIsAlive()) return;
    _life.timeDead += Time::Delta();
    const float timeDeath = _actorDataProject ? _actorDataProject->_pTimeDeath() : -1;
    // A negative respawn time means that the actor doesn't come back.
    const bool comesBack = _respawnTime >= 0;
    if (comesBack) _life.isRespawning = true;
    else if (timeDeath < 0) return;
    // Both waits add up: 2 seconds of death and 3 of respawn make 5, while a respawn time of -1
    // counts as 0 and leaves 2.
    if (_life.timeDead < timeDeath + std::max(_respawnTime, 0.f)) return;
    _life.timeDead = 0;
    if (comesBack) RespawnActor();
    else ReturnActor();
}

void ActorLogicProject::DisposeOfActorObject() {
    if (_poolTypeLocal != ePooledTypeLocal::NUM_TYPES && PoolHubLocal::_pExists()) {
        // If the pool doesn't take the instance back, control falls through to the base, which
        // destroys the actor.
        if (PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), _poolTypeLocal)) return;
    } else if (_poolTypeNetwork != ePooledTypeNetwork::NUM_TYPES && PoolHubNetwork::_pExists()) {
        // The host looks after what nobody plays.
        const NetPlayerPtr host = Rooms::HostPlayer();
        // Ownership moves before the message that returns the actor to its pool, and only if the
        // host doesn't have it yet.
        if (_actorMsgsProject && host && host->Number() != _pNetViewActorNumber())
            _actorMsgsProject->TransferOwnershipImmediate(host);
        return PoolHubNetwork::_pInstance()->MessageSend_PoolsAll_ReturnPooledActor(_pIdActor(), _poolTypeNetwork);
    } else if (_actorMsgsProject && _actorMsgsProject->_pIsSceneOwnedObject()) {
        // Only the owner destroys it; the other machines return without doing anything.
        if (_pIsLocalActor()) Rooms::DestroyRoomObject(Object());
        return;
    }
    ActorLogicBase::DisposeOfActorObject();
}
