/*
 * Ranks players by the coin count that is synced with their ship, not kept with the user. The
 * start shows a count of 0, enables the coins and turns the camera to them. A death spills the
 * ship's coins through the coin controller, and the end of the match returns them all.
 */
#include "match/RulesSeaCoinDash.h"

#include "actors/MatchDisplay.h"
#include "match/ControllerCoinGameMode.h"
#include "match/NearestThing.h"
#include "match/SeaCoinObj.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaCoinDash, RulesSeaSoloEvent)

float RulesSeaCoinDash::Score(const UserData& user) const { return float(SyncedOf(user)->_pCoinSync()); }
void RulesSeaCoinDash::TakeTally(UserData& user, float tally) { SyncedOf(user)->_pCoinSync(int(tally)); }

bool RulesSeaCoinDash::HasPlace(const UserData&, const UserData& leader) const { return Score(leader) > 0; }

Ref<Transform> RulesSeaCoinDash::FindGoal(const ActorLogicBoat& ship) const {
    NearestThing nearest(ship._pPosition(), NearestThing::AROUND);
    nearest.Consider(SeaCoinObj::_pCoinsActive());
    return nearest.place;
}

void RulesSeaCoinDash::StartGameMode() {
    RulesSeaSoloEvent::StartGameMode();
    MatchDisplay::Get()->_pCoinScore("0");
    const Ref<ControllerCoinGameMode>& coins = ControllerCoinGameMode::_pInstance();
    // Without the coin controller the display still shows 0, but no coins are enabled and the
    // camera does not swoop.
    if (!coins) return;
    coins->EnableCoinDash();
    SwoopTo(coins->_pCameraFocusCoin());
}

// Everybody's machine does the same with what it knows of the ship.
void RulesSeaCoinDash::OnShipDied(UserData& deceased, UserData* killer) {
    const Ref<ActorLogicBoat> ship = deceased._pActorAssigned().As<ActorLogicBoat>();
    if (ship && ControllerCoinGameMode::_pExists()) ControllerCoinGameMode::_pInstance()->DropShipCoins(*ship);
    MatchDisplay& hud = *MatchDisplay::Get();
    // Read after the drop, so that the player sees the count as it stands then.
    if (deceased._pIsUserLocalPlayer()) hud._pCoinScore(ToText(Score(deceased)));
    if (killer && killer->_pIsUserLocalPlayer())
        hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_DASH_3.TITLE",
                                       "IN_GAME_MESSAGING.EVENT_DASH_3.SUBTITLE");
}

void RulesSeaCoinDash::OnGameEnd() {
    if (ControllerCoinGameMode::_pExists()) ControllerCoinGameMode::_pInstance()->ReturnAllCoins();
}
