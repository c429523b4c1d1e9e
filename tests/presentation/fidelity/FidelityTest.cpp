// Weak and able devices, and what they get.
#include "presentation/fidelity/FidelityFacade.h"

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/fidelity/DeviceAnalyser.h"
#include "presentation/fidelity/GraphicsLimiter.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/LineOfSight.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Screen.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Values between two rows are interpolated: 1250 of memory lies halfway between 500 and 2000, so
// it scores halfway between 250 and 500, which is 375. The overall score is the mean of the three,
// compared without its fraction: 750, 1000 and 1000 give 916.67, hence 916.
TEST(DeviceAnalyserTest, ScoresLieOnTheLinesBetweenTheRows) {
    const struct {
        int processors, memory, graphics;
        float processorScore, ramScore, graphicsScore;
        int overall;
    } devices[] = {{8, 4000, 2048, 1000, 1333.33f, 2000, 1444},
                   {4, 2000, 512, 500, 500, 500, 500},
                   {6, 3000, 1024, 750, 1000, 1000, 916},
                   {2, 500, 128, 250, 250, 250, 250},
                   {1, 250, 0, 125, 125, 0, 83},
                   {3, 1250, 320, 375, 375, 375, 375}};
    for (const auto& device : devices) {
        DeviceAnalyser analyser;
        analyser.CalculateScores(device.processors, device.memory, device.graphics);
        EXPECT_FLOAT_EQ(analyser._pProcessorScore(), device.processorScore);
        EXPECT_NEAR(analyser._pRAMScore(), device.ramScore, 0.01f);
        EXPECT_FLOAT_EQ(analyser._pGraphicsRAMScore(), device.graphicsScore);
        EXPECT_EQ(int(analyser._pOverallScore()), device.overall);
    }
}

// Starts a facade on a device declared weak or able, then loads a second scene with the objects
// under test. The messages are collected from before the start, so the tests also see what the
// facade says while it sets itself up. The destructor stops the game before the assets and saves
// it uses are destroyed.
struct FidelityTest : testing::Test {
    ~FidelityTest() override { Game::Stop(); }
    // A device that is weak or able, whatever this machine is.
    void Start(bool isWeak, const std::string& facade = "", const std::string& objects = "") {
        // A threshold of a billion makes any real score weak, and 0 makes it able. The facade text
        // is pasted behind that number, so it must be empty or begin with a comma.
        assets.WriteScene("Start", R"({"objects": [{"id": "facade", "name": "Facade", "components": [
            {"FidelityFacade": {"_lowFidelityThreshold": )" +
                                       std::string(isWeak ? "1000000000" : "0") + facade + R"(}},
            {"InitialisationProxy": {"_targetScript": "#facade:FidelityFacade"}}]}]})");
        assets.WriteScene("Sea", R"({"objects": [)" + objects + "]}");
        Game::Start();
        Game::Step();
        Game::Step();
        // The objects come in a scene of their own, so the facade has already judged the device
        // when they wake.
        Scenes::Load("Sea");
        Game::Step();
    }
    // The search passes over inactive objects, so false means switched off or absent.
    static bool IsActive(const char* name) { return SceneObject::FindByName(name) != nullptr; }

    TestSaves saves;
    TestAssets assets;
    Messages messages;
};

// Edge smoothing stays on because the full settings were not asked for. The far clip is applied to
// a camera handed in later, and a null camera is ignored without a message.
TEST_F(FidelityTest, AWeakDeviceGetsTheLowLevel) {
    Start(true, R"(, "_lowFidelityQuality": "Low", "_lowFidelityCameraFarClip": 90)");
    EXPECT_EQ(Quality::Current(), 1);
    EXPECT_TRUE(Quality::SmoothsEdges());  // expensive to change
    Camera& camera = SceneObject::Create("Eye").Add<Camera>();
    FidelityFacade::_pInstance()->ApplyCameraSettings(&camera);
    FidelityFacade::_pInstance()->ApplyCameraSettings(nullptr);
    EXPECT_EQ(camera.FarClip(), 90);
    EXPECT_THAT(messages.texts, IsEmpty());
}

TEST_F(FidelityTest, ExpensiveChangesAndMissingLevelsAreTold) {
    Start(true, R"(, "_lowFidelityQuality": "Low", "_isApplyFullLoFiQualitySettings": true)");
    EXPECT_FALSE(Quality::SmoothsEdges());
    EXPECT_THAT(messages.texts, ElementsAre("[FidelityFacade] Changing quality to 'Low', including expensive changes"));
}

// The level stays at index 0, and the message names the one that was not found.
TEST_F(FidelityTest, AnUnknownLevelChangesNothing) {
    Start(true, R"(, "_lowFidelityQuality": "Lowest")");
    EXPECT_EQ(Quality::Current(), 0);
    EXPECT_THAT(messages.texts, ElementsAre("[FidelityFacade] Failed to find quality settings: Lowest"));
}

// The threshold of 0 would make this device able, so the low fidelity can only come from the flag.
TEST_F(FidelityTest, AnAbleDeviceCanBeForcedToBeWeak) {
    Start(false, R"(, "_isForceLowFidelity": true)");
    EXPECT_TRUE(FidelityFacade::_pIsLowFidelity());
}

// The clouds vanish as a whole, while the gull names one component and loses only that. The bush
// starts inactive and takes the place of the forest on a weak device.
constexpr const char* Variants = R"(
    {"name": "Clouds", "components": [{"DeactivateOnLowFidelity": {}}]},
    {"id": "gull", "name": "Gull", "components": [{"Camera": {}}, {"DeactivateOnLowFidelity": {"_components": ["#gull:Camera"]}}]},
    {"name": "Swap", "components": [{"SwapObjectOnLowFidelity": {"originalGO": "#forest", "lowFiGO": "#bush"}}]},
    {"id": "forest", "name": "Forest"}, {"id": "bush", "name": "Bush", "active": false})";

TEST_F(FidelityTest, AWeakDeviceShowsTheCheaperThings) {
    Start(true, "", Variants);
    EXPECT_FALSE(IsActive("Clouds"));
    EXPECT_TRUE(IsActive("Gull"));
    EXPECT_FALSE(SceneObject::FindByName("Gull")->Get<Camera>()->IsEnabled());
    EXPECT_TRUE(IsActive("Bush") && !IsActive("Forest"));
}

TEST_F(FidelityTest, AnAbleDeviceShowsAll) {
    Start(false, "", Variants);
    EXPECT_TRUE(IsActive("Clouds") && IsActive("Forest") && !IsActive("Bush"));
    EXPECT_TRUE(SceneObject::FindByName("Gull")->Get<Camera>()->IsEnabled());
}

TEST(WeakDeviceTest, SeesTheLineWhereTheStormBegins) {
    const TestSaves saves;
    Game::Start("Empty");
    const SceneObject& sea = *Resources::Load<SceneObject>("Match/Sea");
    const Transform& bank = *sea.transform().FindChild("BattleArea/StormWall/CloudBank");
    const Ref<Mesh>& clouds = bank.Object().GetBelow<MeshRenderer>(true)->GetMesh();
    constexpr float Line = 10.2f;  // its outer edge in the last ring, where the calm is 10 wide
    // Each whole degree is tried, as a cloud in a single direction would hide the line there. The
    // point is converted to the cloud bank's own space, in which its mesh is defined.
    for (int angle = 0; angle < 360; ++angle) {
        const Vec3 way = Quat::About(Vec3::Up(), float(angle)) * Vec3{0, 0, Line};
        ASSERT_FALSE(
            LineOfSight::Find(*clouds, Vec3::Up() * 0.1f, bank.PointToLocal(way), [](float, bool) { return true; }))
            << "hidden at " << angle;
    }
}

// Materials by name: what the parent and its child have afterwards.
struct MaterialSwapTest : FidelityTest {
    // Writes the materials and the table, starts a weak device and returns the material names of
    // Ship, Gun and Air in that order, each followed by a space. The table holds Wood twice and a
    // row without a normal material. Air has no material, and that row must not give it one.
    std::string Swap(const std::string& settings) {
        for (const char* name : {"Wood", "Iron", "Plain", "Cheap", "Other"})
            assets.Write("data/" + std::string(name) + ".json", R"({"Material": {}})");
        assets.Write("data/LowFidelityMaterialLookUp.json", R"({"LowFidelityMaterialLookUp": {"_rows": [
            {"_normalMaterial": "Wood", "_loFiMaterial": "Cheap"}, {"_loFiMaterial": "Other"},
            {"_normalMaterial": "Wood", "_loFiMaterial": "Other"}]}})");
        Start(true, "",
              R"({"name": "Ship", "components": [{"MeshRenderer": {"_materials": ["Wood"]}},
            {"LowFidelityMaterialSwap": {)" +
                  settings + R"(}}], "children": [
                {"name": "Gun", "components": [{"MeshRenderer": {"_materials": ["Iron"]}}]},
                {"name": "Air", "components": [{"MeshRenderer": {}}]}]})");
        std::string names;
        for (const MeshRenderer* renderer : SceneObject::FindByName("Ship")->GetAllBelow<MeshRenderer>())
            names += (renderer->SharedMaterial() ? renderer->SharedMaterial()->Name() : "none") + " ";
        EXPECT_THAT(messages.texts, IsEmpty());
        return names;
    }
};

TEST_F(MaterialSwapTest, ByTheTable) {
    // The first row counts, and a material without one stays.
    EXPECT_EQ(Swap(R"("_affectChildren": true)"), "Cheap Iron none ");
}
// The swap is limited to Iron, which has no row in the table, so nothing changes, not even Wood,
// which has one.
TEST_F(MaterialSwapTest, ByTheTableForOneMaterial) {
    EXPECT_EQ(Swap(R"("_affectChildren": true, "_specificNormalMaterial": "Iron")"), "Wood Iron none ");
}
// A material of its own replaces the table and applies to Iron too, but a renderer without a
// material still gets none.
TEST_F(MaterialSwapTest, ToOneForAll) {
    EXPECT_EQ(Swap(R"("_affectChildren": true, "_lowFiMaterial": "Plain")"), "Plain Plain none ");
}
TEST_F(MaterialSwapTest, ToOneForOneMaterial) {
    EXPECT_EQ(Swap(R"("_affectChildren": true, "_lowFiMaterial": "Plain", "_specificNormalMaterial": "Iron")"),
              "Wood Plain none ");
}
// Children are left alone unless _affectChildren is set, so the Iron of the gun stays.
TEST_F(MaterialSwapTest, OnlyTheObjectItself) { EXPECT_EQ(Swap(R"("_lowFiMaterial": "Plain")"), "Plain Iron none "); }

// The shorter side decides, and the other keeps the proportion. Above 1080 it becomes 1080, so
// 1170 by 2532 gives 2532 * 1080 / 1170 = 2337. At 1080, or when low fidelity is forced, it
// becomes 720, and 600 is small enough to stay.
TEST_F(FidelityTest, LargeScreensDrawFewerPixels) {
    const struct {
        ScreenSize screen;
        bool isForced;
        ScreenSize result;
    } cases[] = {{{1440, 3120}, false, {1080, 2340}}, {{1440, 3120}, true, {720, 1560}},
                 {{1080, 2400}, false, {720, 1600}},  {{600, 1024}, false, {600, 1024}},
                 {{1920, 1080}, false, {1280, 720}},  {{1170, 2532}, false, {1080, 2337}}};
    Start(false);
    for (const auto& [screen, isForced, result] : cases) {
        Screen::SetSize(screen.width, screen.height);
        Game::Step();
        // The flag is set on the running facade through its type description, so one game serves
        // all cases, each with a new limiter.
        TypeOf<FidelityFacade>()
            .FindMember("_isForceLowFidelity")
            ->Set({&TypeOf<FidelityFacade>(), FidelityFacade::_pInstance().Get()}, Value(isForced));
        SceneObject::Create("Limiter").Add<GraphicsLimiter>();
        Game::Step();
        Game::Step();
        EXPECT_EQ(Screen::Resolution(), result) << screen.width;
    }
}

}  // namespace
