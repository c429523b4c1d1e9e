// Shows the stick of somebody on foot.
#pragma once

#include "progression/GameData.h"
#include "runtime/interface/RectangleTransform.h"

// It follows the player's CharacterController_Human. The game's settings say whether it stays in one place or shows
// where the finger came down. The screen that it belongs to tells it when it is shown.
class DPad : public Component {
    DESCRIBED(DPad)
public:
    void OnShowScreen();
    void OnExitScreen();
    void ConfigureJoystickMode(eIslandRunnerJoystickMode mode);
    void OnDragStart();
    using Component::OnDragEnd;
    void OnDragEnd();
    void SetDPadKnobPosition(Vec2 normPos);  // each part -1 to 1

    void OnCreation() override;
    void EachFrame() override;

private:
    void PlaceAt(Vec2 screenPoint);  // pixels

    Ref<RectangleTransform> _knob;  // authored

    bool _staticDpad = false, _onlyShowWhileDragging = false;
    Ref<RectangleTransform> _screenRect, _rectTransform;
    Vec2 _placeAuthored;
};
