/*
 * Runs a match of bots in an arena, in a window or for a picture. Begin sets up the rules, the
 * offline room and the arena in that order, and both Play and Show start with it. Show then lets
 * the match go on, may trigger the hazard, and picks one of several views by its text. Those views
 * switch off the game's own camera control before they place the camera, as it would otherwise
 * move the camera back.
 */
#include "gallery/Seas.h"

#include "PictureSheet.h"
#include "ai/AvoidableIsland.h"
#include "gallery/Eye.h"
#include "gallery/GoOn.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

namespace {

// "Sea_Arena_Arctic_ArcticIce:Curse" plays by those rules. A match needs a room, and a roster that was there before the arena.
void Begin(const std::string& sceneAndRules) {
    // The part before the colon is the scene, the one after it the rules, which are set before the
    // network and the arena exist.
    const std::vector<std::string> parts = Split(sceneAndRules, ':');
    Game::Start("Empty");
    if (parts.size() > 1) ControllerGameRules::_pInstance()->SetRules(parts[1]);
    Clone(Resources::Load<SceneObject>("Network"));
    Game::Step();
    SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
    Game::Step();
    Scenes::Load(parts[0]);
    Game::Step();
}

// From above and behind, looking north.
void LookAsPlayer(Vec3 place) {
    // The offset and the angle belong together: 26.8 up and 20.9 back is a slope of about 52
    // degrees, so the place is in the middle of the view. Change one and the other has to follow.
    ControllerCamera::_pTransformCamera()->SetPose(place + Vec3{0, 26.8f, -20.9f}, Quat::FromEuler({52, 0, 0}));
}

// Picks the living bot with the most boats within 25 of it. On a tie the later one in the list
// wins, as only a smaller number is passed over: with 2, 3 and 3 it is the third. A ship all on
// its own still counts, and the result is null only if there is no such bot.
Ref<ActorLogicBoat> ShipInTheThickOfIt() {
    Ref<ActorLogicBoat> followed;
    size_t most = 0;
    for (const auto& ship : ActorDataBoat::_pListBoats()) {
        const size_t others = ActorDataBoat::GetAllBoatsWithinRange(ship->_pPosition(), 25, true).size();
        if (!ship->_pIsInUse() || ship->_pIsDead() || ship->_pIsPlayer() || others < most) continue;
        most = others;
        followed = ship;
    }
    return followed;
}

// For the last seconds the camera follows that ship.
void ShowTheFight() {
    // Without a camera control or a ship to follow, the picture simply shows what the game's
    // camera sees.
    if (!ControllerCamera::_pExists()) return;
    const Ref<ActorLogicBoat> followed = ShipInTheThickOfIt();
    if (!followed) return;
    ControllerCamera::_pInstance()->SetEnabled(false);
    // The reference is tested in each frame, since the ship may go down and vanish within these
    // three seconds.
    for (const double end = Time::Now() + 3; Time::Now() < end && followed; Game::Step()) {
        // Only the heading is taken over, so the camera stays behind the ship without rolling and
        // pitching along with it.
        const Quat turn = Quat::About(Vec3::Up(), followed->transform().Yaw());
        ControllerCamera::_pTransformCamera()->SetPose(followed->_pPosition() + turn * Vec3{0, 17, -19},
                                                       turn * Quat::FromEuler({38, 0, 0}));
    }
}

// Two seconds to settle, then twelve pictures a quarter of a second apart. The ship is chosen
// once, so the camera doesn't jump to another one when the fight moves on.
bool SaveSeries(const std::string& file) {
    const Ref<ActorLogicBoat> followed = ShipInTheThickOfIt();
    if (ControllerCamera::_pExists()) ControllerCamera::_pInstance()->SetEnabled(false);
    const auto lookFor = [&](float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step())
            if (followed) LookAsPlayer(followed->_pPosition());
    };
    PictureSheet sheet(3, 4);
    lookFor(2);
    while (!sheet.IsFull()) {
        lookFor(0.25f);
        sheet.Add();
    }
    return sheet.Save(file);
}

bool SaveTrip(const std::string& file) {
    Ref<ActorLogicIslandHopper> followed;
    // It may take long until a bot goes ashore, so this looks once after each of up to 300 pauses
    // and gives up after that.
    for (int i = 0; i < 300 && !followed; ++i) {
        GoOn(1);
        for (const auto& pirate : ActorDataIslandHopper::_pListIslandHoppers())
            if (pirate->_pIsInUse() && !pirate->_pIsPlayer()) followed = pirate;
    }
    if (!followed) return false;
    ControllerCamera::_pInstance()->SetEnabled(false);
    PictureSheet sheet(8, 9, 400, 300);
    // 72 pictures fill the sheet of 8 by 9, which is 18 seconds. The trip ends sooner when the
    // pirate is no longer in use, and the rest of the sheet stays empty.
    for (int i = 0; i < 72 && followed->_pIsInUse(); ++i) {
        for (const double end = Time::Now() + 0.25; Time::Now() < end && followed->_pIsInUse(); Game::Step())
            ControllerCamera::_pTransformCamera()->SetPose(followed->_pPosition() + Vec3{0, 7, -7},
                                                           Quat::FromEuler({42, 0, 0}));
        sheet.Add();
    }
    return sheet.Save(file);
}

// "x,y,z,pitch,yaw": the eye's place, and the way it looks. "x,z": where a ship lies, as its player sees it.
void LookFrom(const std::string& eye) {
    ControllerCamera::_pInstance()->SetEnabled(false);
    // One comma means two numbers, and so a ship's place; the longer form has four commas.
    if (std::ranges::count(eye, ',') == 1) {
        const Ref<ActorLogicBoat> ship = ShipInTheThickOfIt();
        const std::vector<float> numbers = Eye::Numbers(eye);
        // The ship is brought to the place, at sea level, instead of looking for one that lies
        // there. This needs a living bot in the match.
        ship->Teleport({numbers[0], 0, numbers[1]}, Vec3::Right());
        LookAsPlayer(ship->_pPosition());
        GoOn(0.8f);
        return;
    }
    Eye::Place(*ControllerCamera::_pTransformCamera(), eye);
    // The frames after the move let the picture be drawn from the new place.
    Game::Step();
    Game::Step();
}

// Three ships fight below the island nearest the middle, as the player of one of them sees it: the same in all arenas.
void ShowDuel() {
    const auto islands = SceneObject::FindAll<AvoidableIsland>();
    const auto isNearer = [](const AvoidableIsland* a, const AvoidableIsland* b) {
        return a->_pPosAvoidanceRoot().Length() < b->_pPosAvoidanceRoot().Length();
    };
    const auto nearest = std::ranges::min_element(islands, isNearer);
    if (nearest == islands.end()) return;
    Vec3 place = (*nearest)->_pPosAvoidanceRoot();
    // South of the island, which is down in the picture: at least 4 beyond its southernmost point.
    // With points at z = 3 and z = -6 the duel is at z = -10, unless the root itself lies further
    // south.
    for (const AvoidancePoint& point : (*nearest)->_pWps()) place.z = std::min(place.z, point._pPosWp().z - 4);
    ControllerCamera::_pInstance()->SetEnabled(false);
    LookAsPlayer(place + Vec3{4, 0, 0});
    constexpr std::array Places{Vec3{0, 0, 0}, Vec3{2, 0, -11}, Vec3{-15, 0, 1}};
    std::vector<Ref<ActorLogicBoat>> ships;
    // The first three living bots take the places in turn; the number of ships so far is the index
    // of the next place. With fewer bots, fewer ships fight.
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pIsInUse() && ship->_pIsAlive() && !ship->_pIsPlayer() && ships.size() < Places.size())
            ship->Teleport(place + Places[ships.size()], Vec3::Right()), ships.push_back(ship);
    GoOn(1.4f);
    for (const Ref<ActorLogicBoat>& ship : ships) {
        // The short pause after each volley shows the shots at different stages of their flight in
        // one picture.
        ship->RequestFireCannons();
        GoOn(0.13f);
    }
}

}  // namespace

// Only the beginning counts, so a name with rules behind a colon is accepted as well.
bool Seas::IsScene(const std::string& scene) { return scene.starts_with("Sea_Arena"); }

int Seas::Play(const std::string& scene) {
    if (!Window::Open("Gallery", {1280, 720})) return 1;
    Begin(scene);
    Game::Run();
    return 0;
}

int Seas::Show(const std::string& scene, const std::string& picture, float seconds, const std::string& how,
               std::optional<float> sinceHazard) {
    if (!Window::OpenHidden({1920, 1080})) return 1;
    Begin(scene);
    GoOn(seconds);
    // The hazard begins after the first span, so the two times add up: 30 and 5 show the match
    // after 35 seconds.
    if (sinceHazard) {
        ControllerNetworkGame::_pInstance()->TriggerHazard(false);
        GoOn(*sinceHazard);
    }
    // These two save a whole sheet themselves; the other views only arrange the scene for the
    // single picture below.
    if (how == "ashore") return SaveTrip(picture) ? 0 : 1;
    if (how == "series") return SaveSeries(picture) ? 0 : 1;
    if (how == "duel") ShowDuel();
    else if (!how.empty()) LookFrom(how);
    else ShowTheFight();
    const bool isSaved = Screen::SavePicture(picture);
    Log::Info(Format("{0} draw calls, {1} meshes, {2} quads", Painter::OfFrame().calls, Painter::OfFrame().meshes,
                     Painter::OfFrame().quads));
    Game::Stop();
    return isSaved ? 0 : 1;
}
