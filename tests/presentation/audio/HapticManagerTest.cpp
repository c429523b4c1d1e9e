/*
 * Records what the game asks of Android's vibrator and compares it with the expected lengths and
 * strengths. The Java layer is a fake: a test registers classes or changes the system description,
 * calls HapticManager, and then reads the list of vibrator calls. Stored preferences decide
 * whether anything is felt at all.
 */
#include "presentation/audio/HapticManager.h"

#include "Messages.h"
#include "TestSaves.h"
#include "runtime/files/Preferences.h"
#include "runtime/services/Java.h"

namespace {

using testing::ElementsAre;

struct HapticManagerTest : testing::Test {
    TestSaves saves;
    Messages messages;
};

TEST_F(HapticManagerTest, EachKindFeelsDifferent) {
    std::vector<std::string> effects;
    // Serves both factory methods: whole numbers and arrays of them are written in the order of
    // the arguments, other kinds are passed over. A waveform "0 20 20 80 0 40 0 255 -1" is four
    // times, their four strengths and -1 for no repeat.
    const auto note = [&](const JavaArguments& arguments) -> JavaValue {
        std::string numbers;
        const auto add = [&](const auto& value) {
            using T = std::remove_cvref_t<decltype(value)>;
            if constexpr (std::is_integral_v<T>) numbers += std::to_string(value) + " ";
            else if constexpr (std::is_same_v<T, std::vector<int64_t>> || std::is_same_v<T, std::vector<int32_t>>)
                for (const auto number : value) numbers += std::to_string(number) + " ";
        };
        for (const JavaValue& argument : arguments) std::visit(add, argument);
        effects.push_back(numbers);
        return JavaProxy("effect", {});
    };
    Java::AddClass(JavaProxy("android.os.VibrationEffect", {{"createOneShot", note}, {"createWaveform", note}}));
    // The expected list follows the order of the enum, so a new or moved value changes it.
    for (const eHapticType type : Enum<eHapticType>::Values()) HapticManager::DoHaptic(type);
    EXPECT_THAT(effects,
                ElementsAre("20 40 ", "0 20 20 80 0 40 0 255 -1 ", "0 80 20 40 0 255 0 120 -1 ",
                            "0 40 20 40 20 80 20 20 0 120 0 120 0 255 0 40 -1 ", "20 40 ", "40 120 ", "80 255 "));
    EXPECT_EQ(Java::VibratorCalls().size(), effects.size());
}

TEST_F(HapticManagerTest, OldPhonesKnowNoStrengths) {
    // VibrationEffect came with API 26. Below that only times can be given: a single length or a
    // pattern with its repeat index.
    Java::SystemDescription() = "Android OS 7.1 / API-25 (NMF26X)";
    HapticManager::DoHaptic(eHapticType::SUCCESS);
    HapticManager::DoHaptic(eHapticType::HEAVY_IMPACT);
    EXPECT_THAT(Java::VibratorCalls(), ElementsAre("vibrate 4 times -1", "vibrate 80"));
}

TEST_F(HapticManagerTest, AnUnknownSystemIsNotFelt) {
    Java::SystemDescription() = "Linux";
    HapticManager::DoHaptic(eHapticType::SUCCESS);
    EXPECT_THAT(Java::VibratorCalls(), ElementsAre());
}

TEST_F(HapticManagerTest, ThePlayerCanSwitchItOff) {
    HapticManager::DoVibrate();
    HapticManager::ToggleVibrate();
    // The default 5 proves that the 0 was really stored.
    EXPECT_EQ(Preferences::GetInt("vibrate", 5), 0);
    HapticManager::DoVibrate();
    HapticManager::DoHaptic(eHapticType::SUCCESS);
    // Still the one call from before the switch: neither kind of vibration gets through.
    EXPECT_EQ(Java::VibratorCalls().size(), 1u);
    HapticManager::ToggleVibrate();
    EXPECT_TRUE(HapticManager::IsActive());
    EXPECT_THAT(messages.texts, ElementsAre("[HapticManager] Standard Vibrate", "[HapticManager] Vibrate DISABLED"));
}

}  // namespace
