/*
 * Runs a team event that is scored by captured flags. Each ship carries a synced count;
 * UpdateRules copies the counts into _scores by user and announces changes. Team sums, winner, end
 * and display all come from that copy. The flags themselves belong to ControllerCTF, which may be
 * missing: then there are no goals, but scores are still kept.
 */
#include "match/RulesSeaCTF.h"

#include "actors/MatchDisplay.h"
#include "match/ControllerCTF.h"
#include "match/ControllerNetworkGame.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/eTeamId.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(RulesSeaCTF, RulesSeaTeamEvent, _targetScore)

void RulesSeaCTF::StartGameMode() {
    if (ControllerCTF::_pExists()) ControllerCTF::_pInstance()->EnableCTF();
    // Emptied before the scores are first shown, so that a new match does not start with the sums
    // of the last.
    _scores.clear();
    RulesSeaTeamEvent::StartGameMode();
    ShowTeamScores();
}

void RulesSeaCTF::UpdateRules() {
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        const UserData* const user = ship->_pActorDataBoat()->_pUserData();
        const int flags = ship->_pActorMsgsBoat()->_pFlagSync();
        if (!user) continue;
        // An entry stays when its ship is no longer listed, so the captures still count for the
        // team.
        Captures& told = _scores[user->_pUserId()];
        told.team = user->_pTeamId();
        // The new count is stored before ScoreChanged runs, because that sums up _scores for the
        // display; stored later, the display would lag behind by this capture.
        if (std::exchange(told.flags, flags) != flags) ScoreChanged(*user);
    }
    // Comes last, so that whatever the base asks of the scores is answered with this round's
    // counts.
    RulesSeaTeamEvent::UpdateRules();
}

void RulesSeaCTF::OnShipDied(UserData& deceased, UserData*) {
    const auto ship = deceased._pActorAssigned().As<ActorLogicBoat>();
    if (ship && ControllerCTF::_pExists()) ControllerCTF::_pInstance()->DropFlag(*ship);
}

void RulesSeaCTF::OnGameEnd() {
    if (ControllerCTF::_pExists()) ControllerCTF::_pInstance()->CleanFlags();
}

Ref<Transform> RulesSeaCTF::IntroTarget() const {
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    return flags ? flags->GetFlagPosition(flags->_pOpposingTeam()) : nullptr;
}

// The own flag comes first.
Ref<Transform> RulesSeaCTF::FindGoal(const ActorLogicBoat& ship) const {
    const Ref<ControllerCTF>& flags = ControllerCTF::_pInstance();
    if (!flags) return nullptr;
    const int team = ship._pActorDataBoat()->_pTeamId();
    // This holds even for a ship that is carrying the other team's flag.
    if (flags->OurFlagIsNotAtHomePos(team)) return flags->GetFlagPosition(team);
    // With the own flag at home, a carrier makes for its team's drop-off, and the others for the
    // other team's flag.
    const bool hasTheirs = ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::HAS_CTF_FLAG);
    return hasTheirs ? flags->GetDropOffPosition(team) : flags->GetFlagPositionOtherTeam(team);
}

// ---- scores ----

float RulesSeaCTF::Score(const UserData& user) const { return float(SyncedOf(user)->_pFlagSync()); }
// Written to the synced count, not to _scores, which follows at the next UpdateRules. Fractions
// are cut: 2.9 becomes 2.
void RulesSeaCTF::TakeTally(UserData& user, float tally) { SyncedOf(user)->_pFlagSync(int(tally)); }

int RulesSeaCTF::TeamScore(int team) const {
    int sum = 0;
    for (const auto& [user, captures] : _scores)
        if (captures.team == team) sum += captures.flags;
    return sum;
}

int RulesSeaCTF::FindWinner() const {
    int winner = -1, most = 0;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        const int team = ship->_pActorDataBoat()->_pTeamId(), score = TeamScore(team);
        // Only a higher score replaces the leader: at 2 to 2 the team that is met first in the
        // list stays, and without any capture the result is -1.
        if (score > most) winner = team, most = score;
    }
    return winner;
}

bool RulesSeaCTF::HasTeamWon() const {
    // Reaching the target is enough: with a target of 3, the third capture of one team decides,
    // whoever made it.
    for (int team = 0; team < _ruleData._pMaxTeams; ++team)
        if (TeamScore(team) >= _targetScore) return true;
    return false;
}
// Whichever comes first, the base's own end or the target score.
bool RulesSeaCTF::IsOver() const { return RulesSeaTeamEvent::IsOver() || HasTeamWon(); }

void RulesSeaCTF::ScoreChanged(const UserData& userScored) const {
    const int team = userScored._pTeamId();
    if (ControllerCTF::_pExists()) ControllerCTF::_pInstance()->ShowCapture(team);
    MatchDisplay& hud = *MatchDisplay::Get();
    ShowTeamScores();
    // The other team's capture gets just its banner. The own team's also gets a line of news about
    // the scorer, in blue wording for team 0 and red for any other.
    if (team != OwnTeam())
        return hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_FLAG_2.TITLE",
                                              "IN_GAME_MESSAGING.EVENT_FLAG_2.SUBTITLE");
    hud.ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_FLAG_3.TITLE", "IN_GAME_MESSAGING.EVENT_FLAG_3.SUBTITLE");
    const std::string format = LocalisationFacade::Instance().GetString(
        team == 0 ? "IN_GAME_MESSAGING.EVENT_FLAG_CAPTURE_BLUE" : "IN_GAME_MESSAGING.EVENT_FLAG_CAPTURE_RED");
    hud.AddNews(ControllerNetworkGame::GetFormattedFlagMessage(userScored, format), eNewsIcon::NONE);
}

void RulesSeaCTF::ShowTeamScores() const {
    MatchDisplay& hud = *MatchDisplay::Get();
    const std::string format = LocalisationFacade::Instance().GetString("SCREEN_HUD.SCORE_FORMAT");
    // Goes through the teams by number rather than by ships, so a team without captures is shown
    // with 0.
    for (int team = 0; team < _ruleData._pMaxTeams; ++team)
        hud.SetTeamScore(eTeamId(team), Format(format, TeamScore(team), _targetScore));
}
