/*
 * Feeds a made-up touch at the button's centre through the two overrides of OverridableInput, so
 * that the press comes in as touch input.
 */
#include "presentation/screens/SimulateButtonPress.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/screens/OverridableInput.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Button.h"

void SimulateButtonPress::SimulateButtonPressAttempt(Button& button) {
    const Ref<TovakEngine::OverridableInput> input = TovakEngine::OverridableInput::_pInstance();
    if (!input) return Log::Error("[SimulateButtonPress] Cannot simulate button press without OverridableInput");
    const auto& rectangle = dynamic_cast<const RectangleTransform&>(button.transform());
    // The centre is taken once; a button that moves afterwards is not followed.
    TouchPoint2D touch{1, Extensions::GetScreenSpaceRect(rectangle).Centre(), TouchPhase::Began, 0};
    input->_pGetTouchCountOverride = [] { return 1; };
    input->_pGetTouchOverride = [=, isFirst = true](int) mutable {
        // The phase depends on reads, not frames: the first read gives Began.
        if (std::exchange(isFirst, false)) return touch;
        input->_pGetTouchCountOverride = nullptr;
        input->_pGetTouchOverride = nullptr;
        touch.phase = TouchPhase::Ended;
        return touch;
    };
}
