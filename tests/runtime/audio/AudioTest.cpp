/*
 * Checks how sources keep time, choose their clip and work out gain, direction and pitch, with no
 * sound output opened. The fixture writes a small mixer, starts the game and gives one source a
 * silent clip of half a second. Playing goes on with the game's steps, so the tests run the game
 * for a known time and ask the source how it stands. HeardFrom answers for a given listener, and
 * movement shows in its pitch only after a step.
 */
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

struct AudioTest : testing::Test {
    AudioTest() {
        assets.Write("data/Mixer.json", R"({"Mixer": {"_groups": [
            {"name": "Master", "parameter": "MasterVolume"},
            {"name": "Music", "parent": "Master", "parameter": "MusicMasterVolume"},
            {"name": "Music1", "parent": "Music", "parameter": "Music1Volume", "start": -80}]}})");
        Game::Start();
        source = &SceneObject::Create("source").Add<AudioSource>();
        source->_clip = clip;
    }
    ~AudioTest() override { Game::Stop(); }
    static AudioClip& MakeClip(float seconds) {
        // At 1000 samples a second the clip lasts as long as asked; all of them are zero.
        return Resources::Make<AudioClip>(1, 1000, std::vector<int16_t>(size_t(seconds * 1000)));
    }
    TestAssets assets;
    AudioClip& clip = MakeClip(0.5f);
    AudioSource* source;
};

TEST_F(AudioTest, AClipLastsItsTimeWithoutASoundCard) {
    // Game time stands still, yet the clip runs out: sounds don't follow the time scale.
    Time::SetScale(0);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    Game::RunFor(0.45f);
    EXPECT_TRUE(source->IsPlaying());
    Game::RunFor(0.1f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->PlayPosition(), 0);
    // Twice the pitch halves the time, so 0.5 seconds are over after 0.25.
    source->_pitch = 2;
    source->Play();
    Game::RunFor(0.27f);
    EXPECT_FALSE(source->IsPlaying());
    source->_loop = true;
    source->Play();
    Game::RunFor(2);
    EXPECT_TRUE(source->IsPlaying());
    source->Object().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, ANewClipCutsNothing) {
    source->Play();
    AudioClip& other = MakeClip(3);
    // The field is only what the next Play will take. The clip under way plays to its end.
    source->_clip = other;
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(source->PlayingClip(), &clip);
    Game::RunFor(0.6f);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_EQ(source->PlayingClip(), &other);
}

TEST_F(AudioTest, OldHandlesOfAPooledSourceStopNothing) {
    Ref<AudioSource> old = source;
    // After Renew the old handle reads as null, while the new one refers to the source in use.
    const Ref<AudioSource> now = Renew(*source);
    source->_loop = true;
    source->Play();
    EXPECT_FALSE(old);
    EXPECT_TRUE(now->IsPlaying());
}

TEST_F(AudioTest, GroupsMultiplyTheirGains) {
    Mixer& mixer = *Resources::Load<Mixer>("Mixer");
    MixerGroup* music = mixer.GetGroup("Music1");
    EXPECT_EQ(music, Resources::Load<MixerGroup>("Mixer#Music1"));
    EXPECT_EQ(music->Gain(), 0);
    mixer.SetParameter("Music1Volume", 0);
    // 20 * log10(3) is about 9.54, so this is a gain of 3, with the other groups in the chain at
    // 1.
    mixer.SetParameter("MusicMasterVolume", 9.5424251f);
    EXPECT_NEAR(music->Gain(), 3, 1e-4f);
    EXPECT_EQ(mixer.Parameter("MusicMasterVolume"), 9.5424251f);
    // Low enough to be cut to a gain of exactly 0, but the parameter still reads as it was set.
    mixer.SetParameter("MasterVolume", -90);
    EXPECT_EQ(music->Gain(), 0);
    EXPECT_EQ(mixer.Parameter("MasterVolume"), -90);
    EXPECT_EQ(mixer.GetGroup("Choir"), nullptr);
}

TEST_F(AudioTest, PlacedSoundsFallOffWithDistance) {
    source->transform().SetPosition({10, 0, 0});
    EXPECT_EQ(source->HeardFrom({}, {}).gain, 1);
    source->_spatialBlend = 1, source->_minDistance = 2, source->_maxDistance = 18;
    auto heard = source->HeardFrom({}, {});
    // The default curve is the least distance over the distance: 2 / 10.
    EXPECT_FLOAT_EQ(heard.gain, 0.2f);
    EXPECT_NEAR(heard.direction.x, 1, 1e-5f);
    source->_rolloff = AudioSource::RolloffMode::LINEAR;
    // Linear goes from 1 at the least distance to 0 at the greatest: (18 - 10) / (18 - 2).
    EXPECT_FLOAT_EQ(source->HeardFrom({}, {}).gain, 0.5f);
    EXPECT_EQ(source->GainAt(1), 1);
    EXPECT_EQ(source->GainAt(30), 0);
    // A spread of 180 degrees takes the sideways direction away.
    source->_spread = 180;
    EXPECT_NEAR(source->HeardFrom({}, {}).direction.x, 0, 1e-5f);
}

TEST_F(AudioTest, MovingSoundsChangeTheirPitch) {
    source->_spatialBlend = 1, source->_loop = true;
    source->transform().SetPosition({0, 0, 100});
    source->Play();
    Game::Step();
    // After the first step there is no earlier place to tell a speed from, so the pitch is
    // unchanged.
    EXPECT_EQ(source->HeardFrom({}, {}).pitch, 1);
    source->transform().SetPosition({0, 0, 99});
    Game::Step();
    EXPECT_GT(source->HeardFrom({}, {}).pitch, 1.1f);
    // A leap of 94 in one step is taken for a new place and not for speed, or the pitch would
    // jump.
    source->transform().SetPosition({0, 0, 5});  // put there
    Game::Step();
    EXPECT_EQ(source->HeardFrom({}, {}).pitch, 1);
}

}  // namespace
