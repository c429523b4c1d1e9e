// What the player reads of the others: who was sunk and by whom, who has left, who has a flag.
#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "runtime/interface/RichLabel.h"

// A killer who is a user gives a kill line. Without one, id -1 and a manual leave give the leave
// line with its own icon. What remains, such as a ship sunk by an actor that is no user, gets the
// suicide line and the skull.
void ControllerNetworkGame::TellOfDeath(const Ref<UserData>& deceased, const UserData* killer, int actorIdKiller,
                                        bool manualLeave) {
    MatchDisplay& hud = *MatchDisplay::Get();
    // The number is shown as it stands, so the kill must have been counted before this call.
    if (killer && killer->_pIsUserLocalPlayer()) hud._pPlayerKills(std::to_string(killer->_pNumKills()));
    const bool hasLeft = actorIdKiller == -1 && manualLeave;
    hud.AddNews(killer    ? GetFormattedKillMessage(*killer, *deceased)
                : hasLeft ? GetFormattedLeaveMessage(*deceased)
                          : GetFormattedSuicideMessage(*deceased),
                hasLeft ? eNewsIcon::DISCONNECTION : eNewsIcon::SKULL);
}

void ControllerNetworkGame::OnFlagTaken(const UserData& user) {
    // Team 0 gets the text ending in BLUE, any other team the one ending in RED.
    const std::string text =
        LocalisationFacade::Instance().GetString(user._pTeamId() != 0 ? "IN_GAME_MESSAGING.EVENT_FLAG_PICKEDUP_RED"
                                                                      : "IN_GAME_MESSAGING.EVENT_FLAG_PICKEDUP_BLUE");
    MatchDisplay::Get()->AddNews(GetFormattedFlagMessage(user, text), eNewsIcon::NONE);
}

// ---- lines for the feed ----

namespace {

constexpr const char *LossColour = "#FE5991", *FlagColour = "#FFE45F";

// The line has one colour and each name in it is white. There is one argument per user, in the
// order given, and the format's places are filled in that order. Names are escaped because players
// choose them, and markup in a name would otherwise change the line. The format itself is not
// escaped.
template <class... Users>
std::string FeedLine(const char* colour, const std::string& format, const Users&... users) {
    return Format("<color=" + std::string(colour) + ">" + format + "</color>",
                  "<color=white>" + RichLabel::Escape(users._pNickName()) + "</color>" ...);
}

}  // namespace

std::string ControllerNetworkGame::GetFormattedKillMessage(const UserData& killer, const UserData& deceased) {
    // Killer first, deceased second: the localised strings count on it. The wording is drawn anew
    // for each call.
    return FeedLine(LossColour, LocalisationHelper::GetRandomKilledString(), killer, deceased);
}
std::string ControllerNetworkGame::GetFormattedSuicideMessage(const UserData& deceased) {
    return FeedLine(LossColour, LocalisationHelper::GetRandomSuicideString(), deceased);
}
std::string ControllerNetworkGame::GetFormattedLeaveMessage(const UserData& user) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("LEFT_GAME_MESSAGE"), user);
}
std::string ControllerNetworkGame::GetFormattedFlagMessage(const UserData& player, const std::string& format) {
    return FeedLine(FlagColour, format, player);
}
