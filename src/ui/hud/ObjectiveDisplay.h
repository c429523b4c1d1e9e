// What a tournament is about.
#pragma once

#include "runtime/animation/StateMachine.h"
#include "runtime/interface/Label.h"

class ObjectiveDisplay : public Component {
    DESCRIBED(ObjectiveDisplay)
public:
    void ShowObjective(bool show);
    void SetTournamentData(int stageIndex);  // from 0

    void OnCreation() override;

private:
    // Authored.
    Ref<SceneObject> _rootObject;
    Ref<Label> _txtTournamentName, _txtTournamentStage;

    // Fetched in OnCreation, not authored. It stays null where there is none, and ShowObjective
    // then switches _rootObject instead.
    Ref<StateMachine> _anims;
};
