/*
 * Looks up a piece's texts by their keys and picks a clip at random for each request.
 */
#include "presentation/audio/SoundFacadeMusicInfo.h"

#include "engine/core/CollectionExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"

DESCRIBE(SoundFacadeMusicInfo, void, musicGroupName, audioClips, resourceLoadedAudioClips, volume, pan, _trackTitleNode,
         _trackArtistNode)

std::string SoundFacadeMusicInfo::_pTrackTitle() const {
    return LocalisationFacade::Instance().GetString(_trackTitleNode);
}
std::string SoundFacadeMusicInfo::_pTrackArtist() const {
    return LocalisationFacade::Instance().GetString(_trackArtistNode);
}

Ref<AudioClip> SoundFacadeMusicInfo::GetClip() const {
    // Clips referred to directly take precedence; the paths are used only if there are none.
    if (!audioClips.empty()) return CollectionExtensions::GetRandom<LooksRandom>(audioClips);
    const std::string path = CollectionExtensions::GetRandom<LooksRandom>(resourceLoadedAudioClips);
    // An empty path means no clip, and nothing is loaded.
    return path.empty() ? nullptr : Resources::Load<AudioClip>(path);
}
