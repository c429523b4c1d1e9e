// A row of the list of starters.
#pragma once

#include "net/UserData.h"
#include "runtime/interface/Label.h"

class ActorLogicCharacter;

// It goes when its runner starts.
class StartingOrderEntry : public Component {
    DESCRIBED(StartingOrderEntry)
public:
    void _pActorRepresented(const Ref<ActorLogicCharacter>& runner);

    void EachFrame() override;

private:
    // Authored.
    Ref<Label> _txtName, _txtTime;
    Ref<SceneObject> _goPlayerPip;

    Ref<UserData> _userData;
    Ref<ActorLogicCharacter> _actorRepresented;
};
