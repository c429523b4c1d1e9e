// Decides once in each run whether the device gets the cheaper looks.
#pragma once

#include "engine/core/InitialisationProxy.h"
#include "engine/core/TovakComponentSingleton.h"
#include "runtime/picture/Camera.h"

class FidelityFacade : public TovakComponentSingleton<FidelityFacade>, public InitialisationProxy::ITarget {
    DESCRIBED(FidelityFacade)
public:
    static constexpr const char* LOG_TAG = "[FidelityFacade] ";
    static constexpr int LOW_FIDELITY_THRESHOLD_DEFAULT = 750;
    static constexpr int TARGET_FRAME_RATE_DEFAULT = 300;

    // True until its start-up job has run.
    static bool _pIsLowFidelity();
    // Lets the camera see less far on a weak device.
    void ApplyCameraSettings(Camera* camera) const;

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

private:
    void DoInit();
    void SetLowQuality() const;

    int _lowFidelityThreshold = LOW_FIDELITY_THRESHOLD_DEFAULT;  // authored: lower scores are weak devices
    std::string _lowFidelityQuality;                             // authored: the quality level for them, or none
    bool _isApplyFullLoFiQualitySettings = false;                // authored: also what is expensive to change
    float _lowFidelityCameraFarClip = 0;                         // authored: metres; 0: as far as others
    bool _isForceLowFidelity = false;                            // authored: every device counts as weak
    int _targetFrameRate = TARGET_FRAME_RATE_DEFAULT;            // authored

    int _deviceScore = -1;
};
