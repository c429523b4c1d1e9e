/*
 * Reduces the resolution, keeping the ratio of the sides and the orientation, then sets frame rate
 * and vertical sync. Screens under 720 lines return early and keep all these settings.
 */
#include "presentation/fidelity/GraphicsLimiter.h"

#include <algorithm>
#include <cmath>

#include "presentation/fidelity/FidelityFacade.h"
#include "runtime/picture/Screen.h"

DESCRIBE(GraphicsLimiter, Component)

void GraphicsLimiter::SetScreenSize() {
    constexpr int low = 720, medium = 1080;  // lines: pixels of the shorter side
    const auto [width, height] = Screen::Resolution();
    const auto [lines, longSide] = std::minmax(width, height);
    if (lines < low) return;
    // 2560 x 1440 becomes 1920 x 1080 on an able device and 1280 x 720 on a weak one; 2400 x 1080
    // becomes 1600 x 720 on both.
    const int newLines = lines > medium && !FidelityFacade::_pIsLowFidelity() ? medium : low;
    const int newLongSide = int(std::nearbyint(float(longSide) / float(lines) * float(newLines)));
    if (width >= height) Screen::SetResolution(newLongSide, newLines);
    else Screen::SetResolution(newLines, newLongSide);
    Screen::SetTargetFrameRate(-1);
    Screen::SetVerticalSync(0);
}
