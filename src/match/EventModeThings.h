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

struct ControllerSkullHunt : Component {
    static Ref<ControllerSkullHunt> _pInstance() { return nullptr; }
    Vec3 GetSkullPosition() const { return {}; }
    Ref<Transform> GetSkullLocationTransform() const { return nullptr; }  // of the ship that has it, too
};
struct ControllerCTF : Component {
    static Ref<ControllerCTF> _pInstance() { return nullptr; }
    bool OurFlagIsNotAtHomePos(int /*ourTeamId*/) const { return false; }
    Ref<Transform> GetFlagPosition(int /*teamId*/) const { return nullptr; }
    Ref<Transform> GetFlagPositionOtherTeam(int /*ourTeamId*/) const { return nullptr; }
    Ref<Transform> GetDropOffPosition(int /*teamId*/) const { return nullptr; }
    Vec3 GetFlagPointerTarget() const { return {}; }  // where the player's team should go
};
