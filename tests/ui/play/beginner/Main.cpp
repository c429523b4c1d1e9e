// A beginner plays from the title on, with fingers alone: beginner [battles] [seed] [arena] [folder]. Tells of each
// battle how it went, and how long it took from the wreck to the next helm. The arena's number on the trophy road, -1:
// it is his first start, and he is taught. From his third battle on, and in later arenas, he knows his tricks and flees
// the storm. With a folder he takes a picture four times a second. With a number of seconds after it each battle comes
// to its last blows then, and only these and what lies between battles are kept, and of the lessons those ashore; a
// word after that says how they end: sunk, second or won, else by turns; or duel, which has yet to be decided. Without
// a battle he sails freely, and goes for the treasure of each island: beginner 0 [seed] [arena]; beginner -1 is
// somebody who knows every step. With the rules of an event in the place of battles he plays that; a number of seconds
// leaves out the pictures of its beginning. The same words tell the same story, with or without pictures.
#include <cstdio>
#include <map>
#include <optional>

#include "Hand.h"
#include "TestSaves.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerGameEvent.h"
#include "runtime/core/Random.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/HomeScreenCard.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/TestLandsman.h"
#include "ui/play/beginner/Ashore.h"
#include "ui/play/beginner/Film.h"
#include "ui/play/beginner/LastBlows.h"

namespace {

constexpr double PATIENCE = 0.5;  // seconds: he wants to play on

struct Options {
    std::string event;  // its rules; none: battles, or a free sail
    int battles = 3, seed = 1, arena = -1;
    std::string folder;
    float seconds = 0;             // after which a battle comes to its last blows; 0: in its own time
    std::optional<Ending> ending;  // of each such battle; none: by turns

    bool _pIsFirstStart() const { return event.empty() && battles > 0 && arena < 0; }
};

// None: nobody could play so.
std::optional<Options> Read(int count, char** arguments) {
    const std::map<std::string, Ending> endings{
        {"sunk", Ending::SUNK}, {"won", Ending::WON}, {"second", Ending::SECOND}, {"duel", Ending::DUEL}};
    Options options;
    if (count > 1 && std::isalpha(arguments[1][0])) options.event = arguments[1];
    else if (count > 1) options.battles = std::atoi(arguments[1]);
    if (count > 2) options.seed = std::atoi(arguments[2]);
    if (count > 3) options.arena = std::atoi(arguments[3]);
    if (count > 4 && arguments[4] != std::string("-")) options.folder = arguments[4];
    if (count > 5) options.seconds = float(std::atoi(arguments[5]));
    if (count <= 6) return options;
    const auto ending = endings.find(arguments[6]);
    if (ending == endings.end()) return {};
    options.ending = ending->second;
    return options;
}

// Tells how long each screen on the way stood.
void WatchScreens() {
    static std::string last;
    static double since = 0;
    const Ref<ScreenBase> screen = Facades<ScreenFacade>::Instance()->_pMainScreenFlow()->_pCurrentScreen();
    const std::string name = screen ? screen->Object().Name : "none";
    if (name == last) return;
    if (!last.empty()) std::printf("    %4.1f s %s\n", Time::Now() - since, last.c_str());
    last = name;
    since = Time::Now();
}

void StepAndWatch() {
    WatchScreens();
    Film::Step();
}

// Until the match is over for him. True: he has won.
bool Fight(bool hasLearnt) {
    Beginner beginner(hasLearnt);
    Pupil pupil;
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    const double begin = Time::Now();
    Film::Until(900, [&] {
        if (Hand::IsUp<ScreenLayerCharacterPopup>()) beginner.LetGo(), pupil.Act();
        else beginner.Play();
        return !ControllerNetworkGame::_pGamePlayActive() || !user || user->_pWasKilledAtSea();
    });
    beginner.LetGo();
    if (!user) return false;
    const bool hasWon = !user->_pWasKilledAtSea();
    const int place = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetPlayersPosition(-1) + 1;
    std::printf("%s after %.0f s, %d sunk\n", hasWon ? "won" : Format("place {0}", place).c_str(), Time::Now() - begin,
                user->_pNumKills());
    std::fflush(stdout);
    return hasWon;
}

// The first card that he can pay for; it stands in the world.
void Upgrade() {
    const auto isHome = [] { return Hand::IsUp<ScreenPlayerHome>(); };
    for (const HomeScreenCard* const card : SceneObject::FindAll<HomeScreenCard>()) {
        if (!isHome() || !card->transform().FindChild("CanUpgrade")->Object().IsActive()) continue;
        const Vec3 place = Canvas::Of(*card)->GetCamera()->WorldToScreen(card->transform().Position());
        Input::InjectTap({place.x, place.y});
        Hand::GoOn(
            {"Upgrade"}, 4, [] { return Hand::IsUp<ScreenLayerUpgrade>(); }, &Film::Step);
        Hand::GoOn({"Continue", "Back"}, 20, isHome, &Film::Step);
        return;
    }
}

bool GoToSea() {
    const auto isAtHelm = [] { return Beginner::IsAtHelm(); };
    const auto isHomeOrAtHelm = [&] { return isAtHelm() || Hand::IsUp<ScreenPlayerHome>(); };
    if (!Hand::GoOn({"Continue", "Yes", "Back"}, 90, isHomeOrAtHelm, &StepAndWatch, PATIENCE)) return false;
    if (!isAtHelm()) Upgrade();
    return Hand::GoOn({"Continue", "Yes", "Battle", "Back"}, 90, isAtHelm, &StepAndWatch, PATIENCE);
}

// From the title on, through the lessons.
bool LearnAndGoToSea(const Options& options) {
    if (!Film::Until(30, [] { return Hand::IsUp<ScreenTitleLogin>(); })) return false;
    Film::Wait(3);  // he looks at the title until it asks him to tap
    Pupil pupil;
    return Film::Until(600, [&] {
        Film::Keep(options.seconds == 0 || !Hand::IsUp<ScreenHUD>());
        return WatchScreens(), pupil.Act(), Pupil::IsInRealBattle();
    });
}

bool PlayBattles(const Options& options) {
    int won = 0;
    double wreck = 0;
    for (int battle = 0; battle < options.battles; ++battle) {
        if (options.arena >= 0) Beginner::MoveTo(options.arena);
        if (!GoToSea()) return false;
        if (wreck > 0) std::printf("  at the helm again after %.1f s\n", Time::Now() - wreck);
        if (options.seconds > 0)
            LastBlows::SkipTo(options.ending.value_or(Ending(battle % int(Ending::DUEL))), options.seconds);
        won += Fight(options.arena > 0 || battle > 1);
        wreck = Time::Now();
    }
    Hand::GoOn(
        {"Continue", "Yes", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }, &StepAndWatch, PATIENCE);
    std::printf("  in port after %.1f s\n", Time::Now() - wreck);
    std::printf("%d of %d won\n", won, options.battles);
    return true;
}

bool SailFreely(const Options& options) {
    if (options.arena >= 0) Beginner::MoveTo(options.arena);
    if (!Hand::GoOn({"FreeSail"}, 60, &Landsman::IsAtHelm, &Film::Step)) return false;
    Trips::Make(options.battles == 0, &Film::Step);
    return true;
}

// From port to the results of a weekly event.
bool PlayEvent(const Options& options) {
    ControllerGameEvent::_pInstance()->_pCurrentEventData({eArena(std::max(options.arena, 0)), options.event, {}});
    ControllerGameEvent::_pInstance()->_pOnEventUpdated();
    const auto isAtHelm = [] { return Beginner::IsAtHelm(); };
    if (!Hand::GoOn({"Event", "Play", "Continue", "Yes"}, 90, isAtHelm, &Film::Step, PATIENCE)) return false;
    Beginner beginner(true);
    const double begin = Time::Now();
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    const Ref<BaseSeaGameModeRules> played = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    std::string told;
    Film::Until(600, [&] {
        beginner.Play();
        Film::Keep(Time::Now() - begin >= options.seconds);
        const std::string now =
            user ? Format("place {0}, score {1}", played->GetPlayersPosition(-1), played->ScoreText(*user)) : told;
        if (std::exchange(told, now) != now)
            std::printf("%4.0f s %s; picture %d\n", Time::Now() - begin, now.c_str(), Film::_pPictures());
        return !ControllerNetworkGame::_pGamePlayActive();
    });
    beginner.LetGo();
    Film::Keep(true);
    Film::Until(40, [] { return Hand::IsUp<ScreenResultsSeaBattle>(); });
    Film::Wait(4);
    std::printf("over after %.0f s, %d sunk; picture %d\n", Time::Now() - begin, user ? user->_pNumKills() : 0,
                Film::_pPictures());
    return true;
}

bool Play(const Options& options) {
    if (options._pIsFirstStart() ? !LearnAndGoToSea(options) : !Hand::GoHome()) return false;
    return !options.event.empty() ? PlayEvent(options)
           : options.battles > 0  ? PlayBattles(options)
                                  : SailFreely(options);
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<Options> options = Read(count, arguments);
    if (!options || (!options->folder.empty() && !Film::Open(options->folder))) return 1;
    Film::Keep(options->seconds == 0);
    TestSaves saves = options->_pIsFirstStart() ? TestSaves(TestSaves::Newcomer()) : TestSaves();
    Random::Seed(uint64_t(options->seed));
    LooksRandom::Seed(uint64_t(options->seed));
    Game::Start();
    const bool isPlayed = Play(*options);
    Game::Stop();
    return isPlayed ? 0 : 1;
}
