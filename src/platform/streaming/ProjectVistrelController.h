// The game's rules for the streaming service: which screens want its button, and what a change of player does.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/core/Referable.h"

class ScreenBase;

class ProjectVistrelController {
public:
    // Where the service's access button stands while a screen shows; NONE: nowhere.
    enum class EVistrelButtonPosition { NONE = 0, TOP_LEFT = 1, TOP_RIGHT = 2, BOTTOM_LEFT = 3, BOTTOM_RIGHT = 4 };

    static void InitOnLoad();
    static bool GetVistrelButtonStateForScreen(const Ref<ScreenBase>& screen);
    // Back to the title, unless it shows or does not exist yet.
    static void OnVistrelProfileChanged();

private:
    static void CheckEndCurrentPopupOverlay();
};
DESCRIBE_ENUM(ProjectVistrelController::EVistrelButtonPosition, NONE, TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT)
