#include "presentation/screens/ScreenAnimations.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(ScreenTweener, Component)
DESCRIBE(ScreenAnimations, ScreenTweener, _showScreenAnimID, _exitScreenAnimID, _showScreenAnimClip,
         _exitScreenAnimClip, _isShowScreenAnimBlocking, _isExitScreenAnimBlocking)

void ScreenAnimations::OnCreation() {
    _animation = Object().Get<ClipPlayer>();
    if (!_animation) return;
    _animation->SetPlayOnActivation(false);
    _animation->UseRealTime();
}

const std::string& ScreenAnimations::ClipName(EAnimState state) const {
    const bool isShow = state == EAnimState::SHOW;
    const Ref<Animation>& clip = isShow ? _showScreenAnimClip : _exitScreenAnimClip;
    if (clip && !clip->Clips().empty()) return clip->Clips().front()->name;
    return isShow ? _showScreenAnimID : _exitScreenAnimID;
}

void ScreenAnimations::Play() {
    // Without the sample, a picture could come before the first update.
    if (_animation && _animation->Play(ClipName(_animState))) _animation->Sample();
}

void ScreenAnimations::Stop() {
    if (_animation) _animation->Stop();
}

// The next show may have no clip that brings back what the exit took away.
void ScreenAnimations::OnDeactivation() {
    Stop();
    const auto* last = _animation ? _animation->Current() : nullptr;
    if (last && last->Name() == ClipName(EAnimState::EXIT)) _animation->Sample();
}
