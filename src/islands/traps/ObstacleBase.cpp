/*
 * Collects hoppers from the trigger volumes below the object and keeps a looping sound in step
 * with the camera's view. The volumes are looked up once at creation, while the hopper lists are
 * put together anew on each call. The physics step notes whether the obstacle is in view, and the
 * frame update starts or stops the loop to match.
 */
#include "islands/traps/ObstacleBase.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ObstacleBase, Component, _audioLooping)

void ObstacleBase::OnCreation() {
    for (ObstacleTriggerVolume* volume : Object().GetAllBelow<ObstacleTriggerVolume>(true)) _triggers.push_back(volume);
}

int ObstacleBase::_pNumHoppersInVolume() const { return int(_pHoppersInVolume().size()); }
int ObstacleBase::_pNumLocalHoppersInVolume() const { return int(_pLocalHoppersInVolume().size()); }
ObstacleBase::Hoppers ObstacleBase::_pHoppersInVolume() const {
    Hoppers all;
    for (const auto& volume : _triggers)
        for (const Hopper& hopper : volume->_pHoppersInVolume()) all.push_back(hopper);
    return all;
}
ObstacleBase::Hoppers ObstacleBase::_pLocalHoppersInVolume() const {
    Hoppers all;
    for (const auto& volume : _triggers)
        for (const Hopper& hopper : volume->_pLocalHoppersInVolume()) all.push_back(hopper);
    return all;
}

void ObstacleBase::EachPhysicsStep() {
    // Without a camera the last answer stands.
    if (ControllerCamera::_pCamera()) _isInCameraView = ControllerCamera::IsInView(transform().Position());
}

void ObstacleBase::EachFrame() {
    // Acts only when the two differ, so a playing loop is not started again each frame.
    if (!_audioLooping || _audioLooping->IsPlaying() == _isInCameraView) return;
    if (_isInCameraView) _audioLooping->Play();
    else _audioLooping->Stop();
}

void ObstacleBase::StartLoop(const char* soundGroup, Vec3 place) {
    // Once the reference is overwritten, the old loop could no longer be stopped from here.
    DropLoop();
    _audioLooping = SoundFacade::PlayLoopingSFX(soundGroup, place);
}
void ObstacleBase::DropLoop() {
    if (!_audioLooping) return;
    SoundFacade::StopLoopingAudioByAudioSource(_audioLooping);
    _audioLooping = nullptr;
}
