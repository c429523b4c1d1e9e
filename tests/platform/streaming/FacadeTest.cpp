// What a change of player does to save slots, language and screens.
#include "Messages.h"
#include "MoodySdk.h"
#include "TestSaves.h"
#include "engine/core/InitialisationFacade.h"
#include "persistence/UserTrackingFacade.h"
#include "platform/streaming/SaveDataBackend_VistrelCloudSave.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/TestScreens.h"
#include "runtime/core/Scenes.h"
#include "ui/frontend/ScreenTitleLogin.h"

using namespace TovakEngine;
using testing::ElementsAre, testing::HasSubstr;
using Status = MoodySdk::Status;

namespace {

// A base and not a member, because bases are built in the order they are named: the folder for
// saves is there before ScreensTest begins and is removed after it has ended.
struct WithSaves {
    TestSaves saves;
};

struct VistrelFacadeTest : WithSaves, ScreensTest {
    VistrelFacadeTest() {
        // Settles the language of the system, whatever machine the tests run on. Without it the
        // checks for EN and GB would depend on the developer.
        setenv("LC_ALL", "en_GB.UTF-8", 1);
        for (const char* folder : {"templates", "texts", "pictures", "models", "data"}) assets.UsePackaged(folder);
        // Has to come before the VistrelFacade is cloned, so that the service it asks for is the
        // moody one.
        MoodySdk::Use();
        // Both kinds of news go into one text, so a test sees their order and number too. With
        // nobody playing the id is empty and the entry reads "played by ; ".
        VistrelFacade::_OnLoggedInProfileChanged.Add(
            [this] { events += "played by " + VistrelFacade::_pLoggedInProfile().gamerProfileId + "; "; });
        VistrelFacade::_OnCurrentLanguageChanged.Add([this] { events += "language; "; });
    }

    // Stopping here lets the last saves and news happen while events and the folder for saves
    // still exist.
    ~VistrelFacadeTest() override { Game::Stop(); }

    // Brings the game to where the slot can be played, lets one more frame pass and forgets the
    // news of the start, so a test sees what it caused itself. A failed ASSERT leaves this helper
    // and not the test that called it.
    void StartService() {
        Clone(Resources::Load<SceneObject>("VistrelFacade"));
        ASSERT_TRUE(StepUntil(IsPlayable));
        Game::Step();
        events.clear();
    }
    // One frame is enough for the change to be noticed, but not for a slot to load; IsPlayedBy()
    // waits for that.
    void Play(const std::string& profile, const std::string& language = "", const std::string& country = "") {
        MoodySdk::Play(profile, language, country);
        Game::Step();
    }
    // That, and nothing else, is told since it was asked last.
    bool IsPlayedBy(const std::string& profile) {
        // The whole text is compared, so news of a second player or of a language makes it differ,
        // and the wait ends in false. It is cleared afterwards, ready for the next question.
        const bool isSo = StepUntil([&] { return events == "played by " + profile + "; "; });
        events.clear();
        return isSo;
    }

    std::string events;
};

TEST_F(VistrelFacadeTest, TheFirstStartMakesAProfileWithASlot) {
    Messages messages;
    // Cloned by hand and not with StartService(), which would pass over the unfinished state and
    // clear the first news.
    Clone(Resources::Load<SceneObject>("VistrelFacade"));
    EXPECT_FALSE(InitialisationFacade::_pInstance()->_pHasFinished());
    EXPECT_TRUE(StepUntil([] { return InitialisationFacade::_pInstance()->_pHasFinished(); }));
    EXPECT_EQ(Preferences::GetText("PVrxF_PIL"), "LOCAL");
    EXPECT_EQ(SaveSlotFacade::_pCurrentSlot(), 0);
    EXPECT_EQ(UserTrackingFacade::_pUserID(), "LOCAL");
    EXPECT_TRUE(StepUntil(IsPlayable));
    // The name holds a letter outside ASCII and a bar. In the file they appear as %c3%ab, the two
    // UTF-8 bytes of the letter, and as %7c.
    SaveSlotFacade::SetString("name", "Zoë|");
    SaveSlotFacade::SaveCurrentSlot();
    EXPECT_TRUE(StepUntil([] { return !SaveSlotFacade::_pIsCurrentSlotSaving(); }));
    EXPECT_THAT(Files::ReadText(saves.folder / "CloudSave/LOCAL/MAIN").value_or(""),
                HasSubstr("name=STRING~Zo%c3%ab%7c"));
    EXPECT_EQ(events, "played by LOCAL; ");
    const auto& locale = dynamic_cast<MoodySdk&>(Vistrel::SdkProvider::GetSdk())._pLocale();
    // The system's en_GB.UTF-8 reaches the service split into "en" and "GB", without the encoding.
    EXPECT_EQ(locale.language + locale.country, "enGB");
    EXPECT_THAT(messages.problems, ElementsAre());

    // A second facade reports the problem and is gone after the next frame, while the first stays
    // logged in.
    const Ref<VistrelFacade> second = SceneObject::Create("second").Add<VistrelFacade>();
    EXPECT_THAT(messages.problems, ElementsAre("[VistrelFacade] Singleton instance already exists"));
    Game::Step();
    EXPECT_FALSE(second);
    EXPECT_TRUE(VistrelFacade::_pIsLoggedIn());
}

TEST_F(VistrelFacadeTest, EachProfileKeepsItsSlot) {
    StartService();
    // LOCAL has slot 0, so the first new profile gets 1.
    Play("anne");
    EXPECT_EQ(SaveSlotFacade::_pCurrentSlot(), 1);
    // A forgotten profile leaves an X in its place in the list. Were it taken out, anne would move
    // from 1 to 0 and find another's slot. Forgetting an unknown profile changes nothing.
    VistrelFacade::ForgetProfileId("LOCAL");
    VistrelFacade::ForgetProfileId("nobody");
    Play("bess");
    EXPECT_EQ(SaveSlotFacade::_pCurrentSlot(), 2);
    Play("anne");
    EXPECT_EQ(SaveSlotFacade::_pCurrentSlot(), 1);
    EXPECT_EQ(Preferences::GetText("PVrxF_PIL"), "X|anne|bess");
    // With nobody playing there is no slot, which is told as -1.
    Play("");
    EXPECT_EQ(SaveSlotFacade::_pCurrentSlot(), -1);
    EXPECT_FALSE(VistrelFacade::_pIsLoggedIn());
}

TEST_F(VistrelFacadeTest, AChangeOfPlayerIsToldWhenTheSlotIsThere) {
    StartService();
    // From here on the service holds its answers back, so the slots of anne and bess stay on their
    // way until the test lets them go.
    MoodySdk::answersAtOnce = false;
    SaveSlotFacade::SetCurrentSlot(0, true);  // its news is still on the way
    Play("anne");
    // Bess takes over before anne's slot has come, so anne must not be told of at all.
    Play("bess");
    for (int i = 0; i < 5; ++i) Game::Step();
    EXPECT_EQ(events, "");
    MoodySdk::answersAtOnce = true;
    while (MoodySdk::IsBusy()) MoodySdk::Answer();
    // The condition writes coins in every frame until the change is told. They belong to the slot
    // before, and the check for "coins" below shows that they did not slip into that of bess.
    EXPECT_TRUE(StepUntil([&] {
        if (events.empty()) SaveSlotFacade::SetInt("coins", 500);  // won in the match that was up when she came
        return !events.empty();
    }));
    EXPECT_TRUE(IsPlayedBy("bess"));
    EXPECT_FALSE(SaveSlotFacade::HasKey("coins"));
    for (int i = 0; i < 5; ++i) Game::Step();
    EXPECT_EQ(events, "");
    // Without a player there is no slot to wait for, so the news is there after the single frame
    // of Play().
    Play("");
    EXPECT_EQ(events, "played by ; ");
}

TEST_F(VistrelFacadeTest, TheLanguageIsThatOfTheProfile) {
    StartService();
    const auto& language = LocalisationFacade::Instance().language();
    EXPECT_EQ(language, "EN");
    // The profile stays LOCAL while its language changes, so there is news of the language and
    // none of a player.
    Play("LOCAL", "fr", "FR");
    EXPECT_EQ(language, "FR");
    Play("LOCAL", "es");
    EXPECT_EQ(language, "ES");
    EXPECT_EQ(events, "language; language; ");
    // Empties the language the service was told, so that the last check can succeed only if it is
    // told again.
    Vistrel::VistrelSdk::SetLocale({});
    // A country without a language does not make the game French; it falls back to the language of
    // the system, which is en.
    Play("LOCAL", "", "FR");
    EXPECT_EQ(language, "EN");
    EXPECT_EQ(dynamic_cast<MoodySdk&>(Vistrel::SdkProvider::GetSdk())._pLocale().language, "en");
}

TEST_F(VistrelFacadeTest, TheButtonShowsOnScreensThatWantItUnlessTheSlotIsBusy) {
    TestScreen &home = Make("Home"), &match = Make("Match");
    // The member is set by its name through reflection. Match is left as it is and so wants no
    // button.
    TypeOf(home)
        .FindMember("_vistrelButtonPosition")
        ->Set(PlaceOf(home), Value(ProjectVistrelController::EVistrelButtonPosition::TOP_LEFT));
    StartService();
    Show(home);
    EXPECT_TRUE(MoodySdk::showsButton);
    Show(match);
    EXPECT_FALSE(MoodySdk::showsButton);
    Show(home);
    MoodySdk::answersAtOnce = false;
    // The answer is held back, so the slot stays busy, and the button must be gone at once,
    // without a frame in between.
    SaveSlotFacade::SaveCurrentSlot();
    EXPECT_FALSE(MoodySdk::showsButton);
    // Ends the save. The button may take some frames to come back, hence the wait.
    MoodySdk::Answer();
    MoodySdk::answersAtOnce = true;
    EXPECT_TRUE(StepUntil([] { return MoodySdk::showsButton; }));
    EXPECT_FALSE(ProjectVistrelController::GetVistrelButtonStateForScreen(nullptr));
}

TEST_F(VistrelFacadeTest, AnotherPlayerBeginsAtTheTitle) {
    // Holds a scene without objects and stays open as long as this test runs.
    const auto scenes = AssetBundle::Open(R"({"EmptyScene": {"objects": []}})");
    TestScreen& home = Make("Home");
    std::vector<TestScreen*> popups = {&Make("Lower", {0, 2}), &Make("Upper", {0, 2})};
    // Lower gets depth 10 and Upper 11, which makes the order of their exits worth checking.
    for (int i = 0; i < 2; ++i) popups[i]->_pDepth(10 + i);
    StartService();
    Show(home);
    for (TestScreen* popup : popups) facade->ShowPopupOverlay(*popup);
    // Throws away what was noted while the screens were shown, so the next lists hold the effects
    // of the change of player alone.
    TakeHappened();
    Play("anne");
    EXPECT_TRUE(IsPlayedBy("anne"));  // there is no title yet
    EXPECT_THAT(TakeHappened(), ElementsAre());

    const Ref<ScreenBase> title =
        facade->LoadScreenTemplate(Resources::Load<ScreenTitleLogin>("Screens/ScreenTitleLogin"));
    // The canvas must outlive the change of scene, or the title would go with it.
    canvas->Object().KeepAcrossScenes();
    // An object that belongs to the scene and is not kept; its end shows that the scene was left.
    const Ref<SceneObject> island = SceneObject::Create("island");
    Play("bess");
    EXPECT_TRUE(IsPlayedBy("bess"));
    EXPECT_TRUE(StepUntil([&] { return !island; }));
    // Gives the screens time to finish their exits, and anything surplus time to show itself.
    for (int i = 0; i < 10; ++i) Game::Step();
    // The popup on top leaves first together with Home, and Lower begins to leave once Upper is
    // gone.
    EXPECT_THAT(TakeHappened(),
                ElementsAre("Upper exit", "Home exit", "Home gone", "Upper gone", "Lower exit", "Lower gone"));
    EXPECT_TRUE(facade->_pCurrentScreen() == title);
    EXPECT_TRUE(MoodySdk::showsButton) << "here the next player can be chosen";

    // The title is up already, so another change of player has no reason to leave the scene, and
    // this object must survive.
    const Ref<SceneObject> kept = SceneObject::Create("kept");
    Play("anne");
    EXPECT_TRUE(IsPlayedBy("anne"));
    for (int i = 0; i < 10; ++i) Game::Step();
    EXPECT_TRUE(kept);
}

TEST_F(VistrelFacadeTest, TheProgramWaitsForItsLastSave) {
    StartService();
    MoodySdk::answersAtOnce = false;
    for (const int coins : {1, 2}) {  // the second save waits for the first
        SaveSlotFacade::SetInt("coins", coins);
        SaveSlotFacade::SaveCurrentSlot();
    }
    // Asked again and again while the program tries to end. One answer is let go at every
    // twentieth busy call, so both saves take a while; a program that did not wait would leave
    // coins at 1.
    Game::WhileQuitting([calls = 0]() mutable {
        if (MoodySdk::IsBusy() && ++calls % 20 == 0) MoodySdk::Answer();
        return false;
    });
    Game::Stop();
    EXPECT_THAT(Files::ReadText(saves.folder / "CloudSave/LOCAL/MAIN").value_or(""), HasSubstr("coins=INT~2"));
}

// ---- the cloud save ----

struct CloudSaveTest : VistrelFacadeTest {
    // A backend of the test's own on the same sign-in service, so that loads and saves can be
    // watched through their callbacks.
    SaveDataBackend_VistrelCloudSave backend{&VistrelFacade::_pSignInService()};

    int Load() {
        // -1 means that no callback has come yet; the callback makes it 0 or 1.
        int result = -1;
        backend.Load([&](bool success) { result = success; });
        EXPECT_TRUE(StepUntil([&] { return result >= 0; }));
        return result;
    }
    int Save() {
        int result = -1;
        backend.Save([&](bool success) { result = success; });
        EXPECT_TRUE(StepUntil([&] { return result >= 0; }));
        return result;
    }
};

TEST_F(CloudSaveTest, WhereCopiesDifferTheGameGoesOn) {
    StartService();
    Messages messages;
    // Gives the last message of the backend without its name in brackets, or empty text if there
    // was none, and clears the messages so that the next call tells of later ones.
    const auto problem = [&] {
        std::string last;
        for (const auto& text : messages.texts)
            if (text.starts_with("[SaveDataBackend_VistrelCloudSave] ")) last = text.substr(text.find(' ') + 1);
        messages.texts.clear();
        return last;
    };
    EXPECT_TRUE(Load());
    // A conflict that can be resolved: the save of 5 succeeds, and the 6 that was set but not
    // saved gives way to 5 on loading.
    MoodySdk::mood = Status::SlotConflict;
    backend.SetInt("coins", 5);
    EXPECT_TRUE(Save());
    backend.SetInt("coins", 6);
    EXPECT_TRUE(Load());
    EXPECT_EQ(backend.GetInt("coins"), 5);
    MoodySdk::moodOnConflict = Status::ErrorInternal;  // from here on the copy on the device has to do
    EXPECT_TRUE(Save());
    EXPECT_EQ(problem(), "SaveToCloudAsync.OnConflictResult: Conflict resolution error: ErrorInternal");
    EXPECT_TRUE(Load());
    EXPECT_EQ(problem(), "ReadFromCloudAsync.OnConflictResult: Conflict resolution error: ErrorInternal");
    // A status without a name, which has to appear in the message as its number.
    MoodySdk::mood = Status(1234);
    EXPECT_TRUE(Save());
    EXPECT_EQ(problem(), "SaveToCloudAsync.OnSaveResult: Error: 1234");
    MoodySdk::mood = Status::ErrorNetwork;
    EXPECT_TRUE(Load());
    EXPECT_EQ(problem(), "ReadFromCloudAsync.OnReadResult: Error: ErrorNetwork");
    // Neither the unsaved 6 nor the -1 of the service's outdated copy has won.
    EXPECT_EQ(backend.GetInt("coins"), 5);
}

}  // namespace
