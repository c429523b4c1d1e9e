/*
 * Builds a small running match in which ship tests can launch ships and step time by hand. The
 * constructor writes JSON assets, starts the game, enters a room and pushes the ball pool and the
 * match controller through their start-up. Ships then come from the Launch functions, which end in
 * one shared overload that creates the object, assigns it to a user and puts it in its place.
 * Simulated time moves through Run, so a test that expects something to happen has to call it. The
 * assets refer to each other by name, so a name changed in one text has to be changed in the
 * others.
 */
#include "TestSea.h"

#include "../actors/TestConnection.h"
#include "ai/AvoidableIsland.h"
#include "net/ControllerNetworkUsers.h"
#include "net/pools/PoolHubLocal.h"
#include "progression/Crew.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/Ship.h"
#include "runtime/physics/SphereCollider.h"
#include "runtime/rooms/RoomSettings.h"
#include "runtime/rooms/SteadyTime.h"
#include "ships/BoatController.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicCannonBall.h"

DESCRIBE(TrialRules, BaseSeaGameModeRules)

namespace {

// Plain points to Gunner by name, and the ship template points to Plain in turn. TwoShipsTest
// counts down from the health of 100 given here.
constexpr const char* Blueprints = R"({"BlueprintManager": {"_blueprintList": {"_listInternal": [
    {"_name": "Plain", "_properties": [
        {"_name": "Health", "_objectMemberName": "_healthMaxBase", "_valueType": "Float", "_valuesFloat": [100]},
        {"_name": "BrainBlueprint", "_valueType": "Blueprint", "_valuesString": ["Gunner"]}]},
    {"_name": "Gunner", "_properties": [
        {"_name": "BrainClassName", "_valueType": "String", "_valuesString": ["BrainBoat"]},
        {"_name": "KnowledgeSystem", "_valueType": "String", "_valuesString": ["KnowledgeSystemBoat"]}]}]}}})";

// Both entries sail in the same object template, because Launch takes "Ship" for whatever plain
// name it is given; only the catalogue values differ. "Plain" is also what OrFirst falls back to.
constexpr const char* ShipCatalogue = R"({"ShipData": {"_ships": [
    {"_internalId": "Plain", "_statSpeed": 600, "_statDamage": 600, "_statHealth": 600, "_windMultiplierRange": [1, 1]},
    {"_internalId": "Fine", "_statSpeed": 700, "_statDamage": 700, "_statHealth": 700, "_windMultiplierRange": [0.5, 1]}
    ]}})";

// A radius of 10, or 10 seconds; damage 6 a second.
constexpr const char* AbilityCatalogue = R"({"AbilityData": {"_abilitites": [
    {"_typeId": "HEAVE_HO", "_timeActive": 10, "_uniqueData": 500}, {"_typeId": "LET_LOOSE", "_timeActive": 10},
    {"_typeId": "BATTEN_DOWN", "_timeActive": 10, "_uniqueData": 0.25}, {"_typeId": "TELL_TALE", "_uniqueData": 10},
    {"_typeId": "BANANAGEDDON", "_uniqueData": 10, "_uniqueData2": 6}, {"_typeId": "BURN_EM", "_uniqueData2": 6}]}})";

// The Start object is referred to twice as "#Start", by the spawns and by the match controller, so
// its id must stay in step with both. The two network views carry different fixed ids, 50 and 51.
constexpr const char* ArenaScene = R"({"objects": [
    {"components": [{"NetView": {"_id": 50}}, {"ControllerNetworkUsers": {}}]},
    {"template": "Match/PoolHubLocal"},
    {"id": "Start", "position": [30, 0, 0], "components": [{"SeaSpawns": {"_spawnTransforms": ["#Start"]}}]},
    {"components": [{"NetView": {"_id": 51}}, {"ControllerNetworkGame": {"_spawnPoints": ["#Start"]}}]}]})";

// "Ball" is the template written as templates/Ball.json. The synchronous setting goes with the
// constructor, which gives the hub one start and one update by hand before the match begins.
constexpr const char* Pools = R"({"components": [{"PoolHubLocal": {"_synchronousInit": true, "_objectsToInstantiate": [
    {"_type": "ACTOR_CANNONBALL", "_objectTemplates": ["Ball"], "_isActor": true, "_numberToStore": 60}]}}]})";

// It flies 40 metres.
constexpr const char* BallTemplate = R"({"layer": "Cannonball", "components": [
    {"ActorDataCannonBall": {"_speedMoveMax": 20, "_distMax": 40}}, {"ActorLogicCannonBall": {}},
    {"ActorVisualCannonBall": {}}, {"Body": {"_kinematic": true}}, {"SphereCollider": {"_radius": 0.3, "_trigger": true}}
    ]})";

// Five guns on each side.
std::string ShipTemplate() {
    // Both lists are filled in the same loop, so each reference such as "#PORT0" has a child
    // object with the id PORT0.
    std::string names, cannons;
    for (const std::string side : {"PORT", "STARBOARD"})
        for (const std::string number : {"0", "1", "2", "3", "4"}) {
            // The comma goes before each entry but the first, as JSON allows none at the end: two
            // rounds give "#PORT0", "#PORT1".
            names += (names.empty() ? "\"#" : ", \"#") + side + number + "\"";
            // The brackets round the second part are needed: they join a literal to a std::string
            // first, while two bare literals could not be added. Port guns are turned by -90
            // degrees and starboard guns by 90, so they point away from the hull on opposite
            // sides.
            cannons += (cannons.empty() ? "" : ", ") + (R"({"id": ")" + side + number + R"(", "rotation": [0, )") +
                       (side == "PORT" ? "-90" : "90") + R"(, 0], "components": [{"Cannon": {"_side": ")" + side +
                       "\"}}]}";
        }
    // The references end up in _cannons of the visual, and the objects themselves become children
    // after the hull. A ball takes 10 off the health, which TwoShipsTest relies on.
    return R"({"layer": "Ship", "components": [{"NetView": {}},
        {"ActorDataBoat": {"_blueprintName": "Plain", "_initialisationType": "AT_CREATION", "_networkedActor": true,
            "_internalId": "Plain", "_speedMoveMax": 10, "_acceleration": 1, "_deceleration": 1, "_angVelDeg": 1,
            "_timeDeath": 1, "_damagePerBall": 10, "_timeFireCool": 2, "_timeFireCharge": 1, "_sphereCastRadius": 3}},
        {"ActorLogicBoat": {}}, {"ActorVisualBoat": {"_goModel": "#hull", "_cannons": [)" +
           names +
           R"(]}}, {"ActorMessagesBoat": {}}, {"Body": {"_kinematic": true}}, {"SphereCollider": {"_radius": 2}}],
        "children": [{"id": "hull"}, )" +
           cannons + "]}";
}

}  // namespace

// GameData.json names the catalogues by asset name, so the files written below it must keep those
// names. Power-ups, layers and room settings are the packaged ones.
void TestSea::WritePlainAssets() const {
    assets.Write("data/BlueprintManager.json", Blueprints);
    assets.Write("data/GameData.json", R"({"GameData": {"_shipData": "ShipData", "_abilityData": "AbilityData",
                                       "_powerUpCatalogue": "PowerUpCatalogue"}})");
    assets.UsePackaged("data/PowerUpCatalogue.json");
    assets.Write("data/ShipData.json", ShipCatalogue);
    assets.Write("data/AbilityData.json", AbilityCatalogue);
    assets.UsePackaged("data/Layers.json");
    assets.UsePackaged("data/RoomSettings.json");
    assets.Write("templates/Ship.json", ShipTemplate());
    assets.Write("templates/Ball.json", BallTemplate);
    assets.Write("templates/Match/PoolHubLocal.json", Pools);
}

void TestSea::EnterOwnRoom() {
    // Offline mode is set before the room is created, so no server is needed. The 0.1 s that
    // follow are five steps.
    Rooms::SetOffline(true);
    Rooms::CreateRoom();
    Run(0.1f);
}

void TestSea::MeetAnother(int port, bool isFirst) {
    // The address and port are put into the loaded settings before Connect is called; set later,
    // they would miss this connection.
    RoomSettings& settings = *Resources::Load<RoomSettings>("RoomSettings");
    settings._address = "127.0.0.1";
    settings._port = port;
    Rooms::Connect();
    // The game has to be stepped while waiting, or the connection would make no progress. An
    // attempt is made at most every half second, and none while a room is already entered. So a
    // second player who asks for the room before the first has created it simply asks again.
    for (double tried = 0; Rooms::PlayerCount() < 2; TestSea::Run(0.02f)) {
        if (!Rooms::IsReady() || Rooms::IsInRoom() || SteadyNow() < tried + 0.5) continue;
        tried = SteadyNow();
        // Set ahead of each attempt, so the choice of ship is already there when the room is
        // entered.
        Rooms::SetPlayerProperties({{GlobalDefines::CUSTOM_PROPS_KEY__SHIP, "Plain"}});
        if (isFirst) Rooms::CreateRoom("Cove");
        else Rooms::JoinRoom("Cove");
    }
}

TestSea::TestSea(const std::string& objective, Ships ships, const std::function<void()>& enterRoom) : _ships(ships) {
    // "NONE" gives TrialRules with the objective NONE, while a name that starts with "Rules/" is
    // taken as the rules asset itself. In that case the current rules need not be a TrialRules,
    // which Rules() casts to.
    const std::string rules = objective.starts_with("Rules/") ? objective : "TrialRules";
    assets.Write("data/ControllerGameRules.json",
                 R"({"ControllerGameRules": {"_defualtRules": {"_rules": ")" + rules + "\"}}}");
    assets.Write("data/TrialRules.json", R"({"TrialRules": {"_objective": ")" + objective + "\"}}");
    assets.WriteScene("Arena", ArenaScene);
    if (_ships == Ships::PLAIN) WritePlainAssets();
    else assets.UseOtherPackaged();
    Game::Start();
    AddConnection();
    enterRoom();
    // The pool is initialised before the match starts, since ships in play need balls to fire. The
    // host's start message is called directly, and 200 steps then carry the match past its opening
    // before the test gets hold of it.
    PoolHubLocal::_pInstance()->OnStartInitialising();
    PoolHubLocal::_pInstance()->OnUpdateInitialising();
    ControllerNetworkGame::_pInstance()->OnStartInitialising();
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_StartMatch();
    Run(4);
}
// The game stops in the body, and so before the members with the assets and saves are destroyed.
TestSea::~TestSea() { Game::Stop(); }

int TestSea::BallsInTheAir() {
    // Balls are pooled, so being in the list is not enough: a ball counts when it is both in use
    // and alive.
    return int(std::ranges::count_if(ActorDataCannonBall::_pListCannonBalls(),
                                     [](const auto& ball) { return ball->_pIsInUse() && ball->_pIsAlive(); }));
}

void TestSea::Run(float seconds) {
    // Adding a half rounds to the nearest step, so a product that falls just short of a whole
    // number loses none: 0.1 s gives 5.5, cut to 5 steps. Anything under 0.01 s runs no step at
    // all.
    for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
}

std::string TestSea::OrFirst(const std::string& ship) const {
    if (!ship.empty()) return ship;
    return _ships == Ships::PLAIN ? "Plain" : "Ship00_DeadReconing";
}

ActorLogicBoat& TestSea::Launch(Vec3 position, float yaw, const std::string& ship, const std::string& crew1,
                                const std::string& crew2) {
    const std::string id = OrFirst(ship);
    // Every call makes a new bot, so each ship launched this way has a user, and thereby a team,
    // of its own.
    UserData& bot = *ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
    const GameData& data = *GameData::_pInstance();
    bot._pLoadout({{eLoadOutObject::SHIP, data.GetShipDataByInternalId(id)},
                   {eLoadOutObject::CREW_1, data.GetCrewDataByInternalId(crew1)},
                   {eLoadOutObject::CREW_2, data.GetCrewDataByInternalId(crew2)}});
    return Launch(bot, position, yaw, id);
}
ActorLogicBoat& TestSea::LaunchPlayer(Vec3 position, float yaw, const std::string& ship) {
    const std::string id = OrFirst(ship);
    UserData& player = *ControllerNetworkUsers::_pInstance()->_pLocalPlayerUser();
    // The player's loadout holds a ship and no crew, unlike that of the bots.
    player._pLoadout({{eLoadOutObject::SHIP, GameData::_pInstance()->GetShipDataByInternalId(id)}});
    return Launch(player, position, yaw, id);
}

ActorLogicBoat& TestSea::Launch(UserData& user, Vec3 position, float yaw, const std::string& ship) {
    // The sign of the id is dropped, so that a user with the id -3 is in team 3.
    user.SetTeam(std::abs(user._pUserId()));
    // Real templates are named by the first six characters of the id: "Ship00_DeadReconing" is
    // made from "Ships/Ship00".
    ActorLogicBoat& made =
        *Rooms::CreateRoomObject(_ships == Ships::PLAIN ? "Ship" : "Ships/" + ship.substr(0, 6), {}, {})
             ->Get<ActorLogicBoat>();
    // The new object gets one step before its actor id is handed to the user, and the assignment
    // gets another. The teleport comes last, so the ship is returned exactly where it was asked
    // for, whatever those steps did to its position.
    Run(0.02f);
    ControllerNetworkUsers::_pInstance()->InformOfBoatAssignment(user._pUserId(), made._pIdActor(), -1);
    Run(0.02f);
    made.Teleport(position, Quat::About(Vec3::Up(), yaw));
    return made;
}

ActorLogicBoat& TestSea::HoldStill(ActorLogicBoat& ship) {
    // A helm with a zero course replaces the ship's own controller, and the ship takes ownership
    // of it.
    ship._pController(std::make_unique<TestHelm>(Vec2()));
    return ship;
}

SceneObject& TestSea::RaiseIsland(Vec3 position) {
    SceneObject& island = SceneObject::Create("Island");
    island.transform().SetPosition(position);
    island.Add<SphereCollider>().SetRadius(4);
    // The waypoints are mapped last, when the island already has its place and its collider.
    island.Add<AvoidableIsland>().MapWaypoints();
    return island;
}
