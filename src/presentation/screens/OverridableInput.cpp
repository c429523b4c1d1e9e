/*
 * Each query goes to its own override or else to the base class, so a count override without a
 * touch override mixes both sources.
 */
#include "presentation/screens/OverridableInput.h"

namespace TovakEngine {

DESCRIBE(OverridableInput, InputSource)
DESCRIBE(OverridableInputModule, InputModule)

int OverridableInput::TouchCount() {
    return _pGetTouchCountOverride ? _pGetTouchCountOverride() : InputSource::TouchCount();
}
TouchPoint2D OverridableInput::GetTouch(int index) {
    return _pGetTouchOverride ? _pGetTouchOverride(index) : InputSource::GetTouch(index);
}

}  // namespace TovakEngine
