// A beginner plays from the title on, with fingers alone: beginner [battles] [seed] [arena] [folder]. Tells of each
// battle how it went, what stood in his way, and how long it took from the wreck to the next helm. The arena's number on
// the trophy road, -1: it is his first start, and he is taught. From his third battle on, and in later arenas, he knows his
// tricks and flees the storm. With a folder he takes a picture four times a second. With a number of seconds after it each
// battle comes to its last blows then, and only these and what lies between battles are kept, and of the lessons those
// ashore; a word after that says how they end: sunk, second or won, else by turns; or duel, which has yet to be decided.
// Without a battle he sails freely, and goes for the treasure of each island: beginner 0 [seed] [arena]; beginner -1 is
// somebody who knows every step. With the rules of an event in the place of battles he plays that; a number of seconds
// leaves out the pictures of its beginning. The same words tell the same story, with or without pictures.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <optional>

#include "Hand.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "apps/simulate_matches/LastShips.h"
#include "apps/simulate_matches/Lulls.h"
#include "apps/simulate_matches/Tangles.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"
#include "tutorial/TestPupil.h"
#include "ui/frontend/HomeScreenCard.h"
#include "ui/frontend/NextUpgrade.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "ui/play/TestBeginner.h"
#include "ui/play/TestLandsman.h"
#include "ui/play/TestSight.h"
#include "ui/play/beginner/Ashore.h"
#include "ui/play/beginner/Bearings.h"
#include "ui/play/beginner/Guidance.h"
#include "weather/ControllerBattleArea.h"

namespace {

std::string folder;
int pictures = 0;
constexpr double PATIENCE = 0.5;  // seconds: he wants to play on
float seconds = 0;                // after which a battle comes to its last blows; 0: in its own time
bool isRecording = true;

enum class Ending { SUNK, WON, SECOND, DUEL };  // the last: both are whole
std::optional<Ending> ending;                   // of each such battle; none: by turns

// What then goes on takes frames, not time.
bool IsLoading() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    const Ref<ScreenBase> screen = screens ? screens->_pMainScreenFlow()->_pCurrentScreen() : nullptr;
    return !screen || screen == ScreenLoadingGeneric::_pInstance() || screen == ScreenMpFrontEnd::_pInstance();
}

// Only the picture of each fourth of a second is drawn and kept.
void Step() {
    const float frame = IsLoading() ? 1 / 60.f : 1 / 30.f;
    if (folder.empty() || !isRecording) return void(Game::Step(frame));
    static float next = 0;  // real seconds: big moments are slow
    next -= frame;
    const bool isKept = next <= 0;
    Window::SetDraws(isKept);
    Game::Step(frame);
    if (!isKept) return;
    next += 0.25f;
    Screen::SavePicture(Format("{0}/{1:0000}.png", folder, pictures++));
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
    Step();
}

template <class Condition>
bool Until(float seconds, Condition isSo) {
    for (const double end = Time::Now() + seconds; !isSo(); Step())
        if (Time::Now() > end) return false;
    return true;
}

std::vector<Ref<ActorLogicBoat>> OthersAfloat() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    std::vector<Ref<ActorLogicBoat>> others;
    for (const auto& other : ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), 1000, true, {own->_pIdActor()}))
        if (other._actorLogicBoat->_pIsAlive()) others.push_back(other._actorLogicBoat);
    return others;
}

void Sink(const ActorLogicBoat& ship, const ActorLogicBoat& by) {
    ship._pActorMessages()->MessageSend_AllInstances_OnDeath(by._pIdActor());
}

// Side by side in the storm's last circle; whole until they fight.
void BeginDuel(ActorLogicBoat& own, ActorLogicBoat& other) {
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    while (!area._pIsAtItsSmallest()) area.SetCurrentStep(1);
    isRecording = true;
    const auto wait = [&](float time) {
        for (const double end = Time::Now() + time; Time::Now() < end; Step())
            for (ActorLogicBoat* const ship : {&own, &other}) ship->_pHealth(ship->_pHealthMax());
    };
    wait(4);  // until it has closed in
    own.Teleport({-6, 0, 0}, Vec3::Forward());
    other.Teleport({6, 0, 0}, Vec3::Forward());
    wait(1);
}

// Whoever is to go down is nearly there.
void SkipToLastBlows(Ending end) {
    Window::SetDraws(false);
    isRecording = false;
    Beginner beginner;
    for (const double then = Time::Now() + seconds; Time::Now() < then && Beginner::IsAtHelm(); Step()) beginner.Play();
    beginner.LetGo();
    const auto others = OthersAfloat();
    if (Beginner::IsAtHelm() && !others.empty()) {
        ActorLogicBoat& own = *ActorDataBoat::FindLocalPlayerBoat();
        if (end != Ending::SUNK) {
            for (size_t i = 1; i < others.size(); ++i) Sink(*others[i], *others[0]);
            BeginDuel(own, *others[0]);
        }
        ActorLogicBoat& weak = end == Ending::WON ? *others[0] : own;
        if (end != Ending::DUEL) weak._pHealth(weak._pHealthMax() / 20);
    }
    isRecording = true;
}

// What became of the balls that he has fired, and of the broadsides whose side glowed when they left.
class Gunnery {
public:
    void Look() {
        const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        for (const Ref<ActorLogicProjectile>& ball : ActorDataProjectile::_pListProjectiles()) {
            const bool flies = ball->_pIsInUse() && ball->_pIsAlive();
            if (std::exchange(_flies[ball.Get()], flies) == flies || !own ||
                ball->_pAllegiance() != own->_pAllegiance())
                continue;
            if (flies) {
                const size_t broadside = FindBroadside(*own, Dot(ball->_pForward(), own->_pRight()) < 0);
                ++_broadsides[broadside].balls;
                _broadsideOf[ball.Get()] = broadside;
                continue;
            }
            ++_fired;
            if (!ball->Object().Get<ActorDataProjectile>()->CheckFlagProjectile(eProjectileFlags::HIT_TARGET)) continue;
            _lastToHit = _broadsideOf[ball.Get()];
            ++_broadsides[_lastToHit].hits;
            if (_hit++ == 0) _first = Time::Now() - _begin;
        }
        if (own) LookForIce(*own);
    }
    std::string Tell() const {
        const auto promised = std::ranges::count_if(_broadsides, &Broadside::isPromised);
        const auto kept =
            std::ranges::count_if(_broadsides, [](const Broadside& b) { return b.isPromised && b.hits > 0; });
        int balls = 0, hits = 0, golden = 0, abeam = 0;
        for (const Broadside& broadside : _broadsides) {
            if (!broadside.isAbeam) continue;
            ++abeam;
            golden += broadside.isPromised;
            balls += broadside.balls;
            hits += broadside.hits;
        }
        return Format(
            "{0} of {1} balls hit, {3} of {4} broadsides that the sights promised, {5} of {6} balls at ships close "
            "abeam "
            "({7} of {8} promised), the first after {2:0} s; frozen by {9} hits, {10} of them not warned of, the "
            "warning "
            "was gone when {11} struck",
            _hit, _fired, _first, int(kept), int(promised), hits, balls, golden, abeam, _frozen, _unwarned, _gone);
    }

private:
    struct Broadside {
        double at;
        bool isPort, isPromised, isAbeam, isWarned;
        int balls = 0, hits = 0;
    };

    // A ship lies where the player sees his balls go.
    static bool LiesAbeam(const ActorLogicBoat& own, bool isPort) {
        constexpr float Near = 16, HalfWidth = 3;  // metres
        return std::ranges::any_of(OthersAfloat(), [&](const Ref<ActorLogicBoat>& other) {
            const Vec3 way = other->_pPosition() - own._pPosition();
            const float out = Dot(way, own._pRight()) * (isPort ? -1.f : 1.f);
            return out > 0 && out < Near && std::abs(Dot(way, own._pForward())) < HalfWidth;
        });
    }

    size_t FindBroadside(const ActorLogicBoat& own, bool isPort) {
        constexpr double Ripple = 0.3;  // seconds
        for (size_t i = _broadsides.size(); i-- > 0 && _broadsides[i].at > Time::Now() - Ripple;)
            if (_broadsides[i].isPort == isPort) return i;
        const ActorVisualBoat& seen = *own._pActorVisBoat();
        _broadsides.push_back({Time::Now(), isPort, isPort ? seen._pHasTargetToPort() : seen._pHasTargetToStarboard(),
                               LiesAbeam(own, isPort), seen._pHasIceInSights()});
        return _broadsides.size() - 1;
    }

    // By somebody whom he has hit.
    void LookForIce(const ActorLogicBoat& own) {
        const bool isFrozen = own._pActorDataBoat()->CheckFlagBoat(eBoatFlags::FROZEN) &&
                              ActorDataBoat::FindActorLogicBoat(own._pPlight()._pFrozenBy());
        const bool wasSeen = std::exchange(_seesIce, own._pActorVisBoat()->_pHasIceInSights());
        if (std::exchange(_isFrozen, isFrozen) || !isFrozen || _broadsides.empty()) return;
        ++_frozen;
        _unwarned += !_broadsides[_lastToHit].isWarned;
        _gone += !wasSeen;
    }

    std::map<const ActorLogicProjectile*, bool> _flies;
    std::map<const ActorLogicProjectile*, size_t> _broadsideOf;
    std::vector<Broadside> _broadsides;
    size_t _lastToHit = 0;
    int _fired = 0, _hit = 0;
    bool _isFrozen = false, _seesIce = false;
    int _frozen = 0, _unwarned = 0, _gone = 0;
    double _begin = Time::Now(), _first = 0;
};

// How long he was frozen, asleep or thrown about. What holds him again at once goes on.
class Helplessness {
public:
    void Look() {
        constexpr double Again = 1.5;  // seconds
        const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        const double now = Time::Now(), since = std::exchange(_looked, now);
        if (!own || SeaMatch::_pTreasureIslandRising()) return;
        const std::string by = CauseOf(*own);
        if (by.empty()) return void(_last = by);
        if (std::exchange(_last, by) != by) _story += Format(" {0:0.0} {1}", now - _begin, by);
        _by[by] += now - since;
        if (now - _heldUntil > Again) _inARow = 0;
        _heldUntil = now;
        _inARow += now - since;
        _all += now - since;
        _longest = std::max(_longest, _inARow);
    }
    double _pAll() const { return _all; }
    double _pLongest() const { return _longest; }

    std::string Tell() const {
        std::string text;
        for (const auto& [by, seconds] : _by) text += Format("{0}{1:0.0} s {2}", text.empty() ? "" : ", ", seconds, by);
        return text + ";" + _story;
    }

private:
    // None: he has the helm.
    static std::string CauseOf(const ActorLogicBoat& ship) {
        const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
        return ship._pKnockbackPos() != Vec3()       ? "thrown"
               : ship._pPlight()._pShareFrozen() > 0 ? "frozen"
               : has(eBoatFlags::ASLEEP)             ? "asleep"
               : has(eBoatFlags::ROCKING_OUT)        ? "dancing"
               : has(eBoatFlags::DOCKED_WITH_ISLAND) ? "docked"
               : ship._pIsLockedInPlace()            ? "held"
                                                     : "";
    }

    std::map<std::string, double> _by;  // seconds
    std::string _last, _story;
    double _begin = Time::Now();
    double _looked = Time::Now(), _heldUntil = 0, _inARow = 0, _all = 0, _longest = 0;
};

// How much of his hull he has lost at worst within a second, and by what.
class Blows : public Referable {
public:
    Blows() { ActorLogicBase::_OnActorDamageAny.Add(this, &Blows::OnDamage); }
    ~Blows() override { ActorLogicBase::_OnActorDamageAny.Remove(this, &Blows::OnDamage); }

    void Look() {
        const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        if (!own) return;
        const double now = Time::Now();
        const float health = own->_pIsAlive() ? own->_pHealthNormalised() : 0;
        std::erase_if(_lately, [&](const auto& then) { return then.first < now - 1; });
        std::erase_if(_blows, [&](const Blow& blow) { return blow.time < now - 1; });
        for (const auto& [time, before] : _lately)
            if (before - health > _worst) _worst = before - health, _worstBlows = _blows, _worstAt = now - _begin;
        _lately.emplace_back(now, health);
    }
    float _pWorst() const { return _worst; }
    std::string Tell() const {
        std::map<std::pair<eHarm, int>, Blow> all;
        for (const Blow& blow : _worstBlows) {
            Blow& sum = all.try_emplace({blow.harm, blow.by}, Blow{blow.harm, blow.by, blow.away, 0, 0}).first->second;
            sum.share += blow.share;
        }
        std::string text;
        for (const auto& [key, blow] : all)
            text += Format("{0}{1:0} % by {2} of {3} from {4:0} m", text.empty() ? "" : ", ", blow.share * 100,
                           ToText(blow.harm), blow.by, blow.away);
        return text + Format(" at {0:0} s", _worstAt);
    }

private:
    struct Blow {
        eHarm harm;
        int by;
        float away, share;  // metres; of his hull
        double time;
    };

    void OnDamage(float amount, int actor, int damager) {
        const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        if (!own || own->_pIsDead() || actor != own->_pIdActor() || amount <= 0) return;
        const ActorLogicBoat* const by = ActorDataBoat::FindActorLogicBoat(damager);
        _blows.push_back({own->_pWounds()._pLast(), damager, by ? Distance(by->_pPosition(), own->_pPosition()) : 0,
                          amount / own->_pHealthMax(), Time::Now()});
    }

    std::vector<Blow> _blows, _worstBlows;
    std::vector<std::pair<double, float>> _lately;  // when, and what was left
    float _worst = 0;
    double _begin = Time::Now(), _worstAt = 0;  // seconds after that
};

// Until the match is over for him. True: he has won.
bool Fight(Sight& sight, Ending end, bool hasLearnt) {
    if (seconds > 0) SkipToLastBlows(end);
    Beginner beginner(hasLearnt);
    Pupil pupil;
    const double begin = Time::Now();
    Gunnery gunnery;
    Lulls lulls;
    Helplessness helplessness;
    Bearings bearings;
    Guidance guidance;
    LastShips lastShips;
    Blows blows;
    Tangles tangles;
    double firstSunk = 0, firstTrick = 0;
    const int tricks = ControllerPlayerStats::GetAbilitiesUsed();
    const int own = ActorDataBoat::FindLocalPlayerBoat()->_pIdActor();
    static std::string lastBlow;
    static const Callback<void(int, int)> onDeath = [](int actor, int killer) {
        const ActorLogicBoat* const player = ActorDataBoat::FindLocalPlayerBoat();
        if (!ActorDataBoat::FindActorLogicBoat(actor)) return;
        lastBlow = killer == -1 || killer == actor           ? "nobody"
                   : player && killer == player->_pIdActor() ? "him"
                                                             : "others";
    };
    ActorLogicBase::_OnActorDeathAny.AddOnce(onDeath);
    const auto& user = ControllerNetworkUsers::_pLocalPlayerUser();
    Until(900, [&] {
        if (Hand::IsUp<ScreenLayerCharacterPopup>()) beginner.LetGo(), pupil.Act();
        else beginner.Play();
        sight.Look();
        gunnery.Look();
        lulls.Watch();
        helplessness.Look();
        bearings.Look();
        guidance.Look();
        lastShips.Watch();
        blows.Look();
        tangles.Watch();
        if (firstSunk == 0 && user && user->_pNumKills() > 0) firstSunk = Time::Now() - begin;
        if (firstTrick == 0 && ControllerPlayerStats::GetAbilitiesUsed() > tricks) firstTrick = Time::Now() - begin;
        return !ControllerNetworkGame::_pGamePlayActive() || !user || user->_pWasKilledAtSea();
    });
    beginner.LetGo();
    if (!user) return false;
    const bool hasWon = !user->_pWasKilledAtSea();
    const int place = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetPlayersPosition(-1) + 1;
    std::printf(
        "%s after %.0f s, %d sunk, the first after %.0f s, the last by %s; %s; alone for %.0f s, nobody in reach for "
        "%.0f s, tail or tailed for "
        "%.0f s, without a hit for %.0f s, helpless for %.0f s, %.1f s of them in a row; lost %.0f %% within a second, "
        "last "
        "duel %.0f s\n",
        hasWon ? "won" : Format("place {0}", place).c_str(), Time::Now() - begin, user->_pNumKills(), firstSunk,
        lastBlow.c_str(), gunnery.Tell().c_str(), lulls.Of(own).alone.longest, lulls.Of(own).idle.longest,
        lulls.Of(own).tailed.longest, lulls.Of(own).quiet.longest, helplessness._pAll(), helplessness._pLongest(),
        blows._pWorst() * 100, lastShips._pFigures().fromTwo);
    std::printf("    %s\n", lastShips.Text().c_str());
    std::printf("    %d tricks, the first after %.0f s\n", ControllerPlayerStats::GetAbilitiesUsed() - tricks,
                firstTrick);
    std::printf("    at worst %s; %s\n", blows.Tell().c_str(), tangles.Text(own).c_str());
    std::printf("    %s\n    held: %s\n    %s\n", bearings.Tell().c_str(), helplessness.Tell().c_str(),
                guidance.Tell().c_str());
    std::fflush(stdout);
    return hasWon;
}

// The card that calls; it stands in the world.
void Upgrade() {
    const auto isHome = [] { return Hand::IsUp<ScreenPlayerHome>(); };
    const std::string next = NextUpgrade::Find();
    for (const HomeScreenCard* const card : SceneObject::FindAll<HomeScreenCard>()) {
        if (!isHome() || !card->_pLoadoutObject() || card->_pLoadoutObject()->_pInternalId() != next) continue;
        const Vec3 place = Canvas::Of(*card)->GetCamera()->WorldToScreen(card->transform().Position());
        Input::InjectTap({place.x, place.y});
        Hand::GoOn(
            {"Upgrade"}, 4, [] { return Hand::IsUp<ScreenLayerUpgrade>(); }, &Step);
        Hand::GoOn({"Continue", "Back"}, 20, isHome, &Step);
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

// From port to the results of a weekly event.
void PlayEvent(const std::string& rules, int arena) {
    if (!isRecording) Window::SetDraws(false);
    ControllerGameEvent::_pInstance()->_pCurrentEventData({eArena(std::max(arena, 0)), rules, {}});
    ControllerGameEvent::_pInstance()->_pOnEventUpdated();
    const auto isAtHelm = [] { return Beginner::IsAtHelm(); };
    if (!Hand::GoOn({"Event", "Play", "Continue", "Yes"}, 90, isAtHelm, &Step, PATIENCE)) return;
    Beginner beginner(true);
    const double begin = Time::Now();
    const auto& user = ControllerNetworkUsers::_pLocalPlayerUser();
    const Ref<BaseSeaGameModeRules> played = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    std::string told;
    Until(600, [&] {
        beginner.Play();
        isRecording = Time::Now() - begin >= seconds;
        const std::string now =
            user ? Format("place {0}, score {1}", played->GetPlayersPosition(-1), played->ScoreText(*user)) : told;
        if (std::exchange(told, now) != now)
            std::printf("%4.0f s %s; picture %d\n", Time::Now() - begin, now.c_str(), pictures);
        return !ControllerNetworkGame::_pGamePlayActive();
    });
    beginner.LetGo();
    isRecording = true;
    Until(40, [] { return Hand::IsUp<ScreenResultsSeaBattle>(); });
    Until(4, [] { return false; });
    std::printf("over after %.0f s, %d sunk; picture %d\n", Time::Now() - begin, user ? user->_pNumKills() : 0,
                pictures);
}

bool LearnAndGoToSea() {
    if (!Until(30, [] { return Hand::IsUp<ScreenTitleLogin>(); })) return false;
    Until(3, [] { return false; });  // he looks at the title until it asks him to tap
    Pupil pupil;
    return Until(600, [&] {
        isRecording = seconds == 0 || !Hand::IsUp<ScreenHUD>();
        if (!isRecording) Window::SetDraws(false);
        return WatchScreens(), pupil.Act(), Pupil::IsInRealBattle();
    });
}

}  // namespace

int main(int count, char** arguments) {
    const auto argument = [&](int i, int otherwise) { return count > i ? std::atoi(arguments[i]) : otherwise; };
    const int battles = argument(1, 3), seed = argument(2, 1), arena = argument(3, -1);
    if (count > 4) {
        seconds = float(argument(5, 0));
        if (arguments[4] != std::string("-")) folder = arguments[4];
    }
    if (count > 6) {
        const std::map<std::string, Ending> endings{
            {"sunk", Ending::SUNK}, {"won", Ending::WON}, {"second", Ending::SECOND}, {"duel", Ending::DUEL}};
        const auto found = endings.find(arguments[6]);
        if (found == endings.end()) return 1;
        ending = found->second;
    }
    isRecording = seconds == 0;
    if (!isRecording) Window::SetDraws(false);
    if (!folder.empty()) {
        std::filesystem::create_directories(folder);
        if (!Window::OpenHidden({1280, 720})) return 1;
        Quality::SetSceneScale(2);  // as with a graphics card
    }
    const bool isFirstStart = battles > 0 && arena < 0;
    TestSaves saves = isFirstStart ? TestSaves(TestSaves::Newcomer()) : TestSaves();
    Random::Seed(uint64_t(seed));
    LooksRandom::Seed(uint64_t(seed));
    Game::Start();
    if (isFirstStart ? !LearnAndGoToSea() : !Hand::GoHome()) return 1;
    if (const std::string rules = count > 1 ? arguments[1] : ""; !rules.empty() && std::isalpha(rules[0])) {
        PlayEvent(rules, arena);
        Game::Stop();
        return 0;
    }
    if (battles < 1) {
        if (arena >= 0) Beginner::MoveTo(arena);
        if (!Hand::GoOn({"FreeSail"}, 60, &Landsman::IsAtHelm, &Step)) return 1;
        Trips::Make(battles == 0, &Step);
        Game::Stop();
        return 0;
    }
    // Whoever has come that far is no beginner to the game either.
    constexpr int Learning = 2;
    for (int match = 0; match < ControllerNetworkGame::BATTLES_TO_LEARN && arena >= Learning; ++match)
        ControllerPlayerStats::RegisterShipUsed(GameData::_pInstance()->_pLoadoutObjects().front()->_pInternalId());
    int won = 0;
    double wreck = 0;
    {
        Sight sight;
        for (int battle = 0; battle < battles; ++battle) {
            if (arena >= 0) Beginner::MoveTo(arena);
            if (!GoToSea()) return 1;
            if (wreck > 0) std::printf("  at the helm again after %.1f s\n", Time::Now() - wreck);
            won += Fight(sight, ending.value_or(Ending(battle % 3)), arena > 0 || battle > 1);
            wreck = Time::Now();
        }
        Hand::GoOn(
            {"Continue", "Yes", "Back"}, 60, [] { return Hand::IsUp<ScreenPlayerHome>(); }, &StepAndWatch, PATIENCE);
        std::printf("  in port after %.1f s\n", Time::Now() - wreck);
        std::printf("%d of %d won\n%s", won, battles, sight.Tell().c_str());
    }
    Game::Stop();
}
