#include "islands/hopper/Splash.h"

#include <utility>

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"

void Splash::Update(Vec3 feet, bool isInView) {
    const bool isInWater = feet.y < 0;
    if (isInWater == std::exchange(_isInWater, isInWater) || !isInWater || !isInView) return;
    // In a slow game he is below it already.
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, {feet.x, 0, feet.z}, 0.7f);
    SoundFacade::PlayOneShotSFX("GAME_SPLASH_SMALL", feet);
}
