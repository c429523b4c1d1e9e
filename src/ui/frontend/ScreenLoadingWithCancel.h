// Cover the changes between the sea and the island race, which the player can call off.
#pragma once

#include "runtime/core/Time.h"
#include "ui/frontend/ScreenWithCancel.h"

// With something that turns meanwhile.
template <class T>
class ScreenLoadingWithCancel : public ScreenWithCancel<T> {
protected:
    // In real time: scenes change with the game's clock held.
    void Tick() override {
        ScreenWithCancel<T>::Tick();
        if (_spinner) _spinner->transform().Turn(Vec3::Forward(), -270 * Time::UnscaledDelta());
    }

private:
    Ref<SceneObject> _spinner;  // authored, optional

    DESCRIBE_TEMPLATE(ScreenLoadingWithCancel, ScreenWithCancel<T>, _spinner)
};

class ScreenLoadingSeaFromIsland : public ScreenLoadingWithCancel<ScreenLoadingSeaFromIsland> {
    DESCRIBED(ScreenLoadingSeaFromIsland)
};
class ScreenLoadingIslandFromSea : public ScreenLoadingWithCancel<ScreenLoadingIslandFromSea> {
    DESCRIBED(ScreenLoadingIslandFromSea)
};
