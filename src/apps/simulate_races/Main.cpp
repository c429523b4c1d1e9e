// Lets fifteen bots run the island race without a window: simulate_races [number] [seed] [scene]. All run to the end, though
// the first has won. Of each race it tells how far the last third came behind the first, who fell, and who stood still
// longest, and where; in the end the same for all races, by way and by stretch of the track.
#include <cmath>
#include <iostream>
#include <list>
#include <map>

#include "apps/OwnProcess.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/FinishLine.h"
#include "race/TrackPath.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/files/Files.h"

namespace {

constexpr int Bots = 15, Stretches = 50;
constexpr float StretchLength = 10, LongestRace = 240;  // metres towards the finish, seconds
constexpr float Fork = 70, Join = 190;                  // metres, between which there are several ways

// A bot's race as plain numbers and fixed arrays, without pointers, so that a Race is one flat
// block when it is handed over from the process that played it.
struct Run {
    char way[24] = "";
    float seconds = 0;  // to the finish; 0: he never came
    int falls = 0;
    float still = 0;  // the longest time within a metre
    float stillX = 0, stillZ = 0;
    float reached[Stretches] = {};  // seconds
    int fallsAt[Stretches] = {};
};
struct Race {
    Run runs[Bots];
};

// Gives 7 for 73 m. Places below 0 count as stretch 0 and those from 500 m on as 49, so the result
// fits the arrays.
int Stretch(float z) { return std::clamp(int(z / StretchLength), 0, Stretches - 1); }

// Follows one runner and writes into his Run. It keeps references to both, so the runner and the
// Race must stay where they are as long as it watches.
class Watcher {
public:
    Watcher(const ActorLogicCharacter& runner, Run& run) : _runner(runner), _run(run), _last(runner._pPosition()) {}

    void Watch(float now, float finish) {
        if (_run.seconds > 0 || !_runner._pHasStarted()) return;
        const Vec3 place = _runner._pPosition();
        // A leap of more than four metres between two frames is taken for a return after a fall,
        // which is booked where he was before the leap.
        if (Distance(place, _last) > 4) {  // put back
            ++_run.falls;
            ++_run.fallsAt[Stretch(_last.z)];
        }
        _last = place;
        float& reached = _run.reached[Stretch(place.z)];
        // Only the first arrival counts: a runner who was put back passes the stretch again
        // without changing its time.
        if (reached == 0) reached = now;
        // The anchor moves only once he is more than a metre away from it, so pacing up and down
        // on one spot still counts as standing.
        if (Distance(place, _stay) > 1) _stay = place, _since = now;
        if (now - _since > _run.still) _run.still = now - _since, _run.stillX = place.x, _run.stillZ = place.z;
        const TrackDataCollector* const track = _runner._pActorVisCharacter()->_pTrackData();
        const TrackPath* const path = track ? track->_pTrackPathCurrent() : nullptr;
        // Looks only between 100 and 160 m, well inside fork and join, and the last path seen
        // there stays. The copy returns how many letters it took, at most 23, and so the place
        // where the closing zero belongs.
        if (path && place.z > Fork + 30 && place.z < Join - 30)
            _run.way[path->_pName().copy(_run.way, sizeof _run.way - 1)] = 0;
        if (place.z >= finish) _run.seconds = now;
    }

private:
    const ActorLogicCharacter& _runner;
    Run& _run;
    Vec3 _last, _stay;
    float _since = 0;
};

// Plays one race from start to end in the calling process. Save folder, start, seed, network,
// room, bots and scene follow in this order, and measuring begins only once play is active.
Race Play(uint64_t seed, const std::string& scene) {
    std::string saves = (std::filesystem::temp_directory_path() / "races-XXXXXX").string();
    // mkdtemp writes the folder's real name into saves itself, which is why remove_all finds it at
    // the end.
    Files::UsePersistent(mkdtemp(saves.data()));
    Game::Start("Empty");
    Random::Seed(seed);
    Clone(Resources::Load<SceneObject>("Network"));
    Game::Step();
    SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
    Game::Step();
    ControllerNetworkUsers::_pLocalPlayerUser()->_pWasKilledAtSea(true);
    while (ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false)) continue;
    Scenes::Load(scene);
    while (!ControllerNetworkGameIsland::_pGamePlayActive()) Game::Step();

    // Has to be read before the finish line is destroyed.
    const float finish = FinishLine::_pInstance()->transform().Position().z;
    Destroy(FinishLine::_pInstance());  // else the race ended with the first
    Race race;
    std::vector<Watcher> watchers;
    for (const auto& runner : ActorDataCharacter::_pListCharacters())
        if (runner->_pIsInUse() && watchers.size() < Bots) watchers.emplace_back(*runner, race.runs[watchers.size()]);
    const double begin = Time::Now();
    const auto isUnderWay = [](const Run& run) { return run.seconds == 0; };
    // Ends when all fifteen have finished or 240 s have passed. A Run without a runner keeps 0
    // seconds, so with fewer runners the full time is played.
    while (Time::Now() < begin + LongestRace && std::ranges::any_of(race.runs, isUnderWay)) {
        Game::Step();
        for (Watcher& watcher : watchers) watcher.Watch(float(Time::Now() - begin), finish);
    }
    Game::Stop();
    std::filesystem::remove_all(saves);
    return race;
}

// Of who came to the finish, the first first.
std::vector<const Run*> Order(const Race& race) {
    std::vector<const Run*> order;
    for (const Run& run : race.runs)
        if (run.seconds > 0) order.push_back(&run);
    std::ranges::sort(order, {}, &Run::seconds);
    return order;
}
// The caller sees to it that as many elements as number follow; none at all give 0.
float MeanOf(std::vector<const Run*>::const_iterator from, size_t number) {
    float sum = 0;
    for (size_t i = 0; i < number; ++i) sum += from[std::ptrdiff_t(i)]->seconds;
    return number ? sum / float(number) : 0;
}

struct Way {
    int taken = 0, won = 0, came = 0;
    float seconds = 0, quickest = LongestRace;  // from the fork to where they meet
};
struct Sums {
    std::map<std::string, Way> ways;
    float spread = 0, first = 0, still = 0;
    int longStops = 0, races = 0;
    int falls[Stretches] = {}, stops[Stretches] = {}, passed[Stretches] = {};
    float lasted[Stretches] = {};
};

void Tell(int seed, const Race& race, Sums& sums) {
    const std::vector<const Run*> order = Order(race);
    // Fifteen finishers give thirds of five; fewer than three give none, and the spread stays 0.
    const size_t third = order.size() / 3;
    const float spread = third ? MeanOf(order.end() - std::ptrdiff_t(third), third) - MeanOf(order.begin(), third) : 0;
    int falls = 0;
    const Run* stillest = &race.runs[0];
    for (const Run& run : race.runs) {
        falls += run.falls;
        if (run.still > stillest->still) stillest = &run;
        Way& way = sums.ways[run.way];
        ++way.taken;
        // From the first arrival in the stretch at 70 m to that in the one at 190 m; whoever
        // missed either is not timed here.
        const float begin = run.reached[Stretch(Fork)], end = run.reached[Stretch(Join)];
        if (begin > 0 && end > 0)
            ++way.came, way.seconds += end - begin, way.quickest = std::min(way.quickest, end - begin);
        if (run.still > 3) ++sums.longStops, ++sums.stops[Stretch(run.stillZ)];
        float before = 0;
        for (int i = 0; i < Stretches; ++i) {
            sums.falls[i] += run.fallsAt[i];
            // Entering stretch 5 at 13.5 s after stretch 4 at 12 s books 1.5 s for stretch 4. A
            // stretch never entered sets before to 0, so no time spans a gap. It is 0 for the
            // first stretch as well, which keeps i - 1 from falling below the array.
            if (run.reached[i] > 0 && before > 0) ++sums.passed[i - 1], sums.lasted[i - 1] += run.reached[i] - before;
            before = run.reached[i];
        }
    }
    if (!order.empty()) ++sums.ways[order.front()->way].won;
    ++sums.races;
    sums.spread += spread;
    // A race without a finisher goes into the mean with the full 240 s.
    sums.first += order.empty() ? LongestRace : order.front()->seconds;
    std::cout << Format(
                     "seed {0}: {1} came, the first after {2:0.0} s by {3}, the last third {4:0.0} s behind the first; "
                     "{5} falls; longest still {6:0.0} s at {7:0.0}, {8:0.0}",
                     seed, int(order.size()), order.empty() ? 0 : order.front()->seconds,
                     order.empty() ? "-" : order.front()->way, spread, falls, stillest->still, stillest->stillX,
                     stillest->stillZ)
              << std::endl;
}

void Tell(const Sums& sums) {
    const auto races = float(sums.races);
    std::cout
        << Format(
               "{0} races: the first after {1:0.0} s, the last third {2:0.0} s behind the first, {3} stood still for "
               "more than 3 s",
               sums.races, sums.first / races, sums.spread / races, sums.longStops)
        << std::endl;
    for (const auto& [name, way] : sums.ways)
        std::cout << Format("    {0}: taken {1} times, won {2}, {3:0.0} s long, {4:0.0} at best", name, way.taken,
                            way.won, way.came ? way.seconds / float(way.came) : 0, way.quickest)
                  << std::endl;
    for (int i = 0; i < Stretches; ++i)
        if (sums.passed[i] > 0 || sums.falls[i] > 0)
            std::cout << Format("    {0} m: {1:0.00} s, {2} falls, {3} stops", int(float(i) * StretchLength),
                                sums.passed[i] ? sums.lasted[i] / float(sums.passed[i]) : 0, sums.falls[i],
                                sums.stops[i])
                      << std::endl;
}

}  // namespace

int main(int count, char** arguments) {
    constexpr int AtOnce = 4;
    const int races = count > 1 ? std::atoi(arguments[1]) : 1;
    const int first = count > 2 ? std::atoi(arguments[2]) : 1;
    const std::string scene = count > 3 ? arguments[3] : "TropicalSands_Run";
    Sums sums;
    // Ten races run in batches of four, four and two, and a batch is awaited before the next
    // begins.
    for (int done = 0; done < races; done += AtOnce) {
        std::list<OwnProcess<Race>> underWay;
        for (int seed = first + done; seed < first + std::min(done + AtOnce, races); ++seed)
            underWay.emplace_back([&] { return Play(uint64_t(seed), scene); });
        // Results are awaited in the order in which the races were started, so the seed counts
        // along with the list, after a failed race too.
        for (int seed = first + done; OwnProcess<Race> & process : underWay) {
            Race race;
            if (process.Await(race)) Tell(seed, race, sums);
            else std::cout << "seed " << seed << ": the game came to grief" << std::endl;
            ++seed;
        }
    }
    if (sums.races > 0) Tell(sums);
}
