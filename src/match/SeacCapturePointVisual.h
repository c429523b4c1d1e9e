// Shows whose a capture point is: floats, flags and the ring on the water take the colour of the team.
#pragma once

#include "runtime/core/Component.h"

class ParticleSystem;
class SeaCapturePoint;

class SeacCapturePointVisual : public Component {
    DESCRIBED(SeacCapturePointVisual)
public:
    void OnActivation() override { Show(-1); }
    void EachFrame() override;

private:
    void Show(int team);

    // Authored.
    Ref<SeaCapturePoint> _capturePoint;
    Ref<ParticleSystem> _flareFX;  // when a team has taken it

    int _team = -1;  // whose colours it shows
};
