/*
 * Checks the physics of point masses and what is built on them: distance constraints and
 * collisions of pairs, rolling wheels, and ropes made of nodes. Mass is a minimal particle whose
 * position and velocity the tests set and read directly, so the results can be worked out by hand.
 * Wheels act on such a mass from outside and need the ground contact to be updated before
 * friction. Ropes advance in fixed substeps and carry unused time over to the next call.
 */
#include "engine/physics/Particles.h"

#include <gtest/gtest.h>

#include "engine/physics/RollingParticle.h"
#include "engine/physics/SoftChain.h"
#include "runtime/core/SceneObject.h"

namespace {

using namespace TovakEngine::Physics;

constexpr float dt = 0.02f;

// A particle that stores the inverse of its mass. An inverse of 0 makes it immovable: its mass is
// then infinite, and corrections shared out by inverse mass leave it where it is.
template <class Vec>
struct Mass : ParticleIn<Vec> {
    explicit Mass(Vec position, Vec velocity = {}, float inverse = 1)
        : position(position), velocity(velocity), inverse(inverse) {}
    float _pMass() const override { return 1 / inverse; }
    float _pInvMass() const override { return inverse; }
    float _pSpeed() const override { return velocity.Length(); }
    void _pSpeed(float value) override { velocity = velocity.Normalised() * value; }
    Vec _pPosition() const override { return position; }
    void _pPosition(Vec value) override { position = value; }
    Vec _pVelocity() const override { return velocity; }
    void _pVelocity(Vec value) override { velocity = value; }

    Vec position, velocity;
    float inverse;
};

TEST(ParticlesTest, AHardConstraintMovesByInverseMassAndKeepsTheRest) {
    Mass<Vec3> a({0, 0, 0}, {1, 2, 0}), post({4, 0, 0}, {}, 0);
    // The distance is 4 and should be 2. The post has no inverse mass, so a makes the whole move,
    // to x = 2. Its velocity along the pair is removed and the sideways 2 is kept.
    Particle3DPair::ConstrainDistance(a, post, 2);
    EXPECT_EQ(a.position, Vec3(2, 0, 0));
    EXPECT_EQ(a.velocity, Vec3(0, 2, 0));
    EXPECT_EQ(post.position, Vec3(4, 0, 0));
    Mass<Vec2> c({1, 1}), d({1, 1});
    Particle2DPair::ConstrainDistance(c, d, 2);
    EXPECT_EQ(c.position, Vec2(1, 2));  // at the same place: up and down
}

TEST(ParticlesTest, DampingStopsButNeverTurnsRound) {
    Mass<Vec3> a({0, 0, 0}, {-1, 0, 0}), b({1, 0, 0}, {1, 0, 0});
    // The pair is already at its rest distance and has no spring, so only damping acts. Unlimited,
    // 1e6 * 0.02 would throw the masses back at each other; it has to stop at zero relative speed.
    Particle3DPair::ConstrainDistance(a, b, 1, 0, 1e6f, dt);
    EXPECT_NEAR(a.velocity.x, 0, 1e-5f);
    EXPECT_NEAR(b.velocity.x, 0, 1e-5f);
}

TEST(ParticlesTest, TheSpringOfAPairActsTwice) {
    Mass<Vec3> a({0, 0, 0}), b({2, 0, 0});
    Particle3DPair::ConstrainDistance(a, b, 1, 10, 0, 0.1f);
    // A stretch of 1 with a spring of 10 over 0.1 seconds gives an impulse of 1; it is applied
    // twice, so the speed is 2.
    EXPECT_FLOAT_EQ(a.velocity.x, 2);
    EXPECT_FLOAT_EQ(b.velocity.x, -2);
}

TEST(ParticlesTest, Collisions) {
    Mass<Vec3> ball({0, 0.5f, 0}, {3, -2, 0});
    // The centre is 0.5 above the plane with a radius of 1, so the ball is lifted to 1. The fall
    // of -2 bounces back as 1, and friction takes the sideways 3 down to 1.5.
    EXPECT_TRUE(Particle3DExtensions::CollideWithStaticPlane(ball, {}, Vec3::Up(), 1, 0.5f, 0.5f));
    EXPECT_EQ(ball.position.y, 1);
    EXPECT_EQ(ball.velocity, Vec3(1.5f, 1, 0));
    // The ball still touches, so the result is true, but one that is already leaving must not be
    // bounced or slowed again.
    EXPECT_TRUE(Particle3DExtensions::CollideWithStaticPlane(ball, {}, Vec3::Up(), 1, 0.5f, 0.5f));
    EXPECT_EQ(ball.velocity, Vec3(1.5f, 1, 0));  // on its way out

    Mass<Vec3> a({0, 0, 0}, {1, 0, 0}), b({1, 0, 0}, {-1, 0, 0});
    Vec3 impulse;
    // Equal masses in a fully elastic hit swap their velocities, so the impulse on a is -2. The
    // overlap of 1 is also removed, which puts the centres two radii apart.
    EXPECT_TRUE(Particle3DPair::Collide(a, b, 1, 1, 1, impulse));
    EXPECT_EQ(a.velocity, Vec3(-1, 0, 0));
    EXPECT_EQ(impulse, Vec3(-2, 0, 0));
    EXPECT_EQ(b.position - a.position, Vec3(2, 0, 0));
}

TEST(ParticlesTest, ATorqueTurnsAPairAboutItsCentre) {
    Mass<Vec3> a({-1, 0, 0}), b({1, 0, 0});
    Particle3DPair::AddTorque(a, b, {5, 0, 2}, 1);  // what lies along the pair is lost
    EXPECT_EQ(a.velocity + b.velocity, Vec3());
    // The part of the torque about z is 2. With the masses 2 apart it becomes opposite forces of
    // 1, and so speeds of 1 in opposite directions; a relative speed of 2 over a distance of 2
    // then turns at 1.
    EXPECT_FLOAT_EQ(b.velocity.y, 1);
    EXPECT_FLOAT_EQ(Particle3DPair::GetAngularVelocity(a, b).z, 1);
}

// ---- wheels ----

struct RollingTest : testing::Test {
    RollingTest() {
        RollingParticle::Parameters parameters;
        parameters._rollMass = 1;
        // Two limits keep the wheel from flickering between states: slipping begins above 10 and
        // ends only below 5.
        parameters._startSlipSpeedMph = 10, parameters._stopSlipSpeedMph = 5;
        parameters._staticFriction = 1;
        wheel.SetParameters(parameters);
    }
    // Must be declared before the wheel, which is constructed from it and changes its velocity.
    Mass<Vec2> mass{{}};
    RollingParticle2D wheel{mass};
};

TEST_F(RollingTest, BrakesStopAtZero) {
    wheel._pRollSpeed(3);
    // The brake is far stronger than needed to stop the wheel in one step, and it must not make
    // the wheel roll backwards.
    wheel.ApplyBrakeForce(1000, false, 0, dt);
    EXPECT_NEAR(wheel._pRollSpeed(), 0, 1e-5f);
    wheel._pIsLocked(true);
    wheel.ApplyRollForce(10.f, false, 0, dt);
    // A locked wheel ignores the force and keeps a roll speed of 0.
    EXPECT_EQ(wheel._pRollSpeed(), 0);
}

TEST_F(RollingTest, SlippingStartsLateAndStopsLate) {
    // Roll speed is in metres per second and the limits in miles per hour: 5 is about 11.2 and
    // starts the slip, 4 is about 8.9 and keeps whichever state came before, 2 is about 4.5 and
    // ends it.
    wheel._pRollSpeed(4);  // 9 miles per hour
    EXPECT_FALSE(wheel._pIsSlipping());
    wheel._pRollSpeed(5);
    EXPECT_TRUE(wheel._pIsSlipping());
    wheel._pRollSpeed(4);
    EXPECT_TRUE(wheel._pIsSlipping());
    wheel._pRollSpeed(2);
    EXPECT_FALSE(wheel._pIsSlipping());
}

TEST_F(RollingTest, OnlyTheGroundMakesItDrive) {
    wheel._pRollSpeed(2);
    // No ground contact has been recorded yet, so friction has nothing to push against.
    wheel.DoGroundFriction(0, dt);
    EXPECT_EQ(mass.velocity, Vec2());
    for (int i = 0; i < 200; ++i) {
        // The contact is renewed in every step before friction is asked for. Friction slows the
        // spin and speeds up the mass until both agree, after which it has nothing left to do.
        wheel.BeginUpdate();
        wheel.DoGroundCollision(true, dt);
        wheel.DoGroundFriction(0, dt);
    }
    EXPECT_GT(mass.velocity.y, 0.5f);
    EXPECT_NEAR(mass.velocity.y, wheel._pRollSpeed(), 1e-4f);
}

TEST(Rolling3DTest, AForcedContactPullsItDown) {
    Mass<Vec3> mass({0, 5, 0}, {1, 3, 0});
    SceneObject& object = SceneObject::Create("wheel");
    TovakEngine::TransformRotationWrapper rotation(object.transform());
    RollingParticle3D wheel(mass, rotation);
    RollingParticle3D::Parameters parameters;
    parameters._collisionRadius = 0.5f;
    parameters._rollMass = 1;
    wheel.SetParameters(parameters);
    // The centre is at height 5 and the radius is 0.5, so there is no contact unless it is forced.
    // Forcing it below sets the height to 0.5 and removes the upward speed of 3, but keeps the
    // motion along the ground.
    wheel.DoGroundCollision({}, Vec3::Up(), false);
    EXPECT_FALSE(wheel._pIsOnGround());
    wheel.DoGroundCollision({}, Vec3::Up(), true);
    EXPECT_TRUE(wheel._pIsOnGround());
    EXPECT_FLOAT_EQ(mass.position.y, 0.5f);
    EXPECT_EQ(mass.velocity, Vec3(1, 0, 0));
}

// ---- ropes ----

SoftChain::Parameters Rope() {
    SoftChain::Parameters rope;
    // Five nodes have four sections between them, so neighbours are 1 apart; the mass of 2 is
    // shared by the nodes, 0.4 each.
    rope._length = 4, rope._radius = 0.1f, rope._mass = 2, rope._nodeCount = 5;
    rope._lengthSpringCoeff = 200, rope._lengthDampingCoeffScale = 0.05f;
    rope._stiffSpringCoeff = 0.5f, rope._stiffDampingCoeffScale = 0.1f;
    return rope;
}

TEST(SoftChainTest, ARopeHangsFromItsFixedEnd) {
    SoftChain rope(Rope());
    rope.InitializePosition({0, 10, 0}, Vec3::Right(), Vec3::Up(), 0);
    EXPECT_EQ(rope.GetNodePosition(4), Vec3(4, 10, 0));
    // Holds the first node in place; without this the whole rope would fall.
    rope.SetNodeKinematic(0, true);
    float rest = 0;
    for (int i = 0; i < 2000; ++i)
        rope.UpdatePhysics(dt, 0.005f, rest, [&](float step) {
            rope.AddAcceleration({0, -9.81f, 0}, step);
            rope.AddDamping(0.5f, step);
        });
    EXPECT_EQ(rope.GetNodePosition(0), Vec3(0, 10, 0));
    EXPECT_NEAR(rope.GetNodePosition(4).x, 0, 0.05f);
    // The end hangs the full length of 4 below the height of 10. The tolerance leaves room for the
    // stretch of the springs.
    EXPECT_NEAR(rope.GetNodePosition(4).y, 6, 0.3f);
}

TEST(SoftChainTest, StepsNeedMoreThanTheirTime) {
    SoftChain rope(Rope());
    int steps = 0;
    float rest = 0;
    const auto count = [&](float) { ++steps; };
    rope.UpdatePhysics(0.25f, 0.25f, rest, count);
    // A step is taken only when more than its length is available. Here 0.25 equals it, so the
    // time is kept in rest; with 0.125 more, 0.375 is enough for one step.
    EXPECT_EQ(steps, 0);
    rope.UpdatePhysics(0.125f, 0.25f, rest, count);
    EXPECT_EQ(steps, 1);
    rope.UpdatePhysics(1, 0, rest, count);  // would never end
    EXPECT_EQ(steps, 1);
}

TEST(SoftChainTest, TheScaleKeepsTheMass) {
    SoftChain rope(Rope()), other(Rope());
    EXPECT_FLOAT_EQ(rope.GetNodeParticle(2)->_pMass(), 0.4f);
    rope._pScale(2);
    EXPECT_FLOAT_EQ(rope.GetNodeParticle(2)->_pMass(), 0.4f);
    // Nodes are numbered 0 to 4, and an index past the end gives a null pointer.
    EXPECT_EQ(rope.GetNodeParticle(5), nullptr);
    rope.InitializePosition({}, Vec3::Right(), Vec3::Up(), 0);
    // The scale of 2 doubles the length of 4, while the mass of each node was seen above to stay
    // 0.4.
    EXPECT_EQ(rope.GetNodePosition(4), Vec3(8, 0, 0));
    other.InitializePosition({0, 5, 0}, Vec3::Right(), Vec3::Up(), 0);
    Vec3 impulse;
    EXPECT_FALSE(rope.CollideWithChain(other, impulse));
    EXPECT_EQ(impulse, Vec3());
}

TEST(SoftChainTest, NeighboursThatAreHeldStayWhereTheyAre) {
    SoftChain rope(Rope()), other(Rope());
    for (SoftChain* chain : {&rope, &other}) {
        // Both ropes are laid in the same place, so they overlap from the start and every
        // collision call has contacts to resolve.
        chain->InitializePosition({0, 10, 0}, Vec3::Right(), Vec3::Up(), 20);
        // Neighbours that are both held have inverse masses that add up to 0, and dividing a
        // correction by that sum would give infinite or undefined numbers.
        for (const int node : {0, 1, 2}) chain->SetNodeKinematic(node, true);
    }
    const Vec3 held = rope.GetNodePosition(2);
    Vec3 impulse;
    for (int i = 0; i < 20; ++i) {
        rope.AddAcceleration({0, -9.81f, 0}, dt);
        rope.ConstrainSectionAngle(0, Vec3::Up(), 1, 1, dt);
        rope.UpdatePhysics(dt);
        EXPECT_TRUE(rope.CollideWithChain(other, impulse));
    }
    EXPECT_EQ(rope.GetNodePosition(2), held);
    // One undefined number would spread along the rope through its springs, so the free end shows
    // whether one arose anywhere.
    EXPECT_TRUE(std::isfinite(rope.GetNodePosition(4).Length()) && std::isfinite(impulse.Length()));
}

}  // namespace
