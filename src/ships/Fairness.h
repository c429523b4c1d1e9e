// When captains hold back fire and tricks, so that a player sees who hits him and has the helm for long enough to answer.
#pragma once

class Ability;
class ActorLogicBase;
class ActorLogicBoat;

class Fairness {
public:
    // ---- the helm: for how many seconds somebody has it back before he can lose it again ----

    static constexpr double BEFORE_SHOVE = 2;  // to guns that throw a player about
    static constexpr double BEFORE_TRICK = 20, BEFORE_TRICK_ON_BOT = 5;
    static constexpr double BEFORE_ICE = 30;   // to that of a ship at which a player fires
    static constexpr float TRICK_TRAVELS = 2;  // while one is on its way, nobody else tries

    // ---- the hull: shares of a player's whole health ----

    static constexpr float HEAVY_TRICK = 0.3f;                       // that one is thought to take
    static constexpr float MOST_AT_ONCE = 0.4f;                      // that he may lose
    static constexpr float MOST_AT_FIRST = HEAVY_TRICK, FIRST = 30;  // the same, for so many seconds of the match
    static constexpr double AT_ONCE = 1.1;                           // seconds
    static constexpr float BURNS = 0.1f;                             // that fire and bananas take while balls fly
    static constexpr float REELS_FROM = 0.25f;                       // having lost more, he is spared heavy tricks
    static constexpr float GETS_OVER = 0.1f;                         // of it, each second

    // ---- the captain's guns: seconds ----

    static constexpr float UNTIL_SEEN = 0.7f;  // after a dive they are silent
    static constexpr float PATIENCE = 3;       // so long he spares somebody with loaded guns

    // ---- what captains ask before they strike ----

    // With loaded guns, each frame. If so, the broadside counts as fired. Adds to the seconds for which he has spared.
    static bool MayFire(ActorLogicBoat& ship, const ActorLogicBase* target, float afloatFor, float& sparesFor);
    // Not if each hit throws others about, and the target is a player who has only just got his helm back.
    static bool MayShove(const ActorLogicBoat& ship, const ActorLogicBase* target);
    // With a trick that takes the helm or much health.
    static bool MayStrike(const ActorLogicBoat& victim, const Ability& trick);
    static void Announce(ActorLogicBoat& victim, const Ability& trick);  // or two captains would strike at once
    // A player who would lose more of his hull at once than he can follow.
    static bool IsSparedFrom(const ActorLogicBoat& victim, float share, double delay);

private:
    // Whether a broadside now would leave players time to see who hits them. If so, they expect it.
    static bool ExpectBroadside(const ActorLogicBoat& ship, bool sparesNobody);
};
