// A runner in the list of those who watch.
#pragma once

#include "net/UserData.h"
#include "runtime/interface/Label.h"

class ActorLogicCharacter;

class RacerPlayerEntry : public Component {
    DESCRIBED(RacerPlayerEntry)
public:
    void PopulateFromUserData(const Ref<UserData>& user);
    int _pCurrentRacePos() const;  // 1 without a runner
    int _pUserNetworkId() const { return _networkUserid; }

    void OnBtnInfo();    // shows what he sails with
    void OnBtnLookAt();  // the camera follows him

    void EachFrame() override;

private:
    Ref<ActorLogicCharacter> Runner() const;

    // Authored.
    Ref<Label> _txtName, _txtRacePos;
    Ref<SceneObject> _goBotIndicator, _goFollowIndicator;

    int _racePos = 0, _networkUserid = -1, _actorId = -1;
    Ref<UserData> _userData;
};
