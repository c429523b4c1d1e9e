// The match that is on, at sea or on land, for all who need to know no more of it than that.
#pragma once

#include "progression/eArena.h"
#include "progression/eGameModes.h"
#include "runtime/core/Describe.h"
#include "runtime/core/Referable.h"

class UserData;

// What a match is played by.
struct GameModeData {
    DESCRIBED(GameModeData)

    float _pGameTimer = 0;      // seconds; 0 or less: no limit
    float _pRespawnTimer = -1;  // seconds; negative: a ship that sinks stays away
    float _pMaxPlayers = 16;
    bool _pIsShrinkingBoundary = false, _pIsBoundaryPain = false;
    bool _pIsTeamGame = false;
    bool _pHasIslandGameplay = false;  // shops, chests and pirates on land
    int _pMaxTeams = 0;
    bool _pHasEnvironmentHazard = false;
    float _pMinTimeBetweenHazard = 0, _pMaxTimeBetweenHazard = 0;  // seconds

    bool _pCanRespawn() const { return _pRespawnTimer >= 0; }
};

// The match's controller is one, and enters itself at its creation.
class RunningMatch {
public:
    static const Ref<RunningMatch>& Get() { return _running; }  // none: between matches
    virtual ~RunningMatch() = default;

    // ---- for all; without a match the answers are neutral ----

    static bool _pGamePlayActive() { return _running && _running->IsPlayed(); }
    static bool _pIsHost() {
        const RunningMatch* const match = _running.Get();
        return match && match->IsOnHost();
    }
    static float _pGameTime() { return _running ? _running->SecondsPlayed() : 0; }
    static eGameModes _pGameMode() { return _running ? _running->GameMode() : eGameModes::CUSTOM_GAME; }
    static const GameModeData* _pRuleData() { return _running ? _running->RuleData() : nullptr; }  // or none
    static bool _pIsTeamGame() { return _pRuleData() && _pRuleData()->_pIsTeamGame; }
    static eArena _pCurrentArena();        // where the match is played
    static eArena _pTrophyArenaAtStart();  // how far the player had come before it

    // ---- the roster tells it on every machine ----

    virtual void OnPlayerJoinedGame(UserData& /*user*/) {}
    virtual void OnPlayerLeftGame(UserData& /*user*/) {}
    virtual void OnBotJoinedGame(UserData& /*bot*/) {}
    virtual void OnBotLeftGame(UserData& /*bot*/) {}
    // The host has given a user a ship, or a pirate who runs over an island.
    virtual void OnBoatAssigned(int /*userId*/, int /*actorId*/, int /*spawnPointIndex*/) {}
    virtual void OnCharacterAssigned(int /*userId*/, int /*actorId*/, int /*spawnPointIndex*/) {}

protected:
    virtual bool IsPlayed() const = 0;
    virtual bool IsOnHost() const = 0;
    virtual float SecondsPlayed() const = 0;
    virtual eGameModes GameMode() const = 0;
    virtual const GameModeData* RuleData() const { return nullptr; }
    virtual eArena Arena() const { return TrophyArenaAtStart(); }
    virtual eArena TrophyArenaAtStart() const;

    static inline Ref<RunningMatch> _running;
};
