/*
 * Follows music through the facade's two tracks: a new piece starts on the track that is not in
 * use while the other fades out or stops. Fades move the volumes of the mixer groups, from -80 for
 * silence to 0 for full, whereas a piece's own volume and pan are set on its AudioSource.
 * OnMusicInfoChanged tells of each change of the present piece, and the tests compare that history
 * with what the tracks do.
 */
#include "SoundParty.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerTrophyRoad.h"
#include "ui/BackgroundMusic.h"

namespace {

using testing::ElementsAre;

// Notes the name of each new piece in changes, and "" when the music ends.
struct MusicTest : SoundParty {
    MusicTest() {
        sound->OnMusicInfoChanged.Add([this](const Ref<SoundFacadeMusicInfo>& music) {
            changes.push_back(music ? music->_pMusicGroupName() : "");
        });
    }
    // Expects the facade to have children named Music1 and Music2; another number would have no
    // object to look into.
    const AudioSource& Track(int number) {
        return *sound->transform().FindChild("Music" + std::to_string(number))->Object().Get<AudioSource>();
    }
    std::vector<std::string> changes;
};

TEST_F(MusicTest, EachPieceStartsOnTheOtherTrack) {
    EXPECT_EQ(Volume("Music1Volume"), -80);
    sound->PlayMusic("calm");
    EXPECT_EQ(Volume("Music1Volume"), 0);
    EXPECT_EQ(Track(1)._output->GroupName(), "Music1");
    EXPECT_EQ(Track(1)._volume, 0.5f);
    EXPECT_EQ(Track(1)._pan, -0.25f);
    Game::RunFor(4);
    EXPECT_TRUE(Track(1).IsPlaying());
    // Asking for the present piece changes nothing, even with a fade: the second track stays
    // silent.
    sound->PlayMusic("calm", 1);
    EXPECT_FALSE(Track(2).IsPlaying());
    // The last argument turns looping off, so this piece is over within the four seconds below,
    // while "calm" was still playing after as long.
    sound->PlayMusic("wild", 0, false, false);
    EXPECT_FALSE(Track(1).IsPlaying());
    EXPECT_EQ(Volume("Music1Volume"), -80);
    EXPECT_EQ(Volume("Music2Volume"), 0);
    Game::RunFor(4);
    EXPECT_FALSE(Track(2).IsPlaying());
    sound->PlayMusic("wild");  // over, but still the present one
    EXPECT_FALSE(Track(1).IsPlaying());
    // The third argument starts the present piece anew, on the other track, and this is announced
    // again. Hence "wild" stands twice in changes.
    sound->PlayMusic("wild", 0, true);
    EXPECT_TRUE(Track(1).IsPlaying());
    Messages messages;
    sound->PlayMusic("opera");
    std::erase_if(messages.texts, [](const std::string& text) { return !text.starts_with("No Music"); });
    EXPECT_THAT(messages.texts, ElementsAre("No Music with Group ID Key: opera"));
    EXPECT_THAT(changes, ElementsAre("calm", "wild", "wild"));
}

TEST_F(MusicTest, AFadeBeginsWhereTheLastOneStood) {
    sound->PlayMusic("calm", 1);
    EXPECT_EQ(Volume("Music1Volume"), -80);
    // Half of the fade. A straight line from -80 to 0 would be at -40 here; the volume has to be
    // above that, so the fade rises faster at first.
    Game::RunFor(0.5f);
    const float calm = Volume("Music1Volume");
    EXPECT_GT(calm, -40);
    EXPECT_LT(calm, -1);
    sound->PlayMusic("wild", 1);
    // The fade out begins at the volume reached so far; a jump to 0 first would be heard.
    EXPECT_EQ(Volume("Music1Volume"), calm);
    Game::Step();
    EXPECT_NEAR(Volume("Music1Volume"), calm, 1);
    EXPECT_TRUE(Track(1).IsPlaying());
    EXPECT_TRUE(Track(2).IsPlaying());
    Game::RunFor(1.1f);
    EXPECT_FALSE(Track(1).IsPlaying());
    EXPECT_EQ(Volume("Music1Volume"), -80);
    EXPECT_EQ(Volume("Music2Volume"), 0);
    sound->PlayMusic("calm", 1);
    // "calm" is on the first track and "wild" still fades out on the second, which "none" now
    // takes over.
    sound->PlayMusic("none", 1);  // silence, not the rest of what its track played
    EXPECT_FALSE(Track(2).IsPlaying());
}

TEST_F(MusicTest, MusicThatFadesOutStaysThePresentOneUntilItsEnd) {
    sound->PlayMusic("calm");
    sound->FadeMusicOut(2);
    Game::RunFor(1);
    // The piece counts as present during its fade, so this request is ignored and the fade goes on
    // to its end at two seconds.
    sound->PlayMusic("calm");
    EXPECT_EQ(sound->_pMusicInfo()->_pMusicGroupName(), "calm");
    Game::RunFor(1.1f);
    EXPECT_FALSE(sound->_pMusicInfo());
    EXPECT_FALSE(Track(1).IsPlaying());
    EXPECT_EQ(Volume("Music1Volume"), -80);
    sound->PlayMusic("wild", 1);
    // Cuts off a fade in that has just begun. The two seconds that follow show that it does not go
    // on and that no further change is announced.
    sound->FadeMusicOut(0);
    EXPECT_EQ(Volume("Music1Volume"), -80);
    Game::RunFor(2);
    EXPECT_THAT(changes, ElementsAre("calm", "", "wild", ""));
}

TEST_F(MusicTest, WhoHearsOfNewMusicCanPlayOther) {
    // Plays other music from within the announcement, while the outer PlayMusic has not returned.
    // The outer call must not then finish setting up "calm" over "wild": one track plays, with
    // volume 1 and not 0.5.
    sound->OnMusicInfoChanged.Add([this](const Ref<SoundFacadeMusicInfo>& music) {
        if (music && music->_pMusicGroupName() == "calm") sound->PlayMusic("wild");
    });
    sound->PlayMusic("calm");
    EXPECT_EQ(sound->_pMusicInfo()->_pMusicGroupName(), "wild");
    EXPECT_EQ(Track(1).IsPlaying() + Track(2).IsPlaying(), 1);
    EXPECT_EQ((Track(1).IsPlaying() ? Track(1) : Track(2))._volume, 1);  // that of "wild"
}

TEST_F(MusicTest, EveryArenaHasItsMusic) {
    BackgroundMusic& music = SceneObject::Create("music").Add<BackgroundMusic>();
    SceneObject::Create("second").Add<BackgroundMusic>();
    EXPECT_EQ(BackgroundMusic::_pInstance(), &music);
    // Gives the trophy road a level, so that there is an arena to choose music for when no event
    // is running.
    assets.Write("data/ControllerTrophyRoad.json",
                 R"({"ControllerTrophyRoad": {"_trophyLevels": [{"_pArenaId": "FROZEN_SHORES"}]}})");
    Messages messages;
    music.SetBackgroundMusic(true, 1);
    music.SetBackgroundMusic(false, 1);
    ControllerGameEvent& event = SceneObject::Create("event").Add<ControllerGameEvent>();
    event._pCurrentEventData({eArena::SUNKEN_RUINS, "", {}});
    music.SetBackgroundMusic(true, 1);
    event._pCurrentEventData({eArena::NUM_ARENAS, "", {}});
    music.SetBackgroundMusic(true, 1);
    std::erase_if(messages.texts, [](const std::string& text) { return !text.starts_with("No Music"); });
    // The facade knows none of these pieces, so its complaints show which names were asked for.
    // Four calls leave three complaints: one of them asks for no unknown piece.
    EXPECT_THAT(messages.texts, ElementsAre("No Music with Group ID Key: MUSIC_BUCCANEERS_SONG_2MIN_LOOP",
                                            "No Music with Group ID Key: MUSIC_DRUNKEN_SAILORS_TAVERN_30S_LOOP",
                                            "No Music with Group ID Key: MUSIC_PIRATE_THEME_1MIN_LOOP"));
}

}  // namespace
