/*
 * Fills one row for lists of players, either from a user in the match or with invented values. The
 * row is a snapshot: time, kills and score are copied when it is made and don't follow the match,
 * though a real row keeps a reference to its user. The bot mark is added only when the name is
 * displayed.
 */
#include "match/LeaderboardEntryUserData.h"

#include "match/ControllerNetworkGame.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "ships/ActorLogicBoat.h"

namespace {

// Its result turns into an empty optional, so each check below can log and leave in one line.
std::nullopt_t Refuse(const char* reason) {
    Log::Error(reason);
    return std::nullopt;
}

// Small numbers are the most frequent ones.
int MadeUpCount(float digits) { return int(std::pow(10.0f, LooksRandom::Float(0, digits))) - 1; }

}  // namespace

std::optional<LeaderboardEntryUserData> LeaderboardEntryUserData::FromNetworkUserData(const Ref<UserData>& userData) {
    if (!userData) return Refuse("userData is null!");
    const Ref<ActorLogicProject> actor = userData->_pActorAssigned();
    if (!actor) return Refuse("userData._pActorAssigned is null!");
    const Ref<ActorLogicBoat> ship = actor.As<ActorLogicBoat>();
    if (!ship) return Refuse("userData._pActorAssigned is not of type ActorLogicBoat!");
    // Nothing here reads the messages object, but a ship without one gets no row.
    if (!ship->_pActorMsgsBoat()) return Refuse("userData._pActorAssigned._pActorMsgsBoat is null!");
    const auto& match = ControllerNetworkGame::_pInstance();
    // No match or no rules is no error: the row is made with an empty score.
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    return LeaderboardEntryUserData{
        ._isLocalPlayer = userData->_pIsUserLocalPlayer(),
        ._avatarId = userData->_pAvatarId(),
        ._nickName = userData->_pNickName(),
        ._isBot = userData->_pIsUserBot(),
        ._timeAlive = TimeSpan::FromSeconds(userData->_pTimeAlive()),
        ._kills = userData->_pNumKills(),
        ._score = rules ? rules->ScoreText(*userData) : "",
        ._data = userData,
    };
}

LeaderboardEntryUserData LeaderboardEntryUserData::GetTestData(bool isLocalPlayer) {
    const auto& profile = ControllerPlayerProfile::_pInstance();
    // The invented names and avatars come from here, so the game data must be loaded; the row of
    // the local player needs the profile instead.
    const Ref<GameData> data = GameData::_pInstance();
    return {
        ._isLocalPlayer = isLocalPlayer,
        ._avatarId = isLocalPlayer ? profile->_pAvatarIndex() : LooksRandom::Int(0, data->_pNumAvatars()),
        ._nickName = isLocalPlayer ? profile->_pPlayerName() : data->GetNextBotPlayerNickName(),
        ._isBot = !isLocalPlayer && LooksRandom::Float(0, 1) < 0.25f,
        ._timeAlive = TimeSpan::FromSeconds(LooksRandom::Float(0, 3600)),
        ._kills = MadeUpCount(2),
        ._score = LocalisationFacade::Instance().PrintWhole(MadeUpCount(4)),
        ._data = nullptr,
    };
}

// _nickName itself stays unmarked, so calling this again doesn't add a second suffix.
std::string LeaderboardEntryUserData::_pDisplayName() const {
    return _isBot ? _nickName + LocalisationHelper::_pBotSuffix() : _nickName;
}
