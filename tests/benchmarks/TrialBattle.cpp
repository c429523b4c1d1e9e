/*
 * Builds a battle that keeps itself busy, so that a benchmark only has to step the game. The
 * constructor seeds the random numbers and then places islands, ships and shots with them. From
 * then on the components do the work: ships and shots move and query the physics on each frame,
 * and pirates push their bodies along on each physics step. The destructor empties the world
 * again.
 */
#include "TrialBattle.h"

#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/BoxCollider.h"
#include "runtime/physics/CapsuleCollider.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/SphereCollider.h"

namespace {

constexpr float HalfSea = 200;

// The braces fix the order of the two draws, x before z. Passed as arguments in round brackets
// they could be drawn in either order, and the same seed could give another sea.
Vec3 PlaceAtSea(float height) { return {Random::Float(-HalfSea, HalfSea), height, Random::Float(-HalfSea, HalfSea)}; }

// Sails in a circle, looks ahead for land and round for others, and turns its guns.
class TrialShip : public Component {
    DESCRIBED(TrialShip)
public:
    void EachFrame() override {
        transform().TurnInWorld(Vec3::Up(), 0.5f);
        transform().SetPosition(transform().Position() + transform().Forward() * 0.1f);
        // Room for 16 finds. Nothing reads them, nor what the ray hits: the queries are made for
        // what they cost.
        std::array<Ref<Collider>, 16> found;
        Physics::Overlap(transform().Position(), 10, Physics::AllLayers, Triggers::Ignore, found);
        Physics::Ray(transform().Position(), transform().Forward(), 50, Physics::AllLayers, Triggers::Ignore);
        for (const auto& gun : guns) gun->Turn(Vec3::Up(), 1);
    }
    std::vector<Ref<Transform>> guns;
};
DESCRIBE(TrialShip, Component)

// Looks where it flies. What it hits sends it back to its pool, from where it is fired again at once.
class TrialShot : public Component {
    DESCRIBED(TrialShot)
public:
    void EachFrame() override {
        const Vec3 way{0.01f, 0, 0.3f};
        Physics::Ray(transform().Position(), way, way.Length(), Physics::AllLayers, Triggers::Ignore);
        transform().SetPosition(transform().Position() + way);
        if (transform().Position().z > HalfSea) FireAgain();
    }
    // The trigger event ends a flight, not the ray above, whose result is not looked at.
    void OnTriggerEntered(Collider&) override { FireAgain(); }

private:
    void FireAgain() {
        // The move happens while the object is inactive, so a shot goes through switching off and
        // on each time it is fired, as one from a pool does.
        Object().SetActive(false);
        transform().SetPosition(PlaceAtSea(1));
        Object().SetActive(true);
    }
};
DESCRIBE(TrialShot, Component)

class TrialPirate : public Component {
    DESCRIBED(TrialPirate)
public:
    void EachPhysicsStep() override {
        Body& body = *Object().Get<Body>();
        // Two degrees a step close the circle after 180 steps. The way is scaled by the step's
        // length, which makes the speed 4 units a second.
        _yaw += 2;
        body.MoveTo(body.Position() + Quat::About(Vec3::Up(), _yaw).Forward() * 4 * Time::PhysicsStep());
    }

private:
    float _yaw = 0;
};
DESCRIBE(TrialPirate, Component)

// 49 objects, five deep.
SceneObject& MakeShip() {
    SceneObject& ship = SceneObject::Create("ship");
    ship.transform().SetPosition(PlaceAtSea(0));
    ship.Add<Body>().SetKinematic(true);
    auto& sailing = ship.Add<TrialShip>();
    for (int i = 0; i < 3; ++i) {
        SceneObject& mast = SceneObject::Create("mast", &ship);
        // The masts stand at -2, 0 and 2, so their boxes of length 2 touch and form one hull 6
        // long.
        mast.transform().SetLocalPosition({0, 0, float(i) * 2 - 2});
        mast.Add<BoxCollider>().SetSize({2, 2, 2});
        for (int j = 0; j < 3; ++j) {
            SceneObject& yard = SceneObject::Create("yard", &mast);
            // The first yard of each mast serves as a gun, which gives a ship three.
            if (j == 0) sailing.guns.push_back(yard.transform());
            for (int k = 0; k < 2; ++k) SceneObject::Create("rope", &SceneObject::Create("sail", &yard));
        }
    }
    return ship;
}

SceneObject& MakeShot() {
    SceneObject& shot = SceneObject::Create("shot");
    shot.transform().SetPosition(PlaceAtSea(1));
    shot.Add<Body>().SetKinematic(true);
    // As triggers the shots stay out of the queries of ships and other shots, which ignore
    // triggers.
    shot.Add<SphereCollider>().SetTrigger(true);
    shot.Add<TrialShot>();
    return shot;
}

// Thirty rocks round a beach, with palms and stones on it; a pirate walks on every second one.
void MakeIsland(int number, std::vector<SceneObject*>& rocks) {
    SceneObject& island = SceneObject::Create("island");
    island.transform().SetPosition(PlaceAtSea(0));
    for (int i = 0; i < 30; ++i) {
        SceneObject& rock = SceneObject::Create("rock", &island);
        // Rock 0 is the beach in the middle, 20 wide. The other 29 stand 12 degrees apart at a
        // distance of 20, about 4.2 from one to the next, so that boxes 5 wide leave no gap
        // between neighbours.
        const float size = i ? 5 : 20;
        if (i) rock.transform().SetLocalPosition(Quat::About(Vec3::Up(), float(i) * 12).Forward() * 20);
        rock.Add<BoxCollider>().SetSize({size, 5, size});
        rocks.push_back(&rock);
        for (int j = 0; j < 5; ++j) SceneObject::Create("palm", &rock);
    }
    if (number % 2) return;
    SceneObject& pirate = SceneObject::Create("pirate");
    pirate.transform().SetPosition(island.transform().Position() + Vec3{0, 4, 0});
    pirate.Add<CapsuleCollider>();
    pirate.Add<Body>().SetFrozen(Axes(7));
    pirate.Add<TrialPirate>();
}

}  // namespace

TrialBattle::TrialBattle() {
    // Must come before the first object is placed. The order of the loops below counts too, since
    // they all draw from the same sequence.
    Random::Seed(1);
    for (int i = 0; i < 10; ++i) MakeIsland(i, rocks);
    for (int i = 0; i < 16; ++i) ships.push_back(&MakeShip());
    for (int i = 0; i < 200; ++i) shots.push_back(&MakeShot());
}

TrialBattle::~TrialBattle() {
    // Takes all roots of the world, also those a benchmark has added beside the battle.
    for (SceneObject* root : World::Roots()) Destroy(root);
    Game::Step();
}
