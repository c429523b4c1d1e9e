// A ring on the mini-map: as wide as its rectangle, its line as thin whatever its size.
#pragma once

#include "runtime/interface/Graphic.h"

class MiniMapRing : public Graphic {
    DESCRIBED(MiniMapRing)
public:
    MiniMapRing() : Graphic(false) {}

    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

private:
    // Authored.
    float _line = 3;     // units of the canvas
    float _gap = 0.35f;  // a share of a dash and what follows it; 0: a whole ring
};
