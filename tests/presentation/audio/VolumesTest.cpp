/*
 * Sets levels, mutes, multipliers and fades on the sound facade's mixer groups and reads the
 * outcome back from the mixer's exposed parameters, which hold decibels. Level and mute are stored
 * in the current save slot, while multipliers and fades lie on top and leave the level as it is.
 * Changes over time need the game to run, so the tests step it and compare values on the way and
 * at the end.
 */
#include "SoundParty.h"
#include "persistence/SaveSlotFacade.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"

using TovakEngine::SaveSlotFacade;

namespace {

using VolumesTest = SoundParty;
using Group = SoundFacade::eGroup;
using testing::ElementsAre;

// Decibels are 20 times the base-10 logarithm of the level, so 0.5 gives -6.02. Zero has no
// logarithm and is kept as 0.0001, which gives -80, and 1.5 is cut to 1.
TEST_F(VolumesTest, VolumesAreWrittenInDecibels) {
    struct Case {
        float wanted, kept, decibels;
    };
    for (const auto& [wanted, kept, decibels] :
         {Case{0, 0.0001f, -80}, Case{0.5f, 0.5f, -6.0206f}, Case{1, 1, 0}, Case{1.5f, 1, 0}}) {
        sound->SetVolumeLevel(Group::SFX_GUI, wanted);
        EXPECT_EQ(sound->GetVolumeLevel(Group::SFX_GUI), kept);
        EXPECT_NEAR(Volume("SFXGUIVolume"), decibels, 1e-3f);
    }
    sound->SetVolumeLevel(Group::SFX_GUI, 0.5f);
    // Muting writes -80 but keeps the level, so unmuting returns to 0.5 without setting it again.
    sound->MuteGroup(Group::SFX_GUI, true);
    EXPECT_EQ(Volume("SFXGUIVolume"), -80);
    sound->MuteGroup(Group::SFX_GUI, false);
    EXPECT_NEAR(Volume("SFXGUIVolume"), -6.0206f, 1e-3f);
    Messages messages;
    EXPECT_EQ(SoundFacade::GetVolumeExposedParameterNameForMixerGroup(Group::NUM_CHANNELS), "");
    EXPECT_THAT(messages.texts, ElementsAre("Unsupported case: NUM_CHANNELS"));
}

TEST_F(VolumesTest, EachSaveSlotHasItsVolumes) {
    SaveSlotFacade::SetCurrentSlot(0, false);
    sound->SetVolumeLevel(Group::MUSIC_MASTER, 0.25f);
    sound->MuteGroup(Group::SFX_GAME, true);
    // The last argument keeps this change out of the save slot, hence no "sfv_0" afterwards.
    sound->SetVolumeLevel(Group::MASTER, 0.5f, false);
    EXPECT_EQ(SaveSlotFacade::GetFloat("sfv_1"), 0.25f);
    EXPECT_EQ(SaveSlotFacade::GetInt("sfm_4"), 1);
    EXPECT_FALSE(SaveSlotFacade::HasKey("sfv_0"));
    SaveSlotFacade::SetCurrentSlot(1, false);
    // The facade takes up the values of the new slot while the game runs. Slot 1 has none, so each
    // group is at 1 and unmuted.
    Game::RunFor(0.1f);
    for (const auto group : {Group::MASTER, Group::MUSIC_MASTER, Group::SFX_GAME}) {
        EXPECT_EQ(sound->GetVolumeLevel(group), 1);
        EXPECT_FALSE(sound->IsGroupMuted(group));
        EXPECT_EQ(Volume(SoundFacade::GetVolumeExposedParameterNameForMixerGroup(group).c_str()), 0);
    }
    // The 7 is written behind the facade's back, so the slot must be left and entered again to
    // have it read. It then counts as 1.
    SaveSlotFacade::SetFloat("sfv_1", 7);  // from a damaged file
    SaveSlotFacade::SetCurrentSlot(0, false);
    Game::RunFor(0.1f);
    EXPECT_EQ(sound->GetVolumeLevel(Group::MUSIC_MASTER), 0.25f);
    EXPECT_TRUE(sound->IsGroupMuted(Group::SFX_GAME));
    SaveSlotFacade::SetCurrentSlot(1, false);
    Game::RunFor(0.1f);
    EXPECT_EQ(sound->GetVolumeLevel(Group::MUSIC_MASTER), 1);
}

// The multiplier fades from 1 to 3 in two real seconds, so it is 2 after one second even at time
// scale 0. Three times the volume is 9.54 dB. On removal it fades back to 1 before its reference
// lapses.
TEST_F(VolumesTest, AMultiplierComesAndGoesOverTime) {
    const auto louder = sound->AddVolumeMultiplier(Group::MUSIC_MASTER, 3, 2);
    Time::SetScale(0);
    Game::RunFor(1);
    EXPECT_NEAR(louder->_pVolume(), 2, 0.05f);
    Game::RunFor(1.1f);
    EXPECT_NEAR(Volume("MusicMasterVolume"), 9.5424f, 1e-3f);
    EXPECT_EQ(sound->GetVolumeLevel(Group::MUSIC_MASTER), 1);
    sound->RemoveVolumeMultiplier(Group::MUSIC_MASTER, louder, 2);
    Game::RunFor(1);
    EXPECT_NEAR(louder->_pVolume(), 2, 0.05f);
    Game::RunFor(1.1f);
    EXPECT_FALSE(louder);
    EXPECT_EQ(Volume("MusicMasterVolume"), 0);
}

// A screen that is left while its music still becomes louder.
TEST_F(VolumesTest, TheLatestFadeOfAMultiplierCounts) {
    const auto louder = sound->AddVolumeMultiplier(Group::MUSIC_MASTER, 3, 2);
    Game::RunFor(1);
    // The rise has reached 2 here. Removal starts from there, not from 3, so half of its one
    // second later the value is 1.5.
    sound->RemoveVolumeMultiplier(Group::MUSIC_MASTER, louder, 1);
    Game::RunFor(0.5f);
    EXPECT_NEAR(louder->_pVolume(), 1.5f, 0.05f);
    Game::RunFor(0.6f);
    EXPECT_FALSE(louder);
    EXPECT_EQ(Volume("MusicMasterVolume"), 0);

    const auto removed = sound->AddVolumeMultiplier(Group::MUSIC_MASTER, 3, 2);
    Game::RunFor(1);
    sound->RemoveVolumeMultiplier(Group::MUSIC_MASTER, removed);
    const auto next = sound->AddVolumeMultiplier(Group::MUSIC_MASTER, 0.5f);
    // Removing the same multiplier twice must not touch the one added in between.
    sound->RemoveVolumeMultiplier(Group::MUSIC_MASTER, removed);
    Game::RunFor(2);
    EXPECT_EQ(next->_pVolume(), 0.5f);
}

// Ten fades can run at once. The eleventh multiplier has its full effect immediately, and its
// removal is immediate too while the ten are still under way.
TEST_F(VolumesTest, AnEleventhFadeEndsAtOnce) {
    std::vector<Ref<SoundFacade::VolumeMultiplier>> multipliers;
    for (int i = 0; i < 11; ++i) multipliers.push_back(sound->AddVolumeMultiplier(Group::SFX_GUI, 0.5f, 1));
    EXPECT_EQ(multipliers[9]->_pVolume(), 1);
    EXPECT_EQ(multipliers[10]->_pVolume(), 0.5f);
    sound->RemoveVolumeMultiplier(Group::SFX_GUI, multipliers[10], 1);
    EXPECT_FALSE(multipliers[10]);
}

TEST_F(VolumesTest, TheGamesEffectsFadeOutUntilTheNextScene) {
    sound->FadeGameSFXOut(1);
    Game::RunFor(0.5f);
    EXPECT_LT(Volume("SFXGameVolume"), -5);
    EXPECT_GT(Volume("SFXGameVolume"), -40);
    sound->FadeGameSFXOut(0);
    EXPECT_EQ(Volume("SFXGameVolume"), -80);
    Game::Step();
    EXPECT_EQ(Volume("SFXGameVolume"), -80);
    Scenes::LoadNow("Next");
    Game::Step();
    EXPECT_EQ(Volume("SFXGameVolume"), 0);
    // With false the fade outlasts a scene change, and only the reset ends it.
    sound->FadeGameSFXOut(0.5f, false);
    Game::RunFor(0.6f);
    Scenes::LoadNow("Next");
    Game::Step();
    EXPECT_EQ(Volume("SFXGameVolume"), -80);
    sound->ResetGameSFXFade();
    EXPECT_EQ(Volume("SFXGameVolume"), 0);
}

}  // namespace
