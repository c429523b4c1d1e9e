// Flat things to be drawn: interface, letters, particles, trails. Whoever has some adds them for a camera.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/picture/Texture.h"

class Camera;
class MeshRenderer;

struct QuadVertex {
    Vec3 position;  // in the world
    Vec2 uv;        // letters: in pixels
    std::array<uint8_t, 4> colour, outline;
    uint8_t kind, mask, innerMask;
    uint8_t amount;  // letters: how wide the outline is; pictures: 255 adds light instead of covering
};
enum class QuadKind : uint8_t {
    PICTURE = 0,
    LETTER = 1,
    PLAIN = 2,
    RIBBON = 3,
    WAKE = 4,
    HULL = 5,
    CLOUD = 6,
    SMOKE = 7,
    FOAM = 8,
    ON_SEA = 9  // the part of a picture that is under water, drawn upon the sea before it
};
// Which shader draws a kind. Those from WAKE on read the SeaPattern.
enum class QuadShader : uint8_t { PICTURE, LETTER, RIBBON, WAKE, HULL, CLOUD, SMOKE, FOAM };

// A rectangle that cuts what is drawn: its own axes from the world, half sizes, softness.
struct QuadMask {
    std::array<float, 4> x, y;
    Vec2 halfSize, softness;
    bool operator==(const QuadMask&) const = default;
};

// Quads in drawing order. Those that follow each other with the same shader and picture are drawn together.
class QuadBatch {
public:
    static constexpr size_t MostMasks = 16;

    struct Run {
        QuadShader shader;
        const Texture* picture;  // none: no quad needs one
        size_t firstQuad, count;
        std::vector<MeshRenderer*> meshes;  // drawn before the quads, on a depth of their own
        int stencil;                        // 0: everywhere; +1: writes a shape; -1: takes it away; 2: inside it
    };

    // Corners: lower left, lower right, upper right, upper left.
    void Add(const Texture* picture, const std::array<QuadVertex, 4>& corners);
    void AddMeshes(std::vector<MeshRenderer*> meshes);
    void SetStencil(int stencil) { _stencil = stencil; }
    // Its number for vertices, from 1; 0 when there are too many.
    uint8_t Mask(const QuadMask& mask);
    void Clear();
    // Whether one quad hides all below it, in a view without perspective. Those before it are dropped.
    bool Covers(const Mat4& viewProjection);

    const std::vector<QuadVertex>& Vertices() const { return _vertices; }
    const std::vector<Run>& Runs() const { return _runs; }
    const std::vector<QuadMask>& Masks() const { return _masks; }

    // The picture that holds the letters of all labels.
    static inline const Texture* Letters = nullptr;

private:
    std::vector<QuadVertex> _vertices;
    std::vector<Run> _runs;
    std::vector<QuadMask> _masks;
    int _stencil = 0;
};

// Things that stand in the world, sorted by their distance.
struct WorldQuads {
    static constexpr float OnTheSea = 1e9f;  // lies beneath all others

    float depth;  // along the camera's forward axis
    std::function<void(QuadBatch&)> add;
};

class QuadSources {
public:
    // The interface that this camera alone draws, in order.
    static inline std::function<void(const Camera&, QuadBatch&)> OfInterface;
    // What stands in the world and is seen by every camera.
    static inline std::function<void(const Camera&, std::vector<WorldQuads>&)> InWorld;
    // Whether a mesh or effect is a part of the interface, and drawn with it.
    static inline std::function<bool(const Component&)> IsInterface;
};
