// How the host goes easy on a newcomer who plays against bots: most of those who begin near him are weaker, and nobody has
// tricks at first.
#include "ai/BrainActorBase.h"
#include "engine/data/DataBlueprint.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/ControllerPlayerStats.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/ControllerPowerUps.h"

namespace {

constexpr int LESSONS = 1;  // battles of the tutorial, which count, too

// So many opponents are as good as any: in the first battle, and once the player has learnt.
constexpr float STRONG_AT_FIRST = 10, STRONG_IN_THE_END = 14;
constexpr int WEAKEST_AT_FIRST = 2;  // opponents; each battle has one less

constexpr int WITHOUT_ICE = 3;  // battles in which he may fire at whomever he likes

constexpr float TIME_WITHOUT_TRICKS = 25, TIME_BETWEEN_CREWS = 4;  // seconds

using Bots = std::vector<Ref<UserData>>;

Ref<ActorLogicBoat> ShipOf(const Ref<UserData>& bot) {
    return bot ? bot->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
}

Vec3 PlaceOf(const Ref<ActorLogicBoat>& ship) { return ship ? ship->_pPosition() : Vec3(); }

int CountStrong(int battle) {
    const float learnt = float(battle - 1) / (ControllerNetworkGame::BATTLES_TO_LEARN - LESSONS - 1);
    return int(std::lround(Lerp(STRONG_AT_FIRST, STRONG_IN_THE_END, Clamp01(learnt))));
}

// They see little, and their hulls and balls weigh less.
void Weaken(const Bots& nearestFirst, int battle) {
    using DataBlueprints::BlueprintManager;
    const auto* const easy = BlueprintManager::GetBlueprint("BeginnersOpponent");
    const auto* const easiest = BlueprintManager::GetBlueprint("BeginnersFirstOpponent");
    if (!easy || !easiest) return;
    const int weaker = int(nearestFirst.size()) - CountStrong(battle), weakest = WEAKEST_AT_FIRST + 1 - battle;
    for (int i = 0; i < weaker; ++i) {
        const Ref<ActorLogicBoat> ship = ShipOf(nearestFirst[size_t(i)]);
        if (!ship || !ship->_pBrain()) continue;
        ship->_pDataBlueprint(i < weakest ? easiest : easy);
        ship->_pHealth(ship->_pHealthMax());
        ship->_pBrain()->ThinkLike(easy->GetBlueprint("BrainBlueprint")->_pName());
    }
}

}  // namespace

bool ControllerNetworkGame::_pIsPlayerLearning() { return ControllerPlayerStats::GetMatchesBegun() < BATTLES_TO_LEARN; }

// Not when others play, too: they would find easy prey.
void ControllerNetworkGame::GoEasyOnBeginners() {
    if (!_pIsHost() || GameMode() != eGameModes::RANKED_MODE) return;
    Bots bots = ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom();
    if (ControllerNetworkUsers::_pNumberUsersInRoom() - int(bots.size()) > 1) return;
    const Vec3 player = PlaceOf(LocalShip());
    std::ranges::sort(bots, {}, [&](const Ref<UserData>& bot) {
        const Ref<ActorLogicBoat> ship = ShipOf(bot);
        return ship ? Distance(ship->_pPosition(), player) : 0;
    });
    const int battle = ControllerPlayerStats::GetMatchesBegun() - LESSONS;
    Weaken(bots, battle);
    if (!_pIsPlayerLearning()) return;
    for (const Ref<UserData>& bot : bots)
        if (const Ref<ActorLogicBoat> ship = ShipOf(bot)) {
            ship->SendCrewBelow();
            if (battle <= WITHOUT_ICE) ship->_pPowerUps()->WithholdIce();
        }
    Start(CallCrews(bots));
}

// Meteors and fire would sink a newcomer before he has found the wheel and the guns. Whoever is farthest from him begins.
Routine ControllerNetworkGame::CallCrews(std::vector<Ref<UserData>> bots) {
    co_await Seconds(TIME_WITHOUT_TRICKS);
    for (; !bots.empty(); co_await Seconds(TIME_BETWEEN_CREWS)) {
        std::erase_if(bots, [](const Ref<UserData>& bot) { return !ShipOf(bot); });
        const Vec3 player = PlaceOf(LocalShip());
        const auto farthest = std::ranges::max_element(
            bots, {}, [&](const Ref<UserData>& bot) { return Distance(ShipOf(bot)->_pPosition(), player); });
        if (farthest == bots.end()) break;
        ShipOf(*farthest)->InstantiateAbilitiesFromLoadout(**farthest);
        bots.erase(farthest);
    }
}
