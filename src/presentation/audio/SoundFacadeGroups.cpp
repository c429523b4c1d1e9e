/*
 * Names the fields through which a template supplies its sounds.
 */
#include "presentation/audio/SoundFacadeGroups.h"

DESCRIBE(SoundFacadeGroups, Component, _music, _soundEffectGroups)
