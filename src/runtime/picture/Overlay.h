// Triangles over the finished picture, for developers' tools. As long as there are none they cost nothing.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/core/Maths.h"

class Texture;

struct Overlay {
    struct Corner {
        Vec2 place;  // pixels from the upper left
        Vec2 uv;     // in the letters
        uint32_t colour = 0xffffffff;
    };
    struct Part {
        uint32_t first = 0, count = 0;  // of the indices
        Rect seen;                      // only what lies in it shows
    };

    std::vector<Corner> corners;
    std::vector<uint32_t> indices;  // three for each triangle
    std::vector<Part> parts;
    const Texture* letters = nullptr;  // of kind SHAPES

    static inline const Overlay* Shown = nullptr;  // belongs to whoever set it
};
