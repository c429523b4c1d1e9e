#include "runtime/core/Random.h"

#include <fmt/format.h>

#include <random>

namespace {

std::mt19937_64& Generator() {
    static std::mt19937_64 generator{std::random_device()()};
    return generator;
}

}  // namespace

void Random::Seed(uint64_t seed) { Generator().seed(seed); }

float Random::Float(float a, float b) {
    constexpr double Last = (1ull << 53) - 1;
    const double share = double(Generator()() >> 11) / Last;
    return float(a + (double(b) - a) * share);
}

int Random::Int(int from, int below) {
    return below > from ? std::uniform_int_distribution(from, below - 1)(Generator()) : from;
}

Vec2 Random::OnCircle() {
    const float angle = Float(0, 2 * Pi);
    return {std::cos(angle), std::sin(angle)};
}
Vec2 Random::InCircle() { return OnCircle() * std::sqrt(Float()); }

Vec3 Random::OnSphere() {
    const float height = Float(-1, 1);
    const Vec2 around = OnCircle() * std::sqrt(1 - height * height);
    return {around.x, height, around.y};
}
Vec3 Random::InSphere() { return OnSphere() * std::cbrt(Float()); }

std::string Random::Guid() {
    // Version 4: the rest is chance. Never from the seeded numbers: ids must differ between runs and machines.
    static std::random_device device;
    const auto next = [] { return uint64_t(device()) << 32 | device(); };
    const uint64_t high = (next() & ~0xF000ull) | 0x4000, low = (next() & ~(3ull << 62)) | 2ull << 62;
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48,
                       low & 0xFFFFFFFFFFFF);
}
