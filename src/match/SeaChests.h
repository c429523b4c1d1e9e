// Who has which chest, on all machines alike. Each island has one: it lies there, is carried, is stowed in a ship or floats.
#pragma once

#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class PickupBase;

// An island is named by its area of pickups. Area -1: a chest of no island, known by where it was placed.
class SeaChests {
public:
    void SetUp();
    void PutAway();  // those of no island

    bool MayAsk();                                           // for one more
    void Take(int idPickupArea, int idShip, Vec3 position);  // into the ship, or its pirate's hands
    void PutBack(int idPickupArea);
    void PlaceAtSea(int idPickupArea, Vec3 position);
    void PlaceOnLand(int idPickupArea, Vec3 position);

    // The host tells the room where they are, for those who come late.
    void Tell();
    void TellAgain() { _areTold = false; }
    void Recall();

private:
    PickupBase* Find(int idPickupArea, Vec3 position) const;
    void PlaceFree(Vec3 position);

    std::vector<Ref<PickupBase>> _pickupsManuallyPlaced;  // those of no island, in the order of their coming
    bool _areTold = true;
    double _toldAt = -1, _askedUntil = 0;  // by this machine's clock
};
