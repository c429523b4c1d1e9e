// How many frames a second there are, as a text on the screen.
#pragma once

#include <string>

#include "runtime/interface/Label.h"

class FrameRateTracker {
public:
    static constexpr float MEASURE_PERIOD_DEFAULT = 0.5f;  // seconds

    explicit FrameRateTracker(float measurePeriod = MEASURE_PERIOD_DEFAULT)
        : _measurePeriod(measurePeriod > 0 ? measurePeriod : MEASURE_PERIOD_DEFAULT) {
        Reset();
    }
    void Reset();
    void Update();  // once a frame
    float _pCurrentFps() const { return _currentFps; }

private:
    float _measurePeriod, _currentFps = 0;
    int _frameCounter = 0;
    double _nextMeasureTime = 0;
};

class DebugFPSDisplay : public Component {
    DESCRIBED(DebugFPSDisplay)
public:
    std::string _pCurrentFpsString() const;

    void OnActivation() override;
    void OnDeactivation() override;
    void EachFrame() override;

private:
    void Draw() const;

    // Authored.
    float _measurePeriod = FrameRateTracker::MEASURE_PERIOD_DEFAULT;  // seconds
    int _decimalPlaces = 0;
    Ref<Label> _uiLabelText;    // in the world or on a canvas; none: it is drawn over everything, there:
    Vec2 _guiTextPos{0.5f, 0};  // shares of the screen, from the upper left
    Colour _guiTextColour;

    FrameRateTracker _frameRateTracker;
};
