// A match in the first sea with its treasure island, for the player at this machine and bots.
#pragma once

#include "TestSaves.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/NetworkConnectionManagerProject.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

using eIslandState = RisingIsland::eIslandState;

// Starts a game without a server and brings it to the point where the match is being played. The
// constructor loads the network objects, chooses the rules and calls Begin, which makes the room,
// loads the arena and fits out the ship. The other methods then move ships, pirates and time
// along. A test may call Begin again after leaving a match.
struct FreeSea {
    explicit FreeSea(void (ControllerGameRules::*chooseRules)() = &ControllerGameRules::SetFreeSailRules,
                     const char* arena = "Sea_Arena_Tropical_TropicalSands")
        : arena(arena) {
        Game::Start("Empty");
        Clone(Resources::Load<SceneObject>("Network"));
        (*ControllerGameRules::_pInstance().*chooseRules)();
        Game::Step();
        Begin();
    }
    ~FreeSea() { Game::Stop(); }

    void Begin() {
        SceneObject::Find<NetworkConnectionManagerProject>()->CreateOfflineRoom();
        Game::Step();
        Scenes::Load(arena);
        // Gives up after 2000 steps, so a match that never starts fails a test instead of hanging
        // it.
        for (int i = 0; i < 2000 && !ControllerNetworkGame::_pGamePlayActive(); ++i) Game::Step();
        island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
        // Only when there is none yet, since Begin can run twice in one game.
        if (!ControllerInventory::_pExists()) SceneObject::Create("Purse").Add<ControllerInventory>();
        FitOut();
    }
    // As everybody's ship is: without a crew the first shot would sink it.
    static void FitOut() {
        ActorDataBoat& data = *Ship()._pActorDataBoat();
        UserData* const captain = data._pUserData();
        captain->_pLoadout(ControllerLoadout::GetRandomLoadoutDict());
        // Assigning the same captain again makes the ship take up the new loadout. Health comes
        // last, because the maximum may depend on it.
        data._pUserData(captain);
        Ship()._pHealth(Ship()._pHealthMax());
    }
    // Until it is in that state; the seconds that took.
    float WaitFor(eIslandState state) const {
        // Stops after 60 s of game time, so a state that never comes shows as a result of about
        // 60.
        const double begin = Time::Now();
        while (island->_pCurrentIslandState() != state && Time::Now() < begin + 60) Game::Step();
        return float(Time::Now() - begin);
    }

    static ActorLogicBoat& Ship() { return *ActorDataBoat::FindLocalPlayerBoat(); }
    // The pirate of that ship, before he is there.
    static ActorLogicIslandHopper& PutAshore(const Ref<ControllerIslandHop>& island, ActorLogicBoat& ship = Ship()) {
        ActorLogicIslandHopper& pirate = *ship._pActorVisBoat()->_pActorHopper();
        pirate._pControllerIsland(island);
        // Sets by hand the flags that docking and going ashore would bring.
        ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
        return pirate;
    }
    // On the treasure island, without a flight.
    ActorLogicIslandHopper& LandAt(int start, ActorLogicBoat& ship = Ship()) const {
        ActorLogicIslandHopper& pirate = PutAshore(island->_pIslandController(), ship);
        // Deployed without a cannon or a goal, then put on the landing and told that he has
        // landed, in that order.
        pirate.DeployHopper(nullptr, {});
        pirate.Teleport(island->_pIslandController()->GetStartTransByIndex(start)->Position(), Vec3::Forward());
        pirate.OnLandOnIsland(pirate._pPosition());
        return pirate;
    }

    // A member, so it exists before the constructor body starts the game and goes only after the
    // destructor has stopped it.
    TestSaves saves;
    const char* arena;
    Ref<FreeSailTreasureIsland> island;
};
