/*
 * Ties the skull hunt to the course of a solo event: the start enables ControllerSkullHunt and
 * swoops to the skull, a death drops it, and the end cleans up. The score is each user's synced
 * skull time, on which the base class builds leader, place and HUD. Without a ControllerSkullHunt
 * the event still starts, but with no skull to swoop to.
 */
#include "match/RulesSeaSkullHunt.h"

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "match/ControllerSkullHunt.h"
#include "match/NearestThing.h"
#include "match/SeaSkullObjVisual.h"
#include "net/UserData.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaSkullHunt, RulesSeaSoloEvent)

void RulesSeaSkullHunt::StartGameMode() {
    MatchDisplay::Get()->_pHuntScore("0");
    RulesSeaSoloEvent::StartGameMode();
    const Ref<ControllerSkullHunt>& hunt = ControllerSkullHunt::_pInstance();
    if (!hunt) return;
    hunt->EnableSkullHunt();
    SwoopTo(hunt->GetSkullLocationTransform());
}

void RulesSeaSkullHunt::OnShipDied(UserData& deceased, UserData*) {
    const auto ship = deceased._pActorAssigned().As<ActorLogicBoat>();
    if (!ship || !ControllerSkullHunt::_pExists()) return;
    // This has to be asked before DropSkull below, after which the ship may no longer count as the
    // carrier.
    if (ship->_pHasFlag() && deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_SKULL_2.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_SKULL_2.SUBTITLE");
    // Each dead ship that is found is handed over, not just the carrier's.
    ControllerSkullHunt::_pInstance()->DropSkull(*ship);
}

void RulesSeaSkullHunt::OnGameEnd() {
    if (ControllerSkullHunt::_pExists()) ControllerSkullHunt::_pInstance()->CleanSkullHunt();
}

Ref<Transform> RulesSeaSkullHunt::FindGoal(const ActorLogicBoat& ship) const {
    NearestThing nearest(ship._pPosition(), NearestThing::ANYWHERE);
    nearest.Consider(SeaSkullObjVisual::_pSkullsActive());
    return nearest.place;
}

float RulesSeaSkullHunt::Score(const UserData& user) const { return SyncedOf(user)->_pSkullTimeSync(); }
void RulesSeaSkullHunt::TakeTally(UserData& user, float tally) { SyncedOf(user)->_pSkullTimeSync(tally); }
// A half goes to the even neighbour: 62.5 seconds print as 62, and 63.5 as 64.
std::string RulesSeaSkullHunt::Print(float score) const { return PrintMinutesAndSeconds(RoundHalfEven(score)); }
