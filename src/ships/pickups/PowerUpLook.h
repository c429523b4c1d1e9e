// What a power-up looks like, whether it floats, flies or has just been taken.
#pragma once

#include "net/pools/PlayFxAndDestroy.h"
#include "progression/ePowerUp.h"
#include "ships/pickups/PickupBoat.h"

class Image;

// Part of each of the three.
struct PowerUpLook {
    DESCRIBED(PowerUpLook)

    void Show(ePowerUp type) const;

    Ref<Image> _icon;                                // authored: the same as on the player's screen
    std::vector<Ref<ParticleSystem>> _pfxForColour;  // authored: they take the type's colour
};

class PickupBoatPowerUp : public PickupBoat {
    DESCRIBED(PickupBoatPowerUp)
public:
    ePowerUp _pTypePowerUp() const { return _typePowerUp; }
    void _pTypePowerUp(ePowerUp type);
    void PickUp(ActorLogicBoat& ship) override;

private:
    PowerUpLook _look;  // authored

    ePowerUp _typePowerUp = ePowerUp::SPEED;
};

// On its way from a sunk ship to the one that sank it.
class MarkerBoatPowerUp : public Component {
    DESCRIBED(MarkerBoatPowerUp)
public:
    void _pTypePowerUp(ePowerUp type) { _look.Show(type); }

private:
    PowerUpLook _look;  // authored
};

class PlayFxAndDestroyPowerUp : public PlayFxAndDestroy {
    DESCRIBED(PlayFxAndDestroyPowerUp)
public:
    // From the pool, with its sound.
    static void Show(ePowerUp type, Vec3 position);
    void _pTypePowerUp(ePowerUp type) { _look.Show(type); }

private:
    PowerUpLook _look;  // authored
};
