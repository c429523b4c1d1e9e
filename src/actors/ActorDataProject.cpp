/*
 * Adds the controlling user to an actor's data and narrows the base's search by id to the game's
 * own actors.
 */
#include "actors/ActorDataProject.h"

#include "actors/ActorLogicProject.h"
#include "net/UserData.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ActorDataProject, ActorDataBase, _name, _timeDeath)

ActorLogicProject* ActorDataProject::FindActorProject(int idActor) {
    // Null for an unknown id and also for an actor of another class.
    return dynamic_cast<ActorLogicProject*>(FindActor(idActor));
}

UserData* ActorDataProject::_pUserData() const { return _userData.Get(); }
void ActorDataProject::_pUserData(UserData* value) { _userData = value; }

void ActorDataProject::OnCreation() {
    ActorDataBase::OnCreation();
    _actorLogicProject = Object().Get<ActorLogicProject>();
}
