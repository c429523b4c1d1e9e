#include "runtime/picture/SeaPattern.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr int Size = 256, Cells = 8;
constexpr float MostLight = 0.6f;  // of small waves; what is brighter are strokes on them

// The same at each start.
class Luck {
public:
    explicit Luck(uint32_t seed) : _state(seed) {}
    float Next() { return float((_state = _state * 1664525 + 1013904223) >> 8) / float(1 << 24); }  // from 0 to 1

private:
    uint32_t _state;
};

std::array<Vec2, Cells * Cells> MakePoints() {
    std::array<Vec2, Cells * Cells> points;
    Luck luck(7);
    for (Vec2& point : points)
        for (float* axis : {&point.x, &point.y}) *axis = 0.15f + 0.7f * luck.Next();
    return points;
}

// From 0 on the border between two cells to 1 in their middles; where several meet the border is wide and round.
float ToBorder(const std::array<Vec2, Cells * Cells>& points, Vec2 place) {
    constexpr float sharpness = 7;
    std::array<float, 9> distances;
    size_t count = 0;
    const int column = int(std::floor(place.x)), row = int(std::floor(place.y));
    for (int y = row - 1; y <= row + 1; ++y)
        for (int x = column - 1; x <= column + 1; ++x) {
            const Vec2 point = points[size_t((y + Cells) % Cells * Cells + (x + Cells) % Cells)];
            distances[count++] = Distance(place, Vec2{float(x), float(y)} + point);
        }
    const float nearest = *std::ranges::min_element(distances);
    float others = -1;  // all but the nearest, which adds 1
    for (const float distance : distances) others += std::exp((nearest - distance) * sharpness);
    return Clamp01(-std::log(std::max(others, 1e-6f)) / sharpness * 1.6f);
}

// Bends straight lines; the same at opposite edges.
Vec2 Bent(Vec2 place) {
    const Vec2 turn = place * (2 * Pi / Cells);
    return place + Vec2{std::sin(turn.y * 2 + 1) * 0.3f + std::sin(turn.x * 3 + turn.y * 5) * 0.11f,
                        std::sin(turn.x * 2 + 2) * 0.3f + std::sin(turn.y * 3 - turn.x * 4) * 0.11f};
}

// How much sun small waves get, which all go more or less the same way: 0.5 where it is flat.
float Light(Vec2 place) {
    struct Wave {
        float across, along, height, start;
    };
    constexpr std::array<Wave, 9> waves{{{2, 3, 0.5f, 1},
                                         {-3, 3, 0.5f, 3},
                                         {4, 4, 0.42f, 0},
                                         {-4, 5, 0.42f, 5},
                                         {5, 6, 0.36f, 2},
                                         {-6, 5, 0.36f, 4},
                                         {3, 8, 0.3f, 1},
                                         {-7, 8, 0.25f, 2},
                                         {1, 6, 0.4f, 5}}};
    const Vec2 turn = place * (2 * Pi / Cells);
    float slope = 0;
    for (const Wave& wave : waves) {
        const float beat = turn.x * wave.across + turn.y * wave.along + wave.start;
        slope += wave.height * std::cos(beat) * std::exp(std::sin(beat) - 0.6f);
    }
    return 0.5f - slope * 0.25f;
}

// Short bows of light on the crests, some of them in pairs: 1 in their middles, less towards their rims and tips.
float Stroke(const std::array<Vec2, Cells * Cells>& points, Vec2 place) {
    constexpr float thick = 0.13f;
    float most = 0;
    const int column = int(std::floor(place.x)), row = int(std::floor(place.y));
    for (int y = row - 1; y <= row + 1; ++y)
        for (int x = column - 1; x <= column + 1; ++x) {
            const Vec2 point = points[size_t((y + Cells) % Cells * Cells + (x + Cells) % Cells)];
            const float chance = point.x * 7.3f + point.y * 3.1f, size = chance - std::floor(chance);
            const Vec2 way = place - Vec2{float(x), float(y)} - point;
            const auto bow = [&](Vec2 from, float half, float strength) {
                const float along = from.x / half, aside = from.y + from.x * from.x * 0.45f;
                most = std::max(most, strength * (1 - along * along - std::abs(aside) / thick));
            };
            if (size > 0.25f) bow(way, 0.27f + size * 0.43f, 0.6f + size * 0.4f);
            if (size > 0.6f) bow(way + Vec2{0.22f, 0.24f}, 0.3f, 0.8f);
        }
    return most;
}

// Clouds as painters heap them: each head has a crisp rim where the sun meets it, and sinks into the ones before it.
class CloudLight {
public:
    CloudLight() : _light(Size * Size, 0.3f) {
        constexpr int rows = 7, columns = 5;
        std::vector<Head> heads;  // from behind
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const float shift = row % 2 ? 0.5f : 0;
                const Head large{{(float(column) + shift + Chance(0.2f, 0.8f)) / columns,
                                  1 - (float(row) + Chance(0.15f, 0.85f)) / rows},
                                 Chance(0.1f, 0.17f),
                                 Chance(0.75f, 1)};
                for (int i = 0; i < 5; ++i) {
                    const float angle = Chance(0.1f, 3), away = large.radius * Chance(0.6f, 0.95f);
                    heads.push_back({large.middle + Vec2{std::cos(angle) * 1.2f, std::sin(angle) * 0.8f} * away,
                                     large.radius * Chance(0.35f, 0.6f), large.light * Chance(0.85f, 1)});
                }
                heads.push_back(large);
            }
        for (int time = 0; time < 2; ++time)  // the last ones stand before the first, too
            for (const Head& head : heads) Paint(head);
    }
    float At(int x, int y) const { return _light[size_t(y * Size + x)]; }

private:
    struct Head {
        Vec2 middle;  // as shares of the picture
        float radius, light;
    };

    float Chance(float from, float to) { return Lerp(from, to, _luck.Next()); }
    void Paint(const Head& head) {
        const int x = int(head.middle.x * Size), y = int(head.middle.y * Size), half = int(head.radius * Size) + 1;
        for (int row = y - half; row <= y + half; ++row)
            for (int column = x - half; column <= x + half; ++column) {
                const Vec2 away = (Vec2{float(column), float(row)} / Size - head.middle) / head.radius;
                const float up = away.y * 0.9f - away.x * 0.35f;
                const float covers = SmoothShare(1, 0.86f, away.Length()) * SmoothShare(-0.6f, 0.5f, up);
                float& light = _light[size_t((row + Size) % Size * Size + (column + Size) % Size)];
                light = Lerp(light, head.light * Lerp(0.25f, 1, SmoothShare(-0.6f, 0.9f, up)), covers);
            }
    }

    Luck _luck{11};
    std::vector<float> _light;
};

const Texture& Make() {
    Texture& texture = Resources::Make<Texture>(Size, Size);
    const auto points = MakePoints();
    const CloudLight clouds;
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const Vec2 place = Vec2{float(x), float(y)} * Cells / Size;
            const Vec2 bent = Bent(place);
            const float light = Lerp(Clamp01(Light((place + bent) / 2)) * MostLight, 1, Stroke(points, bent));
            texture.SetPixel(x, y, {ToBorder(points, bent), light, clouds.At(x, y)});
        }
    texture.SetRepeats(true);
    texture.Upload();
    return texture;
}

}  // namespace

const Texture& SeaPattern::Picture() {
    static const Texture& made = Make();
    return made;
}
