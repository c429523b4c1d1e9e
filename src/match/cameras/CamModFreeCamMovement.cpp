/*
 * Slides the point looked at over the level plane while keys are held, and sets the camera at a
 * fixed offset from it each frame.
 */
#include "match/cameras/CamModFreeCamMovement.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"

DESCRIBE(CamModFreeCamMovement, CamModBase, _offsetY, _offsetZ, _speedCamMove)

void CamModFreeCamMovement::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    // Starts at the world's origin, whatever was there before; Frame then needs this to place the
    // camera.
    _posLookAtDesired = {};
    Frame();
    SoundFacade::MakeAudioListenerTrackTransform(ControllerCamera::_pTransformCamera());
}

void CamModFreeCamMovement::Update() {
    CamModBase::Update();
    // Keys held together add up: W with D goes diagonally, about 1.4 times as fast.
    for (const auto& [key, way] : {std::pair{Key::W, Vec3::Forward()},
                                   {Key::S, -Vec3::Forward()},
                                   {Key::D, Vec3::Right()},
                                   {Key::A, -Vec3::Right()}})
        if (Input::KeyHeld(key)) _posLookAtDesired += way * (_speedCamMove * Time::Delta());
    Frame();
}
