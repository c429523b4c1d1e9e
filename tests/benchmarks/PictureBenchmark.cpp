// A full match on the screen: 16 ships, 200 running effects, the storm's edge, an interface. `GALLIUM_NOOP=1` leaves the driver's work out.
#include <benchmark/benchmark.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/CloudWall.h"
#include "runtime/picture/Gloom.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/SceneLighting.h"
#include "runtime/picture/ThinsOut.h"
#include "runtime/picture/WaterSurface.h"
#include "runtime/picture/Window.h"

namespace {

void AddModel(const std::string& path, Vec3 place, const Ref<Material>& material) {
    SceneObject& object = SceneObject::Create(path);
    object.transform().SetPosition(place);
    Model::AddParts(object, path);
    // With a null material the parts keep what the model gave them; otherwise all of them share
    // the one passed in.
    if (!material) return;  // its own
    for (MeshRenderer* renderer : object.GetAllBelow<MeshRenderer>()) renderer->SetSharedMaterial(material);
}

void AddSunnySea() {
    SceneObject& sun = SceneObject::Create("sun");
    sun.transform().SetEuler({48, 38, 0});
    sun.Add<Light>();
    sun.Add<SceneLighting>();
    SceneObject::Create("sea").Add<WaterSurface>();
}

// Ahead, across the whole view.
void AddStorm() {
    SceneObject& storm = SceneObject::Create("storm");
    storm.transform().SetPosition({0, 0, -140});
    // Widened equally in x and z, so the wall keeps its round shape, while its height stays as it
    // is.
    storm.transform().SetLocalScale({17, 1, 17});
    storm.Add<Gloom>();
    storm.Add<CloudWall>();
}

void AddInterface(Camera& eye) {
    SceneObject& root = SceneObject::Create("interface");
    root.UseTransform<RectangleTransform>();
    root.Add<Canvas>().SetCamera(eye);
    for (int i = 0; i < 60; ++i) {
        SceneObject& element = SceneObject::Create("element", &root);
        // Ten columns and six rows round the middle: x runs from -810 to 810 and y from -400 to
        // 400, which fits the overlay's height of 1080.
        element.UseTransform<RectangleTransform>().SetAnchoredPosition(
            {float(i % 10) * 180 - 810, float(i / 10) * 160 - 400});
        element.Add<Image>().SetColour({0, 0, 0, 0.3f});
        SceneObject& text = SceneObject::Create("text", &element);
        text.UseTransform<RectangleTransform>();
        text.Add<Label>().SetText("Captain " + std::to_string(i));
    }
}

void BM_Match(benchmark::State& state) {
    if (!Window::OpenHidden({1280, 720})) return state.SkipWithError("cannot draw");
    Game::Start("Empty");
    const Ref<Material> skin = Resources::Load<Material>("Materials/ShipDefault");
    // Four rows of four, 9 apart: x from -14 to 13, z from 0 to 27. The wakes below use the same
    // places.
    for (int i = 0; i < 16; ++i) AddModel("ships/default", {float(i % 4) * 9 - 14, 0, float(i / 4) * 9}, skin);
    for (int i = 0; i < 16; ++i)
        Clone(Resources::Load<SceneObject>("Effects/Wake"), {float(i % 4) * 9 - 14, 0, float(i / 4) * 9}, Quat());
    AddStorm();
    for (int i = 0; i < 3; ++i) AddModel("islands/palms", {float(i) * 30 - 30, 0, 45}, nullptr);
    // Ten rows of twenty, spread over the same water as the ships.
    for (int i = 0; i < 200; ++i) {
        SceneObject& object = SceneObject::Create("smoke");
        object.transform().SetPosition({float(i % 20) * 2 - 20, 1, float(i / 20) * 4});
        // Looping keeps all 200 running through the warm-up and every timed frame.
        object.Add<ParticleSystem>()._loops = true;
    }
    SceneObject& eye = SceneObject::Create("eye");
    // Looking down at 42 degrees from a height of 22, the middle of the view meets the water about
    // 24 ahead, near z = 8, among the ships.
    eye.transform().SetPose({0, 22, -16}, Quat::FromEuler({42, 0, 0}));
    auto& camera = eye.Add<Camera>();
    camera.SetMain(true);
    SceneObject& flat = SceneObject::Create("flat");
    auto& overlay = flat.Add<Camera>();
    overlay.SetKind(Camera::Kind::OVERLAY);
    overlay.SetOrthographicHeight(1080);
    overlay.SetLayers(0);
    flat.transform().SetPosition({0, 1000, 0});
    // The overlay is drawn as part of the main camera's stack, so the interface lies over the
    // scene.
    camera.Stack().push_back(overlay);
    AddInterface(overlay);
    AddSunnySea();
    // The argument is the quality level, so the two runs show what the higher one costs.
    Quality::SetCurrent(int(state.range(0)));
    Quality::SetSceneScale(0.75f);  // as in a window on a machine without a graphics card
    // Two seconds of game time let wakes and smoke build up before the clock starts.
    Game::RunFor(2);
    for (auto _ : state) {
        Game::Step();
        // Waits until the driver has done the work; otherwise the time would cover little more
        // than handing over the commands.
        glFinish();
    }
    // These three describe the last frame drawn and must be read before the game stops.
    state.counters["calls"] = Painter::OfFrame().calls;
    state.counters["meshes"] = Painter::OfFrame().meshes;
    state.counters["quads"] = Painter::OfFrame().quads;
    Game::Stop();
    Window::Close();
}
// Real time includes waiting for the driver, and the processor time is that of the whole process,
// with all its threads.
BENCHMARK(BM_Match)
    ->Arg(0)
    ->Arg(1)
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

// A ship below Skull Rock, as its player sees it. 1: the rock opens before it, 0: it stays whole.
void BM_Landmark(benchmark::State& state) {
    if (!Window::OpenHidden({1280, 720})) return state.SkipWithError("cannot draw");
    Game::Start("Empty");
    SceneObject& rock = SceneObject::Create("rock");
    Model::AddParts(rock, "islands/skullRock");
    rock.Add<ThinsOut>();
    const Vec3 place{0, 0, 14};
    AddModel("ships/default", place, Resources::Load<Material>("Materials/ShipDefault"));
    // The only difference between the two runs: something at the ship's place that asks to be kept
    // in view.
    if (state.range(0) == 1) {
        SceneObject& kept = SceneObject::Create("kept");
        kept.transform().SetPosition(place);
        kept.Add<KeptInView>();
    }
    SceneObject& eye = SceneObject::Create("eye");
    // From 26.8 above and 20.9 behind, a pitch of 52 degrees points straight at the ship, since
    // 26.8 / 20.9 is the tangent of about 52.
    eye.transform().SetPose(place + Vec3{0, 26.8f, -20.9f}, Quat::FromEuler({52, 0, 0}));
    eye.Add<Camera>().SetMain(true);
    AddSunnySea();
    Quality::SetSceneScale(1);
    Game::RunFor(2);
    // Checked after two seconds, which give the rock time to open. If its state does not match the
    // argument, the run counts as an error, so no time is reported for the wrong case.
    if (rock.GetBelow<MeshRenderer>()->Opens() != (state.range(0) == 1))
        state.SkipWithError("the rock is not as asked");
    for (auto _ : state) {
        Game::Step();
        glFinish();
    }
    Game::Stop();
    Window::Close();
}
BENCHMARK(BM_Landmark)
    ->Arg(0)
    ->Arg(1)
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

}  // namespace
