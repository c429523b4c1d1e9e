// A line on the water, all round this object.
#pragma once

#include <vector>

#include "runtime/picture/Quads.h"

class RingOnSea : public Component {
    DESCRIBED(RingOnSea)
public:
    void Show(float radius, float light);  // metres; 0: not at all, 1: as its colour says

    void OnActivation() override;
    void OnDeactivation() override;

    // ---- for drawing ----
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);

private:
    void AddQuads(QuadBatch& quads, const std::array<Plane, 6>& view, float light) const;

    float _width = 0.5f;  // authored, metres
    Colour _colour;       // authored
    float _radius = 0, _light = 0;
};
