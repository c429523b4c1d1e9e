// Shows the player whom his broadsides would hit if he fired now: a ring on the water round each of them. It closes in the
// more guns bear, and opens before it is too late for a finger to come down.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"
#include "runtime/core/Routine.h"

class ActorLogicBoat;
class CanvasGroup;
class Cannon;
class TurnSign;

class GunSights : public Component {
    DESCRIBED(GunSights)
public:
    // Answers for port and starboard which share of the guns would hit; those that won't much longer count less.
    std::array<float, 2> Aim(const ActorLogicBoat& ship, float loaded);
    int GunsOn(const ActorLogicBoat& ship, const ActorLogicBoat& target) const;  // that would hit it now
    // An opponent who freezes the ship if it hits him.
    static bool IsIcy(const ActorLogicBoat& ship, const ActorLogicBoat& target);
    // Port and starboard: whether a ball fired now or soon, or one in the air, might hit somebody who freezes whoever hits
    // him.
    std::array<bool, 2> SeesIce(const ActorLogicBoat& ship);
    // He sails side by side with somebody who will sink him first.
    bool _pHadBetterTurnAway() const { return _wayOut != 0; }
    // After a broadside, where its balls fly. False: somebody is within their reach.
    bool SayTooFar(const ActorLogicBoat& ship);
    const Ref<TurnSign>& _pTurnSign() const { return _turnSign; }      // may be none
    const Ref<ActorLogicBoat>& _pLastIcy() const { return _lastIcy; }  // the last one seen so

private:
    // If it fired so many seconds from now, and both ships went on as they do. So much it may miss by: metres a metre.
    bool WouldHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target, float later = 0,
                  float leeway = 0) const;
    // A ball from there on that course, if the target lies at that place.
    bool Strikes(Vec3 from, Vec3 course, const ActorLogicBoat& target, Vec3 place, float leeway = 0) const;
    bool MightHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target) const;
    void WarnWhileBallsFly(const ActorLogicBoat& ship, const ActorLogicBoat& target, double until);
    // The seconds that it has to turn, to port and to starboard, until a broadside bears on whoever is near; none: on nobody.
    std::optional<std::array<float, 2>> UntilGunsBear(const ActorLogicBoat& ship,
                                                      std::span<ActorLogicBoat* const> foes) const;
    float UntilGunsBear(const ActorLogicBoat& ship, const ActorLogicBoat& target, int side) const;
    void FollowTurn(const ActorLogicBoat& ship);
    void FollowClinch(const ActorLogicBoat& ship);
    Routine SayTooFar(Vec3 place) const;
    void Ring(CanvasGroup& ring, const ActorLogicBoat& target, float share, float loaded, bool isIcy) const;

    // Authored.
    std::vector<Ref<CanvasGroup>> _rings;  // as many as it can show
    Ref<TurnSign> _turnSign;
    float _range = 28;                            // of a ball: metres
    float _halfWidth = 1.7f, _halfLength = 2.6f;  // of a hull, and how near to it a ball still strikes
    float _ringOfOne = 1.3f;                      // times as large: while hardly any gun bears
    float _turn = 40;                             // degrees a second, of the rings
    Colour _colour, _colourOfIcy;                 // round whoever freezes those that hit him

    double _lookedAt = -1;              // Time::Now()
    float _headedFor = 0, _turns = 0;   // degrees, and a second
    float _sideBySideFor = 0;           // seconds
    int _wayOut = 0;                    // of that: -1 to port, 1 to starboard
    std::array<double, 2> _icyUntil{};  // Time::Now()
    Ref<ActorLogicBoat> _lastIcy;
};
