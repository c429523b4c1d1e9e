// The front door of all sound: effects by the id of their group, music, and the player's volumes.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <unordered_map>

#include "engine/core/InitialisationObject.h"
#include "persistence/ControllerDataReloader.h"
#include "presentation/audio/SoundFacadeGroupSettings.h"
#include "presentation/audio/SoundFacadeMusicInfo.h"
#include "presentation/audio/SoundFacadePool.h"
#include "runtime/core/Event.h"

// A start-up job, kept for the whole run. The game runs without it, too: what is static is then silent, for the rest
// ask _pExists first.
class SoundFacade : public InitialisationObject, public iReloadableObj {
    DESCRIBED(SoundFacade)
public:
    enum class eGroup { MASTER = 0, MUSIC_MASTER = 1, SFX_MASTER = 2, SFX_GUI = 3, SFX_GAME = 4, NUM_CHANNELS = 5 };
    enum class eMusicState { NONE = 0, TRACK1 = 1, TRACK2 = 2 };  // where the present music plays
    using VolumeMultiplier = SoundFacadeGroupSettings::VolumeMultiplier;
    using Sources = SoundFacadePool::Sources;

    static constexpr float VOLUME_DB_MIN = -80, VOLUME_DB_MAX = 0;
    static constexpr float VOLUME_LINEAR_MIN = 0.0001f, VOLUME_LINEAR_MAX = 1;
    static constexpr const char* PREFS_KEY_PREFIX_VOLUME = "sfv_";
    static constexpr const char* PREFS_KEY_PREFIX_MUTE = "sfm_";
    static constexpr const char* MIXER_PARAM_VOL_MASTER = "MasterVolume";
    static constexpr const char* MIXER_PARAM_VOL_MUSIC_MASTER = "MusicMasterVolume";
    static constexpr const char* MIXER_PARAM_VOL_SFX_MASTER = "SFXMaster";
    static constexpr const char* MIXER_PARAM_VOL_SFX_GUI = "SFXGUIVolume";
    static constexpr const char* MIXER_PARAM_VOL_SFX_GAME = "SFXGameVolume";
    static constexpr const char* MIXER_PARAM_VOL_MUSIC1 = "Music1Volume";
    static constexpr const char* MIXER_PARAM_VOL_MUSIC2 = "Music2Volume";

    static Ref<SoundFacade> _pInstance() { return _instance; }
    static bool _pExists() { return bool(_instance); }

    // ---- effects ----

    // Each answers the source that plays, or none. Looping ones play until they are stopped. The reference ends when the
    // source is given to another sound.
    static Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, const SoundRequest& request = {});
    // Many of a group at once would add up to one loud sound: they begin shortly one after another, and the last of a
    // crowd not at all.
    static Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, Vec3 location,
                                           const SoundRequest& request = {});
    static Ref<AudioSource> PlayOneShotSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                           const SoundRequest& request = {});
    static Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, const SoundRequest& request = {});
    static Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, Vec3 location,
                                           const SoundRequest& request = {});
    static Ref<AudioSource> PlayLoopingSFX(const std::string& soundGroupID, const Ref<Transform>& followTarget,
                                           const SoundRequest& request = {});

    void StopAllLoopingAudio();
    static void StopAllLoopingAudioByGroupName(const std::string& soundGroupID);
    void StopAllLoopingAudioByClipName(const std::string& clipName);
    void StopAllLoopingAudioByTag(const std::string& tagName);
    void StopAllLoopingAudioByTrackedTransform(const Ref<Transform>& followTarget);
    static void StopLoopingAudioByAudioSource(const Ref<AudioSource>& source);

    // One-shots first. The name of a clip is that of its file.
    Ref<AudioSource> GetPlayingAudioSourceByTag(const std::string& tagName) const;
    Ref<AudioSource> GetPlayingAudioSourceByClipName(const std::string& clipName) const;
    // Empties the list only when a one-shot is busy.
    void GetAllPlayingAudioSourcesByTag(const std::string& tagName, Sources& targetArray) const;
    void GetAllPlayingAudioSourcesByClipName(const std::string& clipName, Sources& targetArray) const;
    std::string ReportPools() const;

    // ---- music ----

    Event<const Ref<SoundFacadeMusicInfo>&> OnMusicInfoChanged;  // none when the music has ended
    const Ref<SoundFacadeMusicInfo>& _pMusicInfo() const { return _currentMusicInfo; }
    // The present music goes on unless it may be started again.
    static void PlayMusic(const std::string& soundGroupID, float crossFadeTime = 0, bool allowRetrigger = false,
                          bool looping = true);
    void FadeMusicOut(float fadeTime);

    // ---- volumes: linear, kept in the current save slot ----

    void SetVolumeLevel(eGroup group, float volume, bool andSave = true);
    float GetVolumeLevel(eGroup group) const { return _groupSettings.at(group)._pVolume(); }  // without multipliers
    void MuteGroup(eGroup group, bool mute, bool andSave = true);
    bool IsGroupMuted(eGroup group) const { return _groupSettings.at(group)._pMute(); }
    // The group is so many times as loud until the multiplier is removed.
    Ref<VolumeMultiplier> AddVolumeMultiplier(eGroup group, float volume = 1, float crossfadeDuration = 0);
    void RemoveVolumeMultiplier(eGroup group, const Ref<VolumeMultiplier>& volumeMultiplier,
                                float crossfadeDuration = 0);
    // Until ResetGameSFXFade or, if wanted, the next scene.
    void FadeGameSFXOut(float fadeTime, bool resetFadeOnActiveSceneChange = true);
    void ResetGameSFXFade();

    void ReloadData() override { LoadData(); }
    void LoadData();
    void SaveData() const;
    void SaveGroupSettings(eGroup group) const;
    static float GetChannelVolumeFromPlayerPrefs(eGroup channel);
    static std::string GetVolumeExposedParameterNameForMixerGroup(eGroup type);
    static float ConvertLinearToLogarithmicValue(float linear);  // decibels, -80 at the least

    // ---- the listener ----

    static const Ref<Transform>& _pAudioListenerFollowTransform() { return _audioListenerFollowTransform; }
    static void MakeAudioListenerTrackTransform(const Ref<Transform>& followTarget);  // none: it stays where it is

    void EachFrame() override;
    void AfterEachFrame() override;

protected:
    void startInitialising() override;

private:
    struct MusicTrack {
        const char* parameter;
        Ref<AudioSource> source = nullptr;
        float fadeStartDB = 0;
    };
    struct VolumeMultiplierCrossfade {
        Ref<VolumeMultiplier> _volumeMultiplier;
        float _valueEnd, _valueRate;  // a second
        Callback<void()> _onComplete;

        bool Advance() const;  // true at the end
    };
    static constexpr size_t VOLUME_CROSSFADES_MAX = 10;

    void Initialise();
    void CheckAuthoredMixer() const;
    void FillLookups();
    void Enter(std::vector<SoundFacadeMusicInfo>& music, std::vector<SoundFacadeSoundEffectInfo>& effects);
    void SetMixerParameter(const char* name, float decibels);
    float MixerParameter(const char* name) const { return _mixerProject ? _mixerProject->Parameter(name) : 0; }

    using Pool = std::unique_ptr<SoundFacadePool> SoundFacade::*;
    static Ref<AudioSource> PlaySFX(Pool pool, const std::string& soundGroupID, Vec3 location,
                                    const Ref<Transform>& followTarget, const SoundRequest& request);
    Ref<AudioSource> PlayFrom(SoundFacadePool& pool, const std::string& soundGroupID, Vec3 location,
                              const Ref<Transform>& followTarget, const SoundRequest& request);
    void BeginMusic(const std::string& soundGroupID, float crossFadeTime, bool allowRetrigger, bool looping);
    Ref<AudioSource> FindSource(const SoundFacadePool::Match& match) const;
    void FindSources(const SoundFacadePool::Match& match, Sources& targetArray) const;

    void CreateMusicTracks();
    MusicTrack* CurrentTrack();  // none while there is no music
    void BeginMusicFade(float duration);
    void UpdateMusicFade();
    void EndMusicFade();

    void CrossfadeVolume(const Ref<VolumeMultiplier>& multiplier, float volume, float duration,
                         const Callback<void()>& onComplete = nullptr);
    void UpdateGameSfxFade();

    void CreateListener();
    Routine FollowWithListener(Ref<Transform> listener);

    // Authored.
    Ref<Mixer> _mixerProject;
    Ref<MixerGroup> _mixerGroupMusicTrack1, _mixerGroupMusicTrack2;
    int _oneShotPoolSize = 32, _loopingPoolSize = 16;
    std::vector<SoundFacadeMusicInfo> _music;
    std::vector<SoundFacadeSoundEffectInfo> _soundEffectGroups;
    std::string _groupsFolder;  // of templates with SoundFacadeGroups, which count, too

    bool _initialised = false;
    std::unordered_map<std::string, Ref<SoundFacadeMusicInfo>> _musicLookup;
    std::unordered_map<std::string, Ref<SoundFacadeSoundEffectInfo>> _sfxLookup;
    std::unordered_map<std::string, double> _nextStarts;  // of groups: real time
    std::map<eGroup, SoundFacadeGroupSettings> _groupSettings;
    std::unique_ptr<SoundFacadePool> _oneShotPool, _loopingPool;
    std::vector<VolumeMultiplierCrossfade> _volumeMultiplierCrossfades;

    eMusicState _currentMusicState = eMusicState::NONE;
    std::array<MusicTrack, 2> _musicTracks{{{MIXER_PARAM_VOL_MUSIC1}, {MIXER_PARAM_VOL_MUSIC2}}};
    Ref<SoundFacadeMusicInfo> _currentMusicInfo;
    bool _isMusicFading = false;
    double _musicFadeStartTime = 0;  // real time
    float _musicFadeDuration = 0;

    bool _isGameSfxFading = false;
    double _gameSfxFadeStartTime = 0;  // real time
    float _gameSfxFadeDuration = 0, _gameSfxFadeStartDB = 0;

    static inline Ref<SoundFacade> _instance;
    static inline Ref<Transform> _audioListenerFollowTransform;
};
DESCRIBE_ENUM(SoundFacade::eGroup, MASTER, MUSIC_MASTER, SFX_MASTER, SFX_GUI, SFX_GAME, NUM_CHANNELS)
DESCRIBE_ENUM(SoundFacade::eMusicState, NONE, TRACK1, TRACK2)
