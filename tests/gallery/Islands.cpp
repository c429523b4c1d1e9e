/*
 * Takes pictures of islands and their traps, or lets someone play on one. The picture functions
 * open a hidden window, start the game, place the camera by hand, step the game themselves and
 * collect the views in a PictureSheet, which is saved at the end. Ashore brings the pirate to the
 * island for playing and for the traps; views from all sides only need a copy of the island. All
 * three give 0 for success and 1 for failure, fit for an exit code.
 */
#include "gallery/Islands.h"

#include "PictureSheet.h"
#include "TestSaves.h"
#include "islands/Ashore.h"
#include "islands/LandingArea.h"
#include "islands/hopper/CharacterController.h"
#include "islands/traps/ObstacleTrapBase.h"
#include "match/FreeSailTreasureIsland.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Window.h"

namespace {

void Look(Transform& camera, Vec3 from, Vec3 at) { camera.SetPose(from, Quat::Look(at - from)); }

// He comes from that side, as the trap sees it; some throw from behind.
struct Approach {
    const char* trap;
    // In the trap's own space, so it holds however the trap is turned. The sign of z also sets the
    // way he runs: from 5.5 towards -z, from -4.5 towards +z.
    Vec3 from;
    // Below 0 he runs on past the middle: with -3 he stops 3 metres beyond it.
    float stopsAt;  // metres before its middle
};
constexpr Approach Approaches[] = {
    {"Crocodile", {0, 0, 5.5f}, 1.8f}, {"Spikes", {0, 0, 4.5f}, 0.3f},    {"Tentacle", {0, 0, 7}, 2.6f},
    {"Steam", {0, 0, 4.5f}, 0.2f},     {"Spring", {0, 0, -4.5f}, 0.2f},   {"BarOfWood", {0, 0, 5}, 2.2f},
    {"BarOfFire", {0, 0, 5}, 2.2f},    {"BarOfChain", {0, 0, 5}, 2.2f},   {"QuickSand", {0, 0, 4.5f}, -3},
    {"Ice", {0, 0, 4.5f}, -3},         {"Cogs", {-0.8f, 0, -4.5f}, 0.5f}, {"BallTower", {0, 0, 8}, 5},
    {"FireBallTower", {0, 0, 8}, 5}};

bool ShowTrap(Ashore& ashore, const Approach& approach, const std::string& picture) {
    const Transform* const trap = ashore.island->transform().FindChild(approach.trap);
    ActorLogicIslandHopper& hopper = *ashore.hopper;
    // He lands only when he is not ashore already, so he does so for the first trap and again
    // after one has thrown him out.
    if (!trap || (!hopper._pIsInUse() && !ashore.Land())) return false;
    hopper.Teleport(trap->PointToWorld(approach.from), trap->Rotation());
    Transform& camera = *ControllerCamera::_pTransformCamera();
    PictureSheet sheet(4, 6, 480, 270);
    for (int i = 0; i < 24; ++i) {
        ashore.ship->_pHealth(ashore.ship->_pHealthMax());  // the battle goes on
        // A picture stands for a sixth of a second of game time, so the 24 cover 4 seconds. He
        // waits for the first two and may run during the next ten, which leaves the rest to show
        // what the trap does to him.
        for (const double end = Time::Now() + 1 / 6.; Time::Now() < end; Game::Step()) {
            const Vec3 way = trap->Position() - hopper._pPosition();
            const Vec3 ahead = trap->DirectionToWorld({0, 0, approach.from.z > 0 ? -1.f : 1.f});
            // Measures only along his way, so a start to one side, like the -0.8 at the cogs, does
            // not count. For the crocodile he starts with 5.5 to go and lets go of the stick at
            // 1.8.
            const bool runs = i > 1 && i < 12 && Dot(way, ahead) > approach.stopsAt;
            if (hopper._pInput())  // else he was thrown into the sea
                hopper._pInput()->_pWorldSpaceJoystick(runs ? Vec2{ahead.x, ahead.z} : Vec2());
            Look(camera, trap->PointToWorld({5.6f, 3.1f, 3}), trap->PointToWorld({0, 1.1f, 1}));
        }
        sheet.Add();
    }
    return sheet.Save(picture);
}

void SaveViews(SceneObject& island, Transform& camera, PictureSheet& sheet) {
    const Vec3 middle = island.transform().Position() + Vec3{0, 2.5f, 0};
    const auto take = [&](Vec3 from, Vec3 at) {
        Look(camera, from, at);
        Game::Step();
        Game::Step();
        sheet.Add();
    };
    take(middle + Vec3{-8, 14, -30}, middle);
    // Slightly off the middle, because a look straight down would leave open which way is up in
    // the picture.
    take(middle + Vec3{0.1f, 42, -2}, middle);
    take(middle + Vec3{24, 12, 20}, middle);
    // The three views above leave three of the sheet's six places for landing areas.
    for (const LandingArea* start : island.GetAllBelow<LandingArea>()) {
        const Transform& place = start->transform();
        take(place.PointToWorld({0, 4, -6.5f}), place.PointToWorld({0, 1.5f, 6}));
    }
}

}  // namespace

int Islands::Play(const std::string& island) {
    if (!Window::Open("Ashore", {1280, 720})) return 1;
    // Made before the game starts and kept until it has ended.
    const TestSaves saves;  // a newcomer's first battle is a lesson
    Game::Start();
    Ashore ashore;
    if (!ashore.Begin(island)) return 1;
    Game::Run();
    return 0;
}

int Islands::ShowFromAllSides(const std::string& island, const std::string& picture) {
    if (!Window::OpenHidden({640, 360})) return 1;
    const auto bundle = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Gallery.json").value_or(""));
    Game::Start("Islet");
    const Ref<SceneObject> shown = Clone(Resources::Load<SceneObject>(island));
    if (!shown) return 1;
    // Set before the wait below, so the island is photographed in its risen state.
    if (auto* const rising = shown->Get<FreeSailTreasureIsland>())
        rising->SetState(FreeSailTreasureIsland::eIslandState::RISEN, 1);
    Game::RunFor(2.5f);
    const bool hasStarts = shown->GetBelow<LandingArea>();  // else it shows pieces
    // Six small views for a whole island, or a single large one for pieces without a landing area.
    PictureSheet sheet(hasStarts ? 3 : 1, hasStarts ? 2 : 1, hasStarts ? 640 : 1920, hasStarts ? 360 : 1080);
    Transform& camera = Camera::Main()->transform();
    if (hasStarts) SaveViews(*shown, camera, sheet);
    else {
        Look(camera, {4, 34, -58}, {4, 0, -3});
        Game::RunFor(0.1f);
        sheet.Add();
    }
    const bool isSaved = sheet.Save(picture);
    Game::Stop();
    return isSaved ? 0 : 1;
}

int Islands::ShowTraps(const std::string& picture, const std::string& onlyTrap) {
    if (!Window::OpenHidden({480, 270})) return 1;
    const TestSaves saves;
    Game::Start();
    Ashore ashore;
    if (!ashore.Begin("Islands/TrapYard")) return 1;
    // Otherwise it would move the camera that ShowTrap puts in place; its transform can still be
    // used.
    ControllerCamera::_pInstance()->SetEnabled(false);
    // Stays false if onlyTrap matches none of the approaches, so an unknown name ends in 1.
    bool isSaved = false;
    for (const Approach& approach : Approaches) {
        if (!onlyTrap.empty() && onlyTrap != approach.trap) continue;
        const size_t dot = picture.rfind('.');
        // For all traps the name goes in before the ending: traps.png becomes traps_Ice.png, so
        // picture must contain a dot. A single trap uses picture as it is.
        const std::string file =
            onlyTrap.empty() ? picture.substr(0, dot) + "_" + approach.trap + picture.substr(dot) : picture;
        isSaved = ShowTrap(ashore, approach, file);
    }
    Game::Stop();
    return isSaved ? 0 : 1;
}
