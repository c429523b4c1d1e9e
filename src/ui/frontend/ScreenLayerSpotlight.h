// Light on one element, and dusk around it.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerSpotlight : public ScreenBaseProject<ScreenLayerSpotlight> {
    DESCRIBED(ScreenLayerSpotlight)
public:
    // On the middle of the target, wherever that goes; a share of its size is in the light.
    static void ShowSpotlight(const Transform& target, float share = 1);
    static Vec3 MiddleOf(const Transform& element);

    void SetSpotlightPosition(const Transform& target, Vec2 offset = {});
    void SetSpotlightPosition(Vec3 position);
    void SetSpotLightSize(Vec2 size);
    void CloseScreen();
    const Ref<RectangleTransform>& _pGameobjectSpotlight() const { return _gameObjectSpotlight; }

protected:
    void Tick() override;
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void Appear();

    Vec2 _sizeOffset{110, 110};                    // authored: more than was asked for
    Ref<RectangleTransform> _gameObjectSpotlight;  // authored

    Ref<const Transform> _target;
    Vec2 _offset;
};
