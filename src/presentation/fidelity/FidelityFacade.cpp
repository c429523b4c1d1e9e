/*
 * Scores the device in a start-up job, compares the score with a threshold and lowers the quality
 * level of a weak device. Whoever asks _pIsLowFidelity before that job has run is told that the
 * device is weak, so the order of start-up matters to those who ask only once.
 */
#include "presentation/fidelity/FidelityFacade.h"

#include <algorithm>

#include "presentation/fidelity/DeviceAnalyser.h"
#include "runtime/picture/Screen.h"

DESCRIBE(FidelityFacade, TovakComponentSingleton<FidelityFacade>, _lowFidelityThreshold, _lowFidelityQuality,
         _isApplyFullLoFiQualitySettings, _lowFidelityCameraFarClip, _isForceLowFidelity, _targetFrameRate)

bool FidelityFacade::_pIsLowFidelity() {
    const Ref<FidelityFacade> facade = _pInstance();
    // The score starts at -1, below any threshold from 0 up, which makes the device weak until
    // DoInit has set it.
    return !facade || facade->_deviceScore < facade->_lowFidelityThreshold || facade->_isForceLowFidelity;
}

void FidelityFacade::ApplyCameraSettings(Camera* camera) const {
    if (camera && _lowFidelityCameraFarClip > 0 && _pIsLowFidelity()) camera->SetFarClip(_lowFidelityCameraFarClip);
}

void FidelityFacade::OnStartInitialising() {
    DoInit();
    _initialisationState = InitialisationState::FINISHED;
}

void FidelityFacade::DoInit() {
    DeviceAnalyser analyser;
    analyser.CalculateScores();
    // Has to be set before _pIsLowFidelity is asked below. Cutting off the fraction does not
    // change the outcome: 749.9 becomes 749, still below a threshold of 750.
    _deviceScore = int(analyser._pOverallScore());
    if (_pIsLowFidelity() && !_lowFidelityQuality.empty()) SetLowQuality();
    Screen::SetTargetFrameRate(_targetFrameRate);
}

void FidelityFacade::SetLowQuality() const {
    const auto& names = Quality::Names();
    // An unknown name gives the number of levels, which is no valid level; the quality then stays
    // as it is.
    const int level = int(std::find(names.begin(), names.end(), _lowFidelityQuality) - names.begin());
    if (level == int(names.size()))
        return Log::Error(LOG_TAG + ("Failed to find quality settings: " + _lowFidelityQuality));
    if (level == Quality::Current()) return;
    if (_isApplyFullLoFiQualitySettings)
        Log::Warning(LOG_TAG + ("Changing quality to '" + _lowFidelityQuality + "', including expensive changes"));
    Quality::SetCurrent(level, _isApplyFullLoFiQualitySettings);
}
