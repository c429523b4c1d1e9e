/*
 * Plays one fixed clip at a click, and does nothing without a clip player.
 */
#include "presentation/screens/PlayAnimOnButtonClick.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(PlayAnimOnButtonClick, Component, _anim, OnBtnClick)

void PlayAnimOnButtonClick::OnBtnClick() {
    if (!_anim) _anim = Object().Get<ClipPlayer>();
    if (_anim) _anim->Play("BtnClicked");
}
