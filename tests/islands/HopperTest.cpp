#include <gtest/gtest.h>

#include "TestShore.h"
#include "actors/MovementSystemBase.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/SceneLighting.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/WaterSurface.h"
#include "runtime/picture/Window.h"
#include "runtime/rooms/Rooms.h"

namespace {

TEST(HopperTest, Tries) {
    TestShore shore;
    auto& h = shore.hopper();
    auto show = [&](const char* what) {
        const Vec3 p = h._pPosition();
        printf("%s: %.3f %.3f %.3f speed %.2f grounded %d standing %d jumping %d\n", what, p.x, p.y, p.z, h._pSpeedActual(),
               h._pIsGrounded(), h._pIsStanding(), h._pMovementSystem() ? h._pMovementSystem()->_pIsJumping() : -1);
    };
    show("landed");
    shore.PutAt({0, 1, 0});
    show("stands");
    shore.stick()._pWorldSpaceJoystick({1, 0});
    for (int i = 0; i < 6; ++i) Game::Step(), show("runs");
    TestShore::Run(0.5f);
    show("ran");
    shore.stick()._pWorldSpaceJoystick({});
    TestShore::Run(0.5f);
    show("stopped");
    for (float hold : {0.02f, 0.1f, 0.4f}) {
        shore.stick()._pJumpPressed(true);
        float top = 0, air = 0;
        for (int i = 0; i < 90; ++i) {
            Game::Step();
            if (float(i) / 60 > hold) shore.stick()._pJumpPressed(false);
            top = std::max(top, h._pPosition().y - 1);
            air += !h._pIsStanding() / 60.f;
        }
        printf("held %.2f: %.2f m high, %.2f s\n", hold, top, air);
        show("after");
    }
}

TEST(HopperTest, Trace) {
    TestShore shore;
    auto& h = shore.hopper();
    Vec3 at;
    sscanf(getenv("AT"), "%f,%f,%f", &at.x, &at.y, &at.z);
    h._pPosition(at);
    if (getenv("WAY")) { Vec2 w; sscanf(getenv("WAY"), "%f,%f", &w.x, &w.y); shore.stick()._pWorldSpaceJoystick(w); }
    for (int i = 0; i < 120; ++i) {
        if (i == 60) shore.stick()._pJumpPressed(true);
        Game::Step(0.02f);
        const Vec3 p = h._pPosition(), v = h._pRigidbody()->Velocity();
        if (i < 20 || i > 55) printf("%d: %.3f %.3f %.3f  v %.2f %.2f %.2f standing %d grounded %d jumping %d\n", i, p.x, p.y, p.z, v.x, v.y, v.z, h._pIsStanding(), h._pIsGrounded(), h._pMovementSystem()->_pIsJumping());
    }
}

TEST(HopperTest, Stands) {
    TestShore shore;
    auto& h = shore.hopper();
    const std::pair<const char*, Vec3> places[] = {{"flat", {0, 1.5f, 0}}, {"ramp12", {-17, 3, 12}}, {"ramp25", {-14, 4, 12}}, {"ramp38", {-11, 5, 12}}, {"ramp48", {-8, 5, 12}}, {"ramp62", {-5, 6, 12}},
        {"beam .4", {-2, 3, -5}}, {"beam .2", {0, 3, -5}}, {"beam .1", {2, 3, -5}}, {"plank", {9, 3, 4}}, {"lift", {8, 5, 0}}, {"disc", {14, 3, -3}}, {"rocker", {13.6f, 4, -9}}, {"rock", {-11.6f, 5, -4.6f}}, {"edge", {-3.1f + .1f, 3, -1.6f}}, {"cleft", {-4.8f, 5, -12}}};
    for (auto& [name, at] : places) {
        shore.PutAt(at);
        TestShore::Run(1);
        const Vec3 from = h._pPosition();
        float tremble = 0, air = 0;
        Vec3 a = h._pActorVisIslandHopper()->_pPositionSeen(), b = a;
        for (int i = 0; i < 240; ++i) {
            Game::Step();
            const Vec3 c = h._pActorVisIslandHopper()->_pPositionSeen();
            if (i > 1) tremble = std::max(tremble, (c - b - (b - a)).Length());
            a = b, b = c;
            air += !h._pIsStanding();
        }
        const Vec3 to = h._pPosition();
        printf("%s: %.2f %.2f %.2f -> %.2f %.2f %.2f; in the air %.0f frames, jerk %.4f m\n", name, from.x, from.y, from.z, to.x, to.y, to.z, air, tremble);
    }
}

// DEV: series of pictures
TEST(HopperTest, Film) {
    const int size = 360, cols = 8;
    ASSERT_TRUE(Window::OpenHidden({size, size}));
    TestShore shore;
    Rooms::SetOffline(true);
    auto& h = shore.hopper();
    auto& eye = SceneObject::Create("Eye");
    auto& camera = eye.Add<Camera>();
    camera.SetMain(true);
    auto& sun = SceneObject::Create("Sun");
    sun.transform().SetEuler({48, 38, 0});
    sun.Add<Light>();
    sun.Add<SceneLighting>();
    SceneObject::Create("Sea").Add<WaterSurface>();
    const std::string what = getenv("FILM") ? getenv("FILM") : "run";
    const float step = getenv("STEP") ? float(atof(getenv("STEP"))) : 0.05f;
    const float side = getenv("SIDE") ? float(atof(getenv("SIDE"))) : 90;
    const int frames = getenv("FRAMES") ? atoi(getenv("FRAMES")) : 16;
    shore.PutAt({-15, 1, -1});
    auto look = [&] {
        const Vec3 p = h._pActorVisIslandHopper()->_pPositionSeen();
        const Quat q = Quat::FromEuler({what == "parade" ? 14.f : 12.f, side, 0});
        const float dist = getenv("DIST") ? float(atof(getenv("DIST"))) : 3.6f;
        eye.transform().SetPose(Vec3{p.x, std::max(1.f, p.y * 0.5f + 0.5f) + 0.75f, p.z} - q.Forward() * dist, q);
    };
    auto save = [&](int i) {
        look();
        Game::Step(0.0001f);
        Screen::SavePicture(Format("/tmp/hopper/f{0}.png", i < 10 ? "0" + std::to_string(i) : std::to_string(i)));
    };
    auto& v = *h._pActorVisIslandHopper();
    if (what == "run" || what == "runjump") shore.stick()._pWorldSpaceJoystick({1, 0});
    if (what == "walk") shore.stick()._pWorldSpaceJoystick({0.4f, 0});
    TestShore::Run(0.5f);
    if (what == "jump" || what == "runjump") shore.stick()._pJumpPressed(true);
    if (what == "melee") v.OnMelee();
    if (what == "dance") v.OnWinTreasurePile(nullptr);
    if (what == "fidget") h._pMovementSystem()->_pAnimatorOwner()->SetInt("FidgetId", atoi(getenv("N"))), h._pMovementSystem()->_pAnimatorOwner()->SetTrigger("Fidget");
    for (int i = 0; i < frames; ++i) {
        if (what == "parade") v.RandomiseHopper();
        if (what == "runstop" && i == 4) shore.stick()._pWorldSpaceJoystick({});
        save(i);
        for (float t = 0; t < step - 0.001f; t += 1 / 60.f) Game::Step(std::min(1 / 60.f, step - t));
    }
    (void)cols;
}

TEST(HopperTest, RandomFingers) {
    TestShore shore;
    Random::Seed(uint64_t(atoi(getenv("SEED") ? getenv("SEED") : "1")));
    const float hours = getenv("HOURS") ? float(atof(getenv("HOURS"))) : 0.2f;
    auto* h = &shore.hopper();
    int falls = 0, stuck = 0, frame = 0;
    Vec3 anchor = h->_pPosition();
    float since = 0, worst = 0, lowest = 9;
    double jitter = 0;
    Vec2 way{1, 0};
    for (float t = 0, next = 0, release = 0; t < hours * 3600; t += 1 / 60.f, ++frame) {
        if (!h->_pIsInUse()) {
            ++falls;
            h = &shore.Land(*ActorDataBoat::FindLocalPlayerBoat(), {Random::Float(-18, 18), 4, Random::Float(-18, 18)});
            since = 0;
        }
        if (t >= next) {
            next = t + Random::Float(0.3f, 2);
            way = Random::Int(0, 8) ? Random::OnCircle() : Vec2();
        }
        if (Random::Int(0, 40) == 0) {
            shore.stick()._pJumpPressed(true);
            release = t + Random::Float(0.02f, 0.5f);
        } else if (t > release) shore.stick()._pJumpPressed(false);
        shore.stick()._pWorldSpaceJoystick(way);
        Game::Step();
        const Vec3 p = h->_pPosition();
        if (!p.IsFinite()) { printf("not finite\n"); break; }
        lowest = std::min(lowest, p.y);
        if (Distance(p, anchor) > 0.4f || way == Vec2()) anchor = p, since = 0;
        else since += 1 / 60.f;
        worst = std::max(worst, since);
        if (since > 3 && since < 3.02f) {
            ++stuck;
            printf("stuck at %.2f %.2f %.2f  t=%.1f grounded %d standing %d jumping %d speed %.1f way %.2f %.2f\n", p.x, p.y, p.z, t, h->_pIsGrounded(), h->_pIsStanding(), h->_pMovementSystem()->_pIsJumping(), h->_pSpeedActual(), way.x, way.y);
        }
        if (since > 8) h->_pPosition({0, 1, 0}), since = 0;
    }
    printf("%d falls, %d times stuck, worst %.1f s\n", falls, stuck, worst);
}

}  // namespace
