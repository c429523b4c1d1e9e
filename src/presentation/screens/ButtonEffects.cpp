/*
 * Plays a button's press: pointer events set the state and restart a timer, and EachFrame() moves
 * the scale along and sets the opacity by whether the button is interactable. Haptics come with
 * the press, the sound with the click.
 */
#include "presentation/screens/ButtonEffects.h"

#include "engine/core/Easing.h"
#include "engine/core/Extensions.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Graphic.h"

DESCRIBE(ButtonEffects, Component, _pressEffect, _setAlphaBasedOnInteractability, _sound)

void ButtonEffects::OnCreation() {
    _btnParent = Object().Get<Button>();
    if (!_btnParent) {
        Log::Error("ButtonEffects - The object has no button: " + Object().Name, this);
        return Destroy(this);
    }
    _initScale = transform().LocalScale();
    _canvasGroup = Extensions::EnsureComponent<CanvasGroup>(Object());
}

void ButtonEffects::OnActivation() {
    // A button switched off in mid-press would otherwise come back shrunken. Calling EachFrame()
    // at once also spares it a frame with the old opacity.
    Show(_initScale, 1);
    _isPressed = _isAnimating = false;
    EachFrame();
}

void ButtonEffects::EachFrame() {
    if (_setAlphaBasedOnInteractability) {
        const float alpha = _btnParent->IsInteractable() ? 1 : DISABLED_ALPHA;
        if (_canvasGroup->Alpha() != alpha) _canvasGroup->SetAlpha(alpha);
    }
    if (_isAnimating) Animate();
}

// In real time: buttons work while the game is paused.
void ButtonEffects::Animate() {
    _animTimer += Time::UnscaledDelta();
    if (_pressEffect != ePressEffect::SHRINK) return;
    if (_animTimer >= ANIM_DURATION_SHRINK) {
        // Held at the duration so that the last step lands on the target: 0.09 + 0.03 seconds
        // counts as 0.1.
        _animTimer = ANIM_DURATION_SHRINK;
        _isAnimating = false;
    }
    // Reckoned at the first animation instead of at creation; while the width is 0 the scale stays
    // 1 and the next step tries again.
    if (_scaleShrink == 1) CalculateShrinkScale();
    const float from = _isPressed ? 1 : _scaleShrink, to = _isPressed ? _scaleShrink : 1;
    const float share = Easing::Ease(Easing::EaseType::EaseOutCircle, _animTimer, ANIM_DURATION_SHRINK, from, to);
    Show(Vec3::One() * share, share);
}

// A finger on the rim stays on the button while that shrinks: its tap counts, too.
void ButtonEffects::Show(Vec3 scale, float share) {
    transform().SetLocalScale(scale);
    // The touch area grows as the picture shrinks: at 0.9 it is scaled by about 1.11, which keeps
    // its full size.
    if (auto* graphic = Object().Get<Graphic>()) graphic->SetHitScale(1 / share);
}

void ButtonEffects::CalculateShrinkScale() {
    const auto* rectangle = dynamic_cast<const RectangleTransform*>(&transform());
    const float width = rectangle ? rectangle->GetRect().width : 0;
    // Takes the same amount off any width, so small buttons shrink by a larger share: 200 gives
    // 0.9, 100 gives 0.8.
    if (width != 0) _scaleShrink = (width - SHRINK_WIDTH_DELTA_PIXELS) / width;
}

void ButtonEffects::OnPointerDown(const PointerData&) {
    if (!_btnParent->ReactsToFingers()) return;
    _animTimer = 0;
    _isPressed = _isAnimating = true;
    HapticManager::DoHaptic(eHapticType::SELECTION);
}

void ButtonEffects::OnPointerUp(const PointerData&) {
    // Leaving the button and lifting the finger both end here; only the first after a press starts
    // the way back.
    if (!std::exchange(_isPressed, false)) return;
    _animTimer = 0;
    _isAnimating = true;
}

void ButtonEffects::OnPointerClick(const PointerData&) {
    if (_sound == eSound::NONE || !_btnParent->ReactsToFingers()) return;
    SoundFacade::PlayOneShotSFX(_sound == eSound::BACK ? "GUI_BACK" : "GUI_FORWARD");
}
