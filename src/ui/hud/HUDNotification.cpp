/*
 * Notify shows the object and plays its clip from the start; Clear, which the end of the clip
 * calls too, hides it.
 */
#include "ui/hud/HUDNotification.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(HUDNotification, Component, _animation, Notify, Clear, OnAnimComplete)

void HUDNotification::OnCreation() { Object().SetActive(false); }

void HUDNotification::_pIsShowing(bool isShowing) {
    // The new value is stored before the event goes out, so listeners read the new state. A
    // repeated Notify raises no event.
    if (std::exchange(__pIsShowing, isShowing) != isShowing) _OnIsShowingChanged(*this);
}

void HUDNotification::Notify() {
    Object().SetActive(true);
    if (_animation) {
        _animation->Stop();
        _animation->Play(ANIM_NAME__NOTIFICATION);
    }
    _pIsShowing(true);
}

void HUDNotification::Clear() {
    Object().SetActive(false);
    _pIsShowing(false);
}
