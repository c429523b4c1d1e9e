// Covers the moment in which the player's ship has sunk, or the pirate ashore is lost.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerRespawn : public ScreenBaseProject<ScreenLayerRespawn> {
    DESCRIBED(ScreenLayerRespawn)
public:
    static constexpr float HOLD_DURATION = 1.5f;  // seconds

    void SetOnHalfWayCallback(Callback<void()> onHalfWay) { _OnHalfWay = std::move(onHalfWay); }  // once, as it leaves

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void EndItself() { EndFlow(); }
    void ShowCountdown();

    Ref<SceneObject> _goDepths;  // authored: darkens the edges, but not for whoever is shown as the winner
    Callback<void()> _OnHalfWay;
};
