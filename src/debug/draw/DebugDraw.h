// Shapes in the world for developers, over everything else, for one frame. Only programs with the tools show them.
#pragma once

#include <functional>
#include <string>

#include "runtime/core/Maths.h"

class Transform;

class DebugDraw {
public:
    using TransformPoint = std::function<Vec3(Vec3)>;  // moves each point before it is drawn; none: as they are

    static constexpr float DefaultPlaneRes = 1;

    // Gizmos show only while they are switched on.
    enum class EDrawLineFunc { Null = 0, Debug = 1, Gizmos = 2 };
    static inline bool ShowsGizmos = false;
    // How the lines of the next shape are drawn; after it they are Debug again.
    static void _setOverrideDrawLineFunc(EDrawLineFunc function);
    static EDrawLineFunc _drawLineFunc();

    static void DrawLine(Vec3 start, Vec3 end, Colour colour);
    // Its axes: x red, y green, z blue.
    static void DrawTransform(Vec3 position, Quat rotation, Vec3 scale);
    // A grid. The hint says which way its lines run.
    static void DrawPlane(Vec3 pos, Vec3 normal, float size, Colour colour, Vec3 fwdHint = Vec3::Forward(),
                          float res = DefaultPlaneRes);
    static void DrawPlane(Vec3 pos, const Plane& plane, float size, Colour colour, Vec3 fwdHint = Vec3::Forward(),
                          float res = DefaultPlaneRes);
    static void DrawBox(Vec3 centre, Vec3 extents, Colour colour, const Transform* tm = nullptr);
    // Round shapes have a corner every `arcLength` metres, at least 4.
    static void DrawCylinder(Vec3 centre, float radius, float height, float arcLength, Colour colour,
                             const TransformPoint& transformPoint = nullptr);
    static void DrawStar(Vec3 pos, float innerRadius, float outerRadius, Colour colour, const Transform* tm = nullptr);
    static void DrawBall(Vec3 centre, float radius, Colour colour);
    static void DrawRectangleXZ(Vec3 centre, float width, float height, Colour colour,
                                const TransformPoint& transformPoint = nullptr);
    static void DrawCircle(Vec3 centre, float radius, float arcLength, Colour colour,
                           const TransformPoint& transformPoint = nullptr);
    static void DrawCircleXZ(Vec3 centre, float radius, float arcLength, Colour colour,
                             const TransformPoint& transformPoint = nullptr);
    // Filled, with edges; a colour without opacity leaves its part out.
    static void DrawTriImmediate(Vec3 v0, Vec3 v1, Vec3 v2, Colour faceColour, Colour edgeColour,
                                 const TransformPoint& transformPoint = nullptr);
    static void DrawQuadImmediate(Vec3 v0, Vec3 v1, Vec3 v2, Vec3 v3, Colour faceColour, Colour edgeColour,
                                  const TransformPoint& transformPoint = nullptr);
    // A part of a ring; angles in radians.
    static void DrawCircleSectorImmediate(Vec3 position, Quat rotation, float innerRadius, float outerRadius,
                                          float startAngle, float endAngle, float maxEdgeLength, Colour fillColour,
                                          Colour edgeColour, const TransformPoint& transformPoint = nullptr);
    // Begins at that place, and goes down on the screen.
    static void DrawText(Vec3 position, const std::string& text, Colour colour);

    struct Shape {
        Vec3 corners[4];
        int count = 0;  // 1: a text, 2: a line
        Colour colour;
        std::string text;
    };
    static const std::vector<Shape>& OfFrame() { return Shapes(); }

private:
    // Stands in each shape while it is drawn, also in those that it is made of.
    struct Drawing {
        Drawing() { ++_drawLineOverrideLock; }
        ~Drawing();
    };

    static std::vector<Shape>& Shapes();
    static void Add(Shape shape);
    static void DrawAll();
    static void DrawFilled(std::initializer_list<Vec3> corners, Colour face, Colour edge,
                           const TransformPoint& transformPoint);

    static inline EDrawLineFunc _overrideDrawLineFunc = EDrawLineFunc::Null;
    static inline int _drawLineOverrideLock = 0;
};
