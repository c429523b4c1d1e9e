// The flags of the two teams, and where they are to be brought.
#pragma once

#include "engine/core/ControllerBase.h"

class ActorLogicBoat;
class SeaCTFScoreZone;
class SeaCtfFlagObj;

class ControllerCTF : public ControllerBase<ControllerCTF> {
    DESCRIBED(ControllerCTF)
public:
    void EnableCTF();
    void CleanFlags();  // when the room is left

    static int _pPlayersTeam();  // -1: there is no player
    int _pOpposingTeam() const;  // of the player's; -1: there is none

    // Where things are; before play and after it, and where there is no such thing, the own place. A flag is where the
    // ship is that has it.
    Ref<Transform> GetFlagPosition(int teamId) const;
    Ref<Transform> GetFlagPositionOtherTeam(int ourTeamId) const;
    Ref<Transform> GetDropOffPosition(int teamId) const;
    bool OurFlagIsNotAtHomePos(int ourTeamId) const;
    Vec3 GetFlagPointerTarget() const;  // where the player's team should go; zero: nowhere

    void DropFlag(ActorLogicBoat& ship) const;  // where the ship is, if that one has it
    void ShowCapture(int teamId) const;

private:
    Ref<SeaCtfFlagObj> FlagOf(int teamId) const;
    Ref<SeaCtfFlagObj> FlagAgainst(int teamId) const;
    Ref<SeaCTFScoreZone> ZoneOf(int teamId) const;

    // Authored.
    std::vector<Ref<SeaCtfFlagObj>> _flags;
    std::vector<Ref<SeaCTFScoreZone>> _scoreZones;
};
