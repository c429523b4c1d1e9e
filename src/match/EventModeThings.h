// Not built yet: what some ways to fight lay into the sea. Bots look for it.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

struct ControllerCapturePoints : Component {
    static Ref<ControllerCapturePoints> _pInstance() { return nullptr; }
    std::vector<Ref<Transform>> _pCapturePoints() const { return {}; }
    Ref<Transform> FindClosestCapturePoint(Vec3 /*position*/) const { return nullptr; }
    Ref<Transform> FindClosestUncapturedCapturePoint(Vec3 /*position*/, int /*teamId*/) const { return nullptr; }
};
