// One captain of the tests with several processes: the whole game, without window, title and home screen. He answers
// "state" with all that the machines of a room must agree on, "clock" with the seconds of play and the next storm,
// "place" with the one that he reads in the end:
//
//     captain ASSETS PORT NAME
#include <iostream>

#include "../../runtime/rooms/Orders.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "islands/ControllerIslandHop.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/RulesSeaCTF.h"
#include "match/RulesSeaEvent.h"
#include "match/RulesSeaKOTH.h"
#include "match/SeaCapturePoint.h"
#include "match/SeaCtfFlagObj.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "progression/GameData.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Application.h"
#include "runtime/core/Random.h"
#include "runtime/rooms/RoomSettings.h"
#include "runtime/rooms/SteadyTime.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "weather/ControllerBattleArea.h"

namespace {

// LoadArena asks for this scene while the room has none. The order "scene X" replaces the name, so
// it has to come before the room has its scene.
std::string arena = "Sea_Arena_Tropical_TropicalSands";

// What the connecting screen does; the first host may leave before he has.
void LoadArena() {
    // Runs after each step of the game, so whichever machine is master while the room has no scene
    // makes the request. Once the room names a scene this does nothing, and a new master does not
    // load it a second time.
    if (NetworkConnectionManager::_pIsMaster() && Rooms::RoomScene().empty())
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork(arena);
}

// In the weekly events: who has what, and of each user the score, the team, and whether the ship is on its way back.
std::string EventState() {
    // In a game without such rules the part is left out, and State joins its other parts as usual.
    const auto rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules().As<RulesSeaEvent>();
    if (!rules) return "";
    std::string state;
    for (const SeaCtfFlagObj* flag : SceneObject::FindAll<SeaCtfFlagObj>()) {
        // A carried flag is told by the user number of its carrier, a free one by its place in
        // whole units. The place of a moving ship would differ a little from machine to machine,
        // while the number must not.
        const Ref<ActorLogicBoat> ship = flag->FindCarrier();
        const Vec3 place = flag->transform().Position();
        state += "; " + flag->transform().Parent()->Object().Name +
                 (ship ? "'s with " + ToText(ship->_pNetworkIdOfUserInControl())
                       : Format("'s at {0:0},{1:0}", place.x, place.z));
    }
    bool isHeld = false;  // then the teams' points rise
    for (const SeaCapturePoint* point : SceneObject::FindAll<SeaCapturePoint>()) {
        state += Format("; {0} of {1}", point->Object().Name, point->_pOccupyingTeam());
        isHeld = isHeld || point->_pOccupyingTeam() >= 0;
    }
    // While a point is held the sums grow from moment to moment, and two machines asked one after
    // the other would seem to disagree. So they are told only when no team holds a point.
    if (const auto hill = rules.As<RulesSeaKOTH>(); hill && !isHeld)
        state += Format("; teams {0:0} {1:0}", hill->GetTeamScore(0), hill->GetTeamScore(1));
    if (rules.As<RulesSeaCTF>()) state += "; led by " + ToText(rules->FindWinner());
    state += "; scores";
    // The assigned actor is used without a check, so this counts on the list holding only users
    // that have a ship.
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pUsersWithBoatAssigned())
        state += Format(" {0}:{1:0},{2}{3}", user->_pUserId(), rules->Score(*user), user->_pTeamId(),
                        user->_pActorAssigned()->_pIsAlive() ? "" : " sunk");
    return state;
}

// Actor is ActorLogicBoat at sea and ActorLogicCharacter on foot. A user reads like "
// 3*=1,Ship01,Anna": user 3, who is the master, has actor 1, then follow his ship and his name. A
// "?" after the actor's number tells that the number is known but the actor is not there yet.
template <class Actor>
std::string UsersAnd(const char* actors) {
    std::string state = Rooms::RoomName() + " for " + ToText(Rooms::MaxPlayers()) + "; users";
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList())
        state += " " + ToText(user->_pUserId()) + (user->_pIsMasterClient() ? "*" : "") + "=" +
                 ToText(user->_pAssignedActorId()) + (user->_pHasActorAssigned() ? "" : "?") + "," +
                 user->GetLoadoutInternalId(eLoadOutObject::SHIP) + "," + user->_pNickName();
    // FindAll may give the actors in another order on each machine. The map sorts them by their
    // number, so that equal rooms give equal texts. Inactive actors are looked for as well, and
    // stand there as "free".
    std::map<int, std::string> places;
    for (const auto* actor : SceneObject::FindAll<Actor>(true))
        places[actor->_pIdActor()] =
            actor->Object().IsActive()
                ? "of " + ToText(actor->_pNetViewActorNumber()) + " for " + ToText(actor->_pNetworkIdOfUserInControl())
                : "free";
    state += std::string("; ") + actors;
    for (const auto& [id, place] : places) state += " " + ToText(id) + " " + place + ",";
    return state;
}

// On foot the end tells who has won.
std::string RaceState(const ControllerNetworkGameIsland& race) {
    // The comparison relies on the order of the enum: GAME_OVER and what comes after it count as
    // the end.
    if (race._pStateCurrent() < ControllerNetworkGameIsland::eState::GAME_OVER)
        return UsersAnd<ActorLogicCharacter>("ships") + "; " + (race._pGameStarted() ? "RUNNING" : "GATHERING");
    return "won by " + (race._pWinner() ? race._pWinner()->_pNickName() : "nobody");
}
// How far each has come, in hundredths of the track.
std::string RaceProgress() {
    std::string progress;
    // The cast cuts off and does not round: 0.379 of the track gives 37.
    for (const auto* runner : SceneObject::FindAll<ActorLogicCharacter>())
        progress += ToText(int(runner->_pActorVisCharacter()->_pDistTrackSplineNorm() * 100)) + " ";
    return progress;
}

// The race on foot is asked first, then the game at sea. Without a room, or before either game
// exists, the bare state of the room is the answer, so a test can ask at any time and wait for the
// text it wants.
std::string State() {
    if (Rooms::IsInRoom() && ControllerNetworkGameIsland::_pExists())
        return RaceState(*ControllerNetworkGameIsland::_pInstance());
    if (!Rooms::IsInRoom() || !ControllerNetworkGame::_pExists()) return ToText(Rooms::State());
    std::string state = UsersAnd<ActorLogicBoat>("ships");
    const ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    if (game._pCurrentGameState() < ControllerNetworkGame::eState::GAME_OVER)
        return state + EventState() + "; " + ToText(game._pCurrentGameState());
    // What was gathered above is thrown away: at the end only the names count, in the order of the
    // results.
    state = "over:";
    for (const Ref<UserData>& user : game._pCurrentGameRules()->GetResultsOrder(-1)) state += " " + user->_pNickName();
    return state;
}

// Needs a game at sea with its battle area; unlike State it does not ask whether they exist.
std::string Clock() {
    return ToText(ControllerNetworkGame::_pInstance()->_pGameTime()) + " " +
           ControllerBattleArea::_pInstance()->_pTimeTillNextShrinkPrint();
}

// When the treasure island has been in which state: "RISING 12.3 RISEN 18.3 ".
std::string IslandStory() {
    // The story lives as long as the process. The main loop calls this after each step so that a
    // change is written down with the time at which it was seen; the order "island" then reads
    // what has been gathered.
    static std::string story;
    const auto& game = ControllerNetworkGame::_pInstance();
    const auto island = game && game->_pGamePlayActive() ? game->_pTreasureIsland() : nullptr;
    static int last = -1;
    // std::exchange stores the new state and gives back the one before. With 1 stored and the
    // island in state 2 it yields 1, which differs, so a line is added; at the next call it yields
    // 2 and nothing happens. The start value -1 lets the first state be written, too.
    if (island && std::exchange(last, int(island->_pCurrentIslandState())) != int(island->_pCurrentIslandState()))
        story += ToText(island->_pCurrentIslandState()) + " " + ToText(SteadyNow()) + " ";
    return story;
}

// Those that are not on their islands.
std::string Chests() {
    // The text is also empty while no play is active, so an empty answer means something only
    // during the game.
    std::string chests;
    if (ControllerNetworkGame::_pGamePlayActive())
        for (const ControllerPickupsInArea* area : SceneObject::FindAll<ControllerPickupsInArea>(true))
            chests += area->ChestState();
    return chests;
}

// As the results show it, whatever comes late.
int PlaceInTheEnd() {
    // 0 stands for "not over yet". Positions count from 0, hence the + 1: position 0 becomes place
    // 1. The first place found is kept, and as the main loop asks after each step, it is taken as
    // soon as the game is over.
    static int place = 0;
    if (place == 0 && ControllerNetworkGame::_pIsOver())
        place = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetPlayersPosition(-1) + 1;
    return place;
}

// The ship of that user, on the machine that sails it.
Ref<ActorLogicProject> ShipOf(int userId) {
    // Null for an unknown user, for one without a ship, and for a ship that another machine sails.
    // So an order to sink or put a ship can go to all captains, and just the one that sails it
    // acts.
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId);
    const Ref<ActorLogicProject> ship = user ? user->_pActorAssigned() : nullptr;
    return ship && ship->_pIsLocalActor() ? ship : nullptr;
}
// Where it is, as this machine sees it.
std::string PlaceOf(int userId) {
    // Unlike ShipOf this does not ask who sails the ship, so the answers of several machines can
    // be compared. Without a ship the text is empty.
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId);
    const Ref<ActorLogicProject> ship = user ? user->_pActorAssigned() : nullptr;
    return ship ? Format("{0:0},{1:0}", ship->_pPosition().x, ship->_pPosition().z) : "";
}
// The message wants the number of the killer's actor, not that of the user, so it is looked up
// first. If no user has the number killerId, -1 is sent.
void Sink(int userId, int killerId) {
    const Ref<UserData> killer = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(killerId);
    if (const auto ship = ShipOf(userId))
        ship->_pActorMessages()->MessageSend_AllInstances_OnDeath(killer ? killer->_pAssignedActorId() : -1);
}
// There a ship stays.
void Put(int userId, Vec3 place) {
    // Switched off for good, even where the ship belongs to another machine; otherwise the ship
    // could sail on by itself from its new place.
    GameData::_pInstance()->_autoSail = false;
    const Ref<ActorLogicProject> ship = ShipOf(userId);
    // First the new place, then the stop, so that the speed from before does not carry the ship
    // away again.
    if (ship) ship->Teleport(place, Vec3::Forward());
    if (const auto boat = ship.As<ActorLogicBoat>()) boat->StopMovement();
}

// Carries out one order. Answers start with "state " and end with std::endl, which flushes, so
// that the process that waits for the line gets it at once. An order that fits no branch, or "no
// bot" without a bot, is passed over in silence.
void Obey(const std::string& order) {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const auto& game = ControllerNetworkGame::_pInstance();
    Vec3 place;
    // The zeros stay where sscanf fills nothing: "sink 3" sets the user alone and leaves the
    // killer at 0. "sink" is content with one number, while "put 3 10,-5" counts only when all
    // three are read.
    int user = 0, killer = 0;
    if (order.starts_with("scene ")) arena = order.substr(6);
    else if (order.starts_with("load ")) {
        // The order may go to all captains; only the master's machine loads the scene.
        if (NetworkConnectionManager::_pIsMaster())
            NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork(order.substr(5));
    } else if (order == "to sea") ControllerNetworkGameIsland::_pInstance()->GoToSea();
    else if (order == "progress") std::cout << "state " << RaceProgress() << std::endl;
    else if (order == "connect") NetworkConnectionManager::_pInstance()->RequestConnectToServer();
    else if (order == "bot") roster->FabricateBotNetworkUserFromLobby(false, false);
    else if (order == "no bot" && game && !roster->_pUsersBotInRoom().empty())
        game->ReturnBot(*roster->_pUsersBotInRoom().front());
    else if (order == "start") game->HostRequestedStartGame();
    else if (std::sscanf(order.c_str(), "sink %d by %d", &user, &killer) > 0) Sink(user, killer);
    else if (std::sscanf(order.c_str(), "put %d %f,%f", &user, &place.x, &place.z) == 3) Put(user, place);
    else if (std::sscanf(order.c_str(), "ship %d", &user) == 1) std::cout << "state " << PlaceOf(user) << std::endl;
    else if (order.starts_with("rules ")) ControllerGameRules::_pInstance()->SetEventRules(order.substr(6));
    else if (order == "free sail") ControllerGameRules::_pInstance()->SetFreeSailRules();
    else if (order == "take prize") ControllerIslandHop::OnPrizeReached(1);
    else if (order == "island") std::cout << "state " << IslandStory() << std::endl;
    else if (order == "drop chest")
        ControllerNetworkGame::_pInstance()->MessageSend_GameManagersOther_PlaceSeaChest(0, {30, 0, -20});
    else if (order == "chests") std::cout << "state " << Chests() << std::endl;
    else if (order == "state") std::cout << "state " << State() << std::endl;
    else if (order == "clock") std::cout << "state " << Clock() << std::endl;
    else if (order == "place") std::cout << "state " << PlaceInTheEnd() << std::endl;
    else if (order == "quit") Application::Quit();
}

}  // namespace

int main(int, char** arguments) {
    Resources::SetFolder(arguments[1]);
    const TestSaves saves;
    // The loaded settings are changed in memory before Game::Start, so that the game uses the port
    // from the arguments and a server on this machine from the beginning.
    auto& settings = *Resources::Load<RoomSettings>("RoomSettings");
    settings._address = "127.0.0.1";
    settings._port = std::stoi(arguments[2]);
    // Captains with different names get different random numbers, while the same name gives the
    // same ones again in the next run.
    Random::Seed(std::hash<std::string>()(arguments[3]));
    Game::Start();

    Orders orders;
    // Ends when the game stops or when Obey returns false. After the last step no further order is
    // taken.
    while (Game::Step() && orders.Obey(&Obey)) {
        LoadArena();
        // The results of these two are dropped: they are called to note changes in the step in
        // which they happen, not when somebody asks.
        IslandStory();
        PlaceInTheEnd();
        // A pause of 10 ms allows at most 100 steps a second.
        if (!Rooms::IsConnected()) usleep(10000);  // without a line the clock is the test's own
    }
}
