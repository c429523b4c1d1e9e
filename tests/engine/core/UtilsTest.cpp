// Files, texts, enumerations, build facts and easing.
#include "engine/core/Utils.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "TestAssets.h"
#include "engine/core/AnyValue.h"
#include "engine/core/Easing.h"
#include "engine/core/EnumUtils.h"
#include "engine/core/FileHelper.h"
#include "engine/core/PellowBuildInfo.h"

// The numbers matter below: "2" is the value of STORM, while "7" belongs to no entry.
enum class Breeze { CALM = 0, FAIR = 1, STORM = 2 };
DESCRIBE_ENUM(Breeze, CALM, FAIR, STORM)

namespace {

using namespace TovakEngine;
using testing::ElementsAre;

TEST(UtilsTest, Texts) {
    EXPECT_EQ(Utils::MakeSafeIDStr("a-b c.d"), "a_b_c_d");
    // The unit is chosen by size without regard to the sign: -2048 / 1024 gives -2.0 in KB.
    EXPECT_EQ(Utils::MemSizeToString(-2048), "-2.0 KB");
    // Two stars in a row leave an empty part between them; it is kept, not dropped.
    EXPECT_THAT(Utils::GetWildcardPatternParts("a**b"), ElementsAre("a", "", "b"));
    EXPECT_TRUE(Utils::TextMatchesWildcardPattern("image_01.png", "image*.png"));
    EXPECT_FALSE(Utils::TextMatchesWildcardPattern("image_01.png", "*.jpg"));
    // The start "ab" covers the first two letters and the end "ba" the last two, sharing the b.
    // Strict matching would need at least four letters.
    EXPECT_TRUE(Utils::TextMatchesWildcardPattern("aba", "ab*ba"));  // the end may overlap
    std::string common = "old";
    EXPECT_FALSE(Utils::TryGetCommonListElement<std::vector<std::string>>({"a"}, {"b"}, common));
    // A failed search resets the output, so a caller cannot keep an earlier value in it as a
    // fallback.
    EXPECT_EQ(common, "");
}

struct FileHelperTest : testing::Test {
    FileHelperTest() {
        // mkdtemp writes the final name over the X characters, so it needs a string of our own
        // that can be changed.
        std::string pattern = (std::filesystem::temp_directory_path() / "files-XXXXXX").string();
        folder = mkdtemp(pattern.data());
    }
    ~FileHelperTest() override { std::filesystem::remove_all(folder); }
    static std::string Read(const std::filesystem::path& file) {
        std::ifstream stream(file);
        // A file that cannot be opened reads as an empty text, so the tests compare with real
        // contents.
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    std::filesystem::path folder;
};

TEST_F(FileHelperTest, MovingAFolderReplacesTheOther) {
    // The folders a and deep do not exist yet; writing a file creates the folders above it.
    FileHelper::WriteTextFile(folder / "a/deep/one.txt", "1");
    FileHelper::WriteTextFile(folder / "b/two.txt", "2");
    EXPECT_TRUE(FileHelper::SafeMoveDirectory(folder / "a", folder / "b"));
    EXPECT_EQ(Read(folder / "b/deep/one.txt"), "1");
    // The destination is replaced, not merged, so its former file is gone.
    EXPECT_FALSE(std::filesystem::exists(folder / "b/two.txt"));
    // What cannot be moved leaves the destination as it was.
    EXPECT_FALSE(FileHelper::SafeMoveDirectory(folder / "missing", folder / "b"));
    // The destination lies inside the source. The move must be refused before anything is cleared
    // away, or one.txt would be lost.
    EXPECT_FALSE(FileHelper::SafeMoveDirectory(folder / "b", folder / "b/deep/one.txt"));
    EXPECT_EQ(Read(folder / "b/deep/one.txt"), "1");
    EXPECT_FALSE(FileHelper::SafeCopyFile(folder / "missing", folder / "c"));
    // Deleting a file that is not there counts as success, since the wanted state is reached,
    // whereas copying one fails.
    EXPECT_TRUE(FileHelper::SafeDeleteFile(folder / "missing"));
}

TEST_F(FileHelperTest, AnActionMayTakeSeveralLines) {
    FileHelper::WriteTextFile(folder / "lines", std::vector<std::string>{"0", "1", "2", "3"});
    std::vector<int> seen;
    FileHelper::ForEachLine(
        folder / "lines",
        [&](std::vector<std::string>& lines, int index) {
            seen.push_back(index);
            // Changes to the lines in memory are what ends up in the output file.
            lines[size_t(index)] += "!";
            return 1;
        },
        folder / "out");
    EXPECT_THAT(seen, ElementsAre(0, 2));
    EXPECT_TRUE(Read(folder / "out").starts_with("0!"));
    EXPECT_EQ(FileHelper::AddLocalFileUrlScheme("/data/x.bin"), "file:///data/x.bin");
    // A path with a drive letter has no leading slash, so one is added to keep three after the
    // scheme.
    EXPECT_EQ(FileHelper::AddLocalFileUrlScheme("C:/x"), "file:///C:/x");
}

TEST(EnumUtilsTest, NamesAndValues) {
    // The argument lists the values to leave out, not those to include.
    EXPECT_THAT(EnumUtils::CreateValueArray<Breeze>({Breeze::FAIR}), ElementsAre(Breeze::CALM, Breeze::STORM));
    // With false the lookup ignores case and finds STORM. By default case counts, so "storm" is
    // unknown and gives the fallback FAIR.
    EXPECT_EQ(EnumUtils::FromStringMap<Breeze>(Breeze::FAIR, false).Lookup("storm"), Breeze::STORM);
    EXPECT_EQ(EnumUtils::FromStringMap<Breeze>(Breeze::FAIR).Lookup("storm"), Breeze::FAIR);
    EXPECT_TRUE(EnumUtils::EnumHasValue<Breeze>("2"));
    EXPECT_FALSE(EnumUtils::EnumHasValue<Breeze>("7"));
}

TEST(AnyValueTest, EachKindAnswersForItself) {
    AnyValue list = AnyValue::NewArray();
    list.Add(AnyValue::NewSimple("a"));
    EXPECT_EQ(list.TryGetArrayLength(), 1);
    // An index past the end gives null instead of an exception.
    EXPECT_EQ(list.TryGetArrayElement(1), nullptr);
    EXPECT_EQ(list.TryGetArrayElement(0)->TryGetSimpleValue(), "a");
    EXPECT_EQ(AnyValue()._pType(), EAnyValueType::NULL_);
    // No length at all, as opposed to 0, tells a value that is no array from an empty array.
    // Fields is stricter and throws when the kind is wrong.
    EXPECT_EQ(AnyValue().TryGetArrayLength(), std::nullopt);
    EXPECT_THROW(list.Fields(), std::logic_error);
}

TEST(BuildInfoTest, EveryFactHasADefault) {
    // An empty text still sets every fact to its default, so the getters can be used without a
    // build file.
    PellowBuildInfo::Initialize("");
    EXPECT_EQ(PellowBuildInfo::_pAppName(), "KOLVEN");
    EXPECT_EQ(PellowBuildInfo::_pVersion(), "0");
    EXPECT_TRUE(PellowBuildInfo::_pLanguages().empty());
    EXPECT_THAT(PellowBuildInfo::GetLanguages("en"), ElementsAre("en"));
    EXPECT_EQ(PellowBuildInfo::GetDefine("VERSION_", "none"), "none");
    // The text covers the awkward cases: a second equals sign, whose remainder is cut off so that
    // VERSION gives 1.2, and line ends with a carriage return, which must not stick to the values.
    PellowBuildInfo::Initialize(
        "VERSION=1.2=3\r\nLANGS=en|fr|de\r\nDEFINES=DEBUG VERSION_3\r\nSPLIT_APK=TRUE\r\nBUNDLE_VERSION=1.4.2\r\n");
    EXPECT_EQ(PellowBuildInfo::_pVersion(), "1.2");
    EXPECT_EQ(PellowBuildInfo::_pLanguages().size(), 3u);
    // The define is found by its beginning, and what follows is returned: VERSION_3 without
    // VERSION_ is 3.
    EXPECT_EQ(PellowBuildInfo::GetDefine("VERSION_", "none"), "3");
    EXPECT_TRUE(PellowBuildInfo::_pSplitApk());
    // Parts that are not given are stored as -1. For that reason 1.4 sorts before 1.4.0 below, as
    // -1 is less than 0.
    EXPECT_EQ(AppVersionFacade::_pAppVersion().parts, (std::array{1, 4, 2, -1}));
    EXPECT_LT(*AppVersion::Parse("1.4"), *AppVersion::Parse("1.4.0"));
    // At least two parts are needed, and each must be a number.
    EXPECT_FALSE(AppVersion::Parse("1"));
    EXPECT_FALSE(AppVersion::Parse("1.x"));
}

TEST(EasingTest, CurvesBeginAndEnd) {
    // Goes through every described type, so a newly added curve is checked too. It must start at 0
    // and reach 1 when the time equals the duration.
    for (const auto type : Enum<Easing::EaseType>::Values()) {
        EXPECT_NEAR(Easing::CalculateTime(type, 0, 2), 0, 1e-3f) << ToText(type);
        EXPECT_NEAR(Easing::CalculateTime(type, 2, 2), 1, 1e-3f) << ToText(type);
    }
    using enum Easing::EaseType;
    // Halfway through, this curve is already beyond its target. EaseInBack is its mirror image: 1
    // - 1.0877 = -0.0877.
    EXPECT_NEAR(Easing::CalculateTime(EaseOutBack, 0.5f, 1), 1.0877f, 1e-3f);
    EXPECT_NEAR(Easing::CalculateTime(EaseInBack, 0.5f, 1), -0.0877f, 1e-3f);
    EXPECT_GT(Easing::Ease(EaseOutBack, 0.5f, 1, Vec3(), Vec3::One()).x, 1);
    // Vectors may overshoot, but a colour is held at its end value.
    EXPECT_EQ(Easing::Ease(EaseOutBack, 0.5f, 1, Colour{0, 0, 0}, Colour{1, 1, 1}).r, 1);
}

TEST(EasingTest, WavesGoThereAndBack) {
    // Two waves in 4 seconds take 2 seconds each, so the value is 1 at the odd seconds and 0 at
    // the even ones, which is second % 2.
    for (int second = 0; second <= 4; ++second)
        EXPECT_NEAR(Easing::Wave(Easing::EaseType::Linear, float(second), 4, 0.f, 1.f, 2, Easing::FadeType::None),
                    second % 2, 1e-5f);
    // With no waves the value stays at the start, 3, and nothing is divided by zero.
    EXPECT_EQ(Easing::Wave(Easing::EaseType::Linear, 1, 4, 3.f, 5.f, 0, Easing::FadeType::None), 3);
}

TEST(EasingTest, WholeNumbersAreReckonedAsFractions) {
    // The ends are ints, but the result must be a fraction; calculating in int would cut 0.5 down
    // to 0.
    EXPECT_EQ(Easing::Ease(Easing::EaseType::EaseInOut, 0.5f, 1, 0, 1), 0.5f);
    EXPECT_EQ(Easing::Wave(Easing::EaseType::Linear, 0.25f, 1, 0, 1, 1, Easing::FadeType::None), 0.5f);
}

TEST_F(FileHelperTest, NothingThatItWasNotToldOfIsLost) {
    FileHelper::WriteTextFile(folder / "a/one.txt", "1");
    FileHelper::WriteTextFile(folder / "b/two.txt", "2");
    // The name is a likely one for setting the old b aside during the move. A folder that already
    // has it must stay untouched.
    FileHelper::WriteTextFile(folder / "b.old/keep.txt", "3");
    EXPECT_TRUE(FileHelper::SafeMoveDirectory(folder / "a", folder / "b"));
    EXPECT_EQ(Read(folder / "b/one.txt"), "1");
    EXPECT_EQ(Read(folder / "b.old/keep.txt"), "3");
    // A folder opens like a file, and cannot be read.
    EXPECT_THROW(FileHelper::ForEachLine(folder / "b", nullptr, folder / "b/one.txt"), std::runtime_error);
    // The failed call named this file as its output, so the output must not be opened before all
    // reading has succeeded.
    EXPECT_EQ(Read(folder / "b/one.txt"), "1");
}

TEST_F(FileHelperTest, MovesBetweenFileSystems) {
    // A plain rename cannot cross file systems, so here the move has to copy and then delete. The
    // checks need both halves: the contents at the destination and nothing left at the source.
    std::string pattern = "/dev/shm/files-XXXXXX";
    if (!mkdtemp(pattern.data())) GTEST_SKIP() << "there is no second file system";
    const std::filesystem::path other = pattern;
    FileHelper::WriteTextFile(folder / "a/deep/one.txt", "1");
    FileHelper::WriteTextFile(folder / "two.txt", "2");
    EXPECT_TRUE(FileHelper::SafeMoveDirectory(folder / "a", other / "a"));
    EXPECT_TRUE(FileHelper::SafeMoveFile(folder / "two.txt", other / "two.txt"));
    EXPECT_EQ(Read(other / "a/deep/one.txt") + Read(other / "two.txt"), "12");
    EXPECT_FALSE(std::filesystem::exists(folder / "a") || std::filesystem::exists(folder / "two.txt"));
    std::filesystem::remove_all(other);
}

TEST(BuildInfoTest, TheBuildTellsItsVersion) {
    EXPECT_GE(AppVersionFacade::_pAppVersion(), *AppVersion::Parse("1.0"));
    EXPECT_TRUE(TryParse<int>(PellowBuildInfo::_pVersion()) && TryParse<int>(PellowBuildInfo::_pBambooVersion()));
}

}  // namespace
