// The islands on the mini-map: calm shapes under its pips.
#pragma once

#include "ai/AvoidableIsland.h"
#include "runtime/interface/Graphic.h"

// Its rectangle is as wide as the map. An island that has not risen is not there.
class MiniMapLand : public Graphic {
    DESCRIBED(MiniMapLand)
public:
    static constexpr float SHORE = 2.5f;    // units in which land fades into the sea
    static constexpr float FARTHEST = 130;  // metres: no island there reaches the map

    MiniMapLand() : Graphic(false) {}

    void FindIslands();  // those of the present scene

    void Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) override;

private:
    std::vector<Ref<AvoidableIsland>> _islands;
};
