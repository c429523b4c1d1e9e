// Draws what the game can show, into a picture or a window. Without arguments it tells how.
#include <cmath>
#include <cstdio>

#include "engine/core/ViewExtensions.h"
#include "gallery/GoOn.h"
#include "gallery/Islands.h"
#include "gallery/Menu.h"
#include "gallery/Race.h"
#include "gallery/Runners.h"
#include "gallery/Seas.h"
#include "gallery/ShipSeries.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RawImage.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Window.h"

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
    // A scene without an object of this name is left as it is, so ShowScene can call this for any
    // scene.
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
    // The grid is as near to a square as whole columns allow: six codes give ceil(2.45) = 3
    // columns and 2 rows, five give the same with one place left empty. An empty list would divide
    // by zero; ShowScene puts six languages in its place.
    const float columns = std::ceil(std::sqrt(float(codes.size()))), rows = std::ceil(float(codes.size()) / columns);
    auto& facade = LocalisationFacade::Instance();
    float column = 0, row = 0;
    for (const std::string& code : codes) {
        // The language has to change first, because the text and the number format below are asked
        // for in whatever language the game speaks at that moment.
        facade.language(code);
        SceneObject::FindByName("News")->Get<Label>()->SetText(Format(
            facade.GetString("KILLED_MESSAGE.2"), "<color=#E0433A>Red Anne</color>", "<color=#2F7DE1>Bess</color>"));
        SceneObject::FindByName("Amount")->Get<Label>()->SetText(
            Format(facade._pCurrentNumberFormatInfo(), "{0:N0}", 1234567));
        // A texture of its own for each language: with a shared one, the next round would draw
        // over the card that is already shown.
        RenderTexture& view =
            Resources::Make<RenderTexture>(int(float(Screen::Width()) / columns), int(float(Screen::Height()) / rows));
        SceneObject::FindByName("CardView")->Get<Camera>()->SetTarget(view);
        // The card must be drawn into its texture before the next round changes the language and
        // the texts.
        Game::RunFor(0.1f);
        SceneObject& picture = SceneObject::Create(code, pictures);
        auto& place = picture.UseTransform<RectangleTransform>();
        // Anchors are shares of the parent, with y counted from the bottom, hence the 1 - row. The
        // fourth of six codes has column 0 and row 1, and so takes x from 0 to 1/3 and y from 0 to
        // 1/2.
        place.SetAnchors({column / columns, 1 - (row + 1) / rows, (column + 1) / columns, 1 - row / rows});
        place.SetSize({});
        picture.Add<RawImage>().SetTexture(view);
        // Comparing floats for equality works here because both hold small whole numbers.
        if (++column == columns) column = 0, ++row;
    }
}

// For the picture: a finger on each control that is called so.
void PressControls() {
    // Finger numbers start at 1 and differ, so several controls can be held at once. No end of the
    // touch is sent, which keeps them pressed until the picture is taken.
    int finger = 0;
    for (const RectangleTransform* element : SceneObject::FindAll<RectangleTransform>())
        if (element->Object().Name == "Pressed")
            Input::InjectTouch(++finger, Extensions::GetScreenSpaceRect(*element).Centre(), TouchPhase::Began);
}

void ShowStates() {
    for (ParticleSystem* system : SceneObject::FindAll<ParticleSystem>()) system->Play();
}

// It ends with a heading on purpose: main prints the list of ShipSeries directly behind it.
constexpr const char* USAGE = R"(gallery SCENE [PICTURE.png [SECONDS]]
Draws the scene after so many seconds, or opens it in a window.

  Gallery, Elements, Controls: interface and sea
  Ships, States, Battle: all ships, what can befall them, 16 of them in a small fight
  Languages PICTURE.png DE FR...: a card in these
  Sea_QuietCorner: this and any other of assets/scenes/

  Sea_Arena_Arctic_ArcticIce[:Curse] PICTURE.png SECONDS [HOW [HAZARD]]: a match of bots; an event
    HOW  x,y,z,pitch,yaw: from there; x,z: as the player of a ship that lies there; duel: three ships beside an island;
         series: twelve pictures, four a second; ashore, with :FreeSail: the next bot who fetches a chest
    HAZARD  so many seconds after it has begun
  TropicalSands_Run PICTURE.png SECONDS [HOW]: the race on foot
    HOW  x,y,z,pitch,yaw: from there; series, way: who leads; watch: what spectators see
  Runners PICTURE.png SECONDS [PLACE]: bots on a small course; Runner PICTURE.png: one from near by

  Islands/LookoutRock: an island from all sides; in a window the player's pirate runs on it
  Traps PICTURE.png [Spikes]: how one runs into them; in a window all in a yard, Playground: without any
  Menu PICTURE.png [BUTTON, SECONDS...]: the developers' menu after pressing these

Twelve pictures of the player's ship in a battle:
)";

// A scene that only needs to be loaded.
int ShowScene(const std::string& scene, const std::string& picture, const std::vector<std::string>& more) {
    // An empty picture name means a window that stays open until the user is done; any other means
    // a hidden window and a file.
    const bool isPicture = !picture.empty();
    if (!(isPicture ? Window::OpenHidden({1920, 1080}) : Window::Open("Gallery", {1280, 720}))) return 1;
    // The three bundles are opened before the scene starts and stay in scope until the function
    // returns, so they outlast Game::Stop.
    const auto bundle = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Gallery.json").value_or(""));
    const auto ships = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Ships.json").value_or(""));
    const auto languages = AssetBundle::Open(Resources::ReadBytes(TEST_FOLDER "/Languages.json").value_or(""));
    Game::Start(scene);
    ShowLookout();
    if (scene == "Languages")
        ShowLanguages(more.empty() ? std::vector<std::string>{"AR", "HI", "JP", "TH", "DE", "EN"} : more);
    if (!isPicture) {
        Game::Run();
        return 0;
    }
    // One frame runs before the fingers are set down, since PressControls reads where the controls
    // lie on the screen.
    Game::Step();
    PressControls();
    if (scene == "States") ShowStates();
    // These two scenes take their length from the first extra argument, 12 seconds without it. The
    // others get a fixed 2 seconds.
    if (scene == "Battle" || scene == "States") GoOn(more.empty() ? 12 : std::stof(more[0]));
    else Game::RunFor(2);
    const bool isSaved = Screen::SavePicture(picture);
    // The counts belong to the frame just drawn, so they are read while the game still runs.
    Log::Info(Format("{0} draw calls, {1} meshes, {2} quads", Painter::OfFrame().calls, Painter::OfFrame().meshes,
                     Painter::OfFrame().quads));
    Game::Stop();
    return isSaved ? 0 : 1;
}

// The two short names have to be compared first, as they stand for scenes inside the Islands
// folder. What nothing else claims is loaded by ShowScene as a plain scene.
int ShowInWindow(const std::string& scene) {
    if (scene == "Traps") return Islands::Play("Islands/TrapYard");
    if (scene == "Playground") return Islands::Play("Islands/Playground");
    if (scene.starts_with("Islands/")) return Islands::Play(scene);
    return Seas::IsScene(scene) ? Seas::Play(scene) : ShowScene(scene, "", {});
}

// The first test that fits decides, and the rest of the arguments mean something different to each
// branch. Menu, Race and ShipSeries answer with true for success, which is turned into exit code 0
// here; the others already return an exit code.
int ShowInPicture(const std::string& scene, const std::string& picture, const std::vector<std::string>& more) {
    // Arguments that were left out become an empty text or the given default, so the calls below
    // needn't check how many there are. Those read as numbers must be numbers, as std::stof throws
    // otherwise.
    const auto text = [&](size_t i) { return i < more.size() ? more[i] : ""; };
    const auto number = [&](size_t i, float otherwise) { return i < more.size() ? std::stof(more[i]) : otherwise; };
    if (scene == "Menu") return Menu::Show(picture, more) ? 0 : 1;
    if (scene == "Traps") return Islands::ShowTraps(picture, text(0));
    if (scene.starts_with("Islands/")) return Islands::ShowFromAllSides(scene, picture);
    if (scene == "Runner") return Runners::ShowOne(picture);
    if (scene == "Runners") return Runners::ShowRace(picture, number(0, 2), int(number(1, 0)));
    if (Race::IsScene(scene)) return Race::Show(scene, picture, number(0, 15), text(1)) ? 0 : 1;
    if (ShipSeries::IsScene(scene)) return ShipSeries::Show(scene, picture, number(0, 0)) ? 0 : 1;
    // The hazard is optional because 0 has a meaning of its own: "30 duel" plays without one, "30
    // duel 0" triggers it after 30 seconds and takes the picture without a further wait for it.
    if (Seas::IsScene(scene))
        return Seas::Show(scene, picture, number(0, 12), text(1),
                          more.size() > 2 ? std::optional(number(2, 0)) : std::nullopt);
    return ShowScene(scene, picture, more);
}

}  // namespace

int main(int count, char** arguments) {
    // A first argument with a leading dash, such as --help, asks for the usage too, so no scene
    // can have a name that begins so.
    if (count < 2 || std::string_view(arguments[1]).starts_with('-')) {
        std::printf("%s%s", USAGE, ShipSeries::List().c_str());
        return 0;
    }
    Quality::SetSceneScale(2);  // as with a graphics card
    // Whatever follows the picture is passed on as a list. "gallery Battle a.png 5" has a count of
    // 4 and passes on just "5"; with a count of 3 the range is empty.
    return count > 2 ? ShowInPicture(arguments[1], arguments[2], {arguments + 3, arguments + count})
                     : ShowInWindow(arguments[1]);
}
