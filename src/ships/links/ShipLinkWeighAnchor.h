// An anchor on a chain that pulls another ship near.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "ships/links/ShipLink.h"

// If nothing breaks it, the anchor takes 0.5 seconds to arrive and then holds for 1.5.
class ShipLinkWeighAnchor : public ShipLinkVisible {
public:
    static constexpr float TIME_FILL = 0.5f, TIME_ATTACHED = 1.5f;  // seconds
    static constexpr float ARCH_HEIGHT_MAX = 5, SPEED_CHAIN_TIGHTEN = 9, DIST_EACH_LINK = 1, DIST_OFFSET_TARGET = 5;

    using ShipLinkVisible::ShipLinkVisible;
    ~ShipLinkWeighAnchor() override { Clear(); }

    // Also true once Update has found the link invalid, as it then sets the timer to its end.
    bool _pFinished() const { return _timerAttached >= TIME_ATTACHED; }

    void Update() override;
    void Clear() override;

protected:
    int _pNumChainLinks() const override;
    float _pArchHeight() const override { return _archHeightCurrent; }
    float _pTimeFill() const override { return TIME_FILL; }
    ePooledTypeLocal _pPooledTypeLink() const override { return ePooledTypeLocal::FX_CHAIN_LINK; }
    ePooledTypeLocal _pPooledTypeTip() const override { return ePooledTypeLocal::FX_CHAIN_TIP; }

private:
    // Keeps its full height until the tip has arrived, then falls at 9 metres a second and is flat
    // after about 0.56 seconds.
    float _archHeightCurrent = ARCH_HEIGHT_MAX;
    float _timerAttached = 0;  // seconds
};
