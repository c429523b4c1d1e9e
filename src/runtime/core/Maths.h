// Vectors, rotations, matrices and shapes. x right, y up, z forward; metres and degrees; 32-bit floats.
#pragma once

#include <cmath>
#include <cstddef>

struct Vec2 {
    float x = 0, y = 0;

    float Length() const { return std::sqrt(x * x + y * y); }
    float LengthSqr() const { return x * x + y * y; }
    Vec2 Normalised() const;
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y); }

    bool operator==(const Vec2&) const = default;
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 b) {
        x += b.x, y += b.y;
        return *this;
    }
    Vec2& operator-=(Vec2 b) {
        x -= b.x, y -= b.y;
        return *this;
    }
    Vec2& operator*=(float f) {
        x *= f, y *= f;
        return *this;
    }
    Vec2& operator/=(float f) {
        x /= f, y /= f;
        return *this;
    }
    friend Vec2 operator+(Vec2 a, Vec2 b) { return a += b; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return a -= b; }
    friend Vec2 operator*(Vec2 a, float f) { return a *= f; }
    friend Vec2 operator*(float f, Vec2 a) { return a *= f; }
    friend Vec2 operator/(Vec2 a, float f) { return a /= f; }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    static constexpr Vec3 Right() { return {1, 0, 0}; }
    static constexpr Vec3 Up() { return {0, 1, 0}; }
    static constexpr Vec3 Forward() { return {0, 0, 1}; }
    static constexpr Vec3 One() { return {1, 1, 1}; }

    float Length() const { return std::sqrt(LengthSqr()); }
    float LengthSqr() const { return x * x + y * y + z * z; }
    Vec3 Normalised() const {  // zero when shorter than 0.00001
        const float length = Length();
        return length < 1e-5f ? Vec3() : *this / length;
    }
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }
    float operator[](int axis) const { return (&x)[axis]; }
    float& operator[](int axis) { return (&x)[axis]; }

    bool operator==(const Vec3&) const = default;
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3& operator+=(Vec3 b) {
        x += b.x, y += b.y, z += b.z;
        return *this;
    }
    Vec3& operator-=(Vec3 b) {
        x -= b.x, y -= b.y, z -= b.z;
        return *this;
    }
    Vec3& operator*=(float f) {
        x *= f, y *= f, z *= f;
        return *this;
    }
    Vec3& operator/=(float f) {
        x /= f, y /= f, z /= f;
        return *this;
    }
    friend Vec3 operator+(Vec3 a, Vec3 b) { return a += b; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return a -= b; }
    friend Vec3 operator*(Vec3 a, float f) { return a *= f; }
    friend Vec3 operator*(float f, Vec3 a) { return a *= f; }
    friend Vec3 operator/(Vec3 a, float f) { return a /= f; }
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;

    bool operator==(const Vec4&) const = default;
};

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline Vec3 Scaled(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }  // axis by axis
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline bool SamePoint(Vec2 a, Vec2 b) { return (a - b).LengthSqr() < 1e-10f; }  // closer than 0.00001
inline bool SamePoint(Vec3 a, Vec3 b) { return (a - b).LengthSqr() < 1e-10f; }

// A rotation. p * q turns by q first, then by p.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    // Degrees about the own axes, applied z, then x, then y.
    static Quat FromEuler(Vec3 degrees);
    static Quat About(Vec3 axis, float degrees);
    // Turns +z to forward, with up as near to +y as possible. Zero forward: no rotation.
    static Quat Look(Vec3 forward, Vec3 up = Vec3::Up());
    // The shortest turn from one direction to another.
    static Quat FromTo(Vec3 from, Vec3 to);

    Vec3 Euler() const;  // each from 0 to below 360
    float Yaw() const;   // the second of these
    Quat Inverse() const { return {-x, -y, -z, w}; }
    Quat Normalised() const;  // no rotation when zero
    bool IsFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z) && std::isfinite(w); }
    Vec3 Right() const { return *this * Vec3::Right(); }
    Vec3 Up() const { return *this * Vec3::Up(); }
    Vec3 Forward() const { return *this * Vec3::Forward(); }

    bool operator==(const Quat&) const = default;
    friend Quat operator*(Quat p, Quat q) {
        return {p.w * q.x + p.x * q.w + p.y * q.z - p.z * q.y, p.w * q.y - p.x * q.z + p.y * q.w + p.z * q.x,
                p.w * q.z + p.x * q.y - p.y * q.x + p.z * q.w, p.w * q.w - p.x * q.x - p.y * q.y - p.z * q.z};
    }
    friend Vec3 operator*(Quat q, Vec3 v) {
        const Vec3 axis{q.x, q.y, q.z};
        const Vec3 t = 2 * Cross(axis, v);
        return v + q.w * t + Cross(axis, t);
    }
};

float Dot(Quat a, Quat b);
bool SameRotation(Quat a, Quat b);
float Angle(Quat a, Quat b);  // degrees, 0 to 180

// Column by column, as the graphics library wants it: m[column * 4 + row].
struct Mat4 {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Mat4 Pose(Vec3 position, Quat rotation, Vec3 scale = Vec3::One());
    static Mat4 Perspective(float verticalDegrees, float aspect, float near, float far);
    static Mat4 Orthographic(float height, float aspect, float near, float far);

    Vec3 Point(Vec3 p) const { return Vector(p) + Position(); }  // position, rotation and scale; no division by w
    Vec3 Vector(Vec3 v) const {                                  // rotation and scale only
        return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
                m[2] * v.x + m[6] * v.y + m[10] * v.z};
    }
    Vec4 operator*(Vec4 v) const;
    Mat4 Inverse() const;  // of a matrix that flattens space: all zero
    Vec3 Position() const { return {m[12], m[13], m[14]}; }
    bool IsFinite() const;

    bool operator==(const Mat4&) const = default;
    friend Mat4 operator*(const Mat4& a, const Mat4& b);
};

// Red, green, blue and opacity; kept as written, limited to 0..1 only when drawn.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    static Colour FromHsv(float hue, float saturation, float value);  // each 0..1

    bool operator==(const Colour&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;  // minimum corner, size

    Vec2 Minimum() const { return {x, y}; }
    Vec2 Maximum() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    Rect Grown(float by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }  // on each side
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool Meets(const Rect& other) const {
        return x < other.x + other.width && other.x < x + width && y < other.y + other.height && other.y < y + height;
    }

    bool operator==(const Rect&) const = default;
};

struct Box {
    Vec3 centre, halfSizes;

    Vec3 Minimum() const { return centre - halfSizes; }
    Vec3 Maximum() const { return centre + halfSizes; }
    bool Contains(Vec3 p) const;
    bool Meets(const Box& other) const;
    void GrowTo(Vec3 p);
    void GrowTo(const Box& other);

    bool operator==(const Box&) const = default;
};

// All points with normal · x + d = 0; positive on the normal's side.
struct Plane {
    Vec3 normal = Vec3::Up();
    float d = 0;

    static Plane Through(Vec3 point, Vec3 normal) { return {normal, -Dot(normal, point)}; }
    float DistanceTo(Vec3 p) const { return Dot(normal, p) + d; }

    bool operator==(const Plane&) const = default;
};

struct Ray {
    Vec3 origin, direction = Vec3::Forward();

    Vec3 At(float distance) const { return origin + direction * distance; }
    // Distance along the ray to the plane; negative behind it, infinite when they do not meet.
    float To(const Plane& plane) const;

    bool operator==(const Ray&) const = default;
};

// Equal but for what rounding does to numbers of their size.
bool Approximately(float a, float b);

inline float Clamp(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
inline float Clamp01(float value) { return Clamp(value, 0, 1); }
// The factor of all blends is limited to 0..1.
inline float Lerp(float a, float b, float factor) { return a + (b - a) * Clamp01(factor); }
inline Vec2 Lerp(Vec2 a, Vec2 b, float factor) { return a + (b - a) * Clamp01(factor); }
inline Vec3 Lerp(Vec3 a, Vec3 b, float factor) { return a + (b - a) * Clamp01(factor); }
Colour Lerp(Colour a, Colour b, float factor);
float LerpAngle(float a, float b, float factor);  // the short way round
Quat Slerp(Quat a, Quat b, float factor);
Vec3 Slerp(Vec3 a, Vec3 b, float factor);
float InverseLerp(float a, float b, float value);
float SmoothStep(float a, float b, float factor);
float SmoothShare(float from, float to, float value);  // 0 at the first, 1 at the second
float PingPong(float time, float length);
float Repeat(float time, float length);  // from 0 to below length
double RoundHalfEven(double value);

// Never past the goal.
float MoveTowards(float from, float to, float step);
Vec2 MoveTowards(Vec2 from, Vec2 to, float step);
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);
float MoveTowardsAngle(float from, float to, float degrees);
Quat TurnTowards(Quat from, Quat to, float degrees);
Vec3 TurnTowards(Vec3 from, Vec3 to, float radians);  // keeps the length of from

float DeltaAngle(float from, float to);  // from -180 to 180, the short way
float Angle(Vec2 a, Vec2 b);             // 0 to 180
float Angle(Vec3 a, Vec3 b);             // 0 to 180
float SignedAngle(Vec2 from, Vec2 to);   // positive counter-clockwise
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);

constexpr float Pi = 3.14159265358979f;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;
