// A round shadow straight below somebody on foot, on whatever ground or water is there: it tells where he will land.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Transform.h"

class MeshRenderer;

class LandingSpot : public Component {
    DESCRIBED(LandingSpot)
public:
    void OnCreation() override;
    void AfterEachFrame() override;

private:
    Ref<Transform> _figure;  // authored: where he is seen

    Ref<MeshRenderer> _spot;
    float _strength = -1;
};
