// A line on the water, mostly a broken one, all round this object. Those that merge go round all their places together.
#pragma once

#include <vector>

#include "runtime/picture/Quads.h"

class DashedRing : public Component {
    DESCRIBED(DashedRing)
public:
    void Show(float radius, float light);  // metres; 0: not at all, 1: as its colour says

    void OnActivation() override;
    void OnDeactivation() override;

    // ---- for drawing ----
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);

private:
    bool IsInsideAnother(Vec3 place) const;
    void AddQuads(QuadBatch& quads, const std::array<Plane, 6>& view, float light) const;

    float _width = 0.5f, _dash = 2.4f, _gap = 1.8f;  // authored, metres
    Colour _colour;                                  // authored
    bool _isWhole = false;                           // authored: without gaps
    bool _merges = false;                            // authored
    float _radius = 0, _light = 0;
};
