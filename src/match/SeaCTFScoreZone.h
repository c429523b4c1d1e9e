// Where a team brings the flags of the others: round the place of its own.
#pragma once

#include "runtime/core/SceneObject.h"

class ActorLogicBoat;
class ParticleSystem;
class SeaCtfFlagObj;

class SeaCTFScoreZone : public Component {
    DESCRIBED(SeaCTFScoreZone)
public:
    int _pTeamOwner() const { return _teamOwner; }

    void EnableZone() { Object().SetActive(true); }
    void ShowCapture() const;

    void OnCreation() override;
    void EachFrame() override;

private:
    bool Scores(const ActorLogicBoat& ship) const;

    // Authored.
    int _teamOwner = 0;
    Ref<SeaCtfFlagObj> _teamFlag;  // it must be at home
    Ref<ParticleSystem> _pfxScored;
    float _collisionRadius = 6;  // metres

    size_t _previousCollisionNum = 0;
};
