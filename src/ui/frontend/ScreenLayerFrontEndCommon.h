// Not built yet: the top bar that all front-end screens share.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerFrontEndCommon : public ScreenBaseProject<ScreenLayerFrontEndCommon> {
    DESCRIBED(ScreenLayerFrontEndCommon)
public:
    // What stands in it, and what its back button does.
    void Configure(bool /*showBack*/, bool /*showCoins*/, bool /*showSettings*/,
                   bool /*showLeaveGameButtonInSettingsMenu*/, Action /*onBack*/, bool /*spaceForVistrel*/) {}
    Ref<Transform> _pTransButtonBack() const { return nullptr; }

protected:
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }
};
