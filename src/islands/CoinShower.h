// Coins that fly to a ship: its pay.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

class ActorVisualBoat;

// The coins are its children; they wait unseen.
class CoinShower : public Component {
    DESCRIBED(CoinShower)
public:
    void Pay(ActorVisualBoat& ship);  // as far as there are coins

    void OnCreation() override;
    void EachFrame() override;

private:
    struct Coin {
        Ref<Transform> body;
        Ref<ActorVisualBoat> to;  // none: it waits
        float time = 0;           // seconds since it left; below 0 it is still to come
        float aside = 0;          // metres, in the middle of its way
        bool isLast = false;
    };
    void Fly(Coin& coin) const;

    // Authored.
    int _coinsEach = 7;                                 // for each payment
    float _seconds = 0.75f, _apart = 0.06f, _arch = 3;  // of the flight, between two coins; metres

    std::vector<Coin> _coins;
};
