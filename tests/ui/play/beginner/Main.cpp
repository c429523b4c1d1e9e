// A beginner plays from the title on, with fingers alone: beginner [battles or event] [seed] [arena] [folder] [seconds].
// Tells of each battle how it went, and how long it took from the wreck to the next helm. The arena is its number on the
// trophy road; -1: it is his first start, and he is taught. In the place of battles stand the rules of an event. Into the
// folder he takes a picture four times a second; those of a match begin so many seconds after its start. The same words tell
// the same story, with or without pictures.
#include <cstdio>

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
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/beginner/Film.h"

namespace {

constexpr double PATIENCE = 0.5;  // seconds: he wants to play on

struct Options {
    std::string event;  // its rules; none: battles
    int battles = 3, seed = 1, arena = -1;
    std::string folder;
    float seconds = 0;  // of each match that are worth no picture

    bool _pIsFirstStart() const { return event.empty() && arena < 0; }
};

Options Read(int count, char** arguments) {
    Options options;
    if (count > 1 && std::isalpha(arguments[1][0])) options.event = arguments[1];
    else if (count > 1) options.battles = std::atoi(arguments[1]);
    if (count > 2) options.seed = std::atoi(arguments[2]);
    if (count > 3) options.arena = std::atoi(arguments[3]);
    if (count > 4) options.folder = arguments[4];
    if (count > 5) options.seconds = float(std::atoi(arguments[5]));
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
bool Fight(float unseen) {
    Beginner beginner;
    Pupil pupil;
    const Ref<UserData> user = ControllerNetworkUsers::_pLocalPlayerUser();
    const double begin = Time::Now();
    Film::Until(900, [&] {
        Film::Keep(Time::Now() - begin >= unseen);
        if (Hand::IsUp<ScreenLayerCharacterPopup>()) beginner.LetGo(), pupil.Act();
        else beginner.Play();
        return !ControllerNetworkGame::_pGamePlayActive() || !user || user->_pWasKilledAtSea();
    });
    beginner.LetGo();
    Film::Keep(true);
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
bool LearnAndGoToSea() {
    if (!Film::Until(30, [] { return Hand::IsUp<ScreenTitleLogin>(); })) return false;
    Film::Wait(3);  // he looks at the title until it asks him to tap
    Pupil pupil;
    return Film::Until(600, [&] { return WatchScreens(), pupil.Act(), Pupil::IsInRealBattle(); });
}

bool PlayBattles(const Options& options) {
    int won = 0;
    double wreck = 0;
    for (int battle = 0; battle < options.battles; ++battle) {
        if (options.arena >= 0) Beginner::MoveTo(options.arena);
        if (!GoToSea()) return false;
        if (wreck > 0) std::printf("  at the helm again after %.1f s\n", Time::Now() - wreck);
        won += Fight(options.seconds);
        wreck = Time::Now();
    }
    Hand::GoOn(
        {"Continue", "Yes", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }, &StepAndWatch, PATIENCE);
    std::printf("  in port after %.1f s\n", Time::Now() - wreck);
    std::printf("%d of %d won\n", won, options.battles);
    return true;
}

// From port to the results of a weekly event.
bool PlayEvent(const Options& options) {
    ControllerGameEvent::_pInstance()->_pCurrentEventData({eArena(std::max(options.arena, 0)), options.event, {}});
    ControllerGameEvent::_pInstance()->_pOnEventUpdated();
    const auto isAtHelm = [] { return Beginner::IsAtHelm(); };
    if (!Hand::GoOn({"Event", "Continue", "Yes"}, 90, isAtHelm, &Film::Step, PATIENCE)) return false;
    Beginner beginner;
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
    if (options._pIsFirstStart() ? !LearnAndGoToSea() : !Hand::GoHome()) return false;
    return options.event.empty() ? PlayBattles(options) : PlayEvent(options);
}

}  // namespace

int main(int count, char** arguments) {
    const Options options = Read(count, arguments);
    if (!options.folder.empty() && !Film::Open(options.folder)) return 1;
    TestSaves saves = options._pIsFirstStart() ? TestSaves(TestSaves::Newcomer()) : TestSaves();
    Random::Seed(uint64_t(options.seed));
    LooksRandom::Seed(uint64_t(options.seed));
    Game::Start();
    const bool isPlayed = Play(options);
    Game::Stop();
    return isPlayed ? 0 : 1;
}
