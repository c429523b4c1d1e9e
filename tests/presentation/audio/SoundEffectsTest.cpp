/*
 * Plays one-shot and looping effects through the sound facade in a running game and checks the
 * sources it hands out. The fixture starts that game with pools of three one-shot and two looping
 * sources, and the tests then move time on in steps. A source goes back to its pool only after its
 * clip and a further rest, so many tests wait for UntilReturned. The returned references lapse
 * once their source serves another sound, which several tests use to tell reuse from a fresh
 * source.
 */
#include "SoundParty.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"

namespace {

using SoundEffectsTest = SoundParty;
using testing::ElementsAre;

// A sound and the two seconds that its source rests behind it.
constexpr float UntilReturned = 0.5f + 2 + 0.1f;

// Volume 0.7 is the group's own _volumeMulti, while pitch, blend and rolloff come from the
// "Placed" settings that the group names.
TEST_F(SoundEffectsTest, AGroupSoundsWithItsSettingsWhereItIsWanted) {
    const auto source = sound->PlayOneShotSFX("shot", Vec3(1, 2, 3));
    ASSERT_TRUE(source);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(source->PlayingClip()->Name(), "pop");
    EXPECT_EQ(source->_output->GroupName(), "SfxGame");
    EXPECT_EQ(source->_volume, 0.7f);  // the group's, not that of the shared settings
    EXPECT_EQ(source->_pitch, 1.5f);
    EXPECT_EQ(source->_spatialBlend, 1);
    EXPECT_EQ(source->_rolloff, AudioSource::RolloffMode::LINEAR);
    EXPECT_EQ(source->transform().Position(), Vec3(1, 2, 3));

    // A source given a transform is moved along with it while the game runs. When the target is
    // destroyed, the source keeps the last position instead of falling back to the origin.
    SceneObject& ship = SceneObject::Create("ship");
    ship.transform().SetPosition({5, 0, 0});
    const auto hum = sound->PlayLoopingSFX("hum", ship.transform());
    EXPECT_EQ(hum->transform().Position(), Vec3(5, 0, 0));
    ship.transform().SetPosition({6, 0, 0});
    Game::RunFor(1);
    EXPECT_TRUE(hum->IsPlaying());
    EXPECT_EQ(hum->transform().Position(), Vec3(6, 0, 0));
    Destroy(ship);
    Game::Step();
    EXPECT_EQ(hum->transform().Position(), Vec3(6, 0, 0));

    SceneObject& gun = SceneObject::Create("gun");
    const auto shot = sound->PlayOneShotSFX("shot", gun.transform());
    gun.SetActive(false);  // it goes back to its pool
    // The gun moves only after it was switched off, so a source that still followed it would end
    // at 900.
    gun.transform().SetPosition({900, 0, 0});
    Game::Step();
    EXPECT_EQ(shot->transform().Position(), Vec3());

    Messages messages;
    EXPECT_FALSE(sound->PlayOneShotSFX("yodel"));
    EXPECT_THAT(messages.texts, ElementsAre("No SFX with Group ID Key: yodel"));
}

TEST_F(SoundEffectsTest, ADelayIsRealTimeAndTheRestGameTime) {
    int completed = 0;
    Time::SetScale(0);
    const auto source =
        sound->PlayOneShotSFX("shot", {.delay = 0.5f, .onCompletedAction = [&](SoundFacadeSoundEffectInfo& effect) {
                                           completed += effect._pSoundGroupName() == "shot";
                                       }});
    Game::RunFor(0.4f);
    EXPECT_FALSE(source->IsPlaying());
    Game::RunFor(0.2f);
    EXPECT_TRUE(source->IsPlaying());
    // The clip ends although game time stands still, but the two seconds of rest count game time.
    // The callback therefore comes only once the scale is 1 again and 2.1 s have passed.
    Game::RunFor(5);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(completed, 0);
    Time::SetScale(1);
    Game::RunFor(2.1f);
    EXPECT_EQ(completed, 1);
    // The object is remembered because the reference to the source lapses as soon as the next shot
    // takes it over.
    SceneObject& place = source->Object();
    EXPECT_EQ(&sound->PlayOneShotSFX("shot")->Object(), &place);  // the one freed last
    EXPECT_FALSE(source);
}

// Two equal sounds asked for in the same frame both get a source, but the second starts a little
// later, within 0.1 s. A request that is itself delayed does not hold back one that should sound
// now.
TEST_F(SoundEffectsTest, SoundsOfOneMomentBeginOneAfterAnother) {
    const auto first = sound->PlayOneShotSFX("hum", Vec3()), second = sound->PlayOneShotSFX("hum", Vec3(1, 0, 0));
    EXPECT_TRUE(first->IsPlaying());
    EXPECT_FALSE(second->IsPlaying());
    Game::RunFor(0.1f);
    EXPECT_TRUE(second->IsPlaying());
    sound->PlayOneShotSFX("alarm", Vec3(), {.delay = 1});
    EXPECT_TRUE(sound->PlayOneShotSFX("alarm", Vec3()));  // not silenced by the late one
}

// Alarm, shot and hum fill the three sources. Another shot has no higher priority than what plays
// and gets nothing, while the siren takes over the source of the first shot.
TEST_F(SoundEffectsTest, AFullPoolServesHigherPrioritiesOnly) {
    std::vector<std::string> completed;
    const auto play = [&](const char* group) {
        return sound->PlayOneShotSFX(group, {.onCompletedAction = [&completed](SoundFacadeSoundEffectInfo& effect) {
                                         completed.push_back(effect._pSoundGroupName());
                                     }});
    };
    const auto alarm = play("alarm");
    const auto first = play("shot"), second = play("hum");
    SceneObject& place = first->Object();
    {
        Messages messages;
        EXPECT_FALSE(play("shot"));
        EXPECT_THAT(messages.texts,
                    ElementsAre("SoundFacadePool.GetFreeElement() - Couldn't hijack an existing sound!"));
    }
    const auto siren = play("siren");
    EXPECT_EQ(&siren->Object(), &place);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second->IsPlaying());
    EXPECT_TRUE(alarm->IsPlaying());
    Game::RunFor(UntilReturned);
    // The displaced shot does not report an end. The siren reports in second place, where the shot
    // had been.
    EXPECT_THAT(completed, ElementsAre("alarm", "siren", "hum"));
    // Loops have a pool of their own with two sources, so the third finds none whatever the
    // one-shots do.
    for (int i = 0; i < 2; ++i) sound->PlayLoopingSFX("hum");
    Messages messages;
    EXPECT_FALSE(sound->PlayLoopingSFX("hum"));
    EXPECT_EQ(messages.texts.back(), "No free elements!");
}

// What a sound calls at its end may take the very source that it is about to give back.
TEST_F(SoundEffectsTest, AnEndingSoundCanStartTheNext) {
    for (const auto& [next, behaviour] : {std::pair("shot", "SoundSpawnBehaviourRetrigger"),  // changes the ending one
                                          std::pair("siren", "SoundSpawnBehaviourBase")}) {   // takes its source
        Ref<AudioSource> following;
        sound->PlayOneShotSFX("shot", {.onCompletedAction = [&](SoundFacadeSoundEffectInfo&) {
                                  following = sound->PlayOneShotSFX(next, {.spawnBehaviour = behaviour});
                              }});
        // The two hums occupy the other sources, so the sound started from the callback has to
        // live in the ending one. The shot is given back after 2.5 s, and at 2.6 s its follower of
        // 0.5 s still plays.
        sound->PlayOneShotSFX("hum"), sound->PlayOneShotSFX("hum");
        Game::RunFor(UntilReturned);
        ASSERT_TRUE(following) << next;
        Messages messages;
        // Two sources are free again and the follower holds the third. If the ending source had
        // been returned to the pool in spite of its new sound, the third hum would find a place.
        sound->PlayOneShotSFX("hum"), sound->PlayOneShotSFX("hum");
        EXPECT_FALSE(sound->PlayOneShotSFX("hum")) << next;  // all three sources are busy
        EXPECT_TRUE(following && following->IsPlaying()) << next;
        Game::RunFor(UntilReturned);
    }
}

// Each further request with a raising behaviour changes the playing hum instead of starting
// another: the pitch goes from 1 to 1.1 to 1.2 and the position runs on. Retriggering starts the
// same source from 0 with its pitch back at 1.
TEST_F(SoundEffectsTest, SpawnBehavioursChangeWhatPlays) {
    const SoundRequest higher{.spawnBehaviour = "SoundSpawnBehaviourIncreasePitch"};
    const auto rising = sound->PlayOneShotSFX("hum", higher);
    Game::RunFor(0.2f);
    sound->PlayOneShotSFX("hum", higher);
    EXPECT_EQ(sound->PlayOneShotSFX("hum", higher), rising);
    EXPECT_FLOAT_EQ(rising->_pitch, 1.2f);
    EXPECT_GT(rising->PlayPosition(), 0.1f);
    EXPECT_EQ(sound->PlayOneShotSFX("hum", {.spawnBehaviour = "SoundSpawnBehaviourIncreaseExistingVolume"}), rising);
    EXPECT_FLOAT_EQ(rising->_volume, 1.1f);
    EXPECT_EQ(sound->PlayOneShotSFX("hum", {.spawnBehaviour = "SoundSpawnBehaviourRetrigger"}), rising);
    EXPECT_EQ(rising->PlayPosition(), 0);
    EXPECT_EQ(rising->_pitch, 1);
    EXPECT_NE(sound->PlayOneShotSFX("hum"), rising);
    sound->StopLoopingAudioByAudioSource(sound->PlayLoopingSFX("hum"));
    sound->PlayLoopingSFX("hum", higher);  // too late: it is over, and returned like any other
    Game::RunFor(UntilReturned);
    // A new loop would still sound after this wait, so finding none shows that the late request
    // neither revived the stopped loop nor began another.
    EXPECT_FALSE(sound->GetPlayingAudioSourceByClipName("drone"));

    // An unknown behaviour is reported, and the sound then plays on a source of its own as if none
    // had been asked for.
    Messages messages;
    const auto another = sound->PlayOneShotSFX("hum", {.spawnBehaviour = "SoundSpawnBehaviourSing"});
    EXPECT_TRUE(another->IsPlaying());
    EXPECT_NE(another, rising);
    EXPECT_THAT(messages.texts, ElementsAre("There is no sound spawn behaviour \"SoundSpawnBehaviourSing\""));
}

// Each way of stopping must reach the hum loop that follows the ship. The shot loop shares none of
// its marks and falls silent only with "all", and the one-shot with the same clip and tag plays on
// in every case.
TEST_F(SoundEffectsTest, LoopsStopByWhatIsKnownOfThem) {
    SceneObject& ship = SceneObject::Create("ship");
    const std::vector<std::pair<const char*, std::function<void()>>> cases = {
        {"all", [&] { sound->StopAllLoopingAudio(); }},
        {"group", [&] { sound->StopAllLoopingAudioByGroupName("hum"); }},
        {"clip", [&] { sound->StopAllLoopingAudioByClipName("drone"); }},
        {"tag", [&] { sound->StopAllLoopingAudioByTag("ship"); }},
        {"target", [&] { sound->StopAllLoopingAudioByTrackedTransform(ship.transform()); }},
    };
    for (const auto& [name, stop] : cases) {
        const auto hum = sound->PlayLoopingSFX("hum", ship.transform(), {.tagName = "ship"});
        const auto other = sound->PlayLoopingSFX("shot");
        const auto oneShot = sound->PlayOneShotSFX("hum", {.tagName = "ship"});
        stop();
        EXPECT_FALSE(hum->IsPlaying()) << name;
        EXPECT_EQ(other->IsPlaying(), name != std::string("all")) << name;
        EXPECT_TRUE(oneShot->IsPlaying()) << name;
        sound->StopLoopingAudioByAudioSource(other);
        EXPECT_FALSE(other->IsPlaying()) << name;
        Game::RunFor(UntilReturned);
        // These two loops fill the pool, so one of them uses the source that the old handle once
        // meant. Both must survive a stop through that handle or through null.
        sound->PlayLoopingSFX("hum"), sound->PlayLoopingSFX("hum");
        sound->StopLoopingAudioByAudioSource(hum);  // an old handle
        sound->StopLoopingAudioByAudioSource(nullptr);
        EXPECT_EQ(AudioSource::Playing().size(), 2u) << name;
        sound->StopAllLoopingAudio();
        Game::RunFor(UntilReturned);
    }
    // Stopping a loop during its delay cancels the start: after 1.5 s the delay of 1 s is long
    // over and nothing sounds.
    const auto late = sound->PlayLoopingSFX("hum", {.delay = 1});
    sound->StopLoopingAudioByAudioSource(late);
    Game::RunFor(1.5f);
    EXPECT_FALSE(late->IsPlaying());
}

// Calling Stop on the source itself does not give it back, however long it rests, so its holder
// can play it again. Only a stop through the facade frees it, and as the other loop still fills
// the second place, the next loop must take this one.
TEST_F(SoundEffectsTest, WhoeverHoldsALoopMayStopItAndPlayItAgain) {
    const auto engine = sound->PlayLoopingSFX("hum");
    engine->Stop();
    Game::RunFor(UntilReturned);
    const auto other = sound->PlayLoopingSFX("hum");
    ASSERT_TRUE(engine);
    engine->Play();
    Game::Step();
    EXPECT_TRUE(engine->IsPlaying() && other->IsPlaying());
    sound->StopLoopingAudioByAudioSource(engine);
    Game::RunFor(UntilReturned);
    EXPECT_TRUE(sound->PlayLoopingSFX("hum"));  // in its place
    EXPECT_FALSE(engine);
}

// The last key in the file lies at 7 with a value of 0.4, yet the loaded curve is 0 at 1, while
// its start stays at 1.
TEST_F(SoundEffectsTest, ACurveOfOnesOwnEndsInSilence) {
    assets.Write("data/Far.json", R"({"AudioSourceSettingsAsset": {"_data": {"_volumeRolloff": "CUSTOM",
        "_customRolloffCurve": {"keys": [[0, 1, 0, 0], [0.5, 0.8, 0, 0], [7, 0.4, 0, 0]]}}}})");
    const Curve& curve = Resources::Load<AudioSourceSettingsAsset>("Far")->_pData()._customRolloffCurve;
    EXPECT_EQ(curve.At(0), 1);
    EXPECT_EQ(curve.At(1), 0);
}

TEST_F(SoundEffectsTest, SoundsAreFoundByTagAndClip) {
    SoundFacade::Sources found{nullptr};
    const auto loop = sound->PlayLoopingSFX("hum", {.tagName = "a"});
    sound->GetAllPlayingAudioSourcesByTag("a", found);
    EXPECT_THAT(found, ElementsAre(Ref<AudioSource>(), loop));
    const auto silent = sound->PlayOneShotSFX("mute");
    // One-shots are listed before loops, although this one starts after the loop, and the searches
    // for a single source return it first too.
    const auto oneShot = sound->PlayOneShotSFX("hum", {.tagName = "a"});
    sound->GetAllPlayingAudioSourcesByTag("a", found);
    EXPECT_THAT(found, ElementsAre(oneShot, loop));
    sound->GetAllPlayingAudioSourcesByClipName("drone", found);
    EXPECT_THAT(found, ElementsAre(oneShot, loop));
    EXPECT_EQ(sound->GetPlayingAudioSourceByClipName("drone"), oneShot);
    EXPECT_EQ(sound->GetPlayingAudioSourceByTag("a"), oneShot);
    EXPECT_FALSE(sound->GetPlayingAudioSourceByClipName(""));  // not the source without a clip
    EXPECT_EQ(sound->GetPlayingAudioSourceByTag(""), silent);
}

// Loading the empty scene removes the one that the facade came from, but both the facade and its
// playing loop must remain.
TEST_F(SoundEffectsTest, SoundsOutliveTheirScene) {
    const auto loop = sound->PlayLoopingSFX("hum");
    Scenes::LoadNow("Next");
    Game::Step();
    ASSERT_TRUE(SoundFacade::_pExists());
    EXPECT_TRUE(loop->IsPlaying());
}

}  // namespace
