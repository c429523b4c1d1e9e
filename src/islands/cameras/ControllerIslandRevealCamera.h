// Turns the player's camera to an island that rises from the sea, and back to what he was doing.
#pragma once

#include "presentation/camera/CamModBase.h"
#include "runtime/core/Component.h"

class DirectCameraMod;

class ControllerIslandRevealCamera : public Component {
    DESCRIBED(ControllerIslandRevealCamera)
public:
    void PlayCamera();
    void StopCamera();           // it goes back a moment later
    void StopCameraImmediate();  // the own one
    bool _pIsPlayingCamera() const { return _isPlayingCamera; }

    void EachFrame() override;

private:
    enum class eSeen { OTHER, SHIP, PIRATE, FLIGHT };  // by the player, before

    void TurnToIsland();
    void GiveBack() const;
    eSeen WhatIsSeen() const;

    // Authored.
    Ref<DirectCameraMod> _cameraController;      // a camera of its own; may be missing
    Ref<Transform> _islandTarget;                // what the camera looks at
    float _startWaitTime = 1, _endWaitTime = 3;  // seconds until it turns, and until it goes back

    bool _isPlayingCamera = false, _doStartCamera = false, _doStopCamera = false;
    float _time = 0;
    eSeen _seen = eSeen::OTHER;
};
