/*
 * Plays the named sound group once at the object's world position, or drops the request if that
 * point is out of view.
 */
#include "islands/traps/AnimEventSound.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Transform.h"

DESCRIBE(AnimEventSound, Component, PlaySound)

void AnimEventSound::PlaySound(const std::string& soundGroup) {
    const Vec3 place = transform().Position();
    if (ControllerCamera::IsInView(place)) SoundFacade::PlayOneShotSFX(soundGroup, place);
}
