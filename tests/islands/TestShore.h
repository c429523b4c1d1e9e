// A pirate on the playground or another island, with a ship of his own that waits far away.
#pragma once

#include "../ships/TestSea.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController.h"
#include "runtime/core/SceneObject.h"

class TestShore {
public:
    explicit TestShore(const std::string& place = "Islands/Playground", Vec3 start = {0, 1, 0});

    // At that place of the island, without a flight.
    static ActorLogicIslandHopper& Land(ActorLogicBoat& ship, Vec3 place);
    static void Run(float seconds);  // in frames of a 60th second

    void PutAt(Vec3 place);  // he falls, and stands there a moment later
    // With random fingers, beginning anywhere within that radius, from that height.
    struct Rest {
        float seconds = 0;  // the longest for which he got no farther, and where
        Vec3 place;
        int falls = 0;
    };
    Rest RunAbout(float minutes, float radius, float height);

    void Steer(Vec2 way) { hopper->_pInput()->_pWorldSpaceJoystick(way); }
    void HoldJump(bool pressed) { hopper->_pInput()->_pJumpPressed(pressed); }
    Vec3 Place() const { return hopper->_pPosition(); }
    Vec3 Seen() const { return hopper->_pActorVisIslandHopper()->_pPositionSeen(); }

    TestSea sea{"NONE", TestSea::Ships::REAL};
    Ref<SceneObject> island;
    Ref<ActorLogicBoat> ship;
    Ref<ActorLogicIslandHopper> hopper;
};
