// Shows whose a capture point is: floats, flags and the ring on the water take the colour of the team. Within them a second
// ring closes while another team takes it.
#pragma once

#include "runtime/core/Component.h"

class Image;
class ParticleSystem;
class SeaCapturePoint;

class SeacCapturePointVisual : public Component {
    DESCRIBED(SeacCapturePointVisual)
public:
    void OnActivation() override { Show(-1); }
    void EachFrame() override;

private:
    void Show(int team);
    void ShowChallenger() const;

    // Authored.
    Ref<SeaCapturePoint> _capturePoint;
    Ref<ParticleSystem> _flareFX;  // when a team has taken it
    Ref<Image> _challengersRing;

    int _team = -1;  // whose colours it shows
};
