/*
 * Sets up a small scene with water, a camera, the users and a TrialRace, enters a room and puts
 * runners into it on demand. A launch creates the runner in the room, lets the game take a step,
 * and then informs the users' controller of the assignment. TrialRace::OnCharacterAssigned ties
 * user and runner together. Time passes only in Run, which the launches call too, so each of them
 * moves the whole game on a little.
 */
#include "TestRace.h"

#include "../actors/TestConnection.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GlobalDefines.h"
#include "runtime/physics/BoxCollider.h"
#include "runtime/picture/MeshRenderer.h"

namespace {

constexpr const char* RaceScene = R"({"objects": [
    {"position": [0, 6, -10], "rotation": [25, 0, 0], "components": [{"Camera": {"_isMain": true, "_fieldOfView": 50}}]},
    {"rotation": [48, 38, 0], "components": [{"Light": {}}, {"SceneLighting": {}}]},
    {"position": [0, -0.6, 0], "components": [{"WaterSurface": {"_waveDirection": 30}}]},
    {"components": [{"NetView": {"_id": 50}}, {"ControllerNetworkUsers": {}}]},
    {"components": [{"TrialRace": {}}]}]})";

}  // namespace

DESCRIBE(TrialRace, Component)

void TrialRace::OnCharacterAssigned(int userId, int actorId, int) {
    ActorLogicCharacter* const runner = ActorDataCharacter::FindActorLogicCharacter(actorId);
    // An id without a runner changes nothing, not even the user's data.
    if (!runner) return;
    // Both sides are told: the user which actor is his, and the runner which user controls him.
    ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId)->_pAssignedActorId(actorId);
    runner->_pNetworkIdOfUserInControl(userId);
    runner->OnNewNetworkOwnerSet(userId);
    runner->BankInitialPosition();
    runner->_pActorVisCharacter()->SetUpTrackData();
    runner->SetUpForCannonSpawn(0);
}

void TestRace::Run(float seconds) {
    // Rounds to the nearest whole step, so that an inexact product loses none: 0.1 s gives 5
    // steps, 0.06 s gives 3.
    for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
}
void TestRace::EnterOwnRoom() {
    Rooms::SetOffline(true);
    Rooms::CreateRoom();
    Run(0.1f);
}

TestRace::TestRace(const std::function<void()>& enterRoom) {
    // The scene has to be written before the game starts, and the room is entered only once there
    // is a connection.
    assets.WriteScene("Race", RaceScene);
    assets.UseOtherPackaged();
    Game::Start();
    AddConnection();
    enterRoom();
}
TestRace::~TestRace() { Game::Stop(); }

ActorLogicCharacter& TestRace::Launch(Vec3 place) {
    return Launch(*ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false), place);
}
ActorLogicCharacter& TestRace::LaunchPlayer(Vec3 place) {
    return Launch(*ControllerNetworkUsers::_pInstance()->_pLocalPlayerUser(), place);
}

ActorLogicCharacter& TestRace::Launch(UserData& user, Vec3 place) {
    auto& runner = *Rooms::CreateRoomObject("Race/Runner", place, {})->Get<ActorLogicCharacter>();
    Run(0.02f);
    ControllerNetworkUsers::_pInstance()->InformOfCharacterAssignment(user._pUserId(), runner._pIdActor(), 0);
    Run(0.06f);
    return runner;
}

// The place is the middle of the block, not its foot. The size is the object's scale, so the
// collider and the mesh grow together.
SceneObject& TestRace::Build(Vec3 place, Vec3 size, Vec3 turned, const char* mesh) {
    SceneObject& block = SceneObject::Create("Block");
    block.Layer = GlobalDefines::LAYER_GROUND;
    block.transform().SetPose(place, Quat::FromEuler(turned));
    block.transform().SetLocalScale(size);
    block.Add<BoxCollider>();
    block.Add<MeshRenderer>().SetMesh(Resources::Load<Mesh>(mesh));
    return block;
}
