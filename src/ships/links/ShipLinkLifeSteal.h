// Draws health from one ship into another.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "ships/links/ShipLink.h"

class ShipLinkLifeSteal : public ShipLinkVisible {
public:
    static constexpr int NUM_CHAIN_LINKS = 6;
    static constexpr float TIME_FILL = 1.5f, ARCH_HEIGHT = 3.5f, HEIGHT_ABOVE_TARGETPOS = 2.5f;

    ShipLinkLifeSteal(ActorVisualBoat* boatOwner, ActorVisualBoat* boatTarget);
    ~ShipLinkLifeSteal() override { Clear(); }

    bool _pIsValid() const override { return _secondsLeft > 0 && ShipLink::_pIsValid(); }
    void Update() override;

protected:
    int _pNumChainLinks() const override { return NUM_CHAIN_LINKS; }
    float _pArchHeight() const override { return ARCH_HEIGHT; }
    float _pTimeFill() const override { return TIME_FILL; }
    ePooledTypeLocal _pPooledTypeLink() const override { return ePooledTypeLocal::FX_LIFESTEAL_LINK; }
    ePooledTypeLocal _pPooledTypeTip() const override { return ePooledTypeLocal::FX_LIFESTEAL_TIP; }

private:
    float _lifePerSec = 0;
    float _secondsLeft = 1;  // until it breaks by itself: the word that it has ended may be lost
};
