/*
 * Plays the sounds that ship with the game through the real facade and checks that each can be
 * loaded, is as long as it claims and is not silent. The fixture starts an empty scene with the
 * SoundFacade template in it and fails a test that leaves a problem in the log. Other tests crowd
 * the facade with many sounds at once, and one runs the script that renders sounds, without a
 * game.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "Messages.h"
#include "Programs.h"
#include "TestSaves.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/audio/SoundReader.h"
#include "runtime/core/Game.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "ui/BackgroundMusic.h"

namespace {

struct PackagedSoundsTest : testing::Test {
    PackagedSoundsTest() {
        // Must be open while the game starts, as it holds the scene "Quiet". The empty scene keeps
        // other objects from making sounds.
        const auto scenes = AssetBundle::Open(R"({"Quiet": {"objects": []}})");
        Game::Start("Quiet");
        Clone(Resources::Load<SceneObject>("SoundFacade"));
        Game::RunFor(0.1f);
    }
    ~PackagedSoundsTest() override {
        // Applies to every test of this fixture, so one that provokes a problem has to clear it.
        // It comes before the stop, so messages from shutting down do not count.
        EXPECT_THAT(messages.problems, testing::ElementsAre());
        Game::Stop();
    }

    // Packed files tell their length before they are unpacked.
    static void ExpectSound(const std::string& path) {
        const auto* clip = Resources::Load<AudioClip>(path);
        ASSERT_TRUE(clip) << path;
        const auto moments = size_t(std::lround(clip->Length() * float(clip->Rate())));
        // Asks for 1000 samples more than the stated length, so a longer clip is noticed too. Half
        // a second at 44100 must give 22050, one more or less, although 23050 were asked for.
        const std::vector<int16_t> samples = SoundReader(*clip, true).Read(moments + 1000);
        EXPECT_NEAR(double(samples.size()), double(moments), 1) << path;
        EXPECT_GT(*std::ranges::max_element(samples), 2000) << path;
    }

    const TestSaves saves;
    Messages messages;
};

TEST_F(PackagedSoundsTest, EveryGroupHasItsClips) {
    std::set<std::string> names;
    for (const std::string& path : Resources::TemplatesBelow("Sounds")) {
        const auto object = Resources::ReadJson("templates/" + path + ".json");
        const auto& groups = object->Member("components")->Elements()[0]->Member("SoundFacadeGroups");
        // A template may lack effects or music; the missing member is then false and its loop is
        // left out.
        if (const auto& effects = groups->Member("_soundEffectGroups"))
            for (const auto& group : effects->Elements()) {
                EXPECT_TRUE(names.insert(group->Member("_soundGroupName")->Text()).second) << *names.rbegin();
                EXPECT_FALSE(group->Member("_audioClips")->Elements().empty());
                for (const auto& clip : group->Member("_audioClips")->Elements()) ExpectSound(clip->Text());
            }
        if (const auto& music = groups->Member("_music"))
            for (const auto& piece : music->Elements()) {
                const std::string name = piece->Member("musicGroupName")->Text();
                // Music is checked by playing it, since clip, title and artist are taken from the
                // facade's info on the present piece.
                SoundFacade::_pInstance()->PlayMusic(name);
                const auto& info = *SoundFacade::_pInstance()->_pMusicInfo();
                ASSERT_TRUE(info.GetClip()) << name;
                ExpectSound(info.GetClip()->Name());
                for (const auto& text : {info._pTrackTitle(), info._pTrackArtist()})
                    EXPECT_THAT(text, testing::AllOf(testing::Ne(""), testing::Not(testing::HasSubstr("MISSING"))))
                        << name;
            }
    }
    // Without this the test would pass if no templates were found, as the loops would check
    // nothing.
    EXPECT_GT(names.size(), 50u);
}

TEST_F(PackagedSoundsTest, AToneThatSlidesBeginsWithoutACrack) {
    const auto& sail = *Resources::Load<AudioClip>("loading/set_sail");
    // A first sample far from zero is a jump from silence, which is heard as a crack.
    EXPECT_LT(std::abs(SoundReader(sail, true).Read(1)[0]), 1000);
}

TEST(SoundRecipesTest, NoSoundIsCutOffWhereThereIsTooLittleRoomToMakeIt) {
    // With the signal ignored, writing beyond the limit returns an error instead of killing the
    // process, so the script has to notice it and exit with a failure. Only then is "failed"
    // printed.
    const std::string output = OutputOf(R"(folder=$(mktemp -d)
        trap "" XFSZ; ulimit -f 100  # as on a full disk; the finished sound would have room
        scripts/render_sound.sh assets/sounds/interface/GUI_UNLOCK.txt "$folder/cut.ogg" 2>/dev/null || echo failed
        rm -r "$folder")");
    EXPECT_EQ(output, "failed\n");
}

// Each ship fires a broadside of three every second; all around it splashes, splinters and rows.
TEST_F(PackagedSoundsTest, AFightOf16ShipsIsHeardAndItsExplosionsFirst) {
    const auto play = [](const char* group) {
        return bool(SoundFacade::_pInstance()->PlayOneShotSFX(group, Vec3(5, 0, 5)));
    };
    // Spreads the ships over the second: at tenths 3, 13, 23 and so on ships 3 and 13 fire. Each
    // ship fires once a second, which makes 16 times 3 sounds a second.
    for (int tenth = 0; tenth < 50; ++tenth) {
        for (int ship = tenth % 10; ship < 16; ship += 10)
            for (const char* group : {"GAME_CANNON_FIRE", "GAME_IMPACT_WOOD", "GAME_SPLASH_SMALL"})
                EXPECT_TRUE(play(group)) << group << " after " << tenth << " tenths of a second";
        Game::RunFor(0.1f);
    }
    // Takes up all the voices that cannons can get, until one is refused. The explosion and the
    // beep must still be heard after that.
    while (SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE"))
        ;
    EXPECT_TRUE(play("GAME_EXPLODE_LARGE"));
    EXPECT_TRUE(play("GUI_COUNTDOWN_BEEP_HIGH"));
    EXPECT_THAT(messages.problems, testing::ElementsAre(testing::HasSubstr("Couldn't hijack")));
    // The refusal was expected; left in the list it would fail the test in the destructor.
    messages.problems.clear();
}

TEST_F(PackagedSoundsTest, AHoardThatSpillsIsNoLouderThanAHandful) {
    // All thirty are asked for in the same frame. Some must be heard, but fewer than ten sources
    // may be playing shortly after.
    for (int coin = 0; coin < 30; ++coin) SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP", Vec3(5, 0, 5));
    Game::RunFor(0.25f);
    EXPECT_THAT(AudioSource::Playing().size(), testing::AllOf(testing::Gt(0u), testing::Lt(10u)));
}

TEST_F(PackagedSoundsTest, TheInterfaceAndAllArenasAreHeard) {
    for (const auto sound : Enum<ScreenBaseProject<>::eGuiSounds>::Values())
        EXPECT_TRUE(ScreenBaseProject<>::PlayGuiSound(sound)) << ToText(sound);
    auto& music = SceneObject::Create("music").Add<BackgroundMusic>();
    const auto road = ControllerTrophyRoad::_pInstance();
    for (const auto& level : road->_pTrophyLevels()) {
        // Awards the difference, which brings the count exactly to the start of the level: from
        // 100 trophies to a level that starts at 300 it awards 200.
        road->AwardTrophies(level._pStartRange - ControllerPlayerProfile::_pTrophyCount());
        // Nothing is compared here; a problem logged while choosing the music fails the test in
        // the destructor.
        music.SetBackgroundMusic(false, 0);
    }
}

}  // namespace
