// A sound facade with a few sounds of known length.
#pragma once

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

struct SoundParty : testing::Test {
    // Effects: "shot" and "hum" of 0.5 s, "alarm" and "siren" of rising priority, "mute" without a clip. Music: "calm"
    // and "wild" of 3 s, "none" without a clip. Pools: three sources for one-shots, two for loops.
    SoundParty() {
        assets.Write("data/Mixer.json", Resources::ReadBytes("assets/data/Mixer.json").value());
        WriteSound("pop", 0.5f);
        WriteSound("game/drone", 0.5f);
        WriteSound("song", 3);
        assets.Write("data/Placed.json", R"({"AudioSourceSettingsAsset": {"_data": {
            "_volume": 0.1, "_pitch": 1.5, "_spacialBlend": 1, "_volumeRolloff": "LINEAR", "_maxDistance": 40}}})");
        assets.WriteScene("Start", R"({"objects": [{"name": "Sound", "components": [{"SoundFacade": {
            "_mixerProject": "Mixer", "_mixerGroupMusicTrack1": "Mixer#Music1", "_mixerGroupMusicTrack2": "Mixer#Music2",
            "_oneShotPoolSize": 3, "_loopingPoolSize": 2,
            "_soundEffectGroups": [
                {"_soundGroupName": "shot", "_audioClips": ["pop"], "_mixerGroup": "Mixer#SfxGame", "_volumeMulti": 0.7,
                 "_audioSourceSettings": "Placed"},
                {"_soundGroupName": "hum", "_audioClips": ["game/drone"], "_mixerGroup": "Mixer#SfxGame"},
                {"_soundGroupName": "alarm", "_audioClips": ["pop"], "_mixerGroup": "Mixer#SfxGui", "_poolPriority": "ACTION"},
                {"_soundGroupName": "siren", "_audioClips": ["pop"], "_mixerGroup": "Mixer#SfxGui", "_poolPriority": "EVENT"},
                {"_soundGroupName": "mute", "_mixerGroup": "Mixer#SfxGame"}],
            "_music": [
                {"musicGroupName": "calm", "resourceLoadedAudioClips": ["song"], "volume": 0.5, "pan": -0.25},
                {"musicGroupName": "wild", "audioClips": ["song"]},
                {"musicGroupName": "none"}]}}]}]})");
        assets.WriteScene("Next", R"({"objects": []})");
        Game::Start();
        Game::Step();
        Game::Step();
        sound = SoundFacade::_pInstance();
    }
    ~SoundParty() override { Game::Stop(); }

    // One that nobody unpacks: all that is read of it is its kind on the first page, and its length on the last.
    void WriteSound(const std::string& name, float seconds) {
        constexpr uint32_t rate = 1000;
        std::string bytes;
        const auto put = [&](uint64_t number, size_t size) { bytes.append(reinterpret_cast<char*>(&number), size); };
        const auto putPage = [&](uint64_t moments) {
            bytes += "OggS";
            put(0, 2), put(moments, 8), put(0, 8), put(0, 6);
        };
        putPage(0);
        bytes += "\x01vorbis";
        put(0, 4), put(1, 1), put(rate, 4);
        putPage(uint64_t(seconds * rate));
        assets.Write("sounds/" + name + ".ogg", bytes);
    }

    float Volume(const char* parameter) { return Resources::Load<Mixer>("Mixer")->Parameter(parameter); }

    TestSaves saves;
    TestAssets assets;
    Ref<SoundFacade> sound;
};
