// Values that all of the game's actors have.
#pragma once

#include "actors/ActorDataBase.h"

class ActorLogicProject;
class UserData;

class ActorDataProject : public ActorDataBase {
    DESCRIBED(ActorDataProject)
public:
    // As FindActor.
    static ActorLogicProject* FindActorProject(int idActor);

    const std::string& _pName() const { return _name; }
    float _pTimeDeath() const { return _timeDeath; }
    virtual UserData* _pUserData() const;  // who controls it, or none
    virtual void _pUserData(UserData* value);

    void OnCreation() override;

protected:
    // Authored.
    std::string _name;     // as players read it
    float _timeDeath = 0;  // seconds a dead actor stays; negative: for good

    Ref<UserData> _userData;
    Ref<ActorLogicProject> _actorLogicProject;
};
