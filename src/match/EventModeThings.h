// Not built yet: what some ways to fight lay into the sea. Bots look for it.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

// A thing that can be taken, and all of its kind.
struct SeaCoinObj : Component {
    static std::vector<Ref<SeaCoinObj>> _pCoinsActive() { return {}; }
    bool _pCanBeTaken() const { return false; }
};
struct SeaSkullObjVisual : Component {
    static std::vector<Ref<SeaSkullObjVisual>> _pSkullsActive() { return {}; }
    bool _pCanBeTaken() const { return false; }
};

struct ControllerCTF : Component {
    static Ref<ControllerCTF> _pInstance() { return nullptr; }
    bool OurFlagIsNotAtHomePos(int /*ourTeamId*/) const { return false; }
    Ref<Transform> GetFlagPosition(int /*teamId*/) const { return nullptr; }
    Ref<Transform> GetFlagPositionOtherTeam(int /*ourTeamId*/) const { return nullptr; }
    Ref<Transform> GetDropOffPosition(int /*teamId*/) const { return nullptr; }
};
struct ControllerCapturePoints : Component {
    static Ref<ControllerCapturePoints> _pInstance() { return nullptr; }
    Ref<Transform> FindClosestUncapturedCapturePoint(Vec3 /*position*/, int /*teamId*/) const { return nullptr; }
};
