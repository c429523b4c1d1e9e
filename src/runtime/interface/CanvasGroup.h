// What holds for an element and all below it.
#pragma once

#include "runtime/core/Component.h"

// Three separate things, each for the own element and all below.
class CanvasGroup : public Component {
    DESCRIBED(CanvasGroup)
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool ForgetsAlphaAbove() const { return _forgetsAlphaAbove; }
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool on) { _interactable = on; }
    bool BlocksHits() const { return _blocksHits; }
    void SetBlocksHits(bool on) { _blocksHits = on; }

    // Whether no group above forbids it.
    static bool IsInteractable(const Component& element);

private:
    float _alpha = 1;
    bool _forgetsAlphaAbove = false;  // it is seen though all around it is not
    bool _interactable = true, _blocksHits = true;
};
