/*
 * Draws numbers, points and ids for the two sources. Each source has its own generator, so draws
 * from one do not shift the sequence of the other. The points are built from Float and repeat with
 * the seed; Guid goes past the generators to the random device.
 */
#include "runtime/core/Random.h"

#include <fmt/format.h>

#include <random>

namespace {

template <ChanceFor use>
std::mt19937_64& Generator() {
    static std::mt19937_64 generator{std::random_device()()};
    return generator;
}

}  // namespace

template <ChanceFor use>
void ChanceSource<use>::Seed(uint64_t seed) {
    Generator<use>().seed(seed);
}

template <ChanceFor use>
float ChanceSource<use>::Float(float a, float b) {
    // 53 bits fit a double exactly; dividing by their largest value lets share reach both 0 and 1.
    constexpr double Last = (1ull << 53) - 1;
    const double share = double(Generator<use>()() >> 11) / Last;
    return float(a + (double(b) - a) * share);
}

template <ChanceFor use>
int ChanceSource<use>::Int(int from, int below) {
    return below > from ? std::uniform_int_distribution(from, below - 1)(Generator<use>()) : from;
}

template <ChanceFor use>
Vec2 ChanceSource<use>::OnCircle() {
    const float angle = Float(0, 2 * Pi);
    return {std::cos(angle), std::sin(angle)};
}
template <ChanceFor use>
Vec2 ChanceSource<use>::InCircle() {
    // Area grows with the square of the radius; without the root, points would crowd at the
    // centre.
    return OnCircle() * std::sqrt(Float());
}

template <ChanceFor use>
Vec3 ChanceSource<use>::OnSphere() {
    const float height = Float(-1, 1);
    // The radius of the circle at that height: 0.8 at 0.6.
    const Vec2 around = OnCircle() * std::sqrt(1 - height * height);
    return {around.x, height, around.y};
}
template <ChanceFor use>
Vec3 ChanceSource<use>::InSphere() {
    return OnSphere() * std::cbrt(Float());
}

template <ChanceFor use>
std::string ChanceSource<use>::Guid() {
    // Version 4: the rest is chance. Never from the seeded numbers: ids must differ between runs and machines.
    static std::random_device device;
    const auto next = [] { return uint64_t(device()) << 32 | device(); };
    // Sets the version digit to 4 and the top two bits of low to 10, so the fourth group begins
    // with 8, 9, a or b.
    const uint64_t high = (next() & ~0xF000ull) | 0x4000, low = (next() & ~(3ull << 62)) | 2ull << 62;
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48,
                       low & 0xFFFFFFFFFFFF);
}

template class ChanceSource<ChanceFor::GAME>;
template class ChanceSource<ChanceFor::LOOKS>;
