/*
 * Scores two teams by the points that they hold. Each UpdateHud lets the host, or a machine
 * outside any room, add the worth of the held points to _teamScores, and the host then writes the
 * whole table into the room. The other machines copy it from there in OnRoomPropertiesUpdated, and
 * HUD, ScoreText and FindWinner read that table. What a single player has done is kept apart from
 * it, in the synced capture score behind Score and TakeTally. StartGameMode listens to the capture
 * controller, and OnGameEnd stops that again.
 */
#include "match/RulesSeaKOTH.h"

#include <cmath>

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "match/ControllerCapturePoints.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaKOTH, RulesSeaTeamEvent, _scoreMultiple, _timeRemainToShowMsg)

namespace {

// Writer and reader must agree on this key and on the type behind it, a std::map<int, float> from
// team to score.
constexpr const char* KEY_TEAM_SCORES = "SBTS";  // in the room

}  // namespace

void RulesSeaKOTH::StartGameMode() {
    // The table starts empty, not with zeros: a team gets its entry with its first points, and
    // until then FindWinner answers -1.
    _teamScores.clear();
    _shownMinuteWarning = _shownTimeMessage = false;
    if (const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance()) {
        // OnGameEnd takes this handler away again, so both must name the same object and method.
        points->_pOnPointCaptured.AddOnce({this, &RulesSeaKOTH::OnPointCaptured});
        points->EnableCaptureMode();
    }
    RulesSeaTeamEvent::StartGameMode();
    for (const eTeamId team : {eTeamId::TEAM_0, eTeamId::TEAM_1})
        MatchDisplay::Get()->SetTeamScore(team, PrintMinutesAndSeconds(0));
}

Ref<Transform> RulesSeaKOTH::IntroTarget() const {
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    // The list is checked before the current point is dereferenced. Without a point the answer is
    // null.
    if (!points || points->_pCapturePoints().empty()) return nullptr;
    return points->_pCurrentCapturePoint()->transform();
}

void RulesSeaKOTH::OnGameEnd() {
    RulesSeaTeamEvent::OnGameEnd();
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    if (!points) return;
    points->_pOnPointCaptured.Remove(this, &RulesSeaKOTH::OnPointCaptured);
    points->DisableCaptureMode();
}

// ---- what happens in the match ----

void RulesSeaKOTH::OnPointCaptured(int, int teamId) {
    // Without a player at this machine OwnTeam is -1, and a point is captured by teams from 0 up,
    // so no banner comes.
    if (teamId == OwnTeam())
        MatchDisplay::Get()->ShowBannerMessage(
            LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.EVENT_FLAG_3.SUBTITLE"), "");
}

void RulesSeaKOTH::OnShipDied(UserData& deceased, UserData* killer) {
    if (deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_STRONG_3.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_STRONG_3.SUBTITLE");
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    // Of the machines that hear of this death, the killer's own adds the bonus. Without the check
    // for the local player it would be added once by each of them.
    if (!killer || !killer->_pIsUserLocalPlayer() || !points) return;
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(killer->_pAssignedActorId());
    // Where the killer is counts, not where the victim was. A killer whose ship is not found gets
    // nothing.
    if (ship && points->FindPointOfBoat(ship->_pIdActor())) ship->AddCaptureScore(SCORE_FOR_KILL);
}

Ref<Transform> RulesSeaKOTH::FindGoal(const ActorLogicBoat& ship) const {
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    const int team = ship._pActorDataBoat()->_pTeamId();
    return points ? points->FindClosestUncapturedCapturePoint(ship._pPosition(), team) : nullptr;
}

// ---- scores, and what they bring ----

float RulesSeaKOTH::Score(const UserData& user) const { return float(SyncedOf(user)->_pCaptureSync()); }
// The tally is cut to a whole number: 7.9 is kept as 7.
void RulesSeaKOTH::TakeTally(UserData& user, float tally) { SyncedOf(user)->_pCaptureSync(int(tally)); }
std::string RulesSeaKOTH::ScoreText(const UserData& user) const {
    return LocalisationFacade::Instance().PrintWhole(GetTeamScore(user._pTeamId()));
}

RewardChest RulesSeaKOTH::GetEventReward(int place, bool isWinningTeam) const {
    return ControllerRewards::GetChestRewardFromKOTHFinish(place, isWinningTeam);
}
int RulesSeaKOTH::TrophiesWon(const LeaderboardEntryUserData&, int place, bool isWinningTeam, eArena arena) const {
    // The losing side gets 0 here, as its change comes from TrophiesLost. Places count from 1 and
    // the table from 0, so place 1 reads entry 0.
    if (!isWinningTeam) return 0;
    return GameData::_pInstance()->KOTHTrophiesWonLost(place - 1, true) * GameData::ArenaMultiplier(arena);
}
int RulesSeaKOTH::TrophiesLost(int place, bool isWinningTeam, eArena arena) const {
    // The table of losses is for the beaten team of a match that has a winner. Winners, and
    // everybody after a match without one, get what the base class says.
    if (isWinningTeam || !ControllerNetworkGame::_pHasWinner())
        return RulesSeaTeamEvent::TrophiesLost(place, isWinningTeam, arena);
    return GameData::_pInstance()->KOTHTrophiesWonLost(place - 1, false) * GameData::ArenaMultiplier(arena);
}

float RulesSeaKOTH::GetTeamScore(int teamId) const {
    const auto found = std::ranges::find(_teamScores, teamId, &std::pair<int, float>::first);
    return found == _teamScores.end() ? 0 : found->second;
}

// Finds the team's entry or appends one with 0. Appending keeps the order of first points, on
// which FindWinner relies in a draw. Use the reference at once: a later call that adds a team may
// move the entries.
float& RulesSeaKOTH::ScoreOf(int teamId) {
    auto entry = std::ranges::find(_teamScores, teamId, &std::pair<int, float>::first);
    if (entry == _teamScores.end()) entry = _teamScores.insert(entry, {teamId, 0.f});
    return entry->second;
}

// Ships are not quite where others see them, so a point may look held by the wrong team for a while. Who sums that up for
// himself could see his team lead and lose: the host counts for all.
void RulesSeaKOTH::CalculateTeamScores() {
    // The host plays on until his own word of the end is back: the others would read fewer points than he.
    if (!ControllerCapturePoints::_pExists() || IsOver() || (Rooms::IsInRoom() && !_isHost())) return;
    // With _scoreMultiple at 2, a team that holds 2 points gains 2 * 2 = 4 in each call.
    for (const auto& [team, points] : ControllerCapturePoints::_pInstance()->_pTeamControllingPoints())
        ScoreOf(team) += float(points * _scoreMultiple);
    // The whole table goes out, not the gain, so a machine that has missed one word is right again
    // with the next.
    if (Rooms::IsInRoom())
        NetworkConnectionManager::WriteRoomProperty(KEY_TEAM_SCORES,
                                                    std::map<int, float>(_teamScores.begin(), _teamScores.end()));
}
void RulesSeaKOTH::OnRoomPropertiesUpdated(const RoomTable& changed) {
    const auto* const scores = changed.Find<std::map<int, float>>(KEY_TEAM_SCORES);
    // The host counts for himself. Taking his own word back could set his table to an older state.
    if (!scores || _isHost()) return;
    // ScoreOf would make an entry for a strange number too, and FindWinner could then name a team
    // that does not exist.
    for (const auto& [team, score] : *scores)
        if (team >= 0 && team < _ruleData._pMaxTeams) ScoreOf(team) = score;  // a host may tell anything
}

int RulesSeaKOTH::FindWinner() const {
    // max_element gives the first of equal entries: with team 1 at 40 ahead of team 0 at 40 in the
    // table, team 1 wins.
    const auto best = std::ranges::max_element(_teamScores, {}, &std::pair<int, float>::second);
    return best == _teamScores.end() ? -1 : best->first;
}

void RulesSeaKOTH::UpdateHud() {
    // Counting comes first, so that the host draws the new scores. It also ties the scores to the
    // pace of this method: called twice as often, they would grow twice as fast.
    CalculateTeamScores();
    MatchDisplay& hud = *MatchDisplay::Get();
    for (const eTeamId team : {eTeamId::TEAM_0, eTeamId::TEAM_1})
        hud.SetTeamScore(team, std::to_string(std::lround(GetTeamScore(int(team)))));
    // With _timeRemainToShowMsg at 30 this pulses once below 60 seconds. The exchange must stay
    // behind the &&: in front of it, the first call would use up the flag long before the time has
    // come.
    if (_timeRemaining < float(2 * _timeRemainToShowMsg) && !std::exchange(_shownMinuteWarning, true)) hud.PulseTimer();
    // The same with ||: at 30 seconds or more the flag is not touched, the first call below that
    // sets it and goes on to the banner, and later ones return here.
    if (_timeRemaining >= float(_timeRemainToShowMsg) || std::exchange(_shownTimeMessage, true)) return;
    hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_STRONG_4.TITLE",
                                   "IN_GAME_MESSAGING.EVENT_STRONG_4.SUBTITLE");
    hud.PulseTimer();
}
