// Balls and blocks, of which most things are made: reckoned directly, they cost a tenth of the library's general search.
#pragma once

#include <optional>

#include "runtime/physics/Bullet.h"

// None when one of the two is something else.
std::optional<bool> DoSimpleShapesOverlap(const btCollisionObject& a, const btCollisionObject& b);

// Where a line enters a shape. One that begins inside does not enter.
struct LineEntry {
    btScalar share;  // of the line, from 0 to 1
    btVector3 normal;
};
bool IsSimple(const btCollisionObject& object);
std::optional<LineEntry> EnterSimpleShape(const btCollisionObject& object, const btVector3& from, const btVector3& to);
