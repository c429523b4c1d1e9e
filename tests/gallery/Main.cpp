// What the game can show: gallery scene [picture.png]. The scenes are "Gallery", "Elements", "Controls", "Ships",
// "Languages", which takes their codes as further arguments, "States" of ships, and "Battle"; these two take the seconds
// until the picture, as does every arena, such as "Sea_Arena_Tropical_TropicalSands": there bots fight a real match, seen
// by the ship in the thick of it or, with x,y,z,pitch,yaw after the seconds, from there, or with x,z as the player of a ship
// that lies there. A further number lets the arena's
// hazard begin then, and waits so many seconds more. "Sea_Arena_Arctic_ArcticIce:Curse" plays an event there. With "series"
// in place of the eye's numbers the picture holds twelve, four a second, as the player of that ship sees them; with "duel" it
// is one of three ships that fight beside an island; with "ashore",
// in an arena with ":FreeSail", the whole trip of the next bot who fetches a chest. Without the name of a picture it opens a
// window. "Playground" opens one in which the player's pirate can run and jump, "Traps" one with all traps, and
// "Islands/LookoutRock" one on that island; with the name of a picture it shows the island from all sides, and "Traps" how he
// runs into each, or into the one that is named after that. "Flight", "Loot", "Shop", "Boosts" and "Held" are series, too,
// six a second: a pirate fired ashore, what ships and pirates collect, a sale, what boosts do, and a ship that is frozen,
// asleep, dancing and in the storm; "Burning" shows two ships that are hurt, then on fire, "Rising" one above the treasure
// island, "Frost" one that freezes whoever hits it, "Scream" a siren; "Melee", "MeleeOfTricks", "MeleeInStorm" and
// "MeleeInSpout" show five ships that fight close to each other, "LastDuel" the last ring with one opponent left, "Strikes"
// arms of the kraken and a meteor, "Volley" shots and hits from near by, twelve a second, "Dive" the player's ship below dark
// water, "Feast" the crews of winners. They begin after the seconds.
// "Menu" is that of the developers, after pressing the buttons that are named after the picture; a number among them lets
// the game go on for so many seconds. "Runners" shows bots on a race track, six pictures a second, after the seconds; a
// further number says in which place the one is who is followed. "Runner" is one of them from near by.
#include <cmath>
#include <cstdio>

#include "PictureSheet.h"
#include "Treasure.h"
#include "ai/AvoidableIsland.h"
#include "engine/core/ViewExtensions.h"
#include "gallery/GoOn.h"
#include "gallery/Islands.h"
#include "gallery/Menu.h"
#include "gallery/Race.h"
#include "gallery/Runners.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RawImage.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

namespace {

class CirclingShot : public Component {
    DESCRIBED(CirclingShot)
public:
    void EachFrame() override {
        const float angle = float(Time::Now()) * 3;
        transform().SetPosition({std::cos(angle) * 7 + 3, 2, std::sin(angle) * 7});
    }
};
DESCRIBE(CirclingShot, Component)

// What the lookout sees, as a picture in the interface.
void ShowLookout() {
    SceneObject* lookout = SceneObject::FindByName("Lookout");
    if (!lookout) return;
    RenderTexture& view = Resources::Make<RenderTexture>(512, 512);
    lookout->Get<Camera>()->SetTarget(view);
    SceneObject::Find<RawImage>()->SetTexture(view);
}

// The same card in several languages, each drawn while the game speaks it.
void ShowLanguages(const std::vector<std::string>& codes) {
    SceneObject* pictures = SceneObject::FindByName("Pictures");
    if (!pictures) return;
    const float columns = std::ceil(std::sqrt(float(codes.size()))), rows = std::ceil(float(codes.size()) / columns);
    auto& facade = LocalisationFacade::Instance();
    float column = 0, row = 0;
    for (const std::string& code : codes) {
        facade.language(code);
        SceneObject::FindByName("News")->Get<Label>()->SetText(Format(
            facade.GetString("KILLED_MESSAGE.2"), "<color=#E0433A>Red Anne</color>", "<color=#2F7DE1>Bess</color>"));
        SceneObject::FindByName("Amount")->Get<Label>()->SetText(
            Format(facade._pCurrentNumberFormatInfo(), "{0:N0}", 1234567));
        RenderTexture& view =
            Resources::Make<RenderTexture>(int(float(Screen::Width()) / columns), int(float(Screen::Height()) / rows));
        SceneObject::FindByName("CardView")->Get<Camera>()->SetTarget(view);
        Game::RunFor(0.1f);
        SceneObject& picture = SceneObject::Create(code, pictures);
        auto& place = picture.UseTransform<RectangleTransform>();
        place.SetAnchors({column / columns, 1 - (row + 1) / rows, (column + 1) / columns, 1 - row / rows});
        place.SetSize({});
        picture.Add<RawImage>().SetTexture(view);
        if (++column == columns) column = 0, ++row;
    }
}

// For the picture: a finger on each control that is called so.
void PressControls() {
    int finger = 0;
    for (const RectangleTransform* element : SceneObject::FindAll<RectangleTransform>())
        if (element->Object().Name == "Pressed")
            Input::InjectTouch(++finger, Extensions::GetScreenSpaceRect(*element).Centre(), TouchPhase::Began);
}

void ShowStates() {
    for (ParticleSystem* system : SceneObject::FindAll<ParticleSystem>()) system->Play();
}

bool IsArena(std::string_view scene) { return scene.starts_with("Sea_Arena"); }

// A match needs a room, and a roster that was there before the arena.
void OpenRoom(const std::string& arena, const std::string& rules) {
    if (!rules.empty()) ControllerGameRules::_pInstance()->SetRules(rules);
    Clone(Resources::Load<SceneObject>("Network"));
    Game::Step();
    SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
    Game::Step();
    Scenes::Load(arena);
}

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
    if (!ControllerCamera::_pExists()) return;
    const Ref<ActorLogicBoat> followed = ShipInTheThickOfIt();
    if (!followed) return;
    ControllerCamera::_pInstance()->SetEnabled(false);
    for (const double end = Time::Now() + 3; Time::Now() < end && followed; Game::Step()) {
        const Quat turn = Quat::About(Vec3::Up(), followed->transform().Yaw());
        ControllerCamera::_pTransformCamera()->SetPose(followed->_pPosition() + turn * Vec3{0, 17, -19},
                                                       turn * Quat::FromEuler({38, 0, 0}));
    }
}

bool SaveSeries(const std::string& file) {
    const Ref<ActorLogicBoat> followed = ShipInTheThickOfIt();
    if (ControllerCamera::_pExists()) ControllerCamera::_pInstance()->SetEnabled(false);
    const auto lookFor = [&](float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step())
            if (followed)
                ControllerCamera::_pTransformCamera()->SetPose(followed->_pPosition() + Vec3{0, 26.8f, -20.9f},
                                                               Quat::FromEuler({52, 0, 0}));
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
    for (int i = 0; i < 300 && !followed; ++i) {
        GoOn(1);
        for (const auto& pirate : ActorDataIslandHopper::_pListIslandHoppers())
            if (pirate->_pIsInUse() && !pirate->_pIsPlayer()) followed = pirate;
    }
    if (!followed) return false;
    ControllerCamera::_pInstance()->SetEnabled(false);
    PictureSheet sheet(8, 9, 400, 300);
    for (int i = 0; i < 72 && followed->_pIsInUse(); ++i) {
        for (const double end = Time::Now() + 0.25; Time::Now() < end && followed->_pIsInUse(); Game::Step())
            ControllerCamera::_pTransformCamera()->SetPose(followed->_pPosition() + Vec3{0, 7, -7},
                                                           Quat::FromEuler({42, 0, 0}));
        sheet.Add();
    }
    return sheet.Save(file);
}

// As "0,200,0,90,0": a place and the way the eye looks; or "0,14": where a ship lies, as its player sees it.
void LookFrom(const std::string& eye) {
    std::vector<float> numbers;
    for (const std::string& number : Split(eye, ',')) numbers.push_back(TryParse<float>(number).value_or(0));
    ControllerCamera::_pInstance()->SetEnabled(false);
    if (numbers.size() == 2) {
        const Ref<ActorLogicBoat> ship = ShipInTheThickOfIt();
        const Vec3 place{numbers[0], 0, numbers[1]};
        ship->Teleport(place, Vec3::Right());
        ControllerCamera::_pTransformCamera()->SetPose(place + Vec3{0, 26.8f, -20.9f}, Quat::FromEuler({52, 0, 0}));
        GoOn(0.8f);
        return;
    }
    numbers.resize(5);
    ControllerCamera::_pTransformCamera()->SetPose({numbers[0], numbers[1], numbers[2]},
                                                   Quat::FromEuler({numbers[3], numbers[4], 0}));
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
    for (const AvoidancePoint& point : (*nearest)->_pWps()) place.z = std::min(place.z, point._pPosWp().z - 4);
    ControllerCamera::_pInstance()->SetEnabled(false);
    ControllerCamera::_pTransformCamera()->SetPose(place + Vec3{4, 26.8f, -20.9f}, Quat::FromEuler({52, 0, 0}));
    constexpr std::array Places{Vec3{0, 0, 0}, Vec3{2, 0, -11}, Vec3{-15, 0, 1}};
    std::vector<Ref<ActorLogicBoat>> ships;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pIsInUse() && ship->_pIsAlive() && !ship->_pIsPlayer() && ships.size() < Places.size())
            ship->Teleport(place + Places[ships.size()], Vec3::Right()), ships.push_back(ship);
    GoOn(1.4f);
    for (const Ref<ActorLogicBoat>& ship : ships) {
        ship->RequestFireCannons();
        GoOn(0.13f);
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2 || std::string_view(arguments[1]).starts_with('-')) {
        std::puts(
            "gallery scene [picture.png [seconds [x,y,z,pitch,yaw | x,z | series | duel]]]\n"
            "Scenes: Gallery, Elements, Controls, Ships, States, Battle, Languages (with codes such as DE FR after\n"
            "the picture), and every arena, such as Sea_Arena_Tropical_TropicalSands or, for an event,\n"
            "Sea_Arena_Arctic_ArcticIce:Curse. Without a picture it opens a window. In \"Playground\", \"Traps\" and "
            "on "
            "islands, such as Islands/LookoutRock, a pirate runs and jumps.");
        return 0;
    }
    const bool isPicture = count > 2;
    const std::string_view asked = arguments[1];
    if (asked == "Traps" && isPicture) return Islands::ShowTraps(arguments[2], count > 3 ? arguments[3] : "");
    if (asked == "Traps") return Islands::Play("Islands/TrapYard");
    if (asked == "Menu" && isPicture) return Menu::Show(arguments[2], {arguments + 3, arguments + count}) ? 0 : 1;
    if (asked == "Runner" && isPicture) return Runners::ShowOne(arguments[2]);
    if (asked == "Runners" && isPicture)
        return Runners::ShowRace(arguments[2], count > 3 ? std::stof(arguments[3]) : 2,
                                 count > 4 ? atoi(arguments[4]) : 0);
    if (asked == "Playground") return Islands::Play("Islands/Playground");
    if (asked.starts_with("Islands/"))
        return isPicture ? Islands::ShowFromAllSides(arguments[1], arguments[2]) : Islands::Play(arguments[1]);
    if (isPicture && Race::IsScene(arguments[1]))
        return Race::Show(arguments[1], arguments[2], count > 3 ? std::stof(arguments[3]) : 15,
                          count > 4 ? arguments[4] : "")
                   ? 0
                   : 1;
    if (isPicture && Treasure::IsScene(arguments[1])) {
        return Treasure::Show(arguments[1], arguments[2], count > 3 ? std::stof(arguments[3]) : 0) ? 0 : 1;
    }
    if (!(isPicture ? Window::OpenHidden({1920, 1080}) : Window::Open("Gallery", {1280, 720}))) return 1;
    const auto bundle = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Gallery.json").value_or(""));
    const auto ships = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Ships.json").value_or(""));
    const auto languages = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Languages.json").value_or(""));
    const std::vector<std::string> places = Split(arguments[1], ':');
    const std::string& scene = places.front();
    Game::Start(IsArena(scene) ? "Empty" : scene);
    if (IsArena(scene)) OpenRoom(scene, places.size() > 1 ? places[1] : "");
    ShowLookout();
    if (count > 3) ShowLanguages({arguments + 3, arguments + count});
    else ShowLanguages({"AR", "HI", "JP", "TH", "DE", "EN"});
    if (!isPicture) {
        Game::Run();
        return 0;
    }
    Game::Step();
    PressControls();
    if (scene == "States") ShowStates();
    if (scene == "Battle" || scene == "States" || IsArena(scene)) GoOn(count > 3 ? std::stof(arguments[3]) : 12);
    else Game::RunFor(2);
    if (IsArena(scene) && count > 5) {
        ControllerNetworkGame::_pInstance()->TriggerHazard(false);
        GoOn(std::stof(arguments[5]));
    }
    if (count > 4 && std::string_view(arguments[4]) == "ashore") return SaveTrip(arguments[2]) ? 0 : 1;
    const bool isSeries = count > 4 && std::string_view(arguments[4]) == "series";
    const bool isDuel = count > 4 && std::string_view(arguments[4]) == "duel";
    if (isDuel) ShowDuel();
    else if (IsArena(scene) && count > 4 && !isSeries) LookFrom(arguments[4]);
    else if (IsArena(scene) && !isSeries) ShowTheFight();
    const bool isSaved = isSeries ? SaveSeries(arguments[2]) : Screen::SavePicture(arguments[2]);
    Log::Info(Format("{0} draw calls, {1} meshes, {2} quads", Painter::OfFrame().calls, Painter::OfFrame().meshes,
                     Painter::OfFrame().quads));
    Game::Stop();
    return isSaved ? 0 : 1;
}
