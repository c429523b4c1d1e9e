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
    if (!audioClips.empty()) return CollectionExtensions::GetRandom<LooksRandom>(audioClips);
    const bool isChosen = _chosenClip >= 0 && size_t(_chosenClip) < resourceLoadedAudioClips.size();
    const std::string path = isChosen ? resourceLoadedAudioClips[size_t(_chosenClip)]
                                      : CollectionExtensions::GetRandom<LooksRandom>(resourceLoadedAudioClips);
    return path.empty() ? nullptr : Resources::Load<AudioClip>(path);
}
