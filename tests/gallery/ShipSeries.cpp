/*
 * Stages short scenes around the player's ship in a real battle and saves each as a sheet of
 * twelve pictures. A table joins the name, the description and the function of each series;
 * IsScene, List and Show all work from it. Show gets the game into a battle, clears the water and
 * passes the player's ship and the sheet to the function. That one arranges ships, then runs the
 * game and adds pictures by turns. A series that finds no opponent may return early and leave its
 * sheet empty.
 */
#include "gallery/ShipSeries.h"

#include <algorithm>
#include <functional>
#include <set>

#include "Hand.h"
#include "PictureSheet.h"
#include "TestSaves.h"
#include "actors/eDamageType.h"
#include "ai/AvoidableIsland.h"
#include "hazards/ActorLogicStorm.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "hazards/Env_KrakenAttack.h"
#include "hazards/KrakenAttackDamage.h"
#include "islands/Checkpoint.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"
#include "islands/LandingArea.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/cameras/CamModPan.h"
#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PickupBoat.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenIslandHop.h"
#include "weather/ControllerBattleArea.h"

namespace {

// The middle of the stage for most series. Show removes the islands around it, so ships can be put
// down here freely.
constexpr Vec3 Sea{70, 0, 45};

// Show sets it before the series begins. Some series don't read it, because their own timing
// leaves no room for a delay.
float wait = 0;  // seconds until the first picture

// For series that need nothing more once they are set up: twelve pictures, two seconds of motion.
void Save(PictureSheet& sheet) {
    Game::RunFor(wait);
    while (!sheet.IsFull()) {
        Game::RunFor(1 / 6.f);
        sheet.Add();
    }
}

// The first living opponent, or null. ShowTurrets, ShowCovered and ShowRamming use the result
// without a test, so they need one to be alive.
Ref<ActorLogicBoat> FindOther() {
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
        if (!other->_pIsPlayer() && other->_pIsAlive()) return other;
    return nullptr;
}

void ShowFlight(ActorLogicBoat& ship, PictureSheet& sheet) {
    const Ref<SceneObject> island = Clone(Resources::Load<SceneObject>("Islands/LookoutRock"), Sea, Quat());
    const Ref<LandingArea> area = island->Get<ControllerIslandHop>()->GetStartAreaByIndex(0);
    // The ship has to stay where it is put, which it wouldn't do while it sails by itself.
    GameData::_pInstance()->_autoSail = false;
    ship.Teleport(Sea + Vec3{3, 0, 17}, Quat::About(Vec3::Up(), 60));
    Game::RunFor(1.5f);
    ActorVisualBoat& visual = *ship._pActorVisBoat();
    // The pirate and the screen for going ashore must know the island before the shot is
    // requested. The flags that mark the ship as docked come last.
    visual._pActorHopper()->_pControllerIsland(island->Get<ControllerIslandHop>());
    ScreenIslandHop::_pInstance()->_pActorLocal(visual._pActorHopper());
    visual.OnHopperCannonSpawnRequest(area, nullptr);
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    Save(sheet);
}

void ShowLoot(ActorLogicBoat& ship, PictureSheet& sheet) {
    using enum ePooledTypeLocal;
    // The ship goes well to the south first, so that it doesn't collect what is laid out here.
    ship.Teleport(Sea + Vec3{0, 0, -60}, -Vec3::Forward());
    Game::RunFor(0.5f);
    // Counts the pickups laid out so far, in rows of four, 6 apart. The sixth has number 5 and so
    // lies at x = -10 + 6 = -4 and z = 9 + 6 = 15 from the middle. A type the pool can't give uses
    // up no place. Braces evaluate from left to right, so the column is read before the number
    // goes up.
    int number = 0;
    for (const ePooledTypeLocal type :
         {LOCAL_SEA_COIN, LOCAL_SEA_TROPHY, LOCAL_CHEST_SEA, LOCAL_SEA_BOOST_HEALTH, LOCAL_SEA_BOOST_SPEED,
          LOCAL_SEA_BOOST_DAMAGE, LOCAL_CHEST_LAND, LOCAL_LAND_COIN})
        if (PickupBase* const pickup = ControllerPickupsInArea::TakeFromPool(type))
            pickup->SetUp(Sea + Vec3{-10.f + float(number % 4) * 6, 0, 9.f + float(number++ / 4) * 6}, Quat());
    ControllerCamera::_pInstance()->SetEnabled(false);
    ControllerCamera::_pTransformCamera()->SetPose(Sea + Vec3{-1, 11, -3}, Quat::FromEuler({38, 0, 0}));
    Save(sheet);
}

void ShowSale(ActorLogicBoat& ship, PictureSheet& sheet) {
    // The rules are handed out as const, but the sale needs island gameplay whatever the mode is.
    // It is switched on before the shop comes into being.
    const_cast<GameModeData*>(SeaMatch::_pRuleData())->_pHasIslandGameplay = true;
    Clone(Resources::Load<SceneObject>("Islands/Shop"), Sea, Quat());
    // The chests are taken on board at a distance, so that the sale doesn't begin before the ship
    // lies beside the shop.
    ship.Teleport(Sea + Vec3{0, 0, -30}, Vec3::Forward());
    ship.PickupDummyChests(3);
    Game::RunFor(1);
    ship.Teleport(Sea + Vec3{0, 0, -9.5f}, Vec3::Right());
    // With sailing by itself off and its motion stopped, the ship stays beside the shop for the
    // whole sale.
    GameData::_pInstance()->_autoSail = false;
    ship.StopMovement();
    Save(sheet);
}

// What each of the three does to the ship, one after the other, and the flags of a gate that somebody runs through.
void ShowBoosts(ActorLogicBoat& ship, PictureSheet& sheet) {
    ship.Teleport(Sea, Vec3::Forward());
    Clone(Resources::Load<SceneObject>("Islands/Checkpoint"), Sea + Vec3{7, 0, 2}, Quat())
        ->transform()
        .SetLocalScale(Vec3::One() * 2);
    Game::RunFor(wait);
    // Three boosts with four pictures each fill the twelve places exactly. A fourth boost would
    // need a larger sheet.
    for (const eBoostType boost : {eBoostType::HEALTH, eBoostType::SPEED, eBoostType::DAMAGE}) {
        ship.PickedUpBoost(boost);
        for (CheckpointFlag* flag : SceneObject::FindAll<CheckpointFlag>()) flag->Spin();
        for (int i = 0; i < 4; ++i) {
            ControllerCamera::_pInstance()->SetEnabled(false);
            ControllerCamera::_pTransformCamera()->SetPose(ship._pPosition() + Vec3{2, 8, -12},
                                                           Quat::FromEuler({30, 0, 0}));
            Game::RunFor(0.25f);
            sheet.Add();
        }
    }
}

// Gives a ship another crew member and sets off its abilities at once. The loadout has to change
// first, as the abilities are made from it. The ship must have user data, and the crew stays
// changed afterwards.
void UseTrick(ActorLogicBoat& ship, const std::string& crew) {
    UserData& user = *ship._pActorDataBoat()->_pUserData();
    user.ManualSetLoadoutObjectType(eLoadOutObject::CREW_1, crew);
    ship.InstantiateAbilitiesFromLoadout(user);
    for (const auto& ability : ship._pAbilitiesActive()) ability->Activate();
}

// Frozen, put to sleep by a tale, dancing, and in the storm.
void ShowHeld(ActorLogicBoat& ship, PictureSheet& sheet) {
    // One of four parts with three pictures each. Moving, healing and a pause of 1.5 seconds come
    // before the effect, so that what is left of the part before doesn't show or sink the ship.
    const auto save = [&](Vec3 place, float seconds, const std::function<void()>& begin) {
        ship.Teleport(place, Vec3::Forward());
        ship._pHealth(ship._pHealthMax());
        Game::RunFor(1.5f);
        begin();
        for (int i = 0; i < 3; ++i) {
            Game::RunFor(seconds);
            sheet.Add();
        }
    };
    save(Sea, 0.6f, [&] { ship.OnFrozenByPowerUp(); });
    save(Sea, 0.6f, [&] {
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
            // UseTrick needs user data, so a ship without it is passed over.
            if (other->_pIsPlayer() || !other->_pIsAlive() || !other->_pActorDataBoat()->_pUserData()) continue;
            other->Teleport(Sea + Vec3{6, 0, 6}, Vec3::Forward());
            UseTrick(*other, "Crew03_OlMcGuffin");
            break;
        }
    });
    save(Sea + Vec3{0, 0, -30}, 0.6f, [&] {  // by one of two others; the second dances by his own trick
        const auto makeDance = [](ActorLogicBoat& one, const ActorLogicBoat& by) {
            // The damage is small; it is the type that makes the ship dance. The id names the ship
            // it comes from.
            one.TakeDamage(3, {}, Vec3::Up(), by._pIdActor(), false, int(eDamageTypeProject::DISCO));
        };
        // The side also counts the ships: the first goes to -12 and makes the player dance, the
        // second goes to 12 and is made to dance by the player. After that it is 36, and the rest
        // are skipped.
        float side = -12;
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
            if (other->_pIsPlayer() || !other->_pIsAlive() || side > 12) continue;
            other->Teleport(ship._pPosition() + Vec3{side, 0, 4}, Vec3::Forward());
            if (side < 0) makeDance(ship, *other);
            else makeDance(*other, ship);
            side += 24;
        }
    });
    // The ring lies around the origin, so 9 more than its radius is just outside. The storm does
    // the rest, and nothing has to be begun.
    save(Vec3::Right() * (ControllerBattleArea::_pRadiusCurrent() + 9), 1.2f, [] {});
}

// A siren screams beside the player.
void ShowScream(ActorLogicBoat& ship, PictureSheet& sheet) {
    ship.Teleport(Sea, Vec3::Forward());
    const auto isBot = [](const Ref<ActorLogicBoat>& other) { return !other->_pIsPlayer() && other->_pIsAlive(); };
    // This takes for granted that an opponent is alive.
    ActorLogicBoat& siren = **std::ranges::find_if(ActorDataBoat::_pListBoats(), isBot);
    UserData& captain = *siren._pActorDataBoat()->_pUserData();
    captain.ManualSetLoadoutObjectType(eLoadOutObject::CREW_1, "Crew06_MadameSquall");
    // The owner stays the same. It is set once more after the crew has changed, and before the
    // siren is moved and screams.
    siren.OnNewNetworkOwnerSet(siren._pNetworkIdOfUserInControl());
    siren.Teleport(Sea + Vec3{9, 0, 4}, Vec3::Forward());
    siren._pActorVisBoat()->OnSirenScream();
    while (!sheet.IsFull()) {
        Game::RunFor(0.2f);
        sheet.Add();
    }
}

// A ship that freezes whoever hits it beside one that doesn't; the player hits it, and is mended.
void ShowFrost(ActorLogicBoat& ship, PictureSheet& sheet) {
    ship.Teleport(Sea, Vec3::Forward());
    std::vector<Ref<ActorLogicBoat>> others;
    // The first opponent goes to the right and becomes the icy one, the second to the left for
    // comparison.
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (others.size() == 2 || other->_pIsPlayer() || !other->_pIsAlive()) continue;
        other->Teleport(Sea + Vec3{others.empty() ? 10.f : -10.f, 0, 5}, Vec3::Forward());
        others.push_back(other);
    }
    ActorLogicBoat& icy = *others.front();
    for (int i = 0; !sheet.IsFull(); ++i) {
        if (i <= 4) {  // others may have hit it
            // Done anew before each of the first five pictures, so that the ice is whole when the
            // player's hit comes at the fifth.
            icy._pPowerUps()->InitReset();
            icy.RegisterPowerUp(ePowerUp::ICE, true);
        }
        // The hit carries the player's id, as the ice strikes back at whoever did the damage.
        if (i == 4)
            icy.TakeDamage(8, icy._pPosition(), Vec3::Up(), ship._pIdActor(), false,
                           int(eDamageTypeProject::CANNON_BALL));
        if (i == 8) {
            // The health has to be low before the mending, or there would be nothing to see. The
            // power-up is registered twice, for two levels.
            ship._pHealth(ship._pHealthMax() * 0.2f);
            Game::RunFor(1);
            for (int level = 0; level < 2; ++level) ship.RegisterPowerUp(ePowerUp::HEALTH, false);
        }
        // Longer steps while nothing happens, shorter ones from the hit on, where the frost
        // spreads quickly.
        Game::RunFor(i < 4 ? 0.4f : 0.12f);
        sheet.Add();
    }
}

// The treasure island comes up below the player's ship.
void ShowRising(ActorLogicBoat& ship, PictureSheet& sheet) {
    const auto* const island = SceneObject::Find<FreeSailTreasureIsland>(true);
    // The island takes its time to rise. Until then the ship is put back beside it and healed in
    // each frame, so that it neither drifts off nor sinks. Once the pictures begin it is left to
    // itself.
    for (const double end = Time::Now() + 19.5f; Time::Now() < end; Game::Step()) {
        ship.Teleport(island->transform().Position() + Vec3{5, 0, 4}, Vec3::Forward());
        ship._pHealth(ship._pHealthMax());
    }
    while (!sheet.IsFull()) {
        Game::RunFor(0.4f);
        sheet.Add();
    }
}

// The player's ship and another, first hurt and then on fire.
void ShowBurning(ActorLogicBoat& ship, PictureSheet& sheet) {
    ship.Teleport(Sea, Vec3::Right());
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other->_pIsPlayer() || !other->_pIsAlive()) continue;
        other->Teleport(Sea + Vec3{2, 0, 9}, Vec3::Right());
        // Both lose a tenth of their health, which leaves enough to outlast the fire.
        for (ActorLogicBoat* const hurt : {&ship, other.Get()}) hurt->_pHealth(hurt->_pHealthMax() * 0.9f);
        for (int i = 0; !sheet.IsFull(); ++i) {
            // The first four pictures show the ships only hurt, the other eight on fire. The -1
            // stands where a ship's id would, as nobody lit them.
            if (i == 4)
                for (ActorLogicBoat* const lit : {&ship, other.Get()})
                    lit->TakeDamage(8, {}, Vec3::Up(), -1, false, int(eDamageTypeProject::BURNEM));
            Game::RunFor(0.4f);
            sheet.Add();
        }
        // One opponent is enough; the loop only serves to find the first that is alive.
        return;
    }
}

// The player's ship among four others, who fight each other and him.
void ShowMelee(ActorLogicBoat& ship, PictureSheet& sheet, Vec3 place, bool withTricks = false) {
    // The length of this list also sets how many opponents take part, and the crews are given out
    // in the same order as the ships.
    static const std::array<std::string, 4> crews{"Crew12_CaptainPeel", "Crew05_CinderKate", "Crew03_OlMcGuffin",
                                                  "Crew12_CaptainPeel"};
    ship.Teleport(place, Vec3::Forward());
    std::vector<Ref<ActorLogicBoat>> others;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (others.size() == crews.size() || other->_pIsPlayer() || !other->_pIsAlive()) continue;
        // The four stand 8 away at 40, 130, 220 and 310 degrees, each broadside to the player, so
        // that their cannons bear on him.
        const Quat turn = Quat::About(Vec3::Up(), float(others.size()) * 90 + 40);
        other->Teleport(place + turn * Vec3{0, 0, 8}, turn * Vec3::Right());
        others.push_back(other);
    }
    // Runs in tenths of a second and heals the player before each, since four opponents might sink
    // him before the sheet is full.
    const auto runWhole = [&](float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) {
            ship._pHealth(ship._pHealthMax());
            Game::RunFor(0.1f);
        }
    };
    runWhole(1.5f + wait);
    // The tricks start only after the pause, so that their beginning is in the pictures.
    for (size_t i = 0; withTricks && i < others.size(); ++i) UseTrick(*others[i], crews[i]);
    for (int i = 0; !sheet.IsFull(); ++i) {
        // A volley before every third picture, so four in the whole sheet.
        if (i % 3 == 0) ship.RequestFireCannons();
        runWhole(0.3f);
        sheet.Add();
    }
}

// One volley after the other with an opponent abeam, who fires back, with a shove: twelve pictures a second.
void ShowVolley(ActorLogicBoat& ship, PictureSheet& sheet) {
    const auto isOther = [](const Ref<ActorLogicBoat>& other) { return !other->_pIsPlayer() && other->_pIsAlive(); };
    const auto found = std::ranges::find_if(ActorDataBoat::_pListBoats(), isOther);
    if (found == ActorDataBoat::_pListBoats().end()) return;
    ActorLogicBoat& other = **found;
    ship.Teleport(Sea, Vec3::Forward());
    Game::RunFor(1 + wait);
    // The opponent is placed after the wait, from where the player's ship is by then, because that
    // has sailed on meanwhile.
    other.Teleport(ship._pPosition() + Vec3{12, 0, 1}, Vec3::Forward());
    Game::RunFor(0.3f);
    ship.RequestFireCannons();
    for (int i = 0; !sheet.IsFull(); ++i) {
        // The shove must be on the opponent before he fires: it is registered before the third
        // picture, and he shoots before the fifth, a sixth of a second later.
        if (i == 2) other._pPowerUps()->RegisterPowerUp(ePowerUp::PUSHBACK, true);
        if (i == 4) other.RequestFireCannons();
        Game::RunFor(1 / 12.f);
        sheet.Add();
    }
}

// An opponent sets out a turret beside the player, and then the player one of his own.
void ShowTurrets(ActorLogicBoat& ship, PictureSheet& sheet) {
    GameData::_pInstance()->_autoSail = false;
    ship.Teleport(Sea, Vec3::Forward());
    ship.StopMovement();
    Game::RunFor(1 + wait);
    ActorLogicBoat& other = *FindOther();
    other.Teleport(ship._pPosition() + Vec3{9, 0, 6}, Vec3::Forward());
    for (int i = 0; !sheet.IsFull(); ++i) {
        // Half of the sheet for each turret, six pictures over three seconds. Both use the same
        // crew member, so the two differ only in whose they are.
        if (i == 0) UseTrick(other, "Crew08_Sparky");
        if (i == 6) UseTrick(ship, "Crew08_Sparky");
        Game::RunFor(0.5f);
        sheet.Add();
    }
}

// The player's ship dives in the storm, where the sea is darkest.
void ShowDive(ActorLogicBoat& ship, PictureSheet& sheet) {
    // The stage is about 83 from the origin, so a ring of 50 leaves it out in the storm.
    ControllerBattleArea::_pInstance()->SetDesiredSize(50, true);
    ship.Teleport(Sea, Vec3::Forward());
    Game::RunFor(1 + wait);
    // No crew is set here, unlike in ShowCovered: the player's own abilities are used, and one of
    // them has to be the dive.
    for (const auto& ability : ship._pAbilitiesActive()) ability->Activate();
    while (!sheet.IsFull()) {
        Game::RunFor(0.3f);
        sheet.Add();
    }
}

// The player's ship dives behind the trader's raft, then below another ship; then that one dives and comes up beside him.
void ShowCovered(ActorLogicBoat& ship, PictureSheet& sheet) {
    constexpr const char* Diver = "Crew01_FinnOFish";
    GameData::_pInstance()->_autoSail = false;
    Clone(Resources::Load<SceneObject>("Islands/Shop"), Sea, Quat());
    ActorLogicBoat& other = *FindOther();
    // Calls hold before each frame, not just before each picture, so that a ship is kept in place
    // without jerking. The three calls take 3, 3 and 6 pictures, which fill the sheet.
    const auto save = [&](int count, float seconds, const std::function<void()>& hold) {
        for (int i = 0; i < count; ++i) {
            for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step()) hold();
            sheet.Add();
        }
    };
    ship.Teleport(Sea + Vec3{0, 0, 6}, Vec3::Right());
    ship.StopMovement();
    Game::RunFor(1);
    UseTrick(ship, Diver);
    // Sets the position alone and not by Teleport, while the ship is under water behind the raft.
    save(3, 0.6f, [&] { ship._pPosition(Sea + Vec3{0, 0, 5}); });
    ship.Teleport(Sea + Vec3{0, 0, 40}, Vec3::Right());
    // The other ship is kept right above the diver, wherever he moves.
    save(3, 0.5f, [&] { other.Teleport(ship._pPosition() + Vec3{0.5f, 0, -1}, Vec3::Forward()); });
    // Time for the player to come up again before the other captain dives.
    Game::RunFor(6);
    UseTrick(other, Diver);
    // The diver is held beside the player for most of his dive and then let go, so that the last
    // six pictures show him coming up by himself.
    for (const double end = Time::Now() + 3.2; Time::Now() < end; Game::Step())
        other.Teleport(ship._pPosition() + Vec3{9, 0, 2}, Vec3::Forward());
    save(6, 0.25f, [&] {});
}

// The player runs into another ship, from aside and from behind, and then into a beach.
void ShowRamming(ActorLogicBoat& ship, PictureSheet& sheet) {
    // The player has to sail by himself here, as nothing else moves him into the obstacle.
    GameData::_pInstance()->_autoSail = true;
    for (int i = 0; !sheet.IsFull(); ++i) {
        // A new run begins every four pictures: at 0 the other ship lies across the way, at 4 it
        // heads the same way a little to the side, at 8 there is a beach instead.
        if (i % 4 == 0) {
            ship.Teleport(Sea, Vec3::Forward());
            Game::RunFor(2);
            // Read after two seconds of sailing, so that the obstacle lies ahead of a ship at full
            // speed and not of the place where it started.
            const Vec3 ahead = ship._pPosition();
            if (i == 8) Clone(Resources::Load<SceneObject>("Islands/Palms"), ahead + Vec3{3, 0, 15}, Quat());
            else FindOther()->Teleport(ahead + Vec3{i ? 1.6f : -1, 0, 9}, i ? Vec3::Forward() : Vec3::Right());
        }
        Game::RunFor(0.3f);
        sheet.Add();
    }
}

// Only one opponent is left, and they go round each other in the last ring.
void ShowLastDuel(ActorLogicBoat& ship, PictureSheet& sheet) {
    // The ring is moved on step by step until it says that it is at the last one, and then once
    // more.
    ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    while (!area._pOnFinalStep()) area.SetCurrentStep(1);
    area.SetCurrentStep(1);
    Ref<ActorLogicBoat> last;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other->_pIsPlayer() || !other->_pIsAlive()) continue;
        // The first living opponent is kept and the others are sunk, so that the game itself comes
        // to its last duel.
        if (last) other->OnDeath(true, 0, -1);
        else last = other;
    }
    if (!last) return;
    for (int i = 0; !sheet.IsFull(); ++i) {
        // Four rounds of three pictures. The place turns by 90 degrees from one round to the next,
        // at 12 from the middle, and the opponent lies opposite, 24 away. Both are healed, or the
        // duel could be over before the sheet is full.
        if (i % 3 == 0) {
            const Vec3 place = Quat::About(Vec3::Up(), float(i) * 30) * Vec3{0, 0, 12};
            ship.Teleport(place, Vec3::Right());
            last->Teleport(-place, Vec3::Right());
            for (ActorLogicBoat* const each : {&ship, last.Get()}) each->_pHealth(each->_pHealthMax());
            Game::RunFor(1 + wait);
            ship.RegisterPowerUp(ePowerUp::HEALTH, true);
        }
        Game::RunFor(0.6f);
        sheet.Add();
    }
}

// Arms of the kraken strike at the player's ship, and then a meteor falls on it.
void ShowStrikes(ActorLogicBoat& ship, PictureSheet& sheet) {
    ship.Teleport(Sea, Vec3::Forward());
    // The hazard of the match has to go first. The frame after that lets it vanish, so that the
    // instance asked for below is the kraken.
    Destroy(BaseEnvironmentHazard::_pInstance()->Object());
    Game::Step();
    Clone(Resources::Load<SceneObject>("Hazards/Kraken"), Sea, Quat());
    BaseEnvironmentHazard::_pInstance()->StartHazard(-1);
    SceneObject::Find<Env_KrakenAttack>()->Object().Parent()->transform().SetPosition(Sea);
    Game::RunFor(4.7f);
    // The arm that was dealt with last. Without it the ship would be moved again for each picture
    // of the same strike.
    const StateMachine* arm = nullptr;
    for (int i = 0; !sheet.IsFull(); ++i) {
        for (const KrakenAttackDamage* each : SceneObject::FindAll<KrakenAttackDamage>()) {
            const auto* const strikes = each->Object().Get<StateMachine>();
            if (strikes == arm || !strikes->GetBool(Env_KrakenAttack::DO_ATTACK)) continue;
            arm = strikes;
            // The ship is brought to the arm, 9 in front of it, as the arms strike where they
            // stand and not where the player is.
            ship.Teleport(each->transform().Position() + each->transform().Forward() * 9, Vec3::Forward());
        }
        if (i == 8)
            for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats())
                if (!other->_pIsPlayer() && other->_pIsAlive()) {
                    other->Teleport(ship._pPosition() + Vec3{15, 0, 5}, Vec3::Forward());
                    // The call names the player's ship as the target; the first living opponent
                    // makes it, from nearby.
                    other->_pActorVisBoat()->OnMetorCallRequest(ship._pIdActor());
                    break;
                }
        // Full health before each step keeps the ship afloat through the strikes and the meteor.
        ship._pHealth(ship._pHealthMax());
        Game::RunFor(0.4f);
        sheet.Add();
    }
}

void ShowMeleeInSpout(ActorLogicBoat& ship, PictureSheet& sheet) {
    ControllerNetworkGame::_pInstance()->TriggerHazard(false);
    // The whirlwind gets 4 seconds to appear. If there is none by then, the fight takes place at
    // the usual spot. Its position is read just once, so the ships don't follow when it wanders.
    Game::RunFor(4);
    const auto* const spout = SceneObject::Find<ActorLogicStorm>();
    ShowMelee(ship, sheet, spout ? spout->_pPosition() : Sea);
}

// One line of the table. The functions are plain pointers, so a lambda in the table can't capture
// anything; what it needs comes through the two parameters.
struct Series {
    const char *name, *what;
    void (*show)(ActorLogicBoat& player, PictureSheet& sheet);
};
// The names are what is typed on the command line, and the usage lists them in this order. A new
// series needs only its function and an entry here.
constexpr Series All[] = {
    {"Melee", "five ships that fight close to each other",
     [](ActorLogicBoat& ship, PictureSheet& sheet) { ShowMelee(ship, sheet, Sea); }},
    {"MeleeOfTricks", "the same, with tricks",
     [](ActorLogicBoat& ship, PictureSheet& sheet) { ShowMelee(ship, sheet, Sea, true); }},
    {"MeleeInStorm", "the same, out in the storm",
     [](ActorLogicBoat& ship, PictureSheet& sheet) {
         // The ring shrinks before the ships are placed, so that the fight is in the storm from
         // its first picture.
         ControllerBattleArea::_pInstance()->SetDesiredSize(50, true);
         ShowMelee(ship, sheet, Sea);
     }},
    {"MeleeInSpout", "the same, in a whirlwind", &ShowMeleeInSpout},
    {"LastDuel", "the last ring, with one opponent left", &ShowLastDuel},
    {"Volley", "shots and hits from near by, twelve a second", &ShowVolley},
    {"Turrets", "an opponent's turret, then the player's", &ShowTurrets},
    {"Strikes", "arms of the kraken, and a meteor", &ShowStrikes},
    {"Burning", "two ships that are hurt, then on fire", &ShowBurning},
    {"Frost", "one that freezes whoever hits it", &ShowFrost},
    {"Scream", "a siren beside the player", &ShowScream},
    {"Held", "frozen, asleep, dancing, and in the storm", &ShowHeld},
    {"Dive", "below dark water", &ShowDive},
    {"Covered", "dived below a raft and a ship; another captain comes up", &ShowCovered},
    {"Ramming", "the player runs into another ship, and into a beach", &ShowRamming},
    {"Boosts", "what the three boosts do", &ShowBoosts},
    {"Loot", "what ships and pirates collect", &ShowLoot},
    {"Shop", "a sale of chests", &ShowSale},
    {"Rising", "the treasure island, below the player", &ShowRising},
    {"Flight", "a pirate who is fired ashore", &ShowFlight},
};

// The name has to match exactly, in upper and lower case too. The result points into the table, or
// is null for an unknown name.
const Series* Find(const std::string& name) {
    const auto found = std::ranges::find(All, name, &Series::name);
    return found == std::end(All) ? nullptr : found;
}

}  // namespace

bool ShipSeries::IsScene(const std::string& name) { return Find(name); }

std::string ShipSeries::List() {
    std::string list;
    for (const Series& series : All) list += Format("  {0}: {1}\n", series.name, series.what);
    return list;
}

// The name must be one that IsScene accepts, since the entry found is used without a test.
bool ShipSeries::Show(const std::string& name, const std::string& file, float seconds) {
    const TestSaves saves;
    // Has to be set before the series runs, which reads it from the shared variable.
    wait = seconds;
    if (!Window::OpenHidden({1280, 720})) return false;
    Game::Start();
    // Both are needed: the match must be under way and its display up, or the first pictures would
    // show the way into it.
    const auto isPlaying = [] { return ControllerNetworkGame::_pGamePlayActive() && Hand::IsUp<ScreenHUD>(); };
    if (!Hand::GoHome() || !Hand::Tap("Battle") || !Hand::Wait(60, isPlaying)) return false;
    // Islands closer than 45 to the stage would be in the way of the ships. One at (100, 0, 45) is
    // 30 away and goes; one at (20, 0, 45) is 50 away and stays.
    for (const auto* other : SceneObject::FindAll<AvoidableIsland>())
        if (Distance(other->transform().Position(), Sea) < 45) Destroy(other->Object());
    // Twelve pictures of 960 by 540 make a file of 2880 by 2160. The series count on these twelve
    // places in their timing.
    PictureSheet sheet(3, 4, 960, 540);
    Find(name)->show(*ActorDataBoat::FindLocalPlayerBoat(), sheet);
    const bool isSaved = sheet.Save(file);
    Game::Stop();
    return isSaved;
}
