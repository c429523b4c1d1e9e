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

    void Animate(int deltaTrophies);
    void OnCreation() override;

private:
    Ref<CanvasGroup> _canvasGroup;    // authored
    Ref<Transform> _transAnimOffset;  // authored
    Ref<Label> _txtTrophyDelta;       // authored
    std::optional<Sequence> _sequence;
};
