// The player's ship at anchor in the home port, as it is rigged now.
#pragma once

#include "runtime/core/SceneObject.h"

enum class eLoadOutObject;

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
