/*
 * Checks searches, triggers, bodies, hinges and mesh colliders in a running game without any
 * picture. Tests build small scenes with Make and Kinematic, let time pass with Steps and read
 * places and velocities directly. What the physics tells goes through Listener, which writes lines
 * into the shared notes, and Take fetches and empties them. Many expectations follow from default
 * shapes of 1 unit across, a physics step of 0.02 seconds and a gravity of 9.81. Searches have to
 * see changes at once, while hooks and movement need a step.
 */
#include "runtime/physics/Physics.h"

#include <gtest/gtest.h>

#include "Recorder.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/BoxCollider.h"
#include "runtime/physics/CapsuleCollider.h"
#include "runtime/physics/Contact.h"
#include "runtime/physics/Hinge.h"
#include "runtime/physics/MeshCollider.h"
#include "runtime/physics/SphereCollider.h"
#include "runtime/picture/MeshMaker.h"

namespace {

using Notes = std::vector<std::string>;
// Holds names as text and not objects, so a line can still be read after its object was destroyed.
// The order is that of the calls, which some tests rely on.
Notes notes;

// Notes beginnings and ends by name but only counts the stays, which come in every step and would
// flood the notes. Tests can hang functions into it to act in the middle of a call.
class Listener : public Component {
    DESCRIBED(Listener)
public:
    void OnTriggerEntered(Collider& other) override { Note("entered", other); }
    void OnTriggerStayed(Collider& other) override {
        ++stays;
        if (onStay) onStay(other);
    }
    void OnTriggerLeft(Collider& other) override { Note("left", other); }
    void OnCollisionStarted(const Contact& contact) override {
        Note("touched", contact.other);
        if (onContact) onContact(contact);
    }
    void OnCollisionStayed(const Contact& contact) override {
        ++contacts;
        // Keeps the normal of the first point of the latest contact and relies on a contact having
        // at least one point.
        normal = contact.points.front().normal;
    }
    void OnCollisionEnded(Collider& other) override { Note("let go", other); }

    std::function<void(Collider&)> onStay;
    std::function<void(const Contact&)> onContact;
    int stays = 0, contacts = 0;
    Vec3 normal;

private:
    void Note(const char* what, Collider& other) {
        notes.push_back(Object().Name + " " + what + " " + other.Object().Name);
    }
};
DESCRIBE(Listener, Component)

class PhysicsTest : public testing::Test {
protected:
    PhysicsTest() { Game::Start(); }
    ~PhysicsTest() override { Game::Stop(); }

    // The place is set before the collider is added, so the collider does not begin its life at
    // the origin.
    template <class C>
    static C& Make(const std::string& name, Vec3 position, bool isTrigger = false) {
        SceneObject& object = SceneObject::Create(name);
        object.transform().SetPosition(position);
        C& collider = object.Add<C>();
        collider.SetTrigger(isTrigger);
        return collider;
    }
    // Adds a body that is moved by code and not by forces. The collider's object should not have
    // one yet.
    static Body& Kinematic(Collider& collider) {
        Body& body = collider.Object().Add<Body>();
        body.SetKinematic(true);
        return body;
    }
    // Counts triggers as well, on all layers. The array ends the count at 8.
    static int CountNear(Vec3 centre, float radius = 1) {
        std::array<Ref<Collider>, 8> found;
        return Physics::Overlap(centre, radius, Physics::AllLayers, Triggers::Count, found);
    }
    // Each frame is a hair longer than a physics step, so rounding cannot make a frame pass
    // without one. Over 200 frames the extra adds up to 0.0002 seconds, far too little for an
    // additional step.
    static void Steps(int count) {
        for (int i = 0; i < count; ++i) Game::Step(Time::PhysicsStep() + 1e-6f);
    }
    // Returns what was noted since the last call and leaves the notes empty, so that each check
    // sees just its own stretch of time.
    static Notes Take() { return std::exchange(notes, {}); }

    TestAssets assets;
};

// ---- searches ----

TEST_F(PhysicsTest, WhatIsMovedIsFoundAtOnceAtTheNewPlaceOnly) {
    Collider& ship = Make<SphereCollider>("ship", {});
    EXPECT_EQ(CountNear({}), 1);
    // No step follows the move. The search itself has to notice the new place and forget the old
    // one.
    ship.transform().SetPosition({100, 0, 0});
    EXPECT_EQ(CountNear({}), 0);
    EXPECT_EQ(CountNear({100, 0, 0}), 1);
    // The direction has length 5, but distances are in world units: from -10 to the ball's surface
    // at -0.5 is 9.5.
    const auto hit = Physics::Ray({100, 0, -10}, Vec3::Forward() * 5, 50, Physics::AllLayers, Triggers::Ignore);
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 9.5f, 1e-3);
    EXPECT_NEAR(hit->normal.z, -1, 1e-3);
    EXPECT_TRUE(hit->collider == &ship);
    EXPECT_FALSE(Physics::Ray({0, 0, -10}, Vec3::Forward(), 50, Physics::AllLayers, Triggers::Ignore));
    // Steps in between must not bring the collider back to its old place or enter it twice.
    for (int i = 0; i < 10; ++i) {
        Game::Step();
        EXPECT_EQ(CountNear({100, 0, 0}), 1);
    }
    ship.Object().SetActive(false);
    EXPECT_EQ(CountNear({100, 0, 0}), 0);
    // Switched on and destroyed without a question in between, and it must be gone at once, not at
    // the end of the frame.
    ship.Object().SetActive(true);
    Destroy(ship.Object());
    EXPECT_EQ(CountNear({100, 0, 0}), 0);
}

TEST_F(PhysicsTest, MasksAndTriggersDecideWhatIsFound) {
    Make<BoxCollider>("ground", {}).Object().Layer = 14;
    Make<SphereCollider>("zone", {0, 1, 0}, true).Object().Layer = 17;
    std::array<RayHit, 4> hits;
    // The ray passes through both the zone and the ground, so the count depends on the mask and
    // the trigger rule alone.
    const auto count = [&](uint32_t mask, Triggers triggers) {
        return Physics::RayAll({0, 9, 0}, -Vec3::Up(), 20, mask, triggers, hits);
    };
    EXPECT_EQ(count(Physics::AllLayers, Triggers::Count), 2);
    EXPECT_EQ(count(Physics::AllLayers, Triggers::Ignore), 1);
    EXPECT_EQ(count(1u << 17, Triggers::Count), 1);
    // There is room for one hit, so one is reported although two are there.
    EXPECT_EQ(
        Physics::RayAll({0, 9, 0}, -Vec3::Up(), 20, Physics::AllLayers, Triggers::Count, std::span(hits).first(1)), 1);
}

TEST_F(PhysicsTest, ARayFromWithinAColliderMissesIt) {
    // The ray starts in the middle of the wheel and must go on to the ground below it. This lets a
    // wheel look for the ground from its own centre.
    Make<SphereCollider>("wheel", {0, 1, 0});
    Collider& ground = Make<BoxCollider>("ground", {0, -1, 0});
    const auto hit = Physics::Ray({0, 1, 0}, -Vec3::Up(), 10, Physics::AllLayers, Triggers::Ignore);
    ASSERT_TRUE(hit);
    EXPECT_TRUE(hit->collider == &ground);
}

TEST_F(PhysicsTest, ABallSweptAndACapsuleFindWhatTheyTouch) {
    Collider& ground = Make<BoxCollider>("ground", {0, -0.5f, 0});
    Make<SphereCollider>("around", {0, 3, 0});
    std::array<RayHit, 4> hits;
    const auto sweep = [&](float length) {
        return Physics::SweepAll({0, 3, 0}, 0.25f, -Vec3::Up(), length, Physics::AllLayers, Triggers::Ignore, hits);
    };
    // The ball's centre starts at 3 and its radius is 0.25, so it touches the ground's top at 0
    // after 2.75. A sweep of 2.7 ends just short of that.
    EXPECT_EQ(sweep(2.7f), 0);
    ASSERT_EQ(sweep(5), 1) << "it begins within the other one";
    EXPECT_TRUE(hits[0].collider == &ground);
    EXPECT_LT(Distance(hits[0].point, {}), 0.02f);
    EXPECT_NEAR(hits[0].distance, 2.75f, 0.02f);

    std::array<Ref<Collider>, 4> found;
    const auto overlap = [&](Vec3 from, Vec3 to) {
        return Physics::OverlapCapsule(from, to, 0.5f, Physics::AllLayers, Triggers::Ignore, found);
    };
    // The two points are the centres of the round ends. This capsule reaches from -0.1 to 2.4,
    // into the ground but not up to the other ball, which begins at 2.5.
    EXPECT_EQ(overlap({0, 0.4f, 0}, {0, 1.9f, 0}), 1);
    // Lifted by 0.2 it reaches from 0.1 to 2.6, so the one hit is now the ball and no longer the
    // ground.
    EXPECT_EQ(overlap({0, 0.6f, 0}, {0, 2.1f, 0}), 1);
    // Lying down at 1.2 it fills 0.7 to 1.7 and fits between both. At 0.3 its lower side is at
    // -0.2, in the ground.
    EXPECT_EQ(overlap({-3, 1.2f, 0}, {3, 1.2f, 0}), 0);
    EXPECT_EQ(overlap({-3, 0.3f, 0}, {3, 0.3f, 0}), 1);
}

TEST_F(PhysicsTest, BallsAndBlocksAreHitLikeTheirHulls) {
    // The same shapes as hulls, which take another way through the search.
    MeshMaker maker;
    MeshMaker::Style style;
    maker.Box(style, {2, 4, 6});
    const std::unique_ptr<Mesh> mesh = maker.Finish();
    auto& block = Make<BoxCollider>("block", {});
    block.SetSize({2, 4, 6});
    // A layer for each shape, so that a cast can ask for one of them although block and hull fill
    // the same space.
    block.Object().Layer = 1;
    auto& hull = Make<MeshCollider>("hull", {});
    hull.SetMesh(*mesh);
    hull.Object().Layer = 2;
    auto& ball = Make<SphereCollider>("ball", {});
    ball.Object().Layer = 3;
    std::array<Ref<Collider>, 1> found;
    int hits = 0;
    for (int i = 0; i < 500; ++i) {
        const Quat turn = Quat::FromEuler({float(i) * 7, float(i) * 13, 0});
        block.transform().SetPose({1, 2, 3}, turn);
        hull.transform().SetPose({1, 2, 3}, turn);
        // Starts 12 away from the origin and aims at a point 3 away from it, so that many rays hit
        // and others pass by.
        const Vec3 from = Random::OnSphere() * 12, way = Random::OnSphere() * 3 - from;
        const auto cast = [&](int layer, float length) {
            return Physics::Ray(from, way, length, 1u << layer, Triggers::Count);
        };
        const auto onBlock = cast(1, 30), onHull = cast(2, 30), onBall = cast(3, 30);
        // On a grazing ray a tiny difference in shape becomes a large one in distance, so only
        // steeper hits are compared.
        if (onBlock && onHull && Dot(onBlock->normal, way.Normalised()) < -0.3f) {  // no grazing shots
            ++hits;
            EXPECT_NEAR(onBlock->distance, onHull->distance, 0.1f);
            // A ray that ends 0.01 before the hit finds nothing, so the distance is not too long.
            EXPECT_FALSE(cast(1, onBlock->distance - 0.01f));
            // In the block's own space its half sizes are 1, 2 and 3. Divided by these, the
            // largest coordinate of a point on the surface is 1, and the normal must point along
            // that very axis.
            const Vec3 own = block.transform().PointToLocal(onBlock->point);
            EXPECT_NEAR(std::max({std::abs(own.x), std::abs(own.y) / 2, std::abs(own.z) / 3}), 1, 1e-3);
            const Vec3 normal = block.transform().DirectionToLocal(onBlock->normal);
            EXPECT_NEAR(Dot(normal, {own.x, own.y / 2, own.z / 3}), 1, 1e-3) << "it belongs to the side that was hit";
        }
        if (onBall) EXPECT_NEAR(onBall->point.Length(), 0.5f, 1e-3);
        const auto overlaps = [&](int layer, float radius) {
            return Physics::Overlap(from, radius, 1u << layer, Triggers::Count, found) == 1;
        };
        // The radii differ by 0.05, so the two ways of searching may disagree a little right at
        // the surface but not beyond.
        if (overlaps(1, 9.95f)) EXPECT_TRUE(overlaps(2, 10.f));
        if (overlaps(2, 9.95f)) EXPECT_TRUE(overlaps(1, 10.f));
    }
    // Makes sure that enough of the 500 rounds got past the condition above, or the comparison
    // would prove nothing.
    EXPECT_GT(hits, 100);
}

TEST_F(PhysicsTest, SizesFollowTheScaleAndSurviveNothing) {
    auto& hull = Make<BoxCollider>("hull", {});
    hull.transform().SetLocalScale({4, 4, 4});
    // Scaled by 4 the box reaches to 2, and a ball of radius 1 around 2.5 begins at 1.5. Unscaled
    // it would end at 0.5 and be missed.
    EXPECT_EQ(CountNear({2.5f, 0, 0}), 1);
    // A scale of zero leaves nothing to find, but the steps must get over it and the collider must
    // come back with a usual scale.
    hull.transform().SetLocalScale({});
    EXPECT_EQ(CountNear({}), 0);
    Steps(2);
    hull.transform().SetLocalScale(Vec3::One());
    EXPECT_EQ(CountNear({}), 1);
    // A size that is no number takes the collider out of the search until it gets a proper one.
    hull.SetSize({NAN, 1, 1});
    EXPECT_EQ(CountNear({}), 0);
    hull.SetSize({1, 1, 9});
    EXPECT_EQ(CountNear({0, 0, 5}), 1);
    // The world box is half of 9 along z without a step in between.
    EXPECT_EQ(hull.WorldBox().halfSizes.z, 4.5f);
}

TEST_F(PhysicsTest, SenselessQueriesFindNothing) {
    Make<SphereCollider>("ship", {});
    std::array<Ref<Collider>, 2> found;
    // A place that is no number, a radius of zero and an array without room each give 0 instead of
    // an error.
    EXPECT_EQ(Physics::Overlap({NAN, 0, 0}, 1, ~0u, Triggers::Count, found), 0);
    EXPECT_EQ(Physics::Overlap({}, 0, ~0u, Triggers::Count, found), 0);
    EXPECT_EQ(Physics::Overlap({}, 1, ~0u, Triggers::Count, {}), 0);
    // Rays without a direction, without a length or with an endless one are answered with no hit.
    EXPECT_FALSE(Physics::Ray({0, 5, 0}, {}, 10, ~0u, Triggers::Count));
    EXPECT_FALSE(Physics::Ray({0, 5, 0}, -Vec3::Up(), 0, ~0u, Triggers::Count));
    EXPECT_FALSE(Physics::Ray({0, 5, 0}, -Vec3::Up(), INFINITY, ~0u, Triggers::Count));
}

// ---- triggers ----

TEST_F(PhysicsTest, BodiesMovedByWritingEnterATriggerOnce) {
    // Both are kinematic and are moved by writing their transforms, so the meeting has to be
    // noticed without any velocity.
    Collider& hull = Make<BoxCollider>("hull", {});
    Collider& ball = Make<SphereCollider>("ball", {5, 0, 0}, true);
    Kinematic(hull);
    Kinematic(ball);
    Listener& listener = ball.Object().Add<Listener>();
    Steps(2);
    EXPECT_EQ(Take(), Notes());
    ball.transform().SetPosition({});
    Steps(3);
    EXPECT_EQ(Take(), (Notes{"ball entered hull"}));
    // The step of entering counts as a stay too, which makes 3 after three steps.
    EXPECT_EQ(listener.stays, 3);
    // The listener is off together with the ball, so it hears nothing of leaving. After coming
    // back it is told of entering again.
    ball.Object().SetActive(false);
    Steps(1);
    ball.Object().SetActive(true);
    Steps(1);
    EXPECT_EQ(Take(), (Notes{"ball entered hull"}));
    // For a partner that was destroyed no leaving is told.
    Destroy(hull.Object());
    Steps(2);
    EXPECT_EQ(Take(), Notes());
}

TEST_F(PhysicsTest, LeavingComesBeforeEntering) {
    Collider& ship = Make<SphereCollider>("ship", {});
    Kinematic(ship);
    // The second volume is made before the first, so the wanted order of the notes cannot come
    // from the order of making.
    Make<BoxCollider>("second", {3, 0, 0}, true).Object().Add<Listener>();
    Make<BoxCollider>("first", {}, true).Object().Add<Listener>();
    Steps(1);
    ship.transform().SetPosition({3, 0, 0});
    Steps(1);
    EXPECT_EQ(Take(), (Notes{"first entered ship", "first left ship", "second entered ship"}));
}

TEST_F(PhysicsTest, ASleeperStaysInAVolumeInEveryStep) {
    Make<BoxCollider>("ground", {0, -1, 0});
    Listener& volume = Make<BoxCollider>("volume", {}, true).Object().Add<Listener>();
    // The barrel sleeps on the ground within the volume. A volume that acts in each step, like
    // wind or water, must not lose it because of that.
    Make<SphereCollider>("barrel", {}).Object().Add<Body>().Sleep();
    Steps(20);
    EXPECT_EQ(volume.stays, 20);
}

TEST_F(PhysicsTest, WhatDestroysItselfIsToldOfOneThingOnly) {
    Make<BoxCollider>("left", {-0.4f, 0, 0});
    Make<BoxCollider>("right", {0.4f, 0, 0});
    // The fire touches both boxes in one step. The first call destroys it, so the second one, and
    // those of the further steps in this frame of 0.1 seconds, must not come.
    Collider& fire = Make<SphereCollider>("fire", {}, true);
    Kinematic(fire);
    int explosions = 0;
    fire.Object().Add<Listener>().onStay = [&](Collider&) {
        ++explosions;
        Destroy(fire.Object());
    };
    Game::Step(0.1f);
    EXPECT_EQ(explosions, 1);
}

// ---- bodies ----

TEST_F(PhysicsTest, ABodyFallsTouchesAndRests) {
    Make<BoxCollider>("ground", {0, -0.5f, 0});
    Body& crate = Make<BoxCollider>("crate", {0, 1, 0}).Object().Add<Body>();
    Listener& listener = crate.Object().Add<Listener>();
    Steps(10);
    // Ten steps are 0.2 seconds, which makes 9.81 * 0.2 = 1.96 downwards.
    EXPECT_NEAR(crate.Velocity().y, -9.81f * 0.2f, 0.02f);
    Steps(100);
    // The ground's top is at 0, so the crate comes to rest at half its height. The normal points
    // up, away from the ground and towards the listener.
    EXPECT_NEAR(crate.Position().y, 0.5f, 0.03f);
    EXPECT_NEAR(listener.normal.y, 1, 1e-3);
    EXPECT_EQ(Take(), (Notes{"crate touched ground"}));
    const int contacts = listener.contacts;
    Steps(200);  // asleep by now
    // A sleeping body still gets one call for its contact in each step.
    EXPECT_EQ(listener.contacts, contacts + 200);
    // What it lies on is taken away.
    SceneObject::FindByName("ground")->SetActive(false);
    // Taking the ground away must wake the sleeper, or it would hang in the air.
    Steps(20);
    EXPECT_LT(crate.Position().y, 0);
}

TEST_F(PhysicsTest, AWalkerIsHeldByAThinWallAndFallsFreely) {
    auto& wall = Make<BoxCollider>("wall", {0, 0, 2});
    wall.SetSize({10, 100, 0.2f});
    Collider& hopper = Make<CapsuleCollider>("hopper", {0, 20, 0});
    Body& body = hopper.Object().Add<Body>();
    Listener& listener = hopper.Object().Add<Listener>();
    int pushes = 0;
    for (int i = 0; i < 50; ++i, ++pushes) {
        // Asks for 8 units a second, which would be 8 units in 50 steps. The wall's near side is
        // at 1.9 and the capsule's radius is 0.5, so it has to stop at about 1.4.
        body.MoveTo(body.Position() + Vec3::Forward() * 8 * Time::PhysicsStep());
        Steps(1);
    }
    EXPECT_LT(body.Position().z, 1.42f);
    EXPECT_GT(body.Position().z, 1.3f);
    // After one second the fall is as fast as without a wall: neither MoveTo nor rubbing along the
    // wall may brake it.
    EXPECT_NEAR(body.Velocity().y, -9.81f, 0.3f);
    EXPECT_NEAR(listener.normal.z, -1, 1e-2);
    // At 0.16 a step the wall is reached after about 9 steps, and the contact should last for
    // nearly all of the remaining 41.
    EXPECT_GT(listener.contacts, 35);
}

TEST_F(PhysicsTest, AMovingPlatformCarriesAndAWrittenOneDoesNot) {
    auto& platform = Make<BoxCollider>("platform", {0, -0.5f, 0});
    platform.SetSize({20, 1, 20});
    Body& body = Kinematic(platform);
    Body& crate = Make<BoxCollider>("crate", {0, 0.5f, 0}).Object().Add<Body>();
    Steps(10);
    for (int i = 0; i < 50; ++i) {
        body.MoveTo(body.Position() + Vec3{0.04f, 0, 0});
        // MoveTo sets a goal for the next step. Before that step the body still stands where the
        // previous moves brought it.
        EXPECT_NEAR(body.Position().x, 0.04f * float(i), 1e-3);
        Steps(1);
    }
    // 0.04 in a step of 0.02 seconds is a velocity of 2. The crate is carried along by it.
    EXPECT_NEAR(body.Velocity().x, 2, 0.05f);
    EXPECT_GT(crate.Position().x, 1);
    // The velocity from the moves is kept when the platform becomes dynamic.
    body.SetKinematic(false);
    EXPECT_NEAR(body.Velocity().x, 2, 0.05f);
    body.SetKinematic(true);
    const float before = crate.Position().x;
    crate.SetVelocity({});
    // A written position is a leap and not a movement, so the platform gets no velocity from it
    // that could drag the crate along.
    body.SetPosition(body.Position() + Vec3{3, 0, 0});
    Steps(5);
    EXPECT_NEAR(crate.Position().x, before, 0.1f);
}

TEST_F(PhysicsTest, ForcesChangeVelocityByTheirMode) {
    Body& crate = Make<BoxCollider>("crate", {}).Object().Add<Body>();
    crate.SetMass(2);
    crate.SetGravity(false);
    // For a push of 10 on a mass of 2: Force gives 10 * 0.02 / 2 = 0.1, Impulse 10 / 2 = 5,
    // VelocityChange 10, and Acceleration 10 * 0.02 = 0.2. The velocity is read without a step.
    const std::vector<std::pair<ForceMode, float>> cases = {{ForceMode::Force, 0.1f},
                                                            {ForceMode::Impulse, 5},
                                                            {ForceMode::VelocityChange, 10},
                                                            {ForceMode::Acceleration, 0.2f}};
    for (const auto& [mode, wanted] : cases) {
        crate.SetVelocity({});
        crate.AddForce({10, 0, 0}, mode);
        EXPECT_NEAR(crate.Velocity().x, wanted, 1e-4) << ToText(mode);
    }
    crate.SetVelocity({});
    // The crate is 1 away and the reach is 2, so half of 100 arrives. As a force on a mass of 2
    // that gives 50 * 0.02 / 2 = 0.5.
    crate.AddExplosion(100, {-1, 0, 0}, 2);
    EXPECT_NEAR(crate.Velocity().x, 0.5f, 1e-4);
    // A velocity that is no number is ignored and the old one stays.
    crate.SetVelocity({NAN, 0, 0});
    EXPECT_NEAR(crate.Velocity().x, 0.5f, 1e-4);
    crate.SetKinematic(true);
    // Forces do nothing to a kinematic body, not even a direct change of velocity.
    crate.AddForce({1000, 0, 0}, ForceMode::VelocityChange);
    EXPECT_NEAR(crate.Velocity().x, 0.5f, 1e-4);
    crate.SetKinematic(false);
    // Switching the object off and on lets the body begin again at rest.
    crate.Object().SetActive(false);
    crate.Object().SetActive(true);
    EXPECT_EQ(crate.Velocity(), Vec3());
}

TEST_F(PhysicsTest, FrozenAxesAreTheOwnOnes) {
    Body& crate = Make<BoxCollider>("crate", {}).Object().Add<Body>();
    crate.SetGravity(false);
    // A quarter turn puts the crate's own X along another axis of the world. The velocity is
    // therefore looked at in its own space, where x must be gone while y keeps turning.
    crate.SetRotation(Quat::About(Vec3::Up(), 90));
    crate.SetFrozen(Axes::X);
    crate.SetAngularVelocity({3, 3, 3});
    Steps(1);
    const Vec3 own = crate.transform().DirectionToLocal(crate.AngularVelocity());
    EXPECT_NEAR(own.x, 0, 1e-3);
    EXPECT_GT(std::abs(own.y), 2.5f);
    // The limit also slows down a body that was turning faster before.
    crate.SetMaxAngularSpeed(1);
    Steps(1);
    EXPECT_LE(crate.AngularVelocity().Length(), 1.001f);
}

TEST_F(PhysicsTest, AWheelRollsTowardsItsOwnForward) {
    auto& ground = Make<BoxCollider>("ground", {0, -0.5f, 0});
    ground.SetSize({100, 1, 100});
    // Tries several directions, as a mistake in the hinge's axis may not show while the cart looks
    // along the world's forward.
    for (const float yaw : {0.f, 90.f, 200.f}) {
        SceneObject& cart = SceneObject::Create("cart");
        cart.transform().SetPose({0, 0.5f, 0}, Quat::About(Vec3::Up(), yaw));
        Body& chassis = cart.Add<Body>();
        // The chassis cannot turn, so the motor has something to work against and drives the
        // wheel.
        chassis.SetFrozen(Axes(7));
        SceneObject& wheel = SceneObject::Create("wheel");
        wheel.transform().SetPose({0, 0.5f, 0}, Quat::About(Vec3::Up(), yaw));
        wheel.Add<SphereCollider>();
        Body& rim = wheel.Add<Body>();
        Hinge& hinge = wheel.Add<Hinge>();
        hinge.Connect(&chassis);
        hinge.SetMotor(true, 360, 100);
        Steps(100);
        // Turned back by the yaw, the place can be read as if the cart looked along z: forward
        // must have grown and sideways stayed near 0.
        const Vec3 own = Quat::About(Vec3::Up(), -yaw) * rim.Position();
        EXPECT_GT(own.z, 1) << yaw;
        EXPECT_NEAR(own.x, 0, 0.3f) << yaw;
        Destroy(cart);
        Destroy(wheel);
        Steps(1);
    }
}

TEST_F(PhysicsTest, AnOverloadedHingeBreaks) {
    Body& sign = Make<BoxCollider>("sign", {}).Object().Add<Body>();
    // It is connected to no body, so it holds the sign in the world itself.
    Hinge& hinge = sign.Object().Add<Hinge>();
    hinge.SetBreakForce(500);
    Steps(50);
    EXPECT_NEAR(sign.Position().y, 0, 0.01f);
    // The reference turns empty once the hinge is destroyed, which shows that breaking removes the
    // component.
    const Ref<Hinge> ref = hinge;
    // A mass of 1000 weighs 9810, far more than the 500 that the hinge can bear.
    sign.SetMass(1000);
    Steps(5);
    EXPECT_FALSE(ref);
    Steps(20);
    EXPECT_LT(sign.Position().y, -0.1f);
}

TEST_F(PhysicsTest, LayersThatDoNotMeetPassThroughEachOther) {
    // The number for each layer is a mask of the layers it meets. 1 lets layer 0 meet itself
    // alone, and 2 does the same for layer 1.
    assets.Write("data/Layers.json", R"({ "Layers": { "_meets": [ 1, 2 ] } })");
    Make<BoxCollider>("ground", {}).Object().Layer = 1;
    Body& crate = Make<BoxCollider>("crate", {0, 2, 0}).Object().Add<Body>();
    Steps(60);
    EXPECT_LT(crate.Position().y, -1);
    crate.SetPosition({0, 2, 0});
    crate.SetVelocity({});
    // The same fall again, but now on the ground's layer, where the crate must come to rest at 1.
    crate.Object().Layer = 1;
    Steps(60);
    EXPECT_GT(crate.Position().y, 0.9f);
}

// ---- bodies that change while they live ----

TEST_F(PhysicsTest, ABodyThatWasOffFallsOn) {
    Make<BoxCollider>("ground", {});
    Collider& crate = Make<BoxCollider>("crate", {0, 5, 0});
    crate.Object().Add<Body>();
    Steps(3);
    crate.Object().SetActive(false);
    Steps(3);
    const float before = crate.transform().Position().y;
    crate.Object().SetActive(true);
    // 20 steps are 0.4 seconds, enough for about 0.8 even if the fall begins again from rest.
    Steps(20);
    EXPECT_LT(crate.transform().Position().y, before - 0.5f);
}

TEST_F(PhysicsTest, ABodyBecomesKinematicAndDynamicAgain) {
    auto& platform = Make<BoxCollider>("platform", {0, 0, 0});
    platform.SetSize({10, 1, 10});
    Body& raft = platform.Object().Add<Body>();
    raft.SetGravity(false);
    raft.SetMass(1000);
    Steps(2);
    // The platform starts as a dynamic body and changes after two steps. It must go on holding the
    // crate, which rests at 0.5 + 0.5 = 1.
    raft.SetKinematic(true);
    Body& crate = Make<BoxCollider>("crate", {0, 1, 0}).Object().Add<Body>();
    crate.Object().Add<Listener>();
    Steps(50);
    EXPECT_NEAR(crate.Position().y, 1, 0.05f) << "it fell through";
    // Lifted as a kinematic body, the crate is told that it let go. Made dynamic again, it has to
    // fall by itself, about 0.8 in 20 steps.
    crate.SetKinematic(true);
    crate.SetPosition({0, 4, 0});
    Steps(2);
    EXPECT_EQ(Take(), (Notes{"crate touched platform", "crate let go platform"}));
    crate.SetKinematic(false);
    Steps(20);
    EXPECT_LT(crate.Position().y, 3.5f) << "it hangs in the air";
    // The same for a body that has been kinematic since before its first step.
    Body& late = Kinematic(Make<BoxCollider>("late", {20, 4, 0}));
    Steps(2);
    late.SetKinematic(false);
    Steps(20);
    EXPECT_LT(late.Position().y, 3.5f) << "it hangs in the air";
}

TEST_F(PhysicsTest, SleepersFallWhenWhatTheyLieOnGoes) {
    // Ways to take the support from under a sleeper. They touch only what is below or its parent,
    // so the crate has to be woken by the change of its neighbour.
    const std::vector<std::pair<std::string, std::function<void(Collider&)>>> ways = {
        {"moved",
         [](Collider& below) {
             below.transform().SetPosition({50, 0, 0});
         }},
        {"moved with what is above",
         [](Collider& below) {
             below.transform().Parent()->SetPosition({50, 0, 0});
         }},
        {"on another layer", [](Collider& below) { below.Object().Layer = 1; }},
        {"a trigger", [](Collider& below) { below.SetTrigger(true); }},
        {"small",
         [](Collider& below) {
             // The top sinks from 0.5 to 0.05, so the crate comes down from 1 to about 0.55, still
             // under the limit of 0.8 below.
             static_cast<BoxCollider&>(below).SetSize({1, 0.1f, 1});
         }},
        {"off", [](Collider& below) { below.SetEnabled(false); }},
    };
    // Layer 0 meets itself alone, which is why changing to layer 1 takes the support away.
    assets.Write("data/Layers.json", R"({ "Layers": { "_meets": [ 1 ] } })");
    for (const bool isBody : {false, true})
        for (const auto& [name, takeAway] : ways) {
            SceneObject& island = SceneObject::Create("island");
            Make<BoxCollider>("ground", {0, -1, 0}).transform().SetParent(&island.transform());
            Collider& below = Make<BoxCollider>("below", {});
            below.transform().SetParent(&island.transform());
            // Each way is tried on a bare collider and on one with a body that sleeps as well.
            Body* const body = isBody ? &below.Object().Add<Body>() : nullptr;
            // The crate is no child of the island. Otherwise moving the parent would carry it
            // along instead of leaving it without support.
            Body& crate = Make<BoxCollider>("crate", {0, 1, 0}).Object().Add<Body>();
            Steps(10);
            if (body) body->Sleep();
            crate.Sleep();
            Steps(2);
            EXPECT_NEAR(crate.Position().y, 1, 0.05f) << name;
            takeAway(below);
            Steps(30);
            EXPECT_LT(crate.Position().y, 0.8f) << name << " " << isBody;
            Destroy(crate.Object());
            Destroy(island);
            Steps(1);
        }
}

TEST_F(PhysicsTest, WhatIsSparedFromDestructionTakesPartAgain) {
    SceneObject& ship = SceneObject::Create("ship");
    Collider& barrel = Make<BoxCollider>("barrel", {});
    barrel.Object().Add<Body>();
    barrel.transform().SetParent(&ship.transform());
    Recorder& saver = SceneObject::Create("saver").Add<Recorder>();
    // The barrel leaves its parent after Destroy was called but before the parent is gone, so it
    // survives although it was already out of the physics.
    saver.onFrame = [&] { barrel.transform().SetParent(nullptr); };  // after a step in which it counted as destroyed
    Steps(1);
    // The frame above has already run the hook and set the barrel free, so it must be put back
    // under the ship before that is destroyed.
    barrel.transform().SetParent(&ship.transform());
    Destroy(ship);
    Steps(20);
    EXPECT_LT(barrel.transform().Position().y, -0.5f);
    // Found once: it came back into the search and was not entered twice.
    EXPECT_EQ(CountNear(barrel.transform().Position()), 1);
}

TEST_F(PhysicsTest, ACentreOfMassMovesNothingByItself) {
    Collider& boat = Make<BoxCollider>("boat", {1, 2, 3});
    Body& body = boat.Object().Add<Body>();
    body.SetGravity(false);
    Steps(2);
    // Moving the centre must not move the body. What changes is the point it turns about.
    body.SetCentreOfMass({0, -2, 0});
    Steps(2);
    EXPECT_LT((body.Position() - Vec3{1, 2, 3}).Length(), 1e-3f);
    body.SetAngularVelocity({0, 0, 1});
    Steps(10);
    // The centre is 2 below the body at (1, 2, 3), so the point (1, 0, 3) has to stay where it is
    // during the turn.
    EXPECT_LT((boat.transform().PointToWorld({0, -2, 0}) - Vec3{1, 0, 3}).Length(), 1e-2f) << "it turns about it";
    Make<SphereCollider>("ground", {1, -3, 3});
    body.SetAngularVelocity({});
    body.SetRotation({});
    body.SetPosition({1, 2, 3});
    body.SetGravity(true);
    Steps(200);
    // The ball's top is at -2.5 and the box reaches 0.5 down, so it rests at -2. A collider
    // shifted along with the centre would stop elsewhere.
    EXPECT_NEAR(body.Position().y, -2, 0.05f) << "its collider stands where it is seen";
}

TEST_F(PhysicsTest, AChildBodyFallsAsFastAsItsParent) {
    Body& child = Make<BoxCollider>("child", {5, 0, 0}).Object().Add<Body>();
    Body& parent = Make<BoxCollider>("parent", {}).Object().Add<Body>();
    // The child is simulated by itself. If the parent's movement were added to its own fall, it
    // would go down twice as fast.
    child.transform().SetParent(&parent.transform());
    Steps(25);
    EXPECT_NEAR(child.Position().y, parent.Position().y, 1e-3);
    EXPECT_NEAR(parent.Velocity().y, child.Velocity().y, 1e-3);
}

TEST_F(PhysicsTest, WhatIsSwitchedOffAndOnBetweenStepsEntersAgain) {
    Collider& hull = Make<BoxCollider>("hull", {});
    Kinematic(hull);
    Collider& ball = Make<SphereCollider>("ball", {}, true);
    Kinematic(ball);
    ball.Object().Add<Listener>();
    Steps(2);
    EXPECT_EQ(Take(), (Notes{"ball entered hull"}));
    // No step sees the ball switched off, yet it counts as new. Its own listener was off, so it
    // notes the entering alone.
    ball.Object().SetActive(false);
    ball.Object().SetActive(true);
    Steps(2);
    EXPECT_EQ(Take(), (Notes{"ball entered hull"}));
    // This time the other side is switched, and the listener, which stayed on, hears of both the
    // leaving and the entering.
    hull.Object().SetActive(false);
    hull.Object().SetActive(true);
    Steps(2);
    EXPECT_EQ(Take(), (Notes{"ball left hull", "ball entered hull"}));
}

TEST_F(PhysicsTest, AskingForTheBoxHidesNothingFromRays) {
    Collider& ship = Make<SphereCollider>("ship", {});
    Steps(1);
    ship.transform().SetPosition({100, 0, 0});
    // Asking for the box brings the collider up to date. The search must still learn of the move
    // afterwards.
    EXPECT_EQ(ship.WorldBox().centre.x, 100);
    EXPECT_EQ(CountNear({100, 0, 0}), 1);
    EXPECT_EQ(CountNear({}), 0);
}

TEST_F(PhysicsTest, AHingeLetsGoOfADestroyedBodyAndOutlivesAPause) {
    Body& post = Kinematic(Make<BoxCollider>("post", {}));
    Body& door = Make<BoxCollider>("door", {3, 0, 0}).Object().Add<Body>();
    door.Object().Add<Hinge>().Connect(&post);
    Steps(5);
    // Each side is switched off for three steps and on again, after which the hinge has to join
    // them anew. In that time the door can fall about 0.02, which the tolerance below allows.
    for (Body* body : {&post, &door}) {
        body->Object().SetActive(false);
        Steps(3);
        body->Object().SetActive(true);
    }
    Steps(20);
    EXPECT_NEAR(door.Position().y, 0, 0.05f);  // it fell a little while the post was off
    // With the post destroyed the hinge holds nothing any more and the door falls.
    Destroy(post.Object());
    Steps(30);
    EXPECT_LT(door.Position().y, -1);
}

TEST_F(PhysicsTest, AHingeJoinsTheBodiesWhereTheyAreNow) {
    Body& post = Kinematic(Make<BoxCollider>("post", {}));
    Body& door = Make<BoxCollider>("door", {0, 0, 9}).Object().Add<Body>();
    door.SetGravity(false);
    Steps(2);
    // Both are moved without a step before they are joined. A hinge that took the older places
    // would pull the door back to a distance of 9 instead of 3.
    post.SetPosition({24, 0, 0});
    door.SetPosition({24, 0, 3});
    door.Object().Add<Hinge>().Connect(&post);
    Steps(20);
    EXPECT_LT((door.Position() - Vec3{24, 0, 3}).Length(), 0.02f);
}

// Stands outside the fixture, so it starts and stops the game itself.
TEST(MeshColliderTest, HullsAndTriangles) {
    Game::Start();
    MeshMaker maker;
    // Two towers with a gap: the hull fills it.
    MeshMaker::Style style;
    for (const float x : {-3.f, 3.f}) {
        style.centre = {x, 1, 0};
        maker.Box(style, {2, 2, 2});
    }
    // Static, so that the mesh outlives the collider, which is given a reference to it.
    static const std::unique_ptr<Mesh> mesh = maker.Finish();
    SceneObject& island = SceneObject::Create("island");
    // The towers are 2 high and the scale doubles that, so their tops are at 4.
    island.transform().SetLocalScale({1, 2, 1});
    auto& collider = island.Add<MeshCollider>();
    collider.SetMesh(*mesh);
    // Looks down from 10 and rounds to tenths. A miss gives -1, which no surface here has as its
    // height.
    const auto heightAt = [](float x) {
        const auto hit = Physics::Ray({x, 10, 0}, {0, -1, 0}, 20, Physics::AllLayers, Triggers::Ignore);
        return hit ? std::round(hit->point.y * 10) / 10 : -1;
    };
    EXPECT_EQ(heightAt(3), 4);
    EXPECT_EQ(heightAt(0), 4);
    // As triangles the gap between the towers is open again, while the tops stay where they were.
    collider.SetConvex(false);
    EXPECT_EQ(heightAt(3), 4);
    EXPECT_EQ(heightAt(0), -1);
    SceneObject& ball = SceneObject::Create("ball");
    ball.transform().SetPosition({3, 6, 0});
    ball.Add<SphereCollider>();
    ball.Add<Body>();
    Game::RunFor(2);
    // The ball rests on the triangles: 4 plus its radius of 0.5.
    EXPECT_NEAR(ball.transform().Position().y, 4.5f, 0.05f);
    Game::Stop();
}

}  // namespace
