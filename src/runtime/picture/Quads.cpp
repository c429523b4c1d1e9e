/*
 * Gathers quads into one list of vertices and cuts it into runs that can each be drawn with one
 * call. A run holds only numbers into that list, so the order of adding is the order of drawing.
 * The stencil set last goes into the runs that follow, and masks are kept once and named by
 * number.
 */
#include "runtime/picture/Quads.h"

#include <algorithm>

static QuadShader ShaderOf(QuadKind kind) {
    switch (kind) {
        case QuadKind::PICTURE:
        case QuadKind::ON_SEA:
        case QuadKind::PLAIN: return QuadShader::PICTURE;
        case QuadKind::LETTER: return QuadShader::LETTER;
        case QuadKind::RIBBON: return QuadShader::RIBBON;
        case QuadKind::WAKE: return QuadShader::WAKE;
        case QuadKind::HULL: return QuadShader::HULL;
        case QuadKind::CLOUD: return QuadShader::CLOUD;
        case QuadKind::SMOKE: return QuadShader::SMOKE;
        case QuadKind::FOAM: return QuadShader::FOAM;
    }
    return QuadShader::PICTURE;
}

void QuadBatch::Add(const Texture* picture, const std::array<QuadVertex, 4>& corners) {
    const QuadShader shader = ShaderOf(QuadKind(corners[0].kind));
    // A quad without a picture fits any run of its shader and stencil, and a run without one takes
    // the first that comes. Plain, A, plain, A make one run; B then begins another.
    const bool goesOn = !_runs.empty() && _runs.back().stencil == _stencil && _runs.back().shader == shader &&
                        (!picture || !_runs.back().picture || _runs.back().picture == picture);
    if (!goesOn) _runs.push_back({shader, picture, _vertices.size() / 4, 0, {}, _stencil});
    Run& run = _runs.back();
    if (picture) run.picture = picture;
    ++run.count;
    _vertices.insert(_vertices.end(), corners.begin(), corners.end());
}

void QuadBatch::AddMeshes(std::vector<MeshRenderer*> meshes) {
    // Quads of the PICTURE shader added next may join this run, and are then drawn over its
    // meshes.
    _runs.push_back({QuadShader::PICTURE, nullptr, _vertices.size() / 4, 0, std::move(meshes), _stencil});
}

uint8_t QuadBatch::Mask(const QuadMask& mask) {
    const auto found = std::find(_masks.begin(), _masks.end(), mask);
    // Numbers begin at 1, because 0 in a vertex means that no mask cuts it.
    if (found != _masks.end()) return uint8_t(found - _masks.begin() + 1);
    if (_masks.size() >= MostMasks) return 0;
    _masks.push_back(mask);
    return uint8_t(_masks.size());
}

bool QuadBatch::Covers(const Mat4& viewProjection) {
    const auto reaches = [&](const QuadVertex& corner, float x, float y) {
        const Vec3 place = viewProjection.Point(corner.position);
        // The view's edges are at -1 and 1; the small slack forgives rounding, so a corner at
        // 0.9996 still counts.
        return place.x * x > 0.9995f && place.y * y > 0.9995f;
    };
    const auto covers = [&](const QuadVertex* corners) {
        const QuadVertex& first = *corners;
        const bool isOpaque = QuadKind(first.kind) == QuadKind::PLAIN && first.colour[3] == 255 && first.amount == 0;
        return isOpaque && first.mask == 0 && first.innerMask == 0 && reaches(corners[0], -1, -1) &&
               reaches(corners[1], 1, -1) && reaches(corners[2], 1, 1) && reaches(corners[3], -1, 1);
    };
    // The search goes from the top down, so the uppermost covering quad is found and the most is
    // dropped. Quads that work with the stencil don't count.
    for (auto run = _runs.end(); run != _runs.begin();) {
        --run;
        for (size_t end = run->firstQuad + run->count; end > run->firstQuad && run->stencil == 0; --end) {
            if (!covers(&_vertices[(end - 1) * 4])) continue;
            // With quads 10 to 14 in the run and 12 covering, count goes from 5 to 3 and firstQuad
            // to 12. The vertices stay, so the numbers in later runs still hold.
            run->count -= end - 1 - run->firstQuad;
            run->firstQuad = end - 1;
            run->meshes.clear();
            _runs.erase(_runs.begin(), run);
            return true;
        }
    }
    return false;
}

void QuadBatch::Clear() {
    _vertices.clear();
    _runs.clear();
    _masks.clear();
    _stencil = 0;
}
