// The trophies that were won or lost rise from the player's marker.
#pragma once

#include <optional>

#include "runtime/animation/Tween.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"

class ScreenTrophyRoad_TrophyDelta : public Component {
    DESCRIBED(ScreenTrophyRoad_TrophyDelta)
public:
    static constexpr Colour COL_POSITIVE_DELTA{137 / 255.0f, 1, 68 / 255.0f, 1};
    static constexpr Colour COL_NEGATIVE_DELTA{1, 66 / 255.0f, 66 / 255.0f, 1};

    // Cups that were won fly to the marker, where this stands; lost ones drop from it.
    void Shower(int deltaTrophies, Transform& marker);
    void Animate(int deltaTrophies);
    void OnCreation() override;

private:
    Ref<CanvasGroup> _canvasGroup;    // authored
    Ref<Transform> _transAnimOffset;  // authored
    Ref<Label> _txtTrophyDelta;       // authored
    Ref<SceneObject> _goCup;          // authored: one of the shower
    std::optional<Sequence> _sequence;
};
