// Not built yet: what the player sees and touches while ashore.
#pragma once

#include "islands/ActorLogicIslandHopper.h"
#include "presentation/screens/ScreenBaseProject.h"

class ScreenIslandHop : public ScreenBaseProject<ScreenIslandHop> {
    DESCRIBED(ScreenIslandHop)
public:
    void _pLocalActor(const Ref<ActorLogicIslandHopper>& /*hopper*/) {}
    void ShowBannerMessage(const std::string& /*title*/, const std::string& /*subtitle*/) {}
};
