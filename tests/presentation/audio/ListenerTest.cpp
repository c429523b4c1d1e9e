/*
 * Checks where sound is heard from: the listener takes over the pose of the transform it follows,
 * and of several listeners just one runs, chosen by AudioListenerPriority. SoundParty provides the
 * running game and its sound facade, whose own listener is the object "Listener".
 */
#include "SoundParty.h"
#include "presentation/audio/AudioListenerPriority.h"
#include "presentation/audio/MakeAudioListenerFollowThis.h"
#include "runtime/core/Scenes.h"

namespace {

using ListenerTest = SoundParty;

// Moves after all others, as cameras do.
class LateMover : public Component {
    DESCRIBED(LateMover)
public:
    void AfterEachFrame() override { transform().SetPosition(transform().Position() + Vec3(1, 0, 0)); }
};
DESCRIBE(LateMover, Component)

TEST_F(ListenerTest, SoundIsHeardFromWhatTheListenerFollows) {
    SceneObject& camera = SceneObject::Create("camera");
    camera.Add<LateMover>();
    // The camera moves in AfterEachFrame, and the listener must follow after that: one step gives
    // x = 1, while a listener that followed too early would still be at 0.
    camera.Add<MakeAudioListenerFollowThis>();
    camera.transform().SetPose({0, 5, 0}, Quat::FromEuler({0, 90, 0}));
    EXPECT_EQ(SoundFacade::_pAudioListenerFollowTransform(), &camera.transform());
    Game::Step();
    EXPECT_EQ(AudioListener::Now().place, Vec3(1, 5, 0));
    EXPECT_NEAR(AudioListener::Now().facing.Euler().y, 90, 1e-3f);
    Destroy(camera);
    Game::Step();
    Game::Step();
    const Vec3 last = AudioListener::Now().place;
    // Only x is changed by LateMover, so y tells that the listener stayed where the camera was
    // instead of returning to the origin.
    EXPECT_EQ(last.y, 5);
    sound->MakeAudioListenerTrackTransform(nullptr);
    Game::Step();
    EXPECT_EQ(AudioListener::Now().place, last);
}

TEST_F(ListenerTest, OneListenerIsOn) {
    const auto heard = [] {
        std::string names;
        for (const AudioListener* listener : SceneObject::FindAll<AudioListener>())
            if (listener->IsRunning()) names += listener->Object().Name + " ";
        return names;
    };
    EXPECT_EQ(heard(), "Listener ");
    SceneObject& equal = SceneObject::Create("equal");
    equal.Add<AudioListener>();
    equal.Add<AudioListenerPriority>();
    // With equal priority the one that came first stays on.
    EXPECT_EQ(heard(), "Listener ");
    SceneObject& own = *SceneObject::FindByName("Listener");
    own.Get<AudioListenerPriority>()->SetEnabled(false);
    EXPECT_EQ(heard(), "equal ");
    own.Get<AudioListenerPriority>()->SetEnabled(true);
    EXPECT_EQ(heard(), "Listener ");

    Messages messages;
    SceneObject& deaf = SceneObject::Create("deaf");
    // A priority without an AudioListener beside it is reported once and does not stay on the
    // object.
    deaf.Add<AudioListenerPriority>();
    EXPECT_EQ(messages.texts.size(), 1u);
    EXPECT_FALSE(deaf.Get<AudioListenerPriority>());
}

}  // namespace
