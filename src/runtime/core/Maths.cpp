/*
 * Does the longer calculations for vectors, rotations, matrices, shapes and blends. Most of the
 * rotation code rests on About, FromTo and the normalising methods, which answer degenerate input
 * with a zero vector or no rotation. The angle functions rest on Repeat and DeltaAngle, which
 * bring degrees into one turn. GLM does the projections, the inverse and the blending of
 * rotations; its values are converted at the border, where the order of quaternion parts matters.
 */
#include "runtime/core/Maths.h"

#include <algorithm>
#include <cfloat>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <limits>

namespace {

constexpr float Tiny = 1e-5f;

// Both sides store column after column, so the 16 floats are copied without transposing.
Mat4 FromGlm(const glm::mat4& matrix) {
    Mat4 result;
    std::copy_n(glm::value_ptr(matrix), 16, result.m);
    return result;
}

template <class V>
V MoveTowardsPoint(V from, V to, float step) {
    const V way = to - from;
    const float length = way.Length();
    // Returning the goal itself avoids rounding on arrival, and the test for 0 avoids a division
    // by zero when step is negative.
    return length <= step || length == 0 ? to : from + way * (step / length);
}

}  // namespace

Vec2 Vec2::Normalised() const {
    const float length = Length();
    return length < Tiny ? Vec2() : *this / length;
}

// ---- rotations ----

Quat Quat::About(Vec3 axis, float degrees) {
    // Half the angle, because a quaternion acts twice on the vector it turns. A zero axis leaves
    // no sine part and gives no rotation.
    const Vec3 unit = axis.Normalised() * std::sin(degrees * DegreesToRadians / 2);
    return unit == Vec3() ? Quat() : Quat{unit.x, unit.y, unit.z, std::cos(degrees * DegreesToRadians / 2)};
}

Quat Quat::FromEuler(Vec3 degrees) {
    // The rightmost factor acts first, so the product y * x * z turns by z, then x, then y.
    // Factors of 0 degrees are skipped.
    Quat turn = About(Vec3::Up(), degrees.y);
    if (degrees.x != 0) turn = turn * About(Vec3::Right(), degrees.x);
    if (degrees.z != 0) turn = turn * About(Vec3::Forward(), degrees.z);
    return turn;
}

Quat Quat::FromTo(Vec3 from, Vec3 to) {
    const Vec3 a = from.Normalised(), b = to.Normalised();
    if (a == Vec3() || b == Vec3()) return Quat();
    // For opposite directions the cross product and 1 + Dot both vanish, so the formula below
    // would have no axis. One at right angles to a is chosen instead: for +z it is +y, a half turn
    // on the level.
    if (Dot(a, b) < -1 + 1e-6f) {
        // Every way is as short. What lies level stays so, as steering wants it.
        const Vec3 axis = std::abs(a.y) < 0.9f ? Vec3::Up() - a * a.y : Cross(a, Vec3::Right());
        return About(axis, 180);
    }
    const Vec3 axis = Cross(a, b);
    // This is the half-angle quaternion times a factor that normalising removes. From +x to +y:
    // (0, 0, 1, 1) becomes (0, 0, 0.707, 0.707), 90 degrees about z.
    return Quat{axis.x, axis.y, axis.z, 1 + Dot(a, b)}.Normalised();
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
    const Vec3 z = forward.Normalised();
    if (z == Vec3()) return Quat();
    const Vec3 x = Cross(up, z).Normalised();
    // With up along the view there is no sideways axis, so up is ignored and the shortest turn is
    // taken.
    if (x == Vec3()) return FromTo(Vec3::Forward(), z);
    const Vec3 y = Cross(z, x);
    const glm::quat q = glm::quat_cast(glm::mat3(x.x, x.y, x.z, y.x, y.y, y.z, z.x, z.y, z.z));
    return {q.x, q.y, q.z, q.w};
}

// Straight up or down only the sum of yaw and roll is known.
static bool IsUpright(Vec3 forward) { return std::hypot(forward.x, forward.z) < 1e-4f; }

Vec3 Quat::Euler() const {
    const Vec3 forward = Forward();
    const float pitch = std::atan2(-forward.y, std::hypot(forward.x, forward.z));
    // Upright, Yaw takes the whole turn from the right axis, so roll must be 0 or it would count
    // twice.
    const float roll = IsUpright(forward) ? 0 : std::atan2(Right().y, Up().y);
    return {Repeat(pitch * RadiansToDegrees, 360), Yaw(), Repeat(roll * RadiansToDegrees, 360)};
}

float Quat::Yaw() const {
    const Vec3 forward = Forward(), right = Right();
    const float yaw = IsUpright(forward) ? std::atan2(-right.z, right.x) : std::atan2(forward.x, forward.z);
    return Repeat(yaw * RadiansToDegrees, 360);
}

Quat Quat::Normalised() const {
    const float length = std::sqrt(Dot(*this, *this));
    return length < Tiny ? Quat() : Quat{x / length, y / length, z / length, w / length};
}

float Dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
bool SameRotation(Quat a, Quat b) { return std::abs(Dot(a, b)) > 0.999999f; }
float Angle(Quat a, Quat b) {
    const Quat turn = a.Inverse() * b;
    // The abs picks the shorter of the two ways round, which keeps the result at 180 or below.
    return 2 * std::atan2(Vec3{turn.x, turn.y, turn.z}.Length(), std::abs(turn.w)) * RadiansToDegrees;
}

// ---- matrices ----

Mat4 Mat4::Pose(Vec3 position, Quat rotation, Vec3 scale) {
    // The columns are the turned and scaled axes, then the position: a point is scaled, turned,
    // then moved.
    const Vec3 x = rotation.Right() * scale.x, y = rotation.Up() * scale.y, z = rotation.Forward() * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

// Cameras look along their forward: z ahead becomes depth.
Mat4 Mat4::Perspective(float verticalDegrees, float aspect, float near, float far) {
    return FromGlm(glm::perspectiveLH(verticalDegrees * DegreesToRadians, aspect, near, far));
}
Mat4 Mat4::Orthographic(float height, float aspect, float near, float far) {
    const float halfWidth = height * aspect / 2;
    return FromGlm(glm::orthoLH(-halfWidth, halfWidth, -height / 2, height / 2, near, far));
}

Vec4 Mat4::operator*(Vec4 v) const {
    Vec4 result;
    for (int row = 0; row < 4; ++row)
        (&result.x)[row] = m[row] * v.x + m[4 + row] * v.y + m[8 + row] * v.z + m[12 + row] * v.w;
    return result;
}

Mat4 operator*(const Mat4& a, const Mat4& b) {
    Mat4 result;
    for (int column = 0; column < 4; ++column) {
        const float* const from = b.m + column * 4;
        // Each column of the result is a applied to that column of b, so a * b applies b first.
        const Vec4 product = a * Vec4{from[0], from[1], from[2], from[3]};
        std::copy_n(&product.x, 4, result.m + column * 4);
    }
    return result;
}

Mat4 Mat4::Inverse() const {
    const Mat4 inverse = FromGlm(glm::inverse(glm::make_mat4(m)));
    // A determinant of zero makes the division give infinities or NaN, which is how a flattening
    // matrix is noticed.
    if (inverse.IsFinite()) return inverse;
    Mat4 zero;
    std::fill_n(zero.m, 16, 0.f);
    return zero;
}

bool Mat4::IsFinite() const {
    return std::all_of(m, m + 16, [](float f) { return std::isfinite(f); });
}

// ---- shapes ----

Colour Colour::FromHsv(float hue, float saturation, float value) {
    // Each channel is the same curve, shifted along the six parts of the hue circle. Hue 0 at full
    // saturation and value: k is 5, 3 and 1, which gives 1, 0, 0, red.
    const auto channel = [&](float offset) {
        const float k = std::fmod(offset + Repeat(hue, 1) * 6, 6.f);
        return value - value * saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f);
    };
    return {channel(5), channel(3), channel(1), 1};
}

bool Box::Contains(Vec3 p) const {
    const Vec3 way = p - centre;
    return std::abs(way.x) <= halfSizes.x && std::abs(way.y) <= halfSizes.y && std::abs(way.z) <= halfSizes.z;
}
// Growing one box by the other's half sizes leaves a point test. Half sizes 1 and 2 meet up to 3
// apart on each axis, touching included.
bool Box::Meets(const Box& other) const { return Box{centre, halfSizes + other.halfSizes}.Contains(other.centre); }
void Box::GrowTo(Vec3 p) { GrowTo(Box{p, {}}); }
void Box::GrowTo(const Box& other) {
    // Both corners are taken before *this changes. A default Box is a point at the origin, so
    // growing one keeps the origin inside.
    Vec3 low = Minimum(), high = Maximum();
    for (int axis = 0; axis < 3; ++axis) {
        low[axis] = std::min(low[axis], other.Minimum()[axis]);
        high[axis] = std::max(high[axis], other.Maximum()[axis]);
    }
    *this = {(low + high) / 2, (high - low) / 2};
}

float Ray::To(const Plane& plane) const {
    const float approach = Dot(plane.normal, direction);
    // Measured in lengths of direction, as At expects: from height 6 to the ground along (0, -2,
    // 0) gives 3.
    return approach == 0 ? std::numeric_limits<float>::infinity() : -plane.DistanceTo(origin) / approach;
}

// ---- numbers ----

bool Approximately(float a, float b) {
    // The tolerance shrinks with the numbers, so 0 and 1e-7 differ. The tiny floor lets 0 equal 0
    // despite the strict comparison.
    return std::abs(a - b) <
           std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

Colour Lerp(Colour a, Colour b, float factor) {
    return {Lerp(a.r, b.r, factor), Lerp(a.g, b.g, factor), Lerp(a.b, b.b, factor), Lerp(a.a, b.a, factor)};
}
float LerpAngle(float a, float b, float factor) { return a + DeltaAngle(a, b) * Clamp01(factor); }

Quat Slerp(Quat a, Quat b, float factor) {
    // GLM's constructor takes w first. Its slerp goes the short way round.
    const glm::quat q = glm::slerp(glm::quat(a.w, a.x, a.y, a.z), glm::quat(b.w, b.x, b.y, b.z), Clamp01(factor));
    return Quat{q.x, q.y, q.z, q.w}.Normalised();
}
Vec3 Slerp(Vec3 a, Vec3 b, float factor) {
    const float length = Lerp(a.Length(), b.Length(), factor);
    const Quat turn = Slerp(Quat(), Quat::FromTo(a, b), factor);
    // Direction and length are blended apart. A zero a has no direction to turn, so the blend is
    // then straight.
    return a.Normalised() == Vec3() ? Lerp(a, b, factor) : turn * a.Normalised() * length;
}

float InverseLerp(float a, float b, float value) { return a == b ? 0 : Clamp01((value - a) / (b - a)); }
float SmoothStep(float a, float b, float factor) {
    const float t = Clamp01(factor);
    return Lerp(a, b, t * t * (3 - 2 * t));
}
float SmoothShare(float from, float to, float value) { return SmoothStep(0, 1, (value - from) / (to - from)); }
float Repeat(float time, float length) {
    // floor makes negative times wrap upwards: -90 in 360 gives -90 + 360 = 270.
    const float rest = time - std::floor(time / length) * length;
    return rest >= length || rest < 0 ? 0 : rest;  // rounding may end on either side
}
// Length 3, time 4: Repeat gives 4, which is 1 from the peak, so the result is 2.
float PingPong(float time, float length) { return length - std::abs(Repeat(time, length * 2) - length); }
double RoundHalfEven(double value) {
    const double rounded = std::round(value);
    // Halving first turns the tie into a plain rounding: 2.5 gives 2 * round(1.25) = 2, and 3.5
    // gives 2 * round(1.75) = 4.
    return std::abs(value - std::trunc(value)) == 0.5 ? 2 * std::round(value / 2) : rounded;
}

float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}
Vec2 MoveTowards(Vec2 from, Vec2 to, float step) { return MoveTowardsPoint(from, to, step); }
Vec3 MoveTowards(Vec3 from, Vec3 to, float step) { return MoveTowardsPoint(from, to, step); }
float MoveTowardsAngle(float from, float to, float degrees) {
    const float way = DeltaAngle(from, to);
    // The result is not wrapped: from 358 towards 10 by 5 gives 363.
    return std::abs(way) <= degrees ? to : from + std::copysign(degrees, way);
}
Quat TurnTowards(Quat from, Quat to, float degrees) {
    const float angle = Angle(from, to);
    return angle <= degrees ? to : Slerp(from, to, degrees / angle);
}
Vec3 TurnTowards(Vec3 from, Vec3 to, float radians) {
    const float angle = Angle(from, to) * DegreesToRadians;
    const Quat turn = Quat::FromTo(from, to);
    // Even on arrival from is turned rather than to returned, since the length of to may differ.
    return angle <= radians ? turn * from : Slerp(Quat(), turn, radians / angle) * from;
}

float DeltaAngle(float from, float to) {
    const float way = Repeat(to - from, 360);
    // From 10 to 350 the way is 340, so -20. Exactly half a turn stays +180.
    return way > 180 ? way - 360 : way;
}
float Angle(Vec2 a, Vec2 b) { return std::abs(SignedAngle(a, b)); }
// Needs no unit vectors, and stays precise near 0 and 180, where an arc cosine would not.
float Angle(Vec3 a, Vec3 b) { return std::atan2(Cross(a, b).Length(), Dot(a, b)) * RadiansToDegrees; }
float SignedAngle(Vec2 from, Vec2 to) {
    return std::atan2(from.x * to.y - from.y * to.x, Dot(from, to)) * RadiansToDegrees;
}
// Positive when About(axis, ...) with positive degrees turns that way: from +z to +x about +y is
// 90.
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) { return std::copysign(Angle(from, to), Dot(axis, Cross(from, to))); }
