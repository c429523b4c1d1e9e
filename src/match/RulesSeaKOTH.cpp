#include "match/RulesSeaKOTH.h"

#include <cmath>

#include "actors/MatchDisplay.h"
#include "engine/core/TimePrint.h"
#include "match/ControllerCapturePoints.h"
#include "match/TeamColours.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaKOTH, RulesSeaTeamEvent, _scoreMultiple)

namespace {

constexpr const char* KEY_TEAM_SCORES = "SBTS";  // in the room

bool Dives(const ActorLogicBoat& ship) { return ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::DIVING); }

// Also the one that he is under.
Ref<SeaCapturePoint> FindPlayersPoint() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    if (!ship || !points) return nullptr;
    if (!Dives(*ship)) return points->FindPointOfBoat(ship->_pIdActor());
    const Ref<Transform> nearest = points->FindClosestCapturePoint(ship->_pPosition());
    const Ref<SeaCapturePoint> point = nearest ? nearest->Object().Get<SeaCapturePoint>() : nullptr;
    const bool isThere = point && Distance(nearest->Position(), ship->_pPosition()) < point->_pCollisionRadius();
    return isThere ? point : nullptr;
}

}  // namespace

void RulesSeaKOTH::StartGameMode() {
    _teamScores.clear();
    _holders.clear();
    _shownMinuteWarning = false;
    _nextToldOfDive = _nextToldOfFoes = 0;
    if (const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance()) {
        points->_pOnPointCaptured.AddOnce({this, &RulesSeaKOTH::OnPointCaptured});
        points->EnableCaptureMode();
    }
    RulesSeaTeamEvent::StartGameMode();
    for (const eTeamId team : {eTeamId::TEAM_0, eTeamId::TEAM_1})
        MatchDisplay::Get()->SetTeamScore(team, PrintMinutesAndSeconds(0));
}

Ref<Transform> RulesSeaKOTH::IntroTarget() const {
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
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

// The last picture belongs to those who have won, whoever is in the rings just then.
void RulesSeaKOTH::CompleteResults() {
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    if (!points) return;
    const int winner = FindWinner();
    for (const Ref<SeaCapturePoint>& point : points->_pCapturePoints()) WearTeamColour(point->Object(), winner);
}

// ---- what happens in the match ----

void RulesSeaKOTH::OnPointCaptured(int id, int teamId) {
    const int before = std::exchange(_holders.try_emplace(id, -1).first->second, teamId), own = OwnSide();
    if (own == -1 || before == teamId) return;
    const auto text = [](const char* key) { return LocalisationFacade::Instance().GetString(key); };
    const Ref<SeaCapturePoint> playersPoint = FindPlayersPoint();
    if (teamId != own) {
        if (before == own && !playersPoint)
            MatchDisplay::Get()->ShowWarning(text("IN_GAME_MESSAGING.EVENT_STRONG_3.SUBTITLE"), "", 3);
    } else if (playersPoint && playersPoint->_pId() == id)
        MatchDisplay::Get()->ShowTurn("IN_GAME_MESSAGING.EVENT_FLAG_3.SUBTITLE", "", true);
    else MatchDisplay::Get()->ShowBannerMessage(text("IN_GAME_MESSAGING.EVENT_FLAG_3.SUBTITLE"), "");
}

// The player is in a point, and it brings nothing.
void RulesSeaKOTH::TellWhyItIsNotHeld() {
    constexpr double Apart = 10;  // seconds
    const Ref<SeaCapturePoint> point = FindPlayersPoint();
    if (!point || point->_pOccupyingTeam() == OwnSide()) return;
    const bool dives = Dives(*ActorDataBoat::FindLocalPlayerBoat());
    double& next = dives ? _nextToldOfDive : _nextToldOfFoes;
    if (Time::Now() < next || (!dives && !point->HasFoesOf(OwnSide()))) return;
    next = Time::Now() + Apart;
    const char* const key = dives ? "IN_GAME_MESSAGING.EVENT_STRONG_DIVING" : "IN_GAME_MESSAGING.EVENT_STRONG_DISPUTED";
    MatchDisplay::Get()->ShowWarning(LocalisationFacade::Instance().GetString(key), "", 3);
}

void RulesSeaKOTH::OnShipDied(UserData& deceased, UserData* killer) {
    if (deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_STRONG_3.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_STRONG_3.SUBTITLE");
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    if (!killer || !killer->_pIsUserLocalPlayer() || !points) return;
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(killer->_pAssignedActorId());
    if (ship && points->FindPointOfBoat(ship->_pIdActor())) ship->AddCaptureScore(SCORE_FOR_KILL);
}

Ref<Transform> RulesSeaKOTH::FindGoal(const ActorLogicBoat& ship) const {
    const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance();
    const int team = ship._pActorDataBoat()->_pTeamId();
    return points ? points->FindClosestUncapturedCapturePoint(ship._pPosition(), team) : nullptr;
}

// ---- scores, and what they bring ----

float RulesSeaKOTH::Score(const UserData& user) const { return float(SyncedOf(user)->_pCaptureSync()); }

RewardChest RulesSeaKOTH::GetEventReward(int place, bool isWinningTeam) const {
    return ControllerRewards::GetChestRewardFromKOTHFinish(place, isWinningTeam);
}
int RulesSeaKOTH::TrophiesWon(const LeaderboardEntryUserData&, int place, bool isWinningTeam, eArena arena) const {
    if (!isWinningTeam) return 0;
    return GameData::_pInstance()->KOTHTrophiesWonLost(place - 1, true) * GameData::ArenaMultiplier(arena);
}
int RulesSeaKOTH::TrophiesLost(int place, bool isWinningTeam, eArena arena) const {
    if (isWinningTeam) return 0;
    return GameData::_pInstance()->KOTHTrophiesWonLost(place - 1, false) * GameData::ArenaMultiplier(arena);
}

float RulesSeaKOTH::GetTeamScore(int teamId) const {
    const auto found = std::ranges::find(_teamScores, teamId, &std::pair<int, float>::first);
    return found == _teamScores.end() ? 0 : found->second;
}

float& RulesSeaKOTH::ScoreOf(int teamId) {
    auto entry = std::ranges::find(_teamScores, teamId, &std::pair<int, float>::first);
    if (entry == _teamScores.end()) entry = _teamScores.insert(entry, {teamId, 0.f});
    return entry->second;
}

// Ships are not quite where others see them, so a point may look held by the wrong team for a while. Who sums that up for
// himself could see his team lead and lose: the host counts for all.
void RulesSeaKOTH::CalculateTeamScores() {
    if (!ControllerCapturePoints::_pExists() || (Rooms::IsInRoom() && !_isHost())) return;
    for (const auto& [team, points] : ControllerCapturePoints::_pInstance()->_pTeamControllingPoints())
        ScoreOf(team) += float(points * _scoreMultiple);
    if (Rooms::IsInRoom())
        NetworkConnectionManager::WriteRoomProperty(KEY_TEAM_SCORES,
                                                    std::map<int, float>(_teamScores.begin(), _teamScores.end()));
}
void RulesSeaKOTH::OnRoomPropertiesUpdated(const RoomTable& changed) {
    const auto* const scores = changed.Find<std::map<int, float>>(KEY_TEAM_SCORES);
    if (!scores || _isHost()) return;
    for (const auto& [team, score] : *scores) ScoreOf(team) = score;
}

// Of two equal ones the first to score.
int RulesSeaKOTH::FindWinner() {
    const auto best = std::ranges::max_element(_teamScores, {}, &std::pair<int, float>::second);
    return best == _teamScores.end() ? -1 : best->first;
}

void RulesSeaKOTH::UpdateHud() {
    CalculateTeamScores();
    TellWhyItIsNotHeld();
    MatchDisplay& hud = *MatchDisplay::Get();
    for (const eTeamId team : {eTeamId::TEAM_0, eTeamId::TEAM_1})
        hud.SetTeamScore(team, std::to_string(std::lround(GetTeamScore(int(team)))));
    if (const Ref<ControllerCapturePoints>& points = ControllerCapturePoints::_pInstance()) {
        std::map<int, int> held = points->_pTeamControllingPoints();
        for (const eTeamId team : {eTeamId::TEAM_0, eTeamId::TEAM_1}) hud.ShowTeamHolds(team, held[int(team)]);
    }
    if (_timeRemaining < float(2 * _timeRemainToShowMsg) && !std::exchange(_shownMinuteWarning, true)) hud.PulseTimer();
}

void RulesSeaKOTH::WarnOfTheEnd() {
    MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_STRONG_4.TITLE",
                                                    "IN_GAME_MESSAGING.EVENT_STRONG_4.SUBTITLE");
    MatchDisplay::Get()->PulseTimer();
}
