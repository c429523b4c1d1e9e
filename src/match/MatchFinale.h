// What the player sees from the end of a match to its results: the last ship goes down, then the camera goes round the winner.
#pragma once

#include <string>

#include "runtime/core/Referable.h"

class ActorLogicBoat;
class UserData;
enum class eHarm;

class MatchFinale {
public:
    struct Outcome {
        Ref<UserData> winner;
        bool isByLastWreck = false;  // it has decided the match
        bool canComeBack = false;    // who is sunk
        bool hasOwnTeamWon = false;
        bool isTeamGame = false;
        bool isEven = false;   // a team has won all the same
        int place = 0;         // the player's, from 1
        std::string title;     // who has won, for whom hasn't; none: the last one afloat
        std::string standing;  // what has decided it
    };

    // The story is told again in large letters if the player wins by it.
    void RememberSunk(const Ref<UserData>& sunk, eHarm by, std::string story);
    void Forget();

    void Begin(Outcome outcome);
    void Update();  // each frame until the results

private:
    bool ShowLastWreck() const;  // and who it was; false: there is none to be seen
    void ShowWinner() const;
    static bool LookAt(const UserData& user);  // false: his ship is gone
    static void CalmSea();

    Ref<UserData> _lastSunk;
    eHarm _lastSunkBy{};
    std::string _lastSunkStory;

    Outcome _outcome;               // its winner is none once he has been shown
    float _untilWinnerIsShown = 0;  // seconds
};
