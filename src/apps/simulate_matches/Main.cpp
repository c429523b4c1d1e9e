// Plays matches without a window, as fast as it can, and tells how they went:
//
//     simulate_matches [number] [seed] [rules id] [hunter | idler]
//
// The player's ship is steered by a simple hand: it sails for the nearest ship and fires, or does nothing at all.
#include <chrono>
#include <cstdio>
#include <map>

#include "ai/BrainBoat.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/UserData.h"
#include "progression/Crew.h"
#include "progression/GameData.h"
#include "progression/Ship.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController.h"

namespace {

constexpr float Frame = 1 / 30.f, LongestMatch = 900;  // seconds

class Hunter : public BoatController {
public:
    Vec2 _pNormMovementInput() const override { return _pIsLocked() ? Vec2() : _course; }
    void Tick() override {
        const auto nearest = ActorDataBoat::GetNearestBoatToPos(_pBoat()->_pPosition(), {_pBoat()->_pIdActor()});
        if (!nearest) return;
        // Alongside, so that the guns bear.
        const Vec3 way =
            nearest->_dist > 12 ? nearest->_dirFromPosToThis : Cross(Vec3::Up(), nearest->_dirFromPosToThis);
        _course = Vec2{way.x, way.z}.Normalised();
        if (auto* const brain = dynamic_cast<BrainBoat*>(_pBoat()->_pBrain())) brain->RequestManualFire();
    }

private:
    Vec2 _course;
};

class Idler : public BoatController {
public:
    Vec2 _pNormMovementInput() const override { return {}; }
};

// What becomes of a ship in a match.
struct Log_ {
    float aground = 0, longestAground = 0, agroundNow = 0;  // seconds
    float farthest = 0;                                     // metres from the middle
    Vec3 circled;                                           // where it has been for a while
    float circling = 0, longestCircling = 0;                // seconds within 10 metres of that, with an enemy in sight
};

class Match : public Referable {
public:
    Match(const std::string& rules, bool isHunter) : _isHunter(isHunter) {
        Game::Start("Empty");
        ControllerGameRules::_pInstance()->SetBrRules();
        if (!rules.empty()) ControllerGameRules::_pInstance()->SetCustomRules(rules);
        Clone(Resources::Load<SceneObject>("Network"));
        Game::Step(Frame);
        Rooms::SetOffline(true);
        Rooms::CreateRoom();
        Game::Step(Frame);
        const auto& data = *GameData::_pInstance();
        ControllerNetworkUsers::_pInstance()->_pLocalPlayerUser()->_pLoadout(
            {{eLoadOutObject::SHIP, data.GetShipDataByInternalId("Ship00_DeadReconing")},
             {eLoadOutObject::CREW_1, data.GetCrewDataByInternalId("Crew04_DocScurvy")},
             {eLoadOutObject::CREW_2, data.GetCrewDataByInternalId("Crew09_CountLeech")}});
        Scenes::Load("Sea_Arena_Tropical_TropicalSands");
        ActorLogicBase::_OnActorDeathAny.Add(this, &Match::OnDeath);
    }
    ~Match() override { Game::Stop(); }

    void Play() {
        while (_time < LongestMatch && !IsOver()) {
            Game::Step(Frame);
            if (!ControllerNetworkGame::_pGamePlayActive()) continue;
            _time += Frame;
            TakeHelm();
            for (const auto& ship : ActorDataBoat::_pListBoats())
                if (ship && ship->_pIsInUse() && ship->_pIsAlive()) Watch(*ship);
        }
    }

    void Print(uint64_t seed) const {
        int afloat = 0;
        std::string winner = "nobody";
        for (const auto& ship : ActorDataBoat::_pListBoats())
            if (ship && ship->_pIsInUse() && ship->_pIsAlive()) {
                ++afloat;
                winner = ship->_pIsPlayer() ? "player" : ship->Object().Name;
            }
        if (afloat > 1) winner = "undecided";
        if (getenv("TRACE") && afloat > 1)
            for (const auto& ship : ActorDataBoat::_pListBoats())
                if (ship && ship->_pIsInUse() && ship->_pIsAlive())
                    std::printf(
                        "   %s player %d at %s move %d misc1 %d target %d dist %.1f sense %d health %.0f speed %.1f "
                        "locked %d flags %x dest %s\n",
                        ship->Object().Name.c_str(), ship->_pIsPlayer(), ToText(ship->_pPosition()).c_str(),
                        ship->_pBrain()->GetCurrentBehaviourIdFromType(eBType::MOVE),
                        ship->_pBrain()->GetCurrentBehaviourIdFromType(eBType::MISC1),
                        ship->_pBrain()->_pIdActorBestTarget(), ship->_pBrain()->_pTargetInfo()._distToTarget,
                        int(ship->_pBrain()->_pTargetInfo()._senseType), ship->_pHealth(), ship->_pSpeed(),
                        ship->_pIsLockedInPlace(), ship->_pActorDataBoat()->_pFlagsBoat(),
                        ToText(ship->_pBrain()->_pDestinationPos()).c_str());
        Log_ worst;
        for (const auto& [id, log] : _logs) {
            worst.aground += log.aground;
            worst.longestAground = std::max(worst.longestAground, log.longestAground);
            worst.longestCircling = std::max(worst.longestCircling, log.longestCircling);
            worst.farthest = std::max(worst.farthest, log.farthest);
        }
        std::printf(
            "seed %llu: %.0f s, winner %s, sunk %d by ships, %d by storm; player's place %d; aground %.1f s, at "
            "most %.1f; circling at most %.1f s; farthest out %.0f m\n",
            static_cast<unsigned long long>(seed), _time, winner.c_str(), _byShips, _byStorm, _playersPlace,
            worst.aground, worst.longestAground, worst.longestCircling, worst.farthest);
        std::fflush(stdout);
    }
    float Time() const { return _time; }
    int PlayersPlace() const { return _playersPlace; }

private:
    static bool IsOver() {
        return ControllerNetworkGame::_pExists() &&
               ControllerNetworkGame::_pInstance()->_pCurrentGameState() >= ControllerNetworkGame::eState::GAME_OVER &&
               ControllerNetworkGame::_pInstance()->_pCurrentGameState() != ControllerNetworkGame::eState::NONE;
    }

    void TakeHelm() {
        ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
        if (!own || std::exchange(_hasHelm, true)) return;
        if (_isHunter) own->_pController(std::make_unique<Hunter>());
        else own->_pController(std::make_unique<Idler>());
    }

    void OnDeath(int actor, int killer) {
        const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actor);
        if (!ship) return;
        (killer == actor || killer < 0 ? _byStorm : _byShips) += 1;
        if (ship->_pIsPlayer()) _playersPlace = 17 - _byShips - _byStorm;
    }

    void Watch(const ActorLogicBoat& ship) {
        Log_& log = _logs[ship._pIdActor()];
        log.farthest = std::max(log.farthest, ship._pPosition().Length());
        log.agroundNow = ship._pHasIslandCollision() ? log.agroundNow + Frame : 0;
        log.aground += ship._pHasIslandCollision() ? Frame : 0;
        log.longestAground = std::max(log.longestAground, log.agroundNow);
        if (ship._pIsPlayer()) return;
        log.circling += Frame;
        if (Distance(ship._pPosition(), log.circled) > 10 || !ship._pHasTarget()) {
            log.circled = ship._pPosition();
            log.circling = 0;
        }
        log.longestCircling = std::max(log.longestCircling, log.circling);
    }

    bool _isHunter, _hasHelm = false;
    float _time = 0;
    int _byShips = 0, _byStorm = 0, _playersPlace = 1;
    std::map<int, Log_> _logs;
};

}  // namespace

int main(int count, char** arguments) {
    const int number = count > 1 ? std::atoi(arguments[1]) : 1;
    const uint64_t seed = count > 2 ? std::strtoull(arguments[2], nullptr, 10) : 1;
    const std::string rules = count > 3 ? arguments[3] : "";
    const bool isHunter = count < 5 || std::string_view(arguments[4]) != "idler";
    const auto start = std::chrono::steady_clock::now();
    double played = 0, places = 0;
    for (int i = 0; i < number; ++i) {
        Random::Seed(seed + uint64_t(i));
        Match match(rules, isHunter);
        match.Play();
        match.Print(seed + uint64_t(i));
        played += match.Time();
        places += match.PlayersPlace();
    }
    const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    std::printf("%d matches, %.0f times real time, the player's place is %.1f\n", number, played / took,
                places / number);
}
