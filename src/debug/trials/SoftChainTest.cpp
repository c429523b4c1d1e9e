/*
 * Steps one soft chain with the physics and draws its nodes as stars joined by lines. The chain
 * must exist before the first frame, which lays it out from this object's position.
 */
#include "debug/trials/SoftChainTest.h"

#include "debug/draw/DebugDraw.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(SoftChainTest, Component, _chainParameters, _bendAngleDeg, _timeStep)

void SoftChainTest::BeforeFirstFrame() {
    _chain->InitializePosition(transform().Position(), Vec3::Forward(), Vec3::Right(), -_bendAngleDeg);
}
void SoftChainTest::EachPhysicsStep() { _chain->UpdatePhysics(Time::PhysicsStep(), _timeStep, _timeAcc); }

void SoftChainTest::EachFrame() {
    // The parameters go in before the nodes are read, because the loop takes its count from them.
    _chain->SetParameters(_chainParameters);
    for (int i = 0; i < _chainParameters._pNodeCount(); ++i) {
        const Vec3 node = _chain->GetNodePosition(i);
        DebugDraw::DrawStar(node, _chainParameters._radius / 2, _chainParameters._radius, {1, 0.85f, 0.3f});
        if (i > 0) DebugDraw::DrawLine(_chain->GetNodePosition(i - 1), node, {1, 1, 1});
    }
}
