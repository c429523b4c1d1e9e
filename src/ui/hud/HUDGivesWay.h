// Pales while a ship, or loot near the player, lies under it, and for a moment longer: it doesn't flicker.
#pragma once

#include <functional>
#include <optional>

#include "runtime/interface/CanvasGroup.h"

// Round things. A button stays clear enough to be found at once.
class HUDGivesWay : public Component {
    DESCRIBED(HUDGivesWay)
public:
    static constexpr float FADE_DURATION = 0.2f;  // seconds

    // The player's ship with its bar and what it is warned of, in pixels of the screen; none: it is not seen.
    static std::optional<Rect> _pPlayersShip();
    // Any ship that is seen, with its bar.
    static bool IsAnyShip(const std::function<bool(const Rect&)>& so);

    void AfterEachFrame() override;

private:
    static constexpr float TIME_PALE = 1.2f;  // seconds, after the last ship

    float WantedAlpha() const;

    // Authored.
    Ref<CanvasGroup> _group;
    float _alphaOverShips = 0.25f;

    float _wanted = 1;  // alpha
    float _stays = 0;   // seconds
};
