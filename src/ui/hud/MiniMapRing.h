// A ring of dashes on the mini-map: as wide as its rectangle, its line as thin whatever its size.
#pragma once

#include "runtime/interface/Graphic.h"

class MiniMapRing : public Graphic {
    DESCRIBED(MiniMapRing)
public:
    MiniMapRing() : Graphic(false) {}

    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;
};
