// Ships give each other a wide berth: seen by itself each is known at a glance, and its guns bear. Four things see to it, each
// where the one before has failed. The player's ship keeps its course, and others give way to it.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicBoat;

class WideBerth {
public:
    // Metres from middle to middle.
    static constexpr float PASSES_AT = 12;    // captains begin to turn off,
    static constexpr float LEAST = 7.5f;      // and here care for nothing else
    static constexpr float LOOKS_ROUND = 12;  // no farther than that hulls come near each other
    // Metres between hulls.
    static constexpr float WATER = 2;          // to each side
    static constexpr float WATER_AS_SEEN = 1;  // all round

    // Whatever a captain is after, he doesn't sail into others. Both ways are of length 1.
    static Vec3 SteerPast(const ActorLogicBoat& ship, Vec3 way);
    // How a captain's hull glides off those beside it: metres a second. The player's doesn't.
    static Vec3 GlideOff(const ActorLogicBoat& ship);
    // Hulls that touch shove each other away.
    static void Collide(ActorLogicBoat& ship, ActorLogicBoat& other);
    // Where to draw a ship so that none stands in another: metres from its place.
    static Vec3 MakeRoom(const ActorLogicBoat& ship);
};
