/*
 * Collects free functions for game maths that work on plain numbers, vectors, rotations and
 * transforms. Most groups build on a small core: the approaches on LambdaDecay, the bounds on
 * RowExtents, the segment functions on one template, and the speed limits on circle radius and arc
 * length. Results come back by value or through reference parameters. The overloads without a time
 * step read the frame's from Time, and SimEqSolver keeps its working storage between calls;
 * otherwise the functions depend on their arguments alone, apart from random numbers and logging.
 */
#include "engine/data/MathHelper.h"

#include <limits>

#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

namespace MathHelper {

// ---- rounding ----

float RoundToPrecision(float n, int decimalPlaces) {
    // Half a unit is added away from zero before the cut: 1.25 at one place becomes 12.5 + 0.5 =
    // 13, so 1.3, and -2.5 at none becomes -3.
    const double scale = std::pow(10.0, std::clamp(decimalPlaces, 0, 9));
    return float(std::trunc(float(scale) * n + Sign(n) * 0.5f) * float(1 / scale));
}
double RoundToPrecision(double n, int decimalPlaces) {
    if (std::abs(n) > 1e16) return n;  // has no decimals, and could grow beyond all numbers
    // Places are not clamped here, so negative ones round to tens and hundreds: 1234 at -2 gives
    // 12.34, then 12, then 1200.
    const double scale = std::pow(10.0, decimalPlaces);
    return RoundHalfEven(n * scale) / scale;
}
Vec3 RoundVector3ToPrecision(Vec3 v, int places) {
    return {RoundToPrecision(v.x, places), RoundToPrecision(v.y, places), RoundToPrecision(v.z, places)};
}

// ---- approaches ----

float LambdaDecay(float lambda, float dt) { return lambda <= 0 ? 1 : 1 - std::exp2(-dt / lambda); }

// With lambda 0.5, going from 0 to 10 reaches 5 after 0.5 and 7.5 after 1, in one step or in two.
// The clamp makes a negative dt leave the value where it is.
float LambdaApproach(float value, float target, float lambda, float dt) {
    return value + (target - value) * Clamp01(LambdaDecay(lambda, dt));
}
Vec2 LambdaApproach(Vec2 value, Vec2 target, float lambda, float dt) {
    return value + (target - value) * Clamp01(LambdaDecay(lambda, dt));
}
Vec3 LambdaApproach(Vec3 value, Vec3 target, float lambda, float dt) {
    return value + (target - value) * Clamp01(LambdaDecay(lambda, dt));
}
Quat LambdaApproach(Quat value, Quat target, float lambda, float dt) {
    // A quaternion and its negative are the same rotation, so the target's sign is flipped when
    // the two point apart. For unit inputs the blend then cannot shrink to zero, but it does get
    // shorter than 1, hence the normalising.
    const float f = Clamp01(LambdaDecay(lambda, dt)), side = Dot(value, target) < 0 ? -1.f : 1.f;  // the short way
    const auto mix = [&](float a, float b) { return a + (b * side - a) * f; };
    return Quat{mix(value.x, target.x), mix(value.y, target.y), mix(value.z, target.z), mix(value.w, target.w)}
        .Normalised();
}
float LambdaApproach(float value, float target, float lambda) {
    return LambdaApproach(value, target, lambda, Time::Delta());
}
Vec2 LambdaApproach(Vec2 value, Vec2 target, float lambda) {
    return LambdaApproach(value, target, lambda, Time::Delta());
}
Vec3 LambdaApproach(Vec3 value, Vec3 target, float lambda) {
    return LambdaApproach(value, target, lambda, Time::Delta());
}
Quat LambdaApproach(Quat value, Quat target, float lambda) {
    return LambdaApproach(value, target, lambda, Time::Delta());
}

float EaseTowards(float value, float to, float lambda, float dt) {
    constexpr float halfToPowerGradient = -0.6852006f;  // of the straight line near 0.5 to the power of x
    // From 0 to 10 with lambda 1 and dt 0.1 this moves 0.685, where the exact curve moves 0.670.
    // Nothing is clamped: a dt above about 1.46 lambda overshoots the target, and lambda must not
    // be 0.
    return value + (to - value) * -halfToPowerGradient * (dt / lambda);
}
float EaseTowards(float value, float to, float lambda) { return EaseTowards(value, to, lambda, Time::Delta()); }

float StepSpring(float& pos, float& vel, float spring, float damping, float extForce, float mass, float dt) {
    const auto energy = [&] { return 0.5f * (spring * pos * pos + mass * vel * vel); };
    const float before = energy();
    const float acceleration = (extForce - pos * spring - vel * damping) / mass;
    // The position needs the old velocity, so it is moved before vel changes. The step itself can
    // add energy: pos 1, vel 0, spring 10, mass 1, no damping and dt 0.1 give 0.95 and -1, and the
    // energy goes from 5 to 5.0125.
    pos += vel * dt + 0.5f * acceleration * dt * dt;
    vel += acceleration * dt;
    return energy() - before;
}

// ---- ranges ----

float Wrap(float val, float closedMin, float openMax) {
    const float length = openMax - closedMin;
    if (length == 0) return closedMin;
    // fmod keeps the sign of its first argument, so values below the range land one length too
    // low: -190 in -180 to 180 leaves -10, thus -190, and adding 360 gives 170.
    const float r = std::fmod(val - closedMin, length) + closedMin;
    const float wrapped = r < closedMin ? r + length : r;
    return wrapped == openMax ? closedMin : wrapped;  // rounding may end there
}
int Wrap(int val, int closedMin, int openMax) {
    // 64 bits, because the distance between two ints can exceed an int. A negative remainder is
    // lifted by one length: -1 in 0 to 4 becomes 3.
    const int64_t length = int64_t(openMax) - closedMin;
    if (length == 0) return closedMin;
    const int64_t r = (int64_t(val) - closedMin) % length;
    return int(closedMin + (r < 0 ? r + length : r));
}
float Wrap01(float val) { return Wrap(val, 0.f, 1.f); }

void CheckNan(float num, const std::string& message) {
    // Infinities are reported as well as NaN. The value is only logged, not changed, and the
    // caller goes on.
    if (!std::isfinite(num)) Log::Error("NaN: " + message);
}
void CheckNan(Vec2 vec, const std::string& message) {
    CheckNan(vec.x, "vec.x: " + message);
    CheckNan(vec.y, "vec.y: " + message);
}
void CheckNan(Vec3 vec, const std::string& message) {
    CheckNan(Vec2{vec.x, vec.y}, message);
    CheckNan(vec.z, "vec.z: " + message);
}

// ---- angles and rotations ----

float GetAngle(Vec3 v1, Vec3 v2, Vec3 normal) {
    // Both arguments carry the same factor from the lengths of v1 and v2, so these need not be
    // unit vectors. The normal should be one, at right angles to both; reversing it turns 90 into
    // -90.
    return std::atan2(Dot(normal, Cross(v1, v2)), Dot(v1, v2)) * RadiansToDegrees;
}

float GetAxisAndAngle(Vec3 a, Vec3 b, Vec3& axis) {
    // Dividing by the product of the lengths frees the callers from normalising. If either vector
    // is zero, the cross product stays zero, which gives the fixed axis and angle 0.
    const float size = std::sqrt(a.LengthSqr() * b.LengthSqr());
    const Vec3 cross = size > 0 ? Cross(a, b) / size : Vec3();
    const float length = cross.Length();
    axis = length == 0 ? Vec3::Right() : cross / length;
    return length == 0 ? 0 : std::atan2(length, Dot(a, b) / size);
}

void QuaternionToAxisAngleRad(Quat q, Vec3& axis, float& angle) {
    // acos is undefined beyond 1, which rounding can produce.
    if (std::abs(q.w) > 1) q = q.Normalised();
    angle = 2 * std::acos(q.w);
    // This is the sine of half the angle: w = 0.5 gives an angle of 2.094 and s = 0.866. Near 0
    // there is hardly a turn to take an axis from, so a fixed one stands in for a division by
    // almost nothing.
    const float s = std::sqrt(1 - q.w * q.w);
    axis = s > 0.0001f ? Vec3{q.x, q.y, q.z} / s : Vec3::Right();
}

void GetAxesFromQuaternion(Quat quat, Vec3& rightOut, Vec3& upOut, Vec3& forwardOut) {
    const Rotation3d rotation(quat);
    rightOut = rotation._pRight();
    upOut = rotation._pUp();
    forwardOut = rotation._pForward();
}

void CombineTransforms(Vec3 posA, Quat rotA, Vec3 posB, Quat rotB, Vec3& posR, Quat& rotR) {
    // B is given in A's space, so its position is turned by A before A's is added. The inputs are
    // copies, so the results may be written over the caller's own variables.
    posR = posA + rotA * posB;
    rotR = rotA * rotB;
}
void InvertTransform(Vec3 pos, Quat rot, Vec3& invPos, Quat& invRot) {
    // The rotation comes first because the position is turned by the inverted one.
    invRot = rot.Inverse();
    invPos = invRot * -pos;
}

Vec3 RotateVector3(Vec3 v, Vec3 axis, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    // The part along the axis stays and the rest turns around it, which holds only for a unit
    // axis. Turning (1, 0, 0) by a quarter about (0, 0, 1) gives (0, 1, 0).
    return v * c + axis * Dot(v, axis) * (1 - c) - s * Cross(v, axis);
}
Vec2 RotateVector2(Vec2 v, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.y * c + v.x * s};
}
Vec2 RotateExtents2(Vec2 e, float angle) {
    // Absolute values let the corner reaching furthest count on each axis: (2, 1) turned by a
    // quarter gives (1, 2).
    const float c = std::abs(std::cos(angle)), s = std::abs(std::sin(angle));
    return {e.x * c + e.y * s, e.y * c + e.x * s};
}
Vec3 WrapAngles(Vec3 a) { return {Wrap(a.x, -180.f, 180.f), Wrap(a.y, -180.f, 180.f), Wrap(a.z, -180.f, 180.f)}; }
Vec3 GeneratePerpVector3(Vec3 a) {
    const float x = std::abs(a.x), y = std::abs(a.y), z = std::abs(a.z);
    // The helper axis is never the one along which a is longest, so it cannot be parallel to a
    // nonzero a and the cross product does not vanish.
    const Vec3 other = x > y && x > z ? Vec3::Forward() : x <= y && y > z ? Vec3::Right() : Vec3::Up();
    return Cross(other, a).Normalised();
}
// Takes the part along the normal out of straight up, with y as the up axis: the unit normal (0.6,
// 0.8, 0) leaves (-0.48, 0.36, 0), normalised (-0.8, 0.6, 0).
Vec3 GetUphillVector(Vec3 groundNormal) { return (Vec3::Up() - groundNormal * groundNormal.y).Normalised(); }
float ExtentInDirection(Vec2 e, Vec2 d) { return std::abs(e.x * d.x) + std::abs(e.y * d.y); }
float ExtentInDirection(Vec3 e, Vec3 d) { return std::abs(e.x * d.x) + std::abs(e.y * d.y) + std::abs(e.z * d.z); }
// Each component is 1 or -1, also at right angles, where Sign(0) picks 1. Multiply by the half
// sizes to get the corner in the box's space.
Vec3 GetBoxMaxCorner(Quat boxRot, Vec3 direction) {
    return {Sign(Dot(direction, boxRot.Right())), Sign(Dot(direction, boxRot.Up())),
            Sign(Dot(direction, boxRot.Forward()))};
}
Vec3 RandomOnUnitCircle() {
    const float angle = 360 * Random::Float();
    return {std::sin(angle), std::cos(angle), 0};
}

// ---- bounds ----

namespace {

Mat4 MatrixOf(const SimpleTransform& tm) { return Mat4::Pose(tm.position, tm._pQuaternion()); }

// Sums absolute matrix entries times half sizes, which gives the enclosing box without mapping
// eight corners. Only the upper 3x3 part is read, so translation has no effect. The transposed
// reading undoes a pure rotation, whose transpose is its inverse.
Vec3 RowExtents(const Mat4& m, Vec3 e, bool isTransposed) {
    Vec3 result;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) result[i] += std::abs(m.m[isTransposed ? i * 4 + j : j * 4 + i] * e[j]);
    return result;
}

}  // namespace

Vec3 TransformExtents(const Mat4& m, Vec3 e) { return RowExtents(m, e, false); }
Vec3 TransformExtents(const Transform& tm, Vec3 e) { return RowExtents(tm.ToWorld(), e, false); }
Vec3 TransformExtents(const SimpleTransform& tm, Vec3 e) { return RowExtents(MatrixOf(tm), e, false); }
Vec3 InverseTransformExtents(const Transform& tm, Vec3 e) { return RowExtents(tm.ToWorld(), e, true); }
Vec3 InverseTransformExtents(const SimpleTransform& tm, Vec3 e) { return RowExtents(MatrixOf(tm), e, true); }
Box TransformBounds(const Mat4& m, const Box& b) { return {m.Point(b.centre), TransformExtents(m, b.halfSizes)}; }
Box TransformBounds(const Transform& tm, const Box& b) { return TransformBounds(tm.ToWorld(), b); }
Box TransformBounds(const SimpleTransform& tm, const Box& b) { return TransformBounds(MatrixOf(tm), b); }
Box InverseTransformBounds(const Transform& tm, const Box& b) {
    return {tm.PointToLocal(b.centre), InverseTransformExtents(tm, b.halfSizes)};
}
Box InverseTransformBounds(const SimpleTransform& tm, const Box& b) {
    return {tm.InverseTransformPoint(b.centre), InverseTransformExtents(tm, b.halfSizes)};
}

Plane TransformPlane(const Transform* tm, const Plane& p) {
    // normal * -d is a point on the plane: an upward normal with d = -3 gives height 3. Point and
    // normal are mapped separately and the plane is rebuilt from them.
    return tm ? Plane::Through(tm->PointToWorld(p.normal * -p.d), tm->DirectionToWorld(p.normal)) : p;
}
Plane InverseTransformPlane(const Transform* tm, const Plane& p) {
    return tm ? Plane::Through(tm->PointToLocal(p.normal * -p.d), tm->DirectionToLocal(p.normal)) : p;
}

// ---- closest points and equations ----

bool ClosestPointOnLine(Vec3 pointA, Vec3 pointB, Vec3 dirB, float& coeffB) {
    const float size = dirB.LengthSqr();
    // Dividing by the squared length means dirB can have any length, and coeffB counts in
    // multiples of it: an offset of (6, 1, 0) along (2, 0, 0) gives 12 / 4 = 3.
    coeffB = size == 0 ? 0 : Dot(pointA - pointB, dirB) / size;
    return size != 0;
}

namespace {

// The two dot products add up to the squared length of the segment, so their ratio is the share of
// each end. From 0 to 10 with the point at 3 they are 70 and 30, hence 0.7 of start and 0.3 of
// end. A segment of no length has fromStart 0 and returns before the division.
template <class V>
V ClosestOnSegment(V point, V start, V end) {
    const float fromEnd = Dot(point - end, start - end), fromStart = Dot(point - start, end - start);
    if (fromStart <= 0) return start;
    if (fromEnd <= 0) return end;
    const float share = fromEnd / (fromEnd + fromStart);
    return start * share + end * (1 - share);
}

}  // namespace

Vec3 ClosestPointOnLineSegment(Vec3 point, Vec3 segStart, Vec3 segEnd) {
    return ClosestOnSegment(point, segStart, segEnd);
}
Vec2 ClosestPointOnLineSegment2D(Vec2 point, Vec2 segStart, Vec2 segEnd) {
    return ClosestOnSegment(point, segStart, segEnd);
}

bool ClosestPointOnLines(Vec3 pointA, Vec3 dirA, Vec3 pointB, Vec3 dirB, float& coeffA, float& coeffB) {
    const Vec3 way = pointB - pointA;
    SimEqSolver solver;
    // The link between the nearest points is at right angles to both directions, which gives one
    // equation each. For the x axis through the origin and a y-directed line through (3, -2, 5),
    // the coefficients are 3 and 2. The result lives inside the local solver, so it is copied out
    // before returning.
    const auto& solution = solver.Solve(
        {{Dot(dirA, dirA), -Dot(dirA, dirB), Dot(dirA, way)}, {Dot(dirA, dirB), -Dot(dirB, dirB), Dot(dirB, way)}});
    coeffA = solution.empty() ? 0 : solution[0];
    coeffB = solution.empty() ? 0 : solution[1];
    return !solution.empty();
}

bool SolveQuadratic(float a, float b, float c, float& r1, float& r2) {
    const float d = b * b - 4 * a * c;
    r1 = r2 = 0;
    // Written as a negation so that a NaN discriminant fails too. Both roots are then 0, and a
    // linear equation, a = 0, is not solved here.
    if (a == 0 || !(d >= 0)) return false;
    r1 = (-b - std::sqrt(d)) / (2 * a);
    r2 = (-b + std::sqrt(d)) / (2 * a);
    return true;
}

// Works on a copy of m and returns a reference to its own result, which the next call overwrites;
// copy it to keep it.
const std::vector<float>& SimEqSolver::Solve(const Matrix& m) {
    const size_t n = m.size();
    _lm = m;
    _sv.clear();
    _cm.resize(n);
    for (size_t i = 0; i < n; ++i) {
        _cm[i] = i;
        if (m[i].size() != n + 1) return _sv;
    }
    for (size_t s = 0; s < n; ++s) {
        size_t pivotRow = s, pivotColumn = s;
        // The largest entry of the remaining block becomes the pivot, to keep rounding errors
        // small. If even that is 0, the equations left do not determine the unknowns.
        for (size_t i = s; i < n; ++i)
            for (size_t j = s; j < n; ++j)
                if (std::abs(_lm[i][j]) > std::abs(_lm[pivotRow][pivotColumn])) pivotRow = i, pivotColumn = j;
        const float pivot = _lm[pivotRow][pivotColumn];
        if (pivot == 0) return _sv;
        std::swap(_lm[s], _lm[pivotRow]);
        std::swap(_cm[s], _cm[pivotColumn]);
        // Swapping columns swaps unknowns, so _cm was swapped alike. Finished rows take part as
        // well, since the back substitution still reads them.
        for (auto& row : _lm) std::swap(row[s], row[pivotColumn]);
        for (size_t j = s; j <= n; ++j) _lm[s][j] /= pivot;
        // Columns run from right to left because _lm[i][s] is the factor for the whole row and
        // must be cleared last.
        for (size_t i = s + 1; i < n; ++i)
            for (size_t j = n + 1; j-- > s;) _lm[i][j] -= _lm[i][s] * _lm[s][j];
    }
    // From the last unknown upwards, each solved value is moved to the right-hand side of the rows
    // above it.
    for (size_t i = n; i-- > 0;)
        for (size_t j = 0; j < i; ++j) _lm[j][n] -= _lm[j][i] * _lm[i][n];
    _sv.resize(n);
    // Puts the answers back in the caller's order. For x + 2y = 5 and 3x + 4y = 11 the first pivot
    // is 4, so y is solved in column 0: _cm is {1, 0}, the right-hand sides end as 2 and 1, and
    // the result is x = 1, y = 2.
    for (size_t i = 0; i < n; ++i) _sv[_cm[i]] = _lm[i][n];
    return _sv;
}

// ---- turning circles ----

float GetCircleRadius(Vec3 origin, Quat rotation, Vec3 destination) {
    const Vec3 way = destination - origin;
    const float angle = Angle(rotation.Forward(), way) * DegreesToRadians;
    return std::abs(way.Length() * std::cos(angle) / std::sin(angle));
}
Vec3 GetCircleCenter(Vec3 origin, Quat rotation, Vec3 destination) {
    const float side = Sign(GetAngle(rotation.Forward(), destination - origin, rotation.Up()));
    return origin + GetCircleRadius(origin, rotation, destination) * side * (rotation * -Vec3::Right());
}
float GetArcDistance(Vec3 origin, Quat rotation, Vec3 destination) {
    const float radius = GetCircleRadius(origin, rotation, destination);
    // Has to come before the centre, which cannot be computed from an infinite radius.
    if (!std::isfinite(radius)) return std::numeric_limits<float>::infinity();
    const Vec3 centre = GetCircleCenter(origin, rotation, destination);
    return radius * TAU * Angle(origin - centre, destination - centre) / 360;
}
float GetCircleRadius(float maxSpeed, float grip, float gravity) {
    // The radius at which grip just supplies the pull towards the centre: speed 20, grip 1 and
    // gravity 10 give 40. The absolute value allows gravity of either sign.
    return std::abs(maxSpeed * maxSpeed / (grip * gravity));
}
float GetMaxSpeed(float radius, float grip, float gravity) {
    // The reverse of the radius above: 40 gives 20 again. An infinite radius counts as 10000, so
    // that the speed stays finite on a straight.
    return std::sqrt(std::abs((std::isfinite(radius) ? radius : 10000) * grip * gravity));
}
float GetMaxSpeed(Vec3 origin, Quat rotation, Vec3 destination, float destinationSpeed, float grip, float deceleration,
                  float gravity) {
    const float inCurve = GetMaxSpeed(GetCircleRadius(origin, rotation, destination), grip, gravity);
    // The lower of two limits counts: the curve's, and one that rises linearly with the distance
    // left. With 20 in the curve, 30 to go, deceleration 0.5 and 2 at the destination, the result
    // is 17. It does not fall below 1, even on arrival with a destination speed of 0.
    return std::max(1.f,
                    std::min(inCurve, GetArcDistance(origin, rotation, destination) * deceleration + destinationSpeed));
}

}  // namespace MathHelper
