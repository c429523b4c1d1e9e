// Carries the power-ups of a sunk ship to the one that sank it.
#pragma once

#include <map>

#include "net/pools/ePooledTypeLocal.h"
#include "ships/links/ShipLink.h"

class MarkerBoatPowerUp;
enum class ePowerUp;

// One of them on its way.
struct PowerUpData {
    ePowerUp _type;
    int _level;    // how many
    float _delay;  // seconds before it sets out
    Ref<MarkerBoatPowerUp> _powerUp;
    float _moveTimer = 0;  // seconds under way

    bool _pShouldMove() const { return _delay <= 0; }
    void ShutDown();
};

class ShipLinkConkerPowerUp : public ShipLinkVisible {
public:
    static constexpr int NUM_CHAIN_LINKS = 6;
    static constexpr float TIME_FILL = 1.5f, ARCH_HEIGHT = 3.5f, HEIGHT_ABOVE_TARGETPOS = 2.5f;
    static constexpr float MARKER_FIRE_DELAY = 0.75f, MARKER_MOVE_DURATION = 1.5f;  // seconds

    ShipLinkConkerPowerUp(Vec3 posOrigin, ActorVisualBoat* boatTarget, const std::map<ePowerUp, int>& levels);
    ~ShipLinkConkerPowerUp() override { Clear(); }

    bool _pIsValid() const override { return IsAfloat(_boatTarget); }
    bool _pIsFinished() const { return _powerUps.empty(); }

    void Update() override;
    void Clear() override;

protected:
    int _pNumChainLinks() const override { return NUM_CHAIN_LINKS; }
    float _pArchHeight() const override { return ARCH_HEIGHT; }
    float _pTimeFill() const override { return TIME_FILL; }
    float _pWidth() const override;  // what the player gains is a stream of coins, the gains of others a thin line
    ePooledTypeLocal _pPooledTypeLink() const override { return ePooledTypeLocal::FX_POWERUP_LINK; }
    ePooledTypeLocal _pPooledTypeTip() const override { return ePooledTypeLocal::FX_POWERUP_TIP; }

private:
    bool Move(PowerUpData& powerUp);  // true: it has arrived

    bool _awardedHealth = false;
    std::vector<PowerUpData> _powerUps;
};
