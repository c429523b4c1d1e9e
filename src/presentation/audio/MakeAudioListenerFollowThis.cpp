/*
 * On its creation, hands its own transform to the facade, replacing any earlier target.
 */
#include "presentation/audio/MakeAudioListenerFollowThis.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Transform.h"

DESCRIBE(MakeAudioListenerFollowThis, Component)

void MakeAudioListenerFollowThis::OnCreation() { SoundFacade::MakeAudioListenerTrackTransform(transform()); }
