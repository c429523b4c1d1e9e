// An object that grows and shrinks when it is told.
#pragma once

#include "presentation/screens/ScaleCurve.h"
#include "runtime/core/Component.h"

// Once. After the end it waits until it is switched off and on again.
class TweenScale : public Component, public ScaleCurve {
    DESCRIBED(TweenScale)
public:
    void Play() { _isPlaying = true; }
    void Stop() { _isPlaying = false; }
    void ResetScale();

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;

private:
    bool _doPlayOnAwake = false;  // authored
    bool _isPlaying = false;
};
