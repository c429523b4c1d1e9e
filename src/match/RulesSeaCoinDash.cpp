#include "match/RulesSeaCoinDash.h"

#include "actors/MatchDisplay.h"
#include "match/ControllerCoinGameMode.h"
#include "match/NearestThing.h"
#include "match/SeaCoinObj.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaCoinDash, RulesSeaSoloEvent)

float RulesSeaCoinDash::Score(const UserData& user) const { return float(SyncedOf(user)->_pCoinSync()); }

bool RulesSeaCoinDash::HasPlace(const UserData&, const UserData& leader) const { return Score(leader) > 0; }

Ref<Transform> RulesSeaCoinDash::FindGoal(const ActorLogicBoat& ship) const {
    NearestThing nearest(ship._pPosition(), NearestThing::AROUND);
    nearest.Consider(SeaCoinObj::_pCoinsActive());
    return nearest.place;
}

// None: nobody but that ship has any.
Ref<ActorLogicBoat> RulesSeaCoinDash::FindRichest(const ActorLogicBoat& besides) const {
    for (const Ref<UserData>& user : GetResultsOrder(-1)) {
        const auto rich = user->_pActorAssigned().As<ActorLogicBoat>();
        if (rich.Get() != &besides && rich->_pIsAlive() && Score(*user) > 0) return rich;
    }
    return nullptr;
}

// Towards the end a single coin helps nobody who could have all those of the first.
BaseSeaGameModeRules::Mark RulesSeaCoinDash::FindMark(const ActorLogicBoat& ship) const {
    constexpr NearestThing::Distances InReach{0, 120};  // metres
    constexpr float CloseBy = 60;                       // metres
    const Ref<ActorLogicBoat> rich = FindRichest(ship);
    const Mark foe = rich ? Mark{rich->transform(), _gameTypeConfig._goalIcon} : Mark();
    const bool isLate = _timeRemaining < float(2 * _timeRemainToShowMsg);
    if (rich && isLate && Distance(rich->_pPosition(), ship._pPosition()) < CloseBy &&
        rich->_pActorMsgsBoat()->_pCoinSync() > ship._pActorMsgsBoat()->_pCoinSync())
        return foe;
    NearestThing nearest(ship._pPosition(), InReach);
    nearest.Consider(SeaCoinObj::_pCoinsActive());
    return nearest.place ? Mark{nearest.place, _gameTypeConfig._scoreIcon} : foe;
}

void RulesSeaCoinDash::StartGameMode() {
    RulesSeaSoloEvent::StartGameMode();
    MatchDisplay::Get()->_pCoinScore("0");
    const Ref<ControllerCoinGameMode>& coins = ControllerCoinGameMode::_pInstance();
    if (!coins) return;
    coins->EnableCoinDash();
    SwoopTo(coins->_pCameraFocusCoin());
}

// Everybody's machine does the same with what it knows of the ship.
void RulesSeaCoinDash::OnShipDied(UserData& deceased, UserData* killer) {
    const Ref<ActorLogicBoat> ship = deceased._pActorAssigned().As<ActorLogicBoat>();
    if (ship && ControllerCoinGameMode::_pExists()) ControllerCoinGameMode::_pInstance()->DropShipCoins(*ship);
    MatchDisplay& hud = *MatchDisplay::Get();
    if (deceased._pIsUserLocalPlayer()) hud._pCoinScore(ToText(Score(deceased)));
    if (killer && killer->_pIsUserLocalPlayer())
        hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_DASH_3.TITLE",
                                       "IN_GAME_MESSAGING.EVENT_DASH_3.SUBTITLE");
}

void RulesSeaCoinDash::OnGameEnd() {
    if (ControllerCoinGameMode::_pExists()) ControllerCoinGameMode::_pInstance()->ReturnAllCoins();
}
