// Pales while a ship lies under it, or shrinks into its corner: a picture shows nothing through which another is seen.
#pragma once

#include <optional>

#include "runtime/interface/CanvasGroup.h"

// Round things. A button stays clear enough to be found at once.
class HUDGivesWay : public Component {
    DESCRIBED(HUDGivesWay)
public:
    static constexpr float FADE_DURATION = 0.2f;  // seconds

    // The player's ship with its bar and what it is warned of, in pixels of the screen; none: it is not seen.
    static std::optional<Rect> _pPlayersShip();

    void AfterEachFrame() override;

private:
    static constexpr float TIME_SMALL = 1.5f;  // seconds at least

    void Shrink();
    float WantedAlpha() const;

    // Authored.
    Ref<CanvasGroup> _group;
    float _alphaOverShips = 0.25f;
    float _alphaOverPlayers = -1;  // over the player's own one and its signs; negative: as over others
    float _sizeOverShips = 1;      // of its own; without a group it only shrinks

    float _small = 0;  // seconds that it stays so
};
