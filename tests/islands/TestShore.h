// A pirate on the playground, with a ship of his own that waits far away.
#pragma once

#include "../ships/TestSea.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/CharacterController.h"

// Steered by the test.
class TestStick : public CharacterController {
    DESCRIBED(TestStick)
public:
    bool _pIsAiInput() const override { return true; }
};

class TestShore {
public:
    explicit TestShore(const std::function<void()>& enterRoom = {});

    // At that place of the playground, without a flight.
    ActorLogicIslandHopper& Land(ActorLogicBoat& ship, Vec3 place);
    ActorLogicIslandHopper& hopper() const { return *_hopper; }
    CharacterController& stick() const { return *_hopper->_pInput(); }
    void PutAt(Vec3 place);  // he stands there a moment later
    static void Run(float seconds);  // in frames of a 60th second

    TestSea sea;

private:
    Ref<ActorLogicIslandHopper> _hopper;
};
