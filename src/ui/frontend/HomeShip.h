// The player's ship at anchor in the home port, as it is rigged now.
#pragma once

#include "progression/GameDefines.h"
#include "runtime/core/SceneObject.h"

// Has a child for each ship, named by its id, of which it shows one.
class HomeShip : public Component {
    DESCRIBED(HomeShip)
public:
    void OnCreation() override;
    void OnDestruction() override;

private:
    void Rig();
    void OnLoadoutChanged(eLoadOutObject) { Rig(); }
    void OnSkinChanged(std::string) { Rig(); }
};
