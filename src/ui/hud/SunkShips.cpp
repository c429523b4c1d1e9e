/*
 * Counts out sunk ships as skulls, one by one with a sound.
 */
#include "ui/hud/SunkShips.h"

#include "presentation/audio/SoundFacade.h"

DESCRIBE(SunkShips, Component, _skull)

void SunkShips::Count(int ships) {
    // Stopped before the old skulls go, or an earlier count would add its own to the new.
    Stop(_counting);
    for (const Ref<SceneObject>& skull : std::exchange(_skulls, {}))
        if (skull) Destroy(skull.Get());
    _counting = Start(Add(ships));
}

Routine SunkShips::Add(int ships) {
    constexpr float UntilFirst = 0.5f, Longest = 2.4f;  // seconds
    // Up to 15 ships come 0.16 seconds apart; 30 come every 0.08, so they still take 2.4 in all.
    // The max avoids dividing by zero.
    const float between = std::min(0.16f, Longest / float(std::max(ships, 1)));
    co_await Seconds(UntilFirst);
    for (int i = 0; i < ships; ++i) {
        SceneObject* const skull = Clone(_skull.Get(), &Object());
        skull->SetActive(true);
        _skulls.emplace_back(skull);
        SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP");
        co_await Seconds(between);
    }
}
