// A ribbon behind a moving object.
#pragma once

#include <vector>

#include "runtime/picture/Quads.h"
#include "runtime/picture/Renderer.h"

class Trail : public Renderer {
    DESCRIBED(Trail)
public:
    bool _emitting = true;
    float _time = 1, _width = 0.2f;
    float _spread = 0;     // metres a second by which it grows wider
    bool _isWake = false;  // foam that lies on the sea, whose foam its colour tints
    Colour _colour;

    void Clear() { _points.clear(); }
    void OnActivation() override;
    void OnDeactivation() override;

    struct Point {
        Vec3 position;
        float age;
        bool isEnd;  // nothing joins it to the next one
    };
    const std::vector<Point>& Points() const { return _points; }
    void Simulate(float seconds);
    static const std::vector<Trail*>& All();
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);

private:
    void AddQuads(QuadBatch& quads, Vec3 eye) const;
    std::vector<Point> Rounded() const;
    static std::vector<Point> Curved(const std::vector<Point>& points);

    std::vector<Point> _points;  // the oldest first
};
