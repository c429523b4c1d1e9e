// A badge that shows once.
#pragma once

#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Event.h"

class HUDNotification : public Component {
    DESCRIBED(HUDNotification)
public:
    static constexpr const char* ANIM_NAME__NOTIFICATION = "HUD_Notification";

    Event<HUDNotification&> _OnIsShowingChanged;

    void Notify();
    void Clear();
    void OnAnimComplete() { Clear(); }  // by the end of the clip
    bool _pIsShowing() const { return __pIsShowing; }

    void OnCreation() override;

private:
    void _pIsShowing(bool isShowing);

    Ref<ClipPlayer> _animation;  // authored
    bool __pIsShowing = false;
};
