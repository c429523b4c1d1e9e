/*
 * Keeps one list of players and one of bots on each machine and answers who sails which ship.
 * Players come and go with the room's callbacks. Bots are made by the host, which then sends a
 * buffered call from which the other machines build their own entry. Ships are assigned by such
 * calls as well, but these go straight on to the running match. When the host changes, the new one
 * first clears up ships whose users are gone and then passes on those it still holds for other
 * players.
 */
#include "net/ControllerNetworkUsers.h"

#include <climits>

#include "actors/ActorDataProject.h"
#include "actors/ActorLogicProject.h"
#include "actors/ActorMessagesProject.h"
#include "net/NetworkConnectionManager.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/RunningMatch.h"
#include "runtime/core/Random.h"
#include "runtime/rooms/Rooms.h"

// The send methods at the end call these four by their names as text, so a new name has to be
// changed in both places.
DESCRIBE(ControllerNetworkUsers, NetBehaviourTovak, MessageReceive_Master_BotCreated,
         MessageReceive_Master_BotDestroyed, MessageReceive_Master_BoatAssigment,
         MessageReceive_Master_CharacterAssigment)

// ---- questions ----

template <class T>
T* ControllerNetworkUsers::Find(const List<T>& users, int userId) {
    const auto found = std::ranges::find(users, userId, [](const auto& user) { return user->_pUserId(); });
    return found == users.end() ? nullptr : found->get();
}

template <class Condition>
Ref<UserData> ControllerNetworkUsers::First(const Condition& fits) const {
    // The order of the two loops is a rule: a waiting player gets his ship before any bot does.
    for (const auto& user : _usersPlayer)
        if (fits(*user)) return user.get();
    for (const auto& user : _usersBot)
        if (fits(*user)) return user.get();
    return nullptr;
}

int ControllerNetworkUsers::_pNumberUsersInRoom() {
    // May be asked before the controller exists; the room then counts as empty.
    return _pExists() ? int(_pInstance()->_usersPlayer.size() + _pInstance()->_usersBot.size()) : 0;
}
bool ControllerNetworkUsers::_pRoomFull() { return _pNumberUsersInRoom() >= NetworkConnectionManager::_pMaxRoomSize(); }
int ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned() { return int(_pUsersWithBoatAssigned().size()); }

Ref<UserData> ControllerNetworkUsers::_pLocalPlayerUser() {
    if (!_pExists()) return nullptr;
    return Find(_pInstance()->_usersPlayer, NetworkConnectionManager::_pLocalPlayerActorNumber());
}

ControllerNetworkUsers::Users ControllerNetworkUsers::_pFullUserList() const {
    Users users;
    for (const auto& user : _usersPlayer) users.emplace_back(user.get());
    for (const auto& user : _usersBot) users.emplace_back(user.get());
    return users;
}

ControllerNetworkUsers::Users ControllerNetworkUsers::_pUsersWithBoatAssigned() {
    // Static, too, so it has to do without an instance.
    if (!_pExists()) return {};
    Users users = _pInstance()->_pFullUserList();
    std::erase_if(users, [](const Ref<UserData>& user) { return !user->_pHasActorAssigned(); });
    return users;
}

ControllerNetworkUsers::Users ControllerNetworkUsers::_pUsersBotInRoom() const {
    Users users;
    for (const auto& user : _usersBot) users.emplace_back(user.get());
    return users;
}

ControllerNetworkUsers::Users ControllerNetworkUsers::GetOrderedUsersByID() const {
    Users users = _pFullUserList();
    // Bots have negative numbers and so end up behind the players: 2, 1, -10, -11.
    std::ranges::sort(users, std::greater(), [](const Ref<UserData>& user) { return user->_pUserId(); });
    return users;
}

Ref<UserData> ControllerNetworkUsers::GetUserDataFromActorId(int actorId) const {
    if (actorId == GlobalDefines::INVALID_ID) return nullptr;  // else it would be somebody who waits for a ship
    return First([&](const UserData& user) { return user._pAssignedActorId() == actorId; });
}
Ref<UserData> ControllerNetworkUsers::GetUserDataFromNetworkId(int userId) const {
    return First([&](const UserData& user) { return user._pUserId() == userId; });
}
Ref<ActorLogicProject> ControllerNetworkUsers::GetActorAssignedToNetworkUserId(int userId) const {
    const Ref<UserData> user = GetUserDataFromNetworkId(userId);
    return user ? user->_pActorAssigned() : nullptr;
}
bool ControllerNetworkUsers::IsActorAssignedToBotUser(int actorId) const {
    // An actor id of INVALID_ID finds nobody, so the answer for it is false.
    const Ref<UserData> user = GetUserDataFromActorId(actorId);
    return user && user->_pIsUserBot();
}
bool ControllerNetworkUsers::DoesIdBelongToRealPlayer(int userId) const { return Find(_usersPlayer, userId); }
bool ControllerNetworkUsers::_pAnyRealPlayersLeftAlive() const {
    // Bots do not count, and with no players in the list the answer is false.
    return std::ranges::any_of(_usersPlayer, [](const auto& player) { return !player->_pWasKilledAtSea(); });
}

Ref<UserData> ControllerNetworkUsers::GetNextUserWaitingForBoat() const {
    if (!NetworkConnectionManager::_pIsMaster()) return nullptr;
    const GameModeData* const rules = RunningMatch::_pRuleData();
    // Without rules everybody may come back. Where they forbid it, whoever was killed at sea is
    // passed over though he has no ship, else he would be given a new one.
    const bool canRespawn = !rules || rules->_pCanRespawn();
    return First(
        [&](const UserData& user) { return !user._pHasActorAssigned() && (canRespawn || !user._pWasKilledAtSea()); });
}

// emplace leaves an entry that is already there, so a second time for the same user changes
// nothing until the room is left or another is joined.
void ControllerNetworkUsers::AddUserArrivalTime(int userId, float time) { _userArrivalTimes.emplace(userId, time); }

ControllerNetworkUsers::Users ControllerNetworkUsers::GetUsersOrderedByArrival() const {
    Users users = _pFullUserList();
    // Users without a time get the largest float. The sort is stable, so among them, as among
    // equal times, players stay before bots. With 3 s for player 1, none for player 2 and 1 s for
    // bot -10, the order is -10, 1, 2.
    std::ranges::stable_sort(users, {}, [this](const Ref<UserData>& user) {
        const auto found = _userArrivalTimes.find(user->_pUserId());
        return found == _userArrivalTimes.end() ? std::numeric_limits<float>::max() : found->second;
    });
    return users;
}

// ---- players come and go ----

void ControllerNetworkUsers::UpdateLocalPlayerLoadoutData() const {
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    // Each id is read once and used for its level, too, so that a level always belongs to the ship
    // or crew sent beside it.
    const std::string ship = ControllerLoadout::_pShipInternalId(), crew1 = ControllerLoadout::_pCrew1InternalId(),
                      crew2 = ControllerLoadout::_pCrew2InternalId();
    Rooms::SetPlayerProperties({{GlobalDefines::CUSTOM_PROPS_KEY__SHIP, ship},
                                {GlobalDefines::CUSTOM_PROPS_KEY__CREW1, crew1},
                                {GlobalDefines::CUSTOM_PROPS_KEY__CREW2, crew2},
                                {GlobalDefines::CUSTOM_PROPS_KEY__SHIP_LEVEL, profile.GetLoadoutObjectLevel(ship)},
                                {GlobalDefines::CUSTOM_PROPS_KEY__CREW1_LEVEL, profile.GetLoadoutObjectLevel(crew1)},
                                {GlobalDefines::CUSTOM_PROPS_KEY__CREW2_LEVEL, profile.GetLoadoutObjectLevel(crew2)},
                                {GlobalDefines::CUSTOM_PROPS_KEY__SHIP_SKIN, ControllerLoadout::GetShipSkinIdx(ship)},
                                {GlobalDefines::CUSTOM_PROPS_KEY__AVATAR_ID, profile._pAvatarIndex()}});
}

void ControllerNetworkUsers::OnRoomJoined() {
    _usersBot.clear();
    _userArrivalTimes.clear();
    // Here are still the players of the last room, since OnRoomLeft keeps them. Without this they
    // would be mixed with the new ones.
    _usersPlayer.clear();
    for (const NetPlayerPtr& player : Rooms::Players())
        _usersPlayer.push_back(std::make_unique<UserDataPlayer>(player->Number(), player));
}

// The players stay: the results may still be shown.
void ControllerNetworkUsers::OnRoomLeft() {
    _usersBot.clear();
    _userArrivalTimes.clear();
}

void ControllerNetworkUsers::OnUserEntered(const NetPlayerPtr& player) {
    if (!player) return;
    // A number that is already listed gets only the new player object. Its entry stays the same
    // one, no second is made, and the match is not told of a new player.
    if (UserDataPlayer* const known = Find(_usersPlayer, player->Number())) {
        Log::Warning("ControllerNetworkUsers - player joined room with already used actor number, bad", this);
        return known->_pPlayer(player);
    }
    _usersPlayer.push_back(std::make_unique<UserDataPlayer>(player->Number(), player));
    // Told last, so that the match can already find the user in the lists.
    if (const auto& match = RunningMatch::Get()) match->OnPlayerJoinedGame(*_usersPlayer.back());
}

void ControllerNetworkUsers::OnUserLeft(const NetPlayerPtr& player) {
    if (!player) return;
    UserDataPlayer* const user = Find(_usersPlayer, player->Number());
    if (!user)
        return Log::Warning("ControllerNetworkUsers - player left room that is not in the user data list, bad", this);
    // Must come before the removal, which destroys the entry: the match gets a reference to it and
    // can still find the user by his number.
    if (const auto& match = RunningMatch::Get()) match->OnPlayerLeftGame(*user);
    std::erase_if(_usersPlayer, [&](const auto& other) { return other.get() == user; });
}

void ControllerNetworkUsers::OnPlayerPropertiesChanged(const NetPlayerPtr& player, const RoomTable& changed) {
    // A change for somebody who is not listed is dropped.
    if (UserDataPlayer* const user = player ? Find(_usersPlayer, player->Number()) : nullptr)
        user->UpatePlayerCustomData(changed);
}

// ---- what a host that is lost leaves undone ----

void ControllerNetworkUsers::OnHostSwitched(const NetPlayerPtr&) {
    // Each machine may hear of the change, but only the one that is host now may act, else several
    // would clear up the same ships.
    if (!NetworkConnectionManager::_pIsMaster()) return;
    PutAwayShipsOfLeavers();
    HandOverShips();
}

// It may have been lost together with others.
void ControllerNetworkUsers::PutAwayShipsOfLeavers() const {
    // Goes over a copy, so the loop holds even if ReturnActor changes the list of ids.
    for (const int id : std::vector(ActorDataBase::_pActorIds())) {
        ActorLogicProject* const actor = ActorDataProject::FindActorProject(id);
        // A ship with INVALID_ID has nobody in control and is not a leaver's, so it stays.
        const bool isSailed = actor && actor->_pIsNetworkedActor() && actor->_pIsInUse() &&
                              actor->_pNetworkIdOfUserInControl() != GlobalDefines::INVALID_ID;
        // Both lists are searched, so bots keep their ships. If player 3 is gone, a ship under 3
        // is put away, while one under -10 stays as long as that bot is listed.
        if (isSailed && !GetUserDataFromNetworkId(actor->_pNetworkIdOfUserInControl())) actor->ReturnActor();
    }
}

// A player gets the new ship's ownership a moment after the ship.
void ControllerNetworkUsers::HandOverShips() const {
    // Only players are gone through: the ships of bots are left with whoever has them.
    for (const auto& user : _usersPlayer) {
        const Ref<ActorLogicProject> ship = user->_pActorAssigned();
        ActorMessagesProject* const messages = ship ? ship->_pActorMsgsProject() : nullptr;
        // A ship counts as its player's own from the first moment; the view tells who really has it.
        if (messages && !user->_pIsLocalClient() && messages->_pIsLocalActor())
            messages->TransferOwnershipImmediate(user->_pPlayer());
    }
}

// ---- bots ----

UserDataBot& ControllerNetworkUsers::AddBot(int userId, const std::string& nickName) {
    // The list holds pointers, so this reference stays good when more bots are added, until this
    // bot itself is removed.
    UserDataBot& bot = *_usersBot.emplace_back(std::make_unique<UserDataBot>(userId, nickName));
    // The call that tells of a new bot carries no avatar. Each machine draws its own, so one bot
    // may look different on two of them.
    bot._pAvatarId(LooksRandom::Int(0, GameData::_pInstance()->_pNumAvatars()));
    return bot;
}

Ref<UserData> ControllerNetworkUsers::FabricateBotNetworkUserFromLobby(bool /*showJoinedEventMessage*/,
                                                                       bool useFtueSettings) {
    if (_pRoomFull() || !NetworkConnectionManager::_pIsMaster()) return nullptr;
    // Counts down from -10: the first bot gets -10 and the next one -11. The counter is not set
    // back for a new room.
    const Ref<UserDataBot> bot = AddBot(_nextBotNetworkId--, GameData::_pInstance()->GetNextBotPlayerNickName());
    // Must be done before the ids are read for the call below, else the other machines would get
    // another loadout than the host.
    if (useFtueSettings) bot->_pLoadout(ControllerLoadout::GetFtueBotLoadoutDict());
    _OnBotAddedToRoom(*bot);
    // The call comes back to the host as well, which knows the bot by then and ignores it.
    MessageSend_AllBuffered_BotCreated(
        bot->_pUserId(), bot->_pNickName(), bot->GetLoadoutInternalId(eLoadOutObject::SHIP),
        bot->GetLoadoutInternalId(eLoadOutObject::CREW_1), bot->GetLoadoutInternalId(eLoadOutObject::CREW_2));
    ChangeMaximum(-1);
    if (const auto& match = RunningMatch::Get()) match->OnBotJoinedGame(*bot);
    return bot;
}

// A bot takes a seat, so that players and bots together fit into the room. On the free sea bots make way for whoever
// comes, and a room that had fewer seats would never be found.
void ControllerNetworkUsers::ChangeMaximum(int seats) const {
    // With room for 8 and two bots, 6 seats are open. A third bot makes it 5, and its removal 6
    // again. The clamp keeps at least one seat, and never more than the room may have.
    if (NetworkConnectionManager::_pIsMaster() && RunningMatch::_pGameMode() != eGameModes::FREE_MODE)
        Rooms::SetMaxPlayers(std::clamp(Rooms::MaxPlayers() + seats, 1, NetworkConnectionManager::_pMaxRoomSize()));
}

void ControllerNetworkUsers::MessageReceive_Master_BotCreated(int networkId, const std::string& nickName,
                                                              const std::string& shipInternalId,
                                                              const std::string& crew1InternalId,
                                                              const std::string& crew2InternalId) {
    if (networkId >= 0) return;  // that is a player's
    const bool isKnown = Find(_usersBot, networkId);
    // Has to come before the part that replaces a known bot, or the host would throw away its own
    // entry and make it anew.
    if (isKnown && NetworkConnectionManager::_pIsMaster()) return;                               // made here
    if (!isKnown && int(_usersBot.size()) >= NetworkConnectionManager::_pMaxRoomSize()) return;  // no room has more
    constexpr int Lowest = INT_MIN / 2;  // a host may tell any number: nobody counts on from a lower one
    // Every machine keeps up with the host's count, so that it can go on from there as the next
    // host without giving a number twice. If the counter is at -11 and bot -14 is told, it goes to
    // -15. A higher number, such as -10, leaves it alone. The bound also keeps the subtraction
    // from overflowing.
    if (networkId > Lowest) _nextBotNetworkId = std::min(_nextBotNetworkId, networkId - 1);
    GameData::_pInstance()->RemovePlayerAiNameFromList(nickName);
    if (isKnown) {
        Log::Warning("ControllerNetworkUsers - network id for ai bot already iun use! error mismatch", this);
        // What the host tells replaces the old entry. It must go before the new one is added,
        // since both have the same number and this would remove both.
        std::erase_if(_usersBot, [&](const auto& bot) { return bot->_pUserId() == networkId; });
    }
    UserDataBot& bot = AddBot(networkId, nickName);
    bot.ManualSetLoadoutObjectType(eLoadOutObject::SHIP, shipInternalId);
    bot.ManualSetLoadoutObjectType(eLoadOutObject::CREW_1, crew1InternalId);
    bot.ManualSetLoadoutObjectType(eLoadOutObject::CREW_2, crew2InternalId);
    // The match hears of the bot only now, when its ship and crew are set.
    if (const auto& match = RunningMatch::Get()) match->OnBotJoinedGame(bot);
}

// Several machines may ask for the same removal.
void ControllerNetworkUsers::MessageReceive_Master_BotDestroyed(int networkId, const std::string& nickName) {
    GameData::_pInstance()->RemovePlayerAiNameFromList(nickName);
    // The first call takes the bot out. A later one finds nobody, so the seat is given back only
    // once.
    if (const UserDataBot* const bot = Find(_usersBot, networkId)) ReturnBotUser(*bot);
}

void ControllerNetworkUsers::ReturnBotUser(const UserData& user) {
    // Looked for by number, not by address, so any user object with the bot's number will do.
    const auto place = std::ranges::find(_usersBot, user._pUserId(), [](const auto& bot) { return bot->_pUserId(); });
    if (place == _usersBot.end()) return;
    // Taken out of the list but kept alive until the method ends. Listeners and the match still
    // get a whole object, while the counts no longer include it. The user passed in may be this
    // very object, and erasing it at once would leave that reference hanging.
    const std::unique_ptr<UserDataBot> bot = std::move(*place);
    _usersBot.erase(place);
    _OnBotRemovedFromRoom(*bot);
    // Gives back the seat that was taken when the bot was made. It has an effect on the host only,
    // though each machine comes through here.
    ChangeMaximum(+1);
    if (const auto& match = RunningMatch::Get()) match->OnBotLeftGame(*bot);
}

// ---- how a user comes to a ship ----

void ControllerNetworkUsers::MessageReceive_Master_BoatAssigment(int userId, int actorId, int spawnPointIndex) {
    // The lists here are not touched: the match gets the numbers and does the rest. A call that
    // arrives when no match runs is dropped.
    if (const auto& match = RunningMatch::Get()) match->OnBoatAssigned(userId, actorId, spawnPointIndex);
}
void ControllerNetworkUsers::MessageReceive_Master_CharacterAssigment(int userId, int actorId, int spawnPointIndex) {
    if (const auto& match = RunningMatch::Get()) match->OnCharacterAssigned(userId, actorId, spawnPointIndex);
}

// ---- what the host tells ----

void ControllerNetworkUsers::MessageSend_AllBuffered_BotCreated(int networkId, const std::string& nickName,
                                                                const std::string& shipInternalId,
                                                                const std::string& crew1InternalId,
                                                                const std::string& crew2InternalId) {
    // Without a net view nothing is sent, and the bot is known to the host alone. The values stand
    // in the order of the receiver's parameters and have to be changed together with them.
    if (_pNetView())
        _pNetView()->Call("MessageReceive_Master_BotCreated", CallTarget::ALL_BUFFERED_VIA_SERVER, true, networkId,
                          nickName, shipInternalId, crew1InternalId, crew2InternalId);
}
void ControllerNetworkUsers::MessageSend_AllBuffered_BotDestroyed(int networkId, const std::string& nickName) {
    // Only asks for the removal. The entry goes when the call arrives, on the sender as on the
    // others.
    if (_pNetView())
        _pNetView()->Call("MessageReceive_Master_BotDestroyed", CallTarget::ALL_BUFFERED_VIA_SERVER, true, networkId,
                          nickName);
}
void ControllerNetworkUsers::MessageSend_AllBuffered_ActorAssignment(int userId, int actorId, int spawnPointIndex,
                                                                     bool boat) {
    // Both kinds of assignment carry the same three numbers, so the flag is not sent: it only
    // picks the method that is called.
    if (_pNetView())
        _pNetView()->Call(boat ? "MessageReceive_Master_BoatAssigment" : "MessageReceive_Master_CharacterAssigment",
                          CallTarget::ALL_BUFFERED_VIA_SERVER, true, userId, actorId, spawnPointIndex);
}
