/*
 * Keeps a short record of one player's battle and puts it into words. The constructor takes the
 * values that later figures are measured against, Look polls the counters once a frame for the
 * first kill and the first trick, and the death event tells by whom the latest ship went down.
 * Tell joins these with the longest lulls of his ship.
 */
#include "ui/play/beginner/BattleNotes.h"

#include "match/ControllerNetworkGame.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

// The local player's boat must exist by now: its id is taken once, and later picks out his kills
// and his lulls.
BattleNotes::BattleNotes(Ref<UserData> player)
    : _player(std::move(player)),
      _actor(ActorDataBoat::FindLocalPlayerBoat()->_pIdActor()),
      _begin(Time::Now()),
      _tricksBefore(ControllerPlayerStats::GetAbilitiesUsed()) {
    ActorLogicBase::_OnActorDeathAny.Add(this, &BattleNotes::OnDeath);
}
BattleNotes::~BattleNotes() { ActorLogicBase::_OnActorDeathAny.Remove(this, &BattleNotes::OnDeath); }

void BattleNotes::OnDeath(int actor, int killer) {
    if (!ActorDataBoat::FindActorLogicBoat(actor)) return;
    // A killer of -1 and a ship that sank itself both give "nobody". Each further death of a boat,
    // his own too, overwrites the last one.
    _lastBlow = killer == -1 || killer == actor ? "nobody" : killer == _actor ? "him" : "others";
}

void BattleNotes::Look() {
    _lulls.Watch();
    const double now = Time::Now() - _begin;
    // Zero means "not yet", so the time is written down at the first kill only.
    if (_firstSunk == 0 && _player && _player->_pNumKills() > 0) _firstSunk = now;
    if (_firstTrick == 0 && ControllerPlayerStats::GetAbilitiesUsed() > _tricksBefore) _firstTrick = now;
}

std::string BattleNotes::Tell() {
    const int place = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetPlayersPosition(-1) + 1;
    const Lulls::OfShip& lulls = _lulls.Of(_actor);
    // A first kill or trick at 0 s in the text therefore means that there was none.
    return Format("{0} after {1:0} s, {2} sunk, the first after {3:0} s, the last by {4}\n",
                  _player->_pWasKilledAtSea() ? Format("place {0}", place) : "won", Time::Now() - _begin,
                  _player->_pNumKills(), _firstSunk, _lastBlow) +
           Format(
               "    alone for {0:0} s, nobody in reach for {1:0} s, tail or tailed for {2:0} s, without a hit for "
               "{3:0} s\n",
               lulls.alone.longest, lulls.idle.longest, lulls.tailed.longest, lulls.quiet.longest) +
           Format("    {0} tricks, the first after {1:0} s\n",
                  ControllerPlayerStats::GetAbilitiesUsed() - _tricksBefore, _firstTrick);
}
