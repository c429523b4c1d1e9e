// Not built yet: what somebody else sails with.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class UserData;

class ScreenLayerLoadoutView : public ScreenBaseProject<ScreenLayerLoadoutView> {
public:
    void Configure(const Ref<UserData>& /*userData*/) {}
};
