/*
 * Answers a runner or a ball that enters its trigger with a splash and a sound.
 */
#include "race/props/SplashFloor.h"

#include "engine/core/PlaneExtensions.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "race/props/Ball.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"

DESCRIBE(SplashFloor, Component)

void SplashFloor::OnTriggerEntered(Collider& other) {
    if (!other.Object().Get<ActorLogicCharacter>() && !other.Object().Get<Ball>()) return;
    // The trigger lies below the surface, so the splash is put at height 0, straight above or
    // below the point of entry.
    const Vec3 place = Extensions::SetY(other.transform().Position(), 0);
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, place, 0.7f);
    SoundFacade::PlayOneShotSFX("GAME_SPLASH_SMALL", place);
}
