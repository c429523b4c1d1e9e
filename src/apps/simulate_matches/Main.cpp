// Plays matches of 16 bots without a window: simulate_matches [number] [seed] [rules id] [scene] [seen].
// Tells of each how it went (of an event also all scores, by teams), and in the end how long half of them took and how fast
// it was. "FreeSail" ends after ten minutes, as nobody wins, and tells what bots did ashore. With "seen" the camera follows
// the match, and all runs that is only for the eye. The same seed gives the same match, seen or not.
#include <malloc.h>
#include <sys/resource.h>

#include <chrono>
#include <iostream>

#include "ShoreLog.h"
#include "actors/ActorMessagesBase.h"
#include "apps/OwnProcess.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "match/RulesSeaCurse.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/files/Files.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

namespace {

constexpr float LongestMatch = 900, LongestFreeSail = 600;  // seconds
std::string arena = "Sea_Arena_Tropical_TropicalSands";
bool isSeen = false;

// Sixteen bots beside the one at this machine.
class CrowdedRooms : public NetworkConnectionManagerProject {
    DESCRIBED(CrowdedRooms)
public:
    int _pMaxPlayersPerRoom() const override { return 17; }
};
DESCRIBE(CrowdedRooms, NetworkConnectionManagerProject)

struct Story {
    int byShots = 0, byStorm = 0, otherwise = 0;
    double begin = 0;
    float longestStill = 0;  // seconds that one ship stayed where it was
    Vec3 stillAt;
    int winner = -1;  // as the rules told it
    ShoreLog shore;
};

// The one at this machine needs something to sail with.
void ChooseLoadout() {
    SceneObject::Create("Inventory").Add<ControllerInventory>().TryStart();
    SceneObject::Create("Loadout").Add<ControllerLoadout>().TryStart();
    for (const auto& [slot, object] : ControllerLoadout::GetRandomLoadoutDict())
        ControllerLoadout::SetLoadoutObjectInternalId(slot, object->_pInternalId());
}

// Everybody is a bot but the one at this machine, whose ship goes down before the first shot. He is no pirate who could
// outlive a curse.
void SinkOwnShip() {
    ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (!own || !own->_pIsAlive()) return;
    ControllerNetworkUsers::_pLocalPlayerUser()->SetTeam(RulesSeaCurse::ZOMBIE_TEAM);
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
            SinkOwnShip();
            if (!isSeen) LookAway();
        }
        if (SeaMatch::_pIsEndless()) story.shore.Watch();
        constexpr int LooksEvery = 15;  // frames
        if (Time::Frame() % LooksEvery != 0) continue;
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
            if (!user->_pIsUserLocalPlayer()) text += " " + std::to_string(int(rules->Score(*user)));
    }
    return text;
}

struct Length {
    double game = 0, match = 0;  // seconds
};

// A folder of its own for what one game saves.
class Saves {
public:
    Saves() { Files::UsePersistent(mkdtemp(_folder.data())); }
    ~Saves() { std::filesystem::remove_all(_folder); }

private:
    std::string _folder = (std::filesystem::temp_directory_path() / "matches-XXXXXX").string();
};

// Up to the frame in which the match begins to gather its ships.
void Begin(uint64_t seed, const std::string& rules) {
    Random::Seed(seed);
    LooksRandom::Seed(seed);
    Game::Start("Empty");
    SceneObject::Create("Rooms").Add<CrowdedRooms>();
    Clone(Resources::Load<SceneObject>("NetworkUsers"))->KeepAcrossScenes();
    Game::Step();
    ChooseLoadout();
    ControllerGameRules::_pInstance()->SetRules(rules);
    NetworkConnectionManager::_pInstance().As<CrowdedRooms>()->CreateOfflineRoom();
    Game::Step();
    Scenes::Load(arena);
    while (!ControllerNetworkGame::_pExists()) Game::Step();
}

// What a match reads is read once, and shared by the processes that part from this one.
void ReadAll(const std::string& rules) {
    const Saves saves;
    Begin(0, rules);
    while (!ControllerNetworkGame::_pGamePlayActive()) Game::Step();
    Game::Stop();
    malloc_trim(0);  // of what this match has left nobody needs a copy
}

Length PlayMatch(uint64_t seed, const std::string& rules) {
    const Saves saves;
    Begin(seed, rules);
    Story story;
    Watch(story);
    Play(story);
    std::cout
        << Format(
               "seed {0}: {1} s, won by {2}, sunk by shots {3}, storm {4}, otherwise {5}, longest in one place {6} s, "
               "{7} m from the middle{8}",
               int(seed), int(std::round(Time::Now() - story.begin)), Winner(story.winner), story.byShots,
               story.byStorm, story.otherwise, int(story.longestStill), int(story.stillAt.Length()), Scores())
        << std::endl;
    if (SeaMatch::_pIsEndless()) std::cout << "    " << story.shore.Text() << std::endl;
    ActorLogicBase::_OnActorDeathAny.Clear();
    const Length played{Time::Now(), Time::Now() - story.begin};
    Game::Stop();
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
    std::string rules = ControllerGameRules::BATTLE_ROYALE_ID;
    for (const std::string& word : std::vector<std::string>(arguments + std::min(count, 3), arguments + count))
        if (word == "seen") isSeen = true;
        else if (word.starts_with("Sea_")) arena = word;
        else rules = word;
    // Rules that nobody knows would be a battle royale, and an unknown sea would never begin.
    const bool isKnown = ControllerGameRules::_pInstance()->GetRules(rules)._id == rules;
    if (!isKnown || !Scenes::Has(arena)) {
        std::cerr << "There is no \"" << (isKnown ? arena : rules) << "\"" << std::endl;
        return 1;
    }
    if (!isSeen) Application::RunUnseen();
    const auto began = std::chrono::steady_clock::now();
    ReadAll(rules);
    double played = 0;
    std::vector<double> lengths;
    for (int i = 0; i < matches; ++i) {
        const Length length = PlayMatchApart(uint64_t(seed + i), rules);
        played += length.game;
        lengths.push_back(length.match);
    }
    std::ranges::sort(lengths);
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - began;
    rusage usage{};
    getrusage(RUSAGE_CHILDREN, &usage);
    std::cout << Format("{0} matches, half of them within {1} s; {2} times real time, {3} MB", matches,
                        lengths.empty() ? 0 : int(lengths[lengths.size() / 2]), int(played / seconds.count()),
                        int(usage.ru_maxrss / 1024))
              << std::endl;
}
