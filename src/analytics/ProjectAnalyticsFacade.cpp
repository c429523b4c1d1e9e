/*
 * Turns moments of play into named events with a few values each and hands them to the
 * AnalyticsFacade. OnCreation connects the handlers, and most of them send at once. Power-ups are
 * the exception: they are counted from the preparation of a match and told together with the final
 * place. Play time is read from one running timer, whose value at opening is kept so that closing
 * can tell the session from the total.
 */
#include "analytics/ProjectAnalyticsFacade.h"

#include <algorithm>

#include "net/ControllerNetworkUsers.h"
#include "persistence/AppOpenCloseEvents.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "progression/eLoadOutObject.h"

using namespace TovakEngine;
using Analytics::AnalyticsData;
using Analytics::AnalyticsFacade;

DESCRIBE(ProjectAnalyticsFacade, Component)

namespace {

constexpr const char *ANALYTICDATA_INTERNALID = "INTERNAL_ID", *ANALYTICDATA_TIME = "TIME";

void SendCustomEvent(const std::string& eventID, const AnalyticsData& eventData) {
    AnalyticsFacade::SendOrQueueCustomEvent(eventID, eventData);
}

// An id that is not found among the ships counts as crew for the callers, even if it is unknown
// altogether.
bool IsShip(const std::string& internalId) { return bool(GameData::_pInstance()->GetShipDataByInternalId(internalId)); }

}  // namespace

void ProjectAnalyticsFacade::OnCreation() {
    using Self = ProjectAnalyticsFacade;
    Moments::_OnUnlocked.Add(this, &Self::OnUnlocked);
    Moments::_OnLevelUp.Add(this, &Self::OnLevelUp);
    Moments::_OnShipSet.Add(this, &Self::OnShipSet);
    Moments::_OnCrewMemberSet.Add(this, &Self::OnCrewMemberSet);
    Moments::_OnArenaChange.Add(this, &Self::OnArenaChange);
    Moments::_OnShipSunk.Add(this, &Self::OnLocalPlayerKilledShip);
    Moments::_OnTutorialModuleFinished.Add(this, &Self::OnFtueModuleComplete);
    Moments::_OnMatchPrepared.Add(this, &Self::ResetBattleRoyalePlayerStats);
    Moments::_OnPowerUpGained.Add(this, &Self::PlayerGainedBrPowerUp);
    Moments::_OnPlace.Add(this, &Self::OnPlace);
    // The app may have been opened before this component was created. That opening is made up for
    // here, as otherwise the session would be measured from 0.
    if (AppOpenCloseEvents::_pHasHandledAppOpen()) OnAppOpen();
    AppOpenCloseEvents::_pOnAppOpen().Add(Callback<void()>(this, &Self::OnAppOpen));
    AppOpenCloseEvents::_pOnAppClose().Add(Callback<void()>(this, &Self::OnAppClose));
}

// ---- between matches ----

void ProjectAnalyticsFacade::OnUnlocked(const std::string& internalId) {
    // The time is that of all play so far, not of this session.
    SendCustomEvent(IsShip(internalId) ? "SHIP_UNLOCK" : "CREW_UNLOCK",
                    {{ANALYTICDATA_INTERNALID, internalId}, {ANALYTICDATA_TIME, _appOpenTimer._pTimeSecs()}});
}
void ProjectAnalyticsFacade::OnLevelUp(const std::string& internalId, int newLevel) {
    SendCustomEvent(IsShip(internalId) ? "SHIP_LEVELUP" : "CREW_LEVELUP",
                    {{ANALYTICDATA_INTERNALID, internalId}, {"LEVEL", newLevel}});
}
void ProjectAnalyticsFacade::OnShipSet(const std::string& internalId) {
    SendCustomEvent("SHIP_SET", {{ANALYTICDATA_INTERNALID, internalId}});
}
void ProjectAnalyticsFacade::OnCrewMemberSet(int slot, const std::string& internalId) {
    SendCustomEvent("CREW_MEMBER_SET", {{"SLOT_ID", slot}, {ANALYTICDATA_INTERNALID, internalId}});
}
void ProjectAnalyticsFacade::OnArenaChange(eArena arena, bool raise) {
    // An arena has no internal id, so its text goes under that key.
    SendCustomEvent("ARENA_CHANGE", {{ANALYTICDATA_INTERNALID, ToText(arena)}, {"RAISE", raise}});
}
void ProjectAnalyticsFacade::OnFtueModuleComplete(const std::string& id) {
    SendCustomEvent("FTUE_MODULE_COMPLETE", {{"FTUE_ID", id}});
}

// ---- in a match ----

void ProjectAnalyticsFacade::OnLocalPlayerKilledShip(int totalCumulativeKills) {
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    // Without a local user there is no loadout to read, and the kill goes untold.
    if (!user) return;
    SendCustomEvent("PLAYER_KILLED_SHIP", {{"COUNT", totalCumulativeKills},
                                           {"CREW1", user->GetLoadoutInternalId(eLoadOutObject::CREW_1)},
                                           {"CREW2", user->GetLoadoutInternalId(eLoadOutObject::CREW_2)},
                                           {"SHIP", user->GetLoadoutInternalId(eLoadOutObject::SHIP)}});
}

void ProjectAnalyticsFacade::ResetBattleRoyalePlayerStats() {
    // OnPlace leaves the counts as they are, so this is what keeps those of one match out of the
    // next.
    _brPowerUpsAwarded.clear();
    _brPowerUpsCollected.clear();
}

void ProjectAnalyticsFacade::PlayerGainedBrPowerUp(ePowerUp type, bool collected) {
    Counts& counts = collected ? _brPowerUpsCollected : _brPowerUpsAwarded;
    // A linear search keeps the types in the order of their first gain. Gaining the same one twice
    // leaves a single entry with the count 2.
    const auto found = std::ranges::find(counts, type, &Counts::value_type::first);
    if (found == counts.end()) counts.emplace_back(type, 1);
    else ++found->second;
}

void ProjectAnalyticsFacade::OnPlace(eGameTypes gameType, int place) {
    // Power-ups counted in other kinds of match are never sent; the next reset drops them.
    if (gameType != eGameTypes::BATTLE_ROYALE) return;
    AnalyticsData data{{"PLACE", place}};
    // The endings keep the two lists apart: a type X awarded twice and collected once gives
    // X_AWARDED 2 and X_COLLECTED 1. As a list has each type once, no key comes twice.
    for (const auto& [type, count] : _brPowerUpsAwarded) data.emplace_back(ToText(type) + "_AWARDED", count);
    for (const auto& [type, count] : _brPowerUpsCollected) data.emplace_back(ToText(type) + "_COLLECTED", count);
    SendCustomEvent("BR_COMPLETED", data);
}

// ---- play time ----

void ProjectAnalyticsFacade::OnAppOpen() { _appOpenTime = _appOpenTimer._pTimeSecs(); }

void ProjectAnalyticsFacade::OnAppClose() {
    const float total = _appOpenTimer._pTimeSecs();
    // Saved before the check below, so the total is kept even when nothing can be sent.
    _playTimeInSeconds._pValue(total);
    // Here the two events are dropped, not queued, while the facade is not ready. It must be known
    // to exist before its instance is asked.
    if (!AnalyticsFacade::_pExists() || !AnalyticsFacade::_pInstance()->_pIsInitialized()) return;
    // Opened at 3600 and closed at 3900 seconds, the session is 300 and the total 3900.
    SendCustomEvent("TIME_SESSION", {{ANALYTICDATA_TIME, total - _appOpenTime}});
    SendCustomEvent("TIME_TOTAL", {{ANALYTICDATA_TIME, total}});
}
