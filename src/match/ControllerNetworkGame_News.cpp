// What the player reads of the others: who was sunk and by whom, who has left, who has a flag.
#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/Harm.h"
#include "runtime/interface/RichLabel.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorLogicBoat.h"

void ControllerNetworkGame::TellOfDeath(const Ref<UserData>& deceased, const UserData* killer, int actorIdKiller,
                                        bool manualLeave) {
    MatchDisplay& hud = *MatchDisplay::Get();
    if (killer && killer->_pIsUserLocalPlayer()) {
        hud._pPlayerKills(std::to_string(killer->_pNumKills()));
        hud.ShowShipSunk(deceased->_pNickName());
    }
    const bool hasLeft = actorIdKiller == -1 && manualLeave;
    // Every machine has a ghost ship of its own; all others who can sink somebody have a view in the room.
    const bool isByGhost = actorIdKiller != -1 && !NetViews::Find(actorIdKiller);
    const std::string news = killer      ? GetFormattedKillMessage(*killer, *deceased)
                             : hasLeft   ? GetFormattedLeaveMessage(*deceased)
                             : isByGhost ? GetFormattedGhostMessage(*deceased)
                                         : GetFormattedSuicideMessage(*deceased);
    const auto ship = deceased->_pActorAssigned().As<ActorLogicBoat>();
    // What the storm does to a ship is in the ship's own name.
    const eHarm by = manualLeave || !ship                 ? eHarm::NONE
                     : ship->_pIdActor() == actorIdKiller ? eHarm::STORM
                                                          : ship->_pWounds()._pLast();
    hud.AddNews(news, hasLeft ? eNewsIcon::DISCONNECTION : eNewsIcon::SKULL, by);

    // Who has beaten the last one out into the storm has won by his own blow.
    const Ref<UserData> rival =
        by == eHarm::STORM && ship
            ? ControllerNetworkUsers::_pInstance()->GetUserDataFromActorId(ship->_pWounds()._pLastDamager())
            : nullptr;

    // The large words have room to name storm and kraken.
    const std::string bySea = killer || manualLeave ? "" : GetFormattedHarmMessage(*deceased, by);
    const std::string& story = bySea.empty() ? news : bySea;
    const bool isPlayersDoing = rival && rival->_pIsUserLocalPlayer();
    _finale.RememberSunk(deceased, isPlayersDoing ? eHarm::NONE : by,
                         isPlayersDoing || (killer && killer->_pIsUserLocalPlayer())
                             ? RichLabel::Escape(deceased->_pNickName())
                             : story);
    if (!deceased->_pIsUserLocalPlayer() || manualLeave) return;
    // He has seen the last blow, and reads of that. What helps is about the worst.
    const eHarm worst = ship ? ship->_pWounds()._pWorst() : eHarm::NONE;
    hud.ShowOwnShipSunk(story,
                        killer ? MatchDisplay::Foe{killer->_pAvatarId(), killer->_pNickName()} : MatchDisplay::Foe{},
                        by, worst != eHarm::NONE ? worst : by, IsOnlyOneLeftOfMany());
}

bool ControllerNetworkGame::IsOnlyOneLeftOfMany() const {
    if (!_currentGameRules || _currentGameRules->_pCanRespawn() || !_currentGameRules->IsGoodPlace(2)) return false;
    const auto users = ControllerNetworkUsers::_pUsersWithBoatAssigned();
    return users.size() > 3 &&
           std::ranges::count_if(users, [](const auto& user) { return !user->_pWasKilledAtSea(); }) == 1;
}

void ControllerNetworkGame::OnFlagTaken(const UserData& user) {
    const std::string text =
        LocalisationFacade::Instance().GetString(user._pTeamId() != 0 ? "IN_GAME_MESSAGING.EVENT_FLAG_PICKEDUP_RED"
                                                                      : "IN_GAME_MESSAGING.EVENT_FLAG_PICKEDUP_BLUE");
    const std::string news = GetFormattedFlagMessage(user, text);
    const bool isOurs = LocalUser() && LocalUser()->_pTeamId() == user._pTeamId();
    MatchDisplay::Get()->AddNews(news, eNewsIcon::NONE);
    MatchDisplay::Get()->ShowTurn(
        isOurs ? "IN_GAME_MESSAGING.EVENT_FLAG_TAKEN.TITLE" : "IN_GAME_MESSAGING.EVENT_FLAG_STOLEN.TITLE",
        user._pIsUserLocalPlayer()
            ? LocalisationFacade::Instance().GetString("IN_GAME_MESSAGING.EVENT_FLAG_START.SUBTITLE")
            : news,
        isOurs);
}

// ---- lines for the feed ----

namespace {

constexpr const char *LossColour = "#FE5991", *FlagColour = "#FFE45F";

template <class... Users>
std::string FeedLine(const char* colour, const std::string& format, const Users&... users) {
    return Format("<color=" + std::string(colour) + ">" + format + "</color>",
                  "<color=white>" + RichLabel::Escape(users._pNickName()) + "</color>" ...);
}

}  // namespace

std::string ControllerNetworkGame::GetFormattedKillMessage(const UserData& killer, const UserData& deceased) {
    return FeedLine(LossColour, LocalisationHelper::GetRandomKilledString(), killer, deceased);
}
std::string ControllerNetworkGame::GetFormattedSuicideMessage(const UserData& deceased) {
    return FeedLine(LossColour, LocalisationHelper::GetRandomSuicideString(), deceased);
}
std::string ControllerNetworkGame::GetFormattedGhostMessage(const UserData& deceased) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("SUNK_BY_GHOST_MESSAGE"), deceased);
}
std::string ControllerNetworkGame::GetFormattedHarmMessage(const UserData& deceased, eHarm by) {
    const std::string& key = HarmCatalogue::Of(by)._sunkLocKey;
    return key.empty() ? key : FeedLine(LossColour, LocalisationFacade::Instance().GetString(key), deceased);
}
std::string ControllerNetworkGame::GetFormattedLeaveMessage(const UserData& user) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("LEFT_GAME_MESSAGE"), user);
}
std::string ControllerNetworkGame::GetFormattedFlagMessage(const UserData& player, const std::string& format) {
    return FeedLine(FlagColour, format, player);
}
