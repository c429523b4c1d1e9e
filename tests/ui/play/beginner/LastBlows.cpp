/*
 * Plays the early part of a battle without pictures and then arranges for it to end soon. SkipTo
 * lets a Beginner steer for the given time; unless the player is simply to be sunk, it removes all
 * opponents but one and has BeginDuel put the two side by side. Last, it leaves the ship that is
 * to lose with a twentieth of its hull.
 */
#include "ui/play/beginner/LastBlows.h"

#include "actors/ActorMessagesBase.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/beginner/Film.h"
#include "weather/ControllerBattleArea.h"

static std::vector<Ref<ActorLogicBoat>> OthersAfloat() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    std::vector<Ref<ActorLogicBoat>> others;
    for (const auto& other : ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), 1000, true, {own->_pIdActor()}))
        others.push_back(other._actorLogicBoat);
    return others;
}

// Side by side in the storm's last circle; whole until they fight.
static void BeginDuel(ActorLogicBoat& own, ActorLogicBoat& other) {
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    while (!area._pOnFinalStep()) area.SetCurrentStep(1);
    area.SetCurrentStep(1);
    Film::Keep(true);
    // The condition serves as a task for each frame: it refills both hulls and is never true, so
    // the wait lasts its full time and the storm can't sink either ship.
    const auto wait = [&](float seconds) {
        Film::Until(seconds, [&] {
            for (ActorLogicBoat* const ship : {&own, &other}) ship->_pHealth(ship->_pHealthMax());
            return false;
        });
    };
    wait(4);  // until it has closed in
    // 12 apart and facing the same way, so each has the other on its beam.
    own.Teleport({-6, 0, 0}, Vec3::Forward());
    other.Teleport({6, 0, 0}, Vec3::Forward());
    wait(1);
}

void LastBlows::SkipTo(Ending ending, float seconds) {
    Film::Keep(false);
    Beginner beginner;
    // Stops early once he is no longer at the helm; otherwise the comma plays one frame and yields
    // false.
    Film::Until(seconds, [&] { return !Beginner::IsAtHelm() || (beginner.Play(), false); });
    beginner.LetGo();
    const auto others = OthersAfloat();
    // The helm is checked again because the battle may have ended for him during the play. Then,
    // or with no opponent left, nothing is arranged.
    if (Beginner::IsAtHelm() && !others.empty()) {
        ActorLogicBoat &own = *ActorDataBoat::FindLocalPlayerBoat(), &last = *others[0];
        if (ending != Ending::SUNK) {
            // The first in the list stays as the opponent. The others are sunk with its id in the
            // message, not the player's.
            for (size_t i = 1; i < others.size(); ++i)
                others[i]->_pActorMessages()->MessageSend_AllInstances_OnDeath(last._pIdActor());
            BeginDuel(own, last);
        }
        // The player's ship is the weak one for SUNK and SECOND, the opponent for WON. This has to
        // follow BeginDuel, whose waits would fill the hull up again.
        ActorLogicBoat& weak = ending == Ending::WON ? last : own;
        if (ending != Ending::DUEL) weak._pHealth(weak._pHealthMax() / 20);
    }
    Film::Keep(true);
}
