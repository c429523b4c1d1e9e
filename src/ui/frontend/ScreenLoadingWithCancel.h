// Cover the changes between the sea and the island race, which the player can call off.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

template <class T>
class ScreenLoadingWithCancel : public ScreenBaseProject<T> {
public:
    void OnBtnCancel() { CancelMpProcedure(); }
    void CancelMpProcedure();

protected:
    void Tick() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;

private:
    Ref<SceneObject> _spinner;  // authored, optional

    DESCRIBE_TEMPLATE(ScreenLoadingWithCancel, ScreenBaseProject<T>, _spinner, OnBtnCancel)
};

class ScreenLoadingSeaFromIsland : public ScreenLoadingWithCancel<ScreenLoadingSeaFromIsland> {
    DESCRIBED(ScreenLoadingSeaFromIsland)
};
class ScreenLoadingIslandFromSea : public ScreenLoadingWithCancel<ScreenLoadingIslandFromSea> {
    DESCRIBED(ScreenLoadingIslandFromSea)
};
