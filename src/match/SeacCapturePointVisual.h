// Shows whose a capture point is: floats, flags and the glow in the water take the colour of the team.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ParticleSystem;
class SeaCapturePoint;

class SeacCapturePointVisual : public Component {
    DESCRIBED(SeacCapturePointVisual)
public:
    void OnActivation() override { Show(-1); }
    void EachFrame() override;

private:
    void Show(int team);
    static Colour ColourOf(int team);

    // Authored.
    Ref<SeaCapturePoint> _capturePoint;
    std::vector<Ref<ParticleSystem>> _particlFx;
    Ref<ParticleSystem> _flareFX;  // when a team has taken it

    int _team = -1;  // whose colours it shows
};
