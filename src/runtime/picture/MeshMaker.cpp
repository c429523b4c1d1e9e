/*
 * Builds a mesh out of simple shapes placed by a style. A shape first calls Begin, which stores
 * the style that Add and Triangle then use; flat sides go through Face with corners of their own,
 * while round surfaces and grids share vertices. Between BeginBlend and EndBlends the same calls
 * fill a second list, whose positions become a blend of the vertices made before. HoldAt marks the
 * vertices there are, so it belongs after the shapes. Finish ends the blend, finds outward
 * directions and bounds, and gives the mesh away: the maker can't be used after it.
 */
#include "runtime/picture/MeshMaker.h"

#include <algorithm>
#include <map>
#include <optional>

namespace {

std::array<int8_t, 4> Packed(Vec3 direction) {
    // Any length above 0 will do, as it is normalised first: (0, 3, 4) gives 0, 76, 102. The
    // fourth stays 0 unless Sheet sets it.
    const Vec3 d = direction.Normalised() * 127;
    return {int8_t(std::lround(d.x)), int8_t(std::lround(d.y)), int8_t(std::lround(d.z)), 0};
}
Vec3 Unpacked(const std::array<int8_t, 4>& d) { return {float(d[0]), float(d[1]), float(d[2])}; }

Vec3 OnCircle(float radius, float y, int index, int sides) {
    const float angle = float(index) / float(sides) * 2 * Pi;
    return {std::cos(angle) * radius, y, std::sin(angle) * radius};
}

// From -1 to 1, the same for all tubes with so many sides: they fit onto each other.
float Roughness(int index, int sides) {
    const uint32_t mixed = (uint32_t(index) * 2654435761u) ^ (uint32_t(sides) * 40503u * 65537u);
    return float((mixed ^ (mixed >> 15)) % 1000) / 499.5f - 1;
}

// Where it goes there.
Vec3 Course(std::span<const MeshMaker::Joint> joints, size_t index) {
    // Along the line between the neighbours, so a bend is halved: with places (0, 0, 0), (1, 0, 0)
    // and (1, 1, 0) the middle one goes along (1, 1, 0), normalised. At the ends the joint itself
    // stands in for the neighbour it lacks.
    const Vec3 after = joints[std::min(index + 1, joints.size() - 1)].place,
               before = joints[index ? index - 1 : 0].place;
    return (after - before).Normalised();
}

}  // namespace

void MeshMaker::Begin(const Style& style) {
    _style = style;
    _named = 0;
    if (style.colourName.empty()) return;
    auto& names = _mesh->_namedColours;
    const auto found = std::find(names.begin(), names.end(), style.colourName);
    // Counted from 1, as 0 means no name. A known name gets its number again; a new one after two
    // others gets 3. It has to be worked out before push_back, which can make found invalid.
    _named = uint8_t(found - names.begin() + 1);
    if (found == names.end()) names.push_back(style.colourName);
}

uint32_t MeshMaker::Add(Vec3 position, Vec3 normal) {
    MeshVertex vertex;
    vertex.position = _style.turn * position + _style.centre;
    vertex.normal = Packed(_style.turn * normal);
    vertex.colour = Bytes(_style.colour);
    vertex.named = _named;
    // A blend that isn't written later leaves the vertex where it is.
    vertex.blends = {vertex.position, vertex.position};
    // In a blend the index counts in the second list; Triangle drops it then, as the triangles are
    // there already.
    auto& vertices = _isBlending ? _blendVertices : _mesh->_vertices;
    vertices.push_back(vertex);
    return uint32_t(vertices.size() - 1);
}

void MeshMaker::Triangle(uint32_t a, uint32_t b, uint32_t c) {
    if (_isBlending) return;
    if (_mesh->_slots.size() <= size_t(_style.slot)) _mesh->_slots.resize(size_t(_style.slot) + 1);
    auto& indices = _mesh->_slots[size_t(_style.slot)];
    indices.insert(indices.end(), {a, b, c});
}

// Seen from outside the corners go round anticlockwise, and z away from the eye.
void MeshMaker::Face(std::span<const Vec3> corners) {
    Vec3 normal;
    // A sum over the fan, each part as long as twice its triangle's area, so slivers hardly count.
    // The later corner comes first in the product to make it point outwards: for the first side of
    // a box of size 2 it is (0, 0, -8).
    for (size_t i = 2; i < corners.size(); ++i) normal += Cross(corners[i] - corners[0], corners[i - 1] - corners[0]);
    std::vector<uint32_t> added;
    for (const Vec3 corner : corners) added.push_back(Add(corner, normal));
    // A fan from the first corner: four corners give 0, 1, 2 and 0, 2, 3. The outline must
    // therefore lie open to that corner, as a convex one does.
    for (size_t i = 2; i < added.size(); ++i) Triangle(added[0], added[i - 1], added[i]);
}

void MeshMaker::Box(const Style& style, Vec3 size, Vec2 topScale) {
    Begin(style);
    const Vec3 h = size / 2;
    const auto corner = [&](int x, int y, int z) {
        const Vec2 scale = y > 0 ? topScale : Vec2{1, 1};
        return Vec3{float(x) * h.x * scale.x, float(y) * h.y, float(z) * h.z * scale.y};
    };
    const Vec3 faces[6][4] = {
        {corner(-1, -1, -1), corner(1, -1, -1), corner(1, 1, -1), corner(-1, 1, -1)},
        {corner(1, -1, 1), corner(-1, -1, 1), corner(-1, 1, 1), corner(1, 1, 1)},
        {corner(1, -1, -1), corner(1, -1, 1), corner(1, 1, 1), corner(1, 1, -1)},
        {corner(-1, -1, 1), corner(-1, -1, -1), corner(-1, 1, -1), corner(-1, 1, 1)},
        {corner(-1, 1, -1), corner(1, 1, -1), corner(1, 1, 1), corner(-1, 1, 1)},
        {corner(-1, -1, 1), corner(1, -1, 1), corner(1, -1, -1), corner(-1, -1, -1)},
    };
    for (const auto& face : faces) Face(face);
}

void MeshMaker::Ball(const Style& style, Vec3 radii, int sides) {
    Begin(style);
    sides = std::clamp(sides, 4, 64);
    const int rings = std::max(sides / 2, 2);
    std::vector<uint32_t> grid;
    // Both loops include the last value, so the seam is there twice, once for each end of a ring.
    // Eight sides give 5 rings of 9 vertices.
    for (int ring = 0; ring <= rings; ++ring)
        for (int side = 0; side <= sides; ++side) {
            const float up = -std::cos(float(ring) / float(rings) * Pi);
            const Vec3 n = OnCircle(std::sqrt(std::max(0.f, 1 - up * up)), up, side, sides);
            // Divided by the radii, as on a stretched ball the normal leans towards the shorter
            // radius; none of them may be 0.
            const Vec3 normal{n.x / radii.x, n.y / radii.y, n.z / radii.z};
            grid.push_back(Add(Scaled(n, radii), normal));
        }
    const auto at = [&](int ring, int side) { return grid[size_t(ring * (sides + 1) + side)]; };
    for (int ring = 0; ring < rings; ++ring)
        for (int side = 0; side < sides; ++side) {
            // At a pole one of the two triangles has no width and is left out: eight sides make 48
            // triangles, not 64.
            if (ring > 0) Triangle(at(ring, side), at(ring, side + 1), at(ring + 1, side + 1));
            if (ring < rings - 1) Triangle(at(ring, side), at(ring + 1, side + 1), at(ring + 1, side));
        }
}

void MeshMaker::Tube(const Style& style, float lowerRadius, float upperRadius, float height, int sides,
                     float roughness) {
    Begin(style);
    sides = std::clamp(sides, 3, 64);
    // How much the normal points up for 1 outwards: radii 2 and 1 at height 1 give 1, which is 45
    // degrees.
    const float slope = (lowerRadius - upperRadius) / std::max(height, 1e-4f);
    const bool isRound = sides > 6 && roughness == 0;
    std::vector<Vec3> lower, upper;
    for (int i = 0; i < sides; ++i) {
        const float share = 1 + roughness * Roughness(i, sides);
        lower.push_back(OnCircle(lowerRadius * share, 0, i, sides));
        upper.push_back(OnCircle(upperRadius * share, height, i, sides));
    }
    std::vector<uint32_t> grid;
    for (int i = 0; isRound && i <= sides; ++i) {
        const Vec3 normal = OnCircle(1, slope, i, sides);
        grid.push_back(Add(lower[size_t(i % sides)], normal));
        grid.push_back(Add(upper[size_t(i % sides)], normal));
    }
    for (int i = 0; i < sides; ++i) {
        const size_t a = size_t(i), b = size_t((i + 1) % sides);
        if (!isRound) Face(std::array{lower[a], lower[b], upper[b], upper[a]});
        else {
            Triangle(grid[a * 2], grid[a * 2 + 2], grid[a * 2 + 3]);
            Triangle(grid[a * 2], grid[a * 2 + 3], grid[a * 2 + 1]);
        }
    }
    // Turned round to face down, after the walls have used it. A radius of 0 is a tip and needs no
    // lid.
    std::reverse(lower.begin(), lower.end());
    if (upperRadius > 0) Face(upper);
    if (lowerRadius > 0) Face(lower);
}

void MeshMaker::Prism(const Style& style, float height, std::span<const Vec2> corners) {
    Begin(style);
    float area = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
        // Twice the area, with its sign: positive for (0, 0), (1, 0), (1, 1), which is the way
        // round that the faces need. With a negative one the corners are turned round.
        area += a.x * b.y - a.y * b.x;
    }
    std::vector<Vec2> round(corners.begin(), corners.end());
    if (area < 0) std::reverse(round.begin(), round.end());
    std::vector<Vec3> lower, upper;
    for (const Vec2 c : round) {
        lower.push_back({c.x, 0, c.y});
        upper.push_back({c.x, height, c.y});
    }
    for (size_t a = 0; a < round.size(); ++a) {
        const size_t b = (a + 1) % round.size();
        Face(std::array{lower[a], lower[b], upper[b], upper[a]});
    }
    std::reverse(lower.begin(), lower.end());
    Face(upper);
    Face(lower);
}

// Seen from both sides: two skins back to back. Cloth lets light through: it is shaded flatter than it is, and marked for
// the shader.
void MeshMaker::Sheet(const Style& style, Vec2 size, int columns, int rows, float bulge, Vec2 top) {
    Begin(style);
    columns = std::clamp(columns, 1, 64), rows = std::clamp(rows, 1, 64);
    const auto depth = [&](float u, float v) { return bulge * std::sin(u * Pi) * std::sin(v * Pi); };
    const float shaded = bulge * Pi * 0.5f;
    for (const float side : {-1.f, 1.f}) {
        std::vector<uint32_t> grid;
        for (int row = 0; row <= rows; ++row)
            for (int column = 0; column <= columns; ++column) {
                const float u = float(column) / float(columns), v = float(row) / float(rows);
                const float slopeX = shaded * std::cos(u * Pi) * std::sin(v * Pi) / size.x;
                const float slopeY = shaded * std::sin(u * Pi) * std::cos(v * Pi) / size.y;
                // Along the row, in shares of the lower edge: with top {0.5, 0.25} the upper edge
                // goes from 0 to 0.5, the lower one from -0.5 to 0.5.
                const float across = (u - 0.5f) * Lerp(1, top.x, v) + top.y * v;
                grid.push_back(
                    Add({across * size.x, (v - 0.5f) * size.y, depth(u, v)}, Vec3{-slopeX, -slopeY, 1} * side));
                (_isBlending ? _blendVertices : _mesh->_vertices).back().normal[3] = 127;
            }
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const uint32_t a = grid[size_t(row * (columns + 1) + column)], b = a + 1, c = a + uint32_t(columns) + 1,
                               d = c + 1;
                if (side < 0) Triangle(a, b, d), Triangle(a, d, c);
                else Triangle(b, a, c), Triangle(b, c, d);
            }
    }
}

void MeshMaker::Grid(const Style& style, Vec3 right, Vec3 down, int columns, int rows) {
    Begin(style);
    const Vec3 normal = Cross(right, down);
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column) Add(right * float(column) + down * float(row), normal);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const auto a = uint32_t(row * (columns + 1) + column), below = a + uint32_t(columns) + 1;
            Triangle(a, below, a + 1);
            Triangle(a + 1, below, below + 1);
        }
}

void MeshMaker::Limb(const Style& style, std::span<const Joint> joints, int sides, bool isSmooth) {
    Begin(style);
    sides = std::clamp(sides, 3, 64);
    std::vector<std::vector<Vec3>> rings;
    std::vector<uint32_t> grid;
    // Any direction square to the course will do to begin with; near the z axis Forward would give
    // next to nothing, so Right takes its place.
    Vec3 across = Cross(Course(joints, 0), std::abs(Course(joints, 0).z) < 0.9f ? Vec3::Forward() : Vec3::Right());
    for (size_t i = 0; i < joints.size(); ++i) {
        const Vec3 course = Course(joints, i);
        // Carried on from ring to ring, less what lies along the new course, so that the rings
        // don't twist against each other: (1, 0, 0) at a course of (0.6, 0.8, 0) becomes (0.8,
        // -0.6, 0).
        across = (across - course * Dot(across, course)).Normalised();
        auto& ring = rings.emplace_back();
        for (int side = 0; side < sides; ++side) {
            const Vec3 at = OnCircle(joints[i].width, 0, side, sides);
            ring.push_back(joints[i].place + across * at.x + Cross(across, course) * at.z);
            if (isSmooth) grid.push_back(Add(ring.back(), ring.back() - joints[i].place));
        }
    }
    for (size_t i = 0; i + 1 < rings.size(); ++i)
        for (size_t a = 0; a < size_t(sides); ++a) {
            const size_t b = (a + 1) % size_t(sides);
            if (!isSmooth) {
                Face(std::array{rings[i][a], rings[i][b], rings[i + 1][b], rings[i + 1][a]});
                continue;
            }
            const size_t here = i * size_t(sides), next = here + size_t(sides);
            Triangle(grid[here + a], grid[here + b], grid[next + b]);
            Triangle(grid[here + a], grid[next + b], grid[next + a]);
        }
    // After the walls, which need it the other way round. The ends are flat even on a smooth limb.
    std::ranges::reverse(rings.front());
    Face(rings.back());
    Face(rings.front());
}

void MeshMaker::Road(const Style& style, std::span<const Joint> joints, float thickness) {
    Begin(style);
    std::vector<std::array<Vec3, 4>> ribs;
    for (size_t i = 0; i < joints.size(); ++i) {
        // Square to Up, so level; a course straight up would give no direction. The width is
        // halved here, while a limb takes it as its radius.
        const Vec3 across = Cross(Vec3::Up(), Course(joints, i)).Normalised() * (joints[i].width / 2);
        const Vec3 right = joints[i].place + across, left = joints[i].place - across, down = Vec3::Up() * thickness;
        ribs.push_back({right, right - down, left - down, left});
    }
    for (size_t i = 0; i + 1 < ribs.size(); ++i)
        for (size_t a = 0; a < 4; ++a) {
            const size_t b = (a + 1) % 4;
            // Bent across the middle, each half lies as it will.
            Face(std::array{ribs[i][a], ribs[i][b], ribs[i + 1][b]});
            Face(std::array{ribs[i][a], ribs[i + 1][b], ribs[i + 1][a]});
        }
    std::ranges::reverse(ribs.front());
    Face(ribs.back());
    Face(ribs.front());
}

void MeshMaker::Faces(const Style& style, std::span<const Vec3> points, std::span<const std::vector<int>> faces) {
    Begin(style);
    for (const auto& face : faces) {
        std::vector<Vec3> corners;
        for (const int index : face) corners.push_back(points[size_t(index)]);
        Face(corners);
    }
}

void MeshMaker::BeginBlend(const std::string& name) {
    EndBlends();
    _mesh->_blends.push_back(name);
    _isBlending = true;
}

bool MeshMaker::EndBlends() {
    if (_isBlending) {
        const size_t blend = _mesh->_blends.size() - 1;
        // Once false it stays false, and later blends are no longer copied. A vertex has room for
        // two, and the count of vertices has to match; the caller must also repeat the shapes in
        // the same order. Only positions are taken over, so the normals stay those of the
        // unblended mesh.
        _areBlendsAlike = _areBlendsAlike && blend < 2 && _blendVertices.size() == _mesh->_vertices.size();
        if (_areBlendsAlike)
            for (size_t i = 0; i < _blendVertices.size(); ++i)
                _mesh->_vertices[i].blends[blend] = _blendVertices[i].position;
        _blendVertices.clear();
        _isBlending = false;
    }
    return _areBlendsAlike;
}

void MeshMaker::HoldAt(const std::string& edge) {
    ::Box box{_mesh->_vertices.empty() ? Vec3() : _mesh->_vertices[0].position, {}};
    for (const MeshVertex& vertex : _mesh->_vertices) box.GrowTo(vertex.position);
    const int axis = edge == "left" || edge == "right" ? 0 : 1;
    const float from = box.Minimum()[axis], span = std::max(2 * box.halfSizes[axis], 1e-4f);
    const bool isLow = edge == "left" || edge == "bottom";
    for (MeshVertex& vertex : _mesh->_vertices) {
        const float share = (vertex.position[axis] - from) / span;
        // 0 at the edge that holds, 255 at the opposite one: held at the top from y -1 to 1, a
        // vertex at y 0 gets 128.
        vertex.loose = uint8_t(std::lround(255 * Clamp01(isLow ? share : 1 - share)));
    }
}

void MeshMaker::FindOutwards() {
    // By place in thousandths, so that vertices split by an edge meet again: at a box corner three
    // normals add up to (127, 127, 127), and each vertex gets 73, 73, 73. With different
    // directions there an outline would tear open.
    std::map<std::array<int, 3>, Vec3> sums;
    const auto place = [](Vec3 p) {
        return std::array{int(std::lround(p.x * 1000)), int(std::lround(p.y * 1000)), int(std::lround(p.z * 1000))};
    };
    for (const MeshVertex& vertex : _mesh->_vertices) sums[place(vertex.position)] += Unpacked(vertex.normal);
    for (MeshVertex& vertex : _mesh->_vertices) vertex.outward = Packed(sums[place(vertex.position)]);
}

size_t Mesh::MemoryBytes() const {
    size_t bytes = _vertices.size() * sizeof(MeshVertex);
    for (const auto& slot : _slots) bytes += slot.size() * sizeof(uint32_t);
    return drawn ? 2 * bytes : bytes;  // the card has a copy
}

std::unique_ptr<Mesh> MeshMaker::Finish() {
    EndBlends();
    FindOutwards();
    ::Box& bounds = _mesh->_bounds;
    // Begun at a vertex, as a box begun at the origin would always include the origin.
    if (!_mesh->_vertices.empty()) bounds = {_mesh->_vertices[0].position, {}};
    for (const MeshVertex& vertex : _mesh->_vertices) {
        bounds.GrowTo(vertex.position);
        for (const Vec3 blend : vertex.blends) bounds.GrowTo(blend);
    }
    return std::move(_mesh);
}
