// Maths for the whole game: rounding, approaches that do not depend on the frame rate, ranges; angles, bounds, closest
// points, equations, turning circles. Angles are in radians where nothing else is said.
#pragma once

#include <string>
#include <vector>

#include "engine/data/Rotation3d.h"
#include "runtime/core/Maths.h"

class Transform;

namespace MathHelper {

constexpr float TAU = 6.2831855f;

inline float Sign(float x) { return x >= 0 ? 1.f : -1.f; }
inline float Square(float n) { return n * n; }

// ---- rounding and comparing ----

float RoundToPrecision(float n, int decimalPlaces);    // halves away from zero; 0 to 9 places
double RoundToPrecision(double n, int decimalPlaces);  // halves to even
Vec3 RoundVector3ToPrecision(Vec3 v, int decimalPlaces);
inline bool ApproxEquals(float a, float b, float tolerance) { return std::abs(a - b) <= tolerance; }
inline bool ApproxEquals(Vec2 a, Vec2 b, float tolerance) { return Distance(a, b) <= tolerance; }
inline bool ApproxEquals(Vec3 a, Vec3 b, float tolerance) { return Distance(a, b) <= tolerance; }

// ---- the straight line through two points, not clamped ----

inline float Lerp(float x1, float y1, float x2, float y2, float x) { return (y2 - y1) / (x2 - x1) * (x - x1) + y1; }
inline double Lerp(double x1, double y1, double x2, double y2, double x) {
    return (y2 - y1) / (x2 - x1) * (x - x1) + y1;
}
inline Vec2 LerpVector2(float x1, Vec2 y1, float x2, Vec2 y2, float x) {
    return y1 + (x - x1) * ((y2 - y1) / (x2 - x1));
}
inline Vec3 LerpVector3(float x1, Vec3 y1, float x2, Vec3 y2, float x) {
    return y1 + (x - x1) * ((y2 - y1) / (x2 - x1));
}

// ---- approaches: `lambda` is the time in which half of the way is covered, whatever the frame rate; 0 or less jumps ----

float LambdaDecay(float lambda, float dt);  // the share of the way covered in dt
inline float LambdaDecay(float value, float lambda, float dt) { return value * LambdaDecay(lambda, dt); }
// Without dt: the frame's.
float LambdaApproach(float value, float target, float lambda, float dt);
float LambdaApproach(float value, float target, float lambda);
Vec2 LambdaApproach(Vec2 value, Vec2 target, float lambda, float dt);
Vec2 LambdaApproach(Vec2 value, Vec2 target, float lambda);
Vec3 LambdaApproach(Vec3 value, Vec3 target, float lambda, float dt);
Vec3 LambdaApproach(Vec3 value, Vec3 target, float lambda);
Quat LambdaApproach(Quat value, Quat target, float lambda, float dt);
Quat LambdaApproach(Quat value, Quat target, float lambda);
// Cheaper, without an exponential; for dt well below lambda.
float EaseTowards(float value, float to, float lambda, float dt);
float EaseTowards(float value, float to, float lambda);

// One step of a damped spring; the answer is the change of energy.
float StepSpring(float& pos, float& vel, float spring, float damping, float extForce, float mass, float dt);

// ---- ranges and signs ----

float Wrap(float val, float closedMin, float openMax);
int Wrap(int val, int closedMin, int openMax);  // closedMin for an empty range
// Fractions among whole numbers: Wrap(angle, 0, 4 * turns).
template <class A, class B, class C>
requires std::floating_point<decltype(A() + B() + C())>
float Wrap(A val, B closedMin, C openMax) { return Wrap(float(val), float(closedMin), float(openMax)); }
float Wrap01(float val);
inline bool IsInOpenRange(float val, float min, float max) { return min < val && val < max; }
inline bool IsInClosedRange(float val, float min, float max) { return min <= val && val <= max; }
inline bool IsBetween01(float val) { return IsInOpenRange(val, 0, 1); }
inline bool SameSideOfZero(float a, float b) { return (a < 0 && b < 0) || (a > 0 && b > 0); }
inline bool OppositeSidesOfZero(float a, float b) { return (a < 0 && b > 0) || (a > 0 && b < 0); }

void CheckNan(float num, const std::string& message);
void CheckNan(Vec2 vec, const std::string& message);
void CheckNan(Vec3 vec, const std::string& message);

// ---- angles and rotations ----

float GetAngle(Vec3 v1, Vec3 v2, Vec3 normal);  // degrees, signed about the normal
float GetAxisAndAngle(Vec3 fromVecA, Vec3 toVecB, Vec3& axis);
void QuaternionToAxisAngleRad(Quat q, Vec3& axis, float& angle);
void GetAxesFromQuaternion(Quat quat, Vec3& rightOut, Vec3& upOut, Vec3& forwardOut);
inline Quat GetRelativeQuaternion(Quat from, Quat to) { return from.Inverse() * to; }
void CombineTransforms(Vec3 posA, Quat rotA, Vec3 posB, Quat rotB, Vec3& posR, Quat& rotR);
void InvertTransform(Vec3 pos, Quat rot, Vec3& invPos, Quat& invRot);
Vec3 RotateVector3(Vec3 v, Vec3 axis, float angle);
Vec2 RotateVector2(Vec2 v, float angle);   // counter-clockwise
Vec2 RotateExtents2(Vec2 e, float angle);  // half sizes of the box around a turned box
Vec3 WrapAngles(Vec3 angles);              // degrees, each from -180 to below 180

// ---- vectors; axes are of unit length ----

inline Vec3 ProjectVector3(Vec3 v, Vec3 axis) { return axis * Dot(v, axis); }
inline Vec2 ProjectVector2(Vec2 v, Vec2 axis) { return axis * Dot(v, axis); }
inline Vec3 ClipVector3(Vec3 v, Vec3 axis) { return v - ProjectVector3(v, axis); }
inline Vec2 ClipVector2(Vec2 v, Vec2 axis) { return v - ProjectVector2(v, axis); }
inline float Vector2Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline Vec2 Vector2Perp(Vec2 a) { return {-a.y, a.x}; }
Vec3 GeneratePerpVector3(Vec3 a);  // some direction at right angles
inline Vec3 TripleProduct(Vec3 a, Vec3 b, Vec3 c) { return b * Dot(a, c) - c * Dot(a, b); }
Vec3 GetUphillVector(Vec3 groundNormal);
float ExtentInDirection(Vec2 extents, Vec2 direction);
float ExtentInDirection(Vec3 extents, Vec3 direction);
Vec3 GetBoxMaxCorner(Quat boxRot, Vec3 direction);  // in the box's own unit coordinates
Vec3 RandomOnUnitCircle();

// ---- half sizes and boxes: of the axis-aligned box around the mapped one ----

Vec3 TransformExtents(const Mat4& m, Vec3 extents);
Vec3 TransformExtents(const Transform& tm, Vec3 extents);
Vec3 TransformExtents(const SimpleTransform& tm, Vec3 extents);
Vec3 InverseTransformExtents(const Transform& tm, Vec3 extents);
Vec3 InverseTransformExtents(const SimpleTransform& tm, Vec3 extents);
Box TransformBounds(const Mat4& m, const Box& b);
Box TransformBounds(const Transform& tm, const Box& b);
Box TransformBounds(const SimpleTransform& tm, const Box& b);
Box InverseTransformBounds(const Transform& tm, const Box& b);
Box InverseTransformBounds(const SimpleTransform& tm, const Box& b);
// Without a transform the plane stays.
Plane TransformPlane(const Transform* tm, const Plane& p);
Plane InverseTransformPlane(const Transform* tm, const Plane& p);

// ---- closest points and equations ----

// pointB + coeffB * dirB is the line's point nearest to pointA; false without a direction.
bool ClosestPointOnLine(Vec3 pointA, Vec3 pointB, Vec3 dirB, float& coeffB);
Vec3 ClosestPointOnLineSegment(Vec3 point, Vec3 segStart, Vec3 segEnd);
Vec2 ClosestPointOnLineSegment2D(Vec2 point, Vec2 segStart, Vec2 segEnd);
bool ClosestPointOnLines(Vec3 pointA, Vec3 dirA, Vec3 pointB, Vec3 dirB, float& coeffA,
                         float& coeffB);  // false: parallel
bool SolveQuadratic(float a, float b, float c, float& r1,
                    float& r2);  // r1 <= r2 for a > 0; false without a real answer

// Linear equations, solved with full pivoting.
class SimEqSolver {
public:
    using Matrix = std::vector<std::vector<float>>;

    // Each row: the coefficients of one equation, then its right-hand side. Empty when there is no single solution, or
    // when the rows are not as many as the unknowns.
    const std::vector<float>& Solve(const Matrix& m);

private:
    Matrix _lm;
    std::vector<size_t> _cm;  // which unknown stands in a column
    std::vector<float> _sv;
};

// ---- a vehicle at a place, heading for another one on a circle ----

float GetCircleRadius(Vec3 originPosition, Quat originRotation, Vec3 destinationPosition);  // infinite straight ahead
Vec3 GetCircleCenter(Vec3 originPosition, Quat originRotation, Vec3 destinationPosition);
float GetArcDistance(Vec3 originPosition, Quat originRotation, Vec3 destinationPosition);
float GetCircleRadius(float maxSpeed, float grip, float gravity);
float GetMaxSpeed(float radius, float grip, float gravity);
float GetMaxSpeed(Vec3 originPosition, Quat originRotation, Vec3 destinationPosition, float destinationSpeed,
                  float grip, float deceleration, float gravity);

}  // namespace MathHelper
