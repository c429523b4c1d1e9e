#include <gmock/gmock.h>

#include "Messages.h"
#include "TestSaves.h"
#include "presentation/audio/BackgroundMusic.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/core/Game.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"

namespace {

struct PackagedSoundsTest : testing::Test {
    PackagedSoundsTest() {
        const auto scenes = AssetBundle::Open(R"({"Quiet": {"objects": []}})");
        Game::Start("Quiet");
        Clone(Resources::Load<SceneObject>("SoundFacade"));
        Game::RunFor(0.1f);
        const auto object = Resources::ReadJson("templates/SoundFacade.json");
        authored = object->Member("components")->Elements()[0]->Member("SoundFacade");
    }
    ~PackagedSoundsTest() override {
        EXPECT_THAT(messages.problems, testing::ElementsAre());
        Game::Stop();
    }

    const TestSaves saves;
    Messages messages;
    std::shared_ptr<JsonNode> authored;
};

TEST_F(PackagedSoundsTest, EveryGroupHasItsClips) {
    for (const auto& group : authored->Member("_soundEffectGroups")->Elements()) {
        EXPECT_FALSE(group->Member("_audioClips")->Elements().empty());
        for (const auto& clip : group->Member("_audioClips")->Elements())
            EXPECT_TRUE(Resources::Load<AudioClip>(clip->Text())) << clip->Text();
    }
    for (const auto& music : authored->Member("_music")->Elements()) {
        const std::string name = music->Member("musicGroupName")->Text();
        SoundFacade::_pInstance()->PlayMusic(name);
        const auto& info = *SoundFacade::_pInstance()->_pMusicInfo();
        EXPECT_TRUE(info.GetClip()) << name;
        for (const auto& text : {info._pTrackTitle(), info._pTrackArtist()})
            EXPECT_THAT(text, testing::AllOf(testing::Ne(""), testing::Not(testing::HasSubstr("MISSING")))) << name;
    }
}

TEST_F(PackagedSoundsTest, TheInterfaceAndAllArenasAreHeard) {
    for (const auto sound : Enum<ScreenBaseProject<>::eGuiSounds>::Values())
        EXPECT_TRUE(ScreenBaseProject<>::PlayGuiSound(sound)) << ToText(sound);
    auto& music = SceneObject::Create("music").Add<BackgroundMusic>();
    const auto road = ControllerTrophyRoad::_pInstance();
    for (const auto& level : road->_pTrophyLevels()) {
        road->AwardTrophies(level._pStartRange - ControllerPlayerProfile::_pTrophyCount());
        music.SetBackgroundMusic(false, 0);
    }
}

}  // namespace
