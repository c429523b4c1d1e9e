/*
 * Plays an island race with bots in an offline room and saves either one view of it or a sheet of
 * many small ones. Show first starts an empty scene, since OpenRoom has to fill the room before it
 * loads the race. For sheets an own camera then trails the leading bot, and Run moves the game on
 * between two pictures.
 */
#include "gallery/Race.h"

#include "PictureSheet.h"
#include "gallery/Eye.h"
#include "gallery/GoOn.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/Window.h"

namespace {

using Runner = Ref<ActorLogicCharacter>;

// The frames in between let the network object and then the room come to life before they are
// used. Watching is marked, and the room filled, before the race scene loads.
void OpenRoom(const std::string& scene, bool onlyWatches) {
    Clone(Resources::Load<SceneObject>("Network"));
    Game::Step();
    SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
    Game::Step();
    if (onlyWatches) ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea(true);
    while (ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false)) continue;
    Scenes::Load(scene);
}

// An eye that nothing in the scene moves.
Transform& OwnEye() {
    // The others are switched off first, so that the search for a camera below comes to the new
    // one.
    for (Camera* const camera : SceneObject::FindAll<Camera>()) camera->Object().SetActive(false);
    SceneObject& eye = SceneObject::Create("Eye");
    eye.Add<Camera>();
    SceneObject::Find<Camera>()->SetMain(true);
    return eye.transform();
}

// The first entry in the order of the race that is a bot. It is null as long as there are no
// places yet, which Show uses to wait for the start.
Runner WhoLeads() {
    const auto& places = ControllerNetworkGameIsland::_pInstance()->_pCharacterPositions();
    for (const auto& place : places)
        if (place._actor && !place._actor->_pIsPlayer()) return place._actor;
    return nullptr;
}

// As the camera of the race does.
void Follow(Transform& eye, const Runner& runner) {
    const TrackDataCollector* const track = runner->_pActorVisCharacter()->_pTrackData();
    // 8.5 behind the runner along the track and 4.6 above him.
    const Vec3 place = track->_pPosTrack() + Quat::Look(track->_pDirTrackSpline()) * Vec3{0, 4.6f, -8.5f};
    // The share of the way grows with the length of the frame: 1/15 at 60 frames a second. The
    // limit of 1 keeps a frame longer than a quarter of a second from overshooting.
    const Vec3 from = Lerp(eye.Position(), place, std::min(4 * Time::Delta(), 1.f));
    eye.SetPose(from, Quat::Look(runner->_pTargetPos() - from));
}

// It is drawn only in the end.
void Run(Transform& eye, const Runner& runner, float seconds) {
    // While the camera is off the eye still follows, so it is in the right place once drawing
    // resumes for the last two frames.
    eye.Object().Get<Camera>()->SetEnabled(false);
    for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step())
        if (runner) Follow(eye, runner);
    eye.Object().Get<Camera>()->SetEnabled(true);
    Game::Step();
    Game::Step();
}

}  // namespace

bool Race::IsScene(const std::string& scene) { return scene.ends_with("_Run"); }

bool Race::Show(const std::string& scene, const std::string& picture, float seconds, const std::string& how) {
    const bool isSheet = how == "series" || how == "way";
    if (!Window::OpenHidden(isSheet ? ScreenSize{480, 270} : ScreenSize{1920, 1080})) return false;
    Game::Start("Empty");
    OpenRoom(scene, how == "watch");
    GoOn(seconds);
    while ((isSheet || how == "watch") && !WhoLeads()) Game::Step();  // until the race is on
    if (how == "watch") {  // who leads, as the spectators' screen does
        IslandRaceSpecterCam::_pInstance()->_pTargetActorVis(WhoLeads()->_pActorVisCharacter());
        GoOn(3);
    }
    bool isSaved = false;
    if (isSheet) {
        Transform& eye = OwnEye();
        const Runner runner = WhoLeads();
        PictureSheet sheet(6, how == "way" ? 6 : 4, 480, 270);
        // The new eye starts far from the runner and needs this second to catch up.
        Run(eye, runner, 1);
        // The sheet has 24 places for "series" and 36 for "way", about 6 and 72 seconds of the
        // race. If the race ends sooner, the rest stays empty.
        while (!sheet.IsFull() && ControllerNetworkGameIsland::_pGamePlayActive()) {
            Run(eye, runner, how == "way" ? 2 : 0.25f);
            sheet.Add();
        }
        isSaved = sheet.Save(picture);
    } else {
        if (!how.empty() && how != "watch") Eye::Place(OwnEye(), how);
        Game::RunFor(0.1f);
        isSaved = Screen::SavePicture(picture);
        Log::Info(Format("{0} draw calls, {1} meshes", Painter::OfFrame().calls, Painter::OfFrame().meshes));
    }
    Game::Stop();
    return isSaved;
}
