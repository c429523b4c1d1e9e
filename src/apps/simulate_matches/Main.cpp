// Plays matches of 16 bots without a window: simulate_matches [number] [seed] [rules id] [scene] [idler] [unseen] [first].
// Tells of each how it went (of an event: who has won, and all scores, by teams; else when few were left), and in the end
// how long half of them took and how fast it was. "FreeSail" ends after ten minutes, as nobody wins, and tells what bots
// did ashore. With "idler" one ship has a player who does nothing; it tells how far that one came. With "unseen" the camera
// looks away. With "first" the bots are as weak as in a player's first battles. The same seed gives the same match, seen or
// not.
#include <sys/resource.h>

#include <chrono>
#include <iostream>

#include "Lulls.h"
#include "ShoreLog.h"
#include "Suspense.h"
#include "actors/ActorMessagesBase.h"
#include "apps/OwnProcess.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "match/RulesSeaEvent.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/GameData.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/files/Files.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

namespace {

constexpr float LongestMatch = 900, LongestFreeSail = 600;  // seconds
std::string arena = "Sea_Arena_Tropical_TropicalSands";
bool isSeen = true;

// Sixteen bots beside the one at this machine.
class CrowdedRooms : public NetworkConnectionManagerProject {
    DESCRIBED(CrowdedRooms)
public:
    int _pMaxPlayersPerRoom() const override { return hasIdler ? 16 : 17; }

    static inline bool hasIdler = false;
};
DESCRIBE(CrowdedRooms, NetworkConnectionManagerProject)

struct Story {
    int byShots = 0, byStorm = 0, otherwise = 0;
    const char* lastBy = "nobody";
    double begin = 0, firstHit = 0;
    float longestStill = 0;  // seconds that one ship stayed where it was
    Vec3 stillAt;
    int winner = -1;  // as the rules told it
    ShoreLog shore;
    Lulls lulls;
    Suspense suspense;
};

// Everybody is a bot but the one at this machine, who belongs to no team and whose ship goes down before the first shot.
void SinkOwnShip() {
    ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || !own->_pIsAlive()) return;
    ControllerNetworkUsers::_pLocalPlayerUser()->SetTeam(-1);
    own->SetRespawnTime(-1);
    own->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
}

void Watch(Story& story) {
    ActorLogicBase::_OnActorDeathAny.Add([&story](int actor, int killer) {
        const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actor);
        if (!ship || ship->_pIsPlayer()) return;
        const bool isByShot = killer != -1 && killer != actor;
        const bool isOutside = ship->_pPosition().LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd();
        ++(isByShot ? story.byShots : isOutside ? story.byStorm : story.otherwise);
        story.lastBy = isByShot ? "a shot" : isOutside ? "the storm" : "something else";
    });
    ActorLogicBase::_OnActorDamageAny.Add([&story](float, int actor, int damager) {
        if (damager == -1 || damager == actor) return;
        if (story.firstHit == 0) story.firstHit = Time::Now();
    });
}

void LookAway() {
    ControllerCamera::_pInstance()->SetEnabled(false);
    ControllerCamera::_pTransformCamera()->SetPose({0, 5000, 0}, Quat::FromEuler({-90, 0, 0}));
}

void HearOfWinner(Story& story) {
    Callback<void(int)>& onEnded = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->_OnMatchEnded;
    onEnded = [&story, tellAll = onEnded](int winner) {
        story.winner = winner;
        tellAll(winner);
    };
}

void Play(Story& story) {
    struct Stay {
        Vec3 place;
        double since = 0;
    };
    std::map<int, Stay> stays;
    const ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    const auto isOver = [&game] {
        return game._pCurrentGameState() > ControllerNetworkGame::eState::PLAYING ||
               Time::SinceLoad() >= LongestMatch || (SeaMatch::_pIsEndless() && game._pGameTime() >= LongestFreeSail);
    };
    while (!isOver()) {
        Game::Step();
        if (!ControllerNetworkGame::_pGamePlayActive()) continue;
        if (story.begin == 0) {
            story.begin = Time::Now();
            HearOfWinner(story);
            if (!CrowdedRooms::hasIdler) SinkOwnShip();
            if (!isSeen) LookAway();
        }
        story.shore.Watch();
        story.lulls.Watch();
        story.suspense.Watch();
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
            Stay& stay = stays[ship->_pIdActor()];
            if (!ship->_pIsAlive() || Distance(ship->_pPosition(), stay.place) > 4)
                stay = {ship->_pPosition(), Time::Now()};
            if (const auto seconds = float(Time::Now() - stay.since); seconds > story.longestStill)
                story.longestStill = seconds, story.stillAt = stay.place;
        }
    }
}

std::string Winner(int winner) {
    if (ControllerNetworkGame::_pIsTeamGame() && winner != -1) return Format("team {0}", winner);
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(winner);
    return user ? user->_pNickName() : "nobody";
}

// Of events, the highest first.
std::string Scores() {
    const auto rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules().As<RulesSeaEvent>();
    if (!rules) return "";
    const bool isTeamGame = ControllerNetworkGame::_pIsTeamGame();
    std::string text;
    for (int team = 0; team < (isTeamGame ? rules->_pRuleData()._pMaxTeams : 1); ++team) {
        text += isTeamGame ? Format("; team {0}:", team) : "; scores:";
        for (const Ref<UserData>& user : rules->GetResultsOrder(isTeamGame ? team : -1))
            text += " " + std::to_string(int(rules->Score(*user)));
    }
    return text;
}

struct Length {
    double game = 0, match = 0;  // seconds
    Lulls::OfShip lulls;         // of most ships
};

// Half of them are shorter.
template <class Seconds>
int Half(const std::vector<Length>& matches, Seconds&& of) {
    if (matches.empty()) return 0;
    std::vector<double> seconds;
    for (const Length& match : matches) seconds.push_back(of(match));
    std::ranges::sort(seconds);
    return int(seconds[seconds.size() / 2]);
}

// Up to the frame in which the match of that seed begins to gather its ships.
void Begin(uint64_t seed, const std::string& rules) {
    Random::Seed(seed);
    LooksRandom::Seed(seed);
    Game::Start("Empty");
    SceneObject::Create("Rooms").Add<CrowdedRooms>();
    Clone(Resources::Load<SceneObject>("NetworkUsers"))->KeepAcrossScenes();
    Game::Step();
    ControllerGameRules::_pInstance()->SetRules(rules);
    NetworkConnectionManager::_pInstance().As<CrowdedRooms>()->CreateOfflineRoom();
    Game::Step();
    Scenes::Load(arena);
    while (!ControllerNetworkGame::_pExists()) Game::Step();
}

Length PlayMatch(uint64_t seed, const std::string& rules) {
    std::string saves = (std::filesystem::temp_directory_path() / "matches-XXXXXX").string();
    Files::UsePersistent(mkdtemp(saves.data()));
    Begin(seed, rules);
    Story story;
    Watch(story);
    Play(story);
    std::cout << Format(
                     "seed {0}: {1} s, won by {2}, sunk by shots {3}, storm {4}, otherwise {5}, the last by {10}; "
                     "first hit after {6} s, "
                     "longest in one place {7} s, {8} m from the middle{9}",
                     int(seed), int(Time::Now() - story.begin), Winner(story.winner), story.byShots, story.byStorm,
                     story.otherwise, int(story.firstHit - story.begin), int(story.longestStill),
                     int(story.stillAt.Length()), Scores(), story.lastBy)
              << std::endl;
    if (ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->_pCanRespawn() && !SeaMatch::_pIsEndless())
        std::cout << "    " << story.suspense.Text() << std::endl;
    const Lulls::OfShip lulls = story.lulls.Longest();
    std::cout << Format("    longest alone {0} s, tailed {1} s, without a hit {2} s", int(lulls.alone.longest),
                        int(lulls.tailed.longest), int(lulls.quiet.longest))
              << std::endl;
    if (SeaMatch::_pIsEndless()) std::cout << "    " << story.shore.Text() << std::endl;
    if (CrowdedRooms::hasIdler)
        std::cout << "the idler came "
                  << ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->GetPlayersPosition(-1) + 1 << std::endl;
    ActorLogicBase::_OnActorDeathAny.Clear();
    ActorLogicBase::_OnActorDamageAny.Clear();
    const Length played{Time::Now(), Time::Now() - story.begin, story.lulls.Usual()};
    Game::Stop();
    std::filesystem::remove_all(saves);
    return played;
}

Length PlayMatchApart(uint64_t seed, const std::string& rules) {
    Length played;
    if (!OwnProcess<Length>([&] { return PlayMatch(seed, rules); }).Await(played))
        std::cout << "seed " << seed << ": the game came to grief" << std::endl;
    return played;
}

}  // namespace

int main(int count, char** arguments) {
    const int matches = count > 1 ? std::atoi(arguments[1]) : 1;
    const int seed = count > 2 ? std::atoi(arguments[2]) : 1;
    const std::string rules = count > 3 ? arguments[3] : ControllerGameRules::BATTLE_ROYALE_ID;
    for (const std::string& word : std::vector<std::string>(arguments + std::min(count, 4), arguments + count))
        if (word == "idler") CrowdedRooms::hasIdler = true;
        else if (word == "unseen") isSeen = false;
        else arena = word;
    Application::RunUnseen();
    const auto began = std::chrono::steady_clock::now();
    Begin(0, rules);  // all matches share what this one has read
    while (!ControllerNetworkGame::_pGamePlayActive()) Game::Step();
    Game::Stop();
    double played = 0;
    std::vector<Length> lengths;
    for (int i = 0; i < matches; ++i) {
        const Length length = PlayMatchApart(uint64_t(seed + i), rules);
        played += length.game;
        lengths.push_back(length);
    }
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - began;
    rusage usage{};
    getrusage(RUSAGE_CHILDREN, &usage);
    std::cout << Format("{0} matches, half of them within {1} s; {2} times real time, {3} MB", matches,
                        Half(lengths, [](const Length& l) { return l.match; }), int(played / seconds.count()),
                        int(usage.ru_maxrss / 1024))
              << std::endl;
    std::cout << Format("most ships are alone for at most {0} s, tail or are tailed for {1} s, fight nobody for {2} s",
                        Half(lengths, [](const Length& l) { return l.lulls.alone.longest; }),
                        Half(lengths, [](const Length& l) { return l.lulls.tailed.longest; }),
                        Half(lengths, [](const Length& l) { return l.lulls.quiet.longest; }))
              << std::endl;
}
