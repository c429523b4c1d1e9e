/*
 * Moves the effects on and draws the frame. DrawFrame chooses the screen's target, rehearses a
 * little and lets DrawCameras go through the base cameras; each draws its world and then the
 * cameras of its stack into the same target. DrawBelowStack sorts the meshes in sight into lists
 * which DrawWorld and its helpers read, so these hold for one camera at a time. The quads and the
 * outlined meshes are shared too, and refilled by each step that needs them.
 */
#include "runtime/picture/Painter.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/BowWave.h"
#include "runtime/picture/CloudWall.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/RingOnSea.h"
#include "runtime/picture/ScreenTint.h"
#include "runtime/picture/ThinsOut.h"
#include "runtime/picture/Trail.h"

// IsCovered and DrawCamera both ask this, so a camera that isn't drawn can't count as covering
// another.
static bool IsDrawnInStack(const Ref<Camera>& camera) {
    return camera && camera->IsRunning() && camera->GetKind() == Camera::Kind::OVERLAY;
}

Painter::Painter()
    : _tint("screen.vert", "tint.frag"),
      _smooth("screen.vert", "smooth.frag"),
      _copy("screen.vert", "copy.frag"),
      _meshes(_stream),
      _flat(_stream, _meshes) {
    glGenVertexArrays(1, &_empty);
    glReleaseShaderCompiler();  // there are no more
    // This only fills the queue. There is no _screen yet: the steps look it up when they run.
    PlanRehearsal();
}
Painter::~Painter() = default;

void Painter::GoOn() {
    const float seconds = Time::Delta();
    for (ParticleSystem* system : ParticleSystem::All()) system->Simulate(seconds);
    for (Trail* trail : Trail::All()) trail->Simulate(seconds);
    ThinsOut::SimulateAll(seconds);
}

void Painter::DrawFrame(ScreenSize window) {
    const auto [width, height] = Screen::Resolution();
    // With equal sizes the cameras draw into the window itself. Otherwise, say 1280 x 720 in a
    // window of 1920 x 1080, they draw into a picture which ShowIn stretches over it.
    const auto kind = window == Screen::Resolution() ? gl::Target::Kind::WINDOW : gl::Target::Kind::PICTURE;
    if (!_screen || _screen->Width() != width || _screen->Height() != height || _screen->GetKind() != kind)
        _screen = std::make_unique<gl::Target>(width, height, kind);
    // It needs the _screen made above, and comes before the cameras so that they draw over what it
    // leaves there.
    if (window.width > 0 && !_rehearsal.empty()) {
        _stream.BeginFrame();
        Rehearse();
        _stream.EndFrame();
    }
    DrawCameras();
    if (kind == gl::Target::Kind::PICTURE && window.width > 0) ShowIn(window);
}

void Painter::DrawCameras() {
    // The painters' counters run on from frame to frame; the difference at the end belongs to this
    // one.
    const int calls = _meshes.Calls() + _flat.Calls(), quads = _flat.Quads();
    _counts.meshes = 0;
    // DraftFor takes back what is needed again. A draft of frame 1 that nobody asks for in frame 2
    // is freed at the start of frame 3.
    _lastDrafts = std::exchange(_drafts, {});
    _stream.BeginFrame();
    // Without this the same camera would show the interface collected in the frame before.
    _interfaceOf = nullptr;
    _cameras.clear();
    for (const Camera* camera : Camera::Enabled())
        if (camera->GetKind() == Camera::Kind::BASE) _cameras.push_back(camera);
    std::stable_sort(_cameras.begin(), _cameras.end(), [](const Camera* a, const Camera* b) {
        // False sorts before true: cameras with a texture as target come first, so their pictures
        // are ready for those that draw to the screen. Within each group the order decides.
        return std::pair(!a->Target(), a->Order()) < std::pair(!b->Target(), b->Order());
    });
    const Camera* main = Camera::Main();
    // IsCovered walks _cameras, so this has to wait until they are collected and sorted.
    if (main && !IsCovered(*main)) _shadows.Draw(_stream, _meshes);
    std::vector<const gl::Target*> drawn;
    for (const Camera* camera : _cameras) {
        gl::Target& target = TargetOf(*camera);
        // The first camera on a target clears it even if it doesn't ask to, since an older picture
        // may still be there.
        const bool isFirst = std::find(drawn.begin(), drawn.end(), &target) == drawn.end();
        drawn.push_back(&target);
        DrawCamera(*camera, target, isFirst || camera->Clears());
    }
    // No camera drew to the screen: it turns black instead of keeping an old picture.
    if (std::find(drawn.begin(), drawn.end(), _screen.get()) == drawn.end()) {
        _screen->BindWithoutDepth();
        gl::Clear({0, 0, 0});
    }
    if (Overlay::Shown) {
        if (!_overlay) _overlay = std::make_unique<OverlayPainter>();
        _overlay->Draw(*Overlay::Shown, _stream, *_screen);
    }
    _stream.EndFrame();
    _counts.calls = _meshes.Calls() + _flat.Calls() - calls;
    _counts.quads = _flat.Quads() - quads;
}

gl::Target& Painter::TargetOf(const Camera& camera) {
    const auto& texture = camera.Target();
    if (!texture) return *_screen;
    auto* target = dynamic_cast<gl::Target*>(texture->drawn.get());
    // The target stays with its texture from frame to frame, and is made anew when there is none
    // or it can't be used any longer.
    if (target && target->IsUsable()) return *target;
    auto made = std::make_unique<gl::Target>(texture->Width(), texture->Height());
    target = made.get();
    texture->drawn = std::move(made);
    return *target;
}

// Large pictures need less smoothing, and would cost too much.
static float SceneScaleFor(const gl::Target& target) {
    constexpr float MostLines = 1440;
    // The shorter side counts. With a quality scale of 2, 1080 lines get 1440 / 1080 = 1.33, and
    // 2160 lines get 1. A quality scale below 1 stays as it is.
    const float lines = float(std::min(target.Width(), target.Height()));
    return std::min(Quality::SceneScale(), std::max(MostLines / lines, 1.f));
}

gl::Target& Painter::DraftFor(const gl::Target& target, float scale) {
    const auto scaled = [&](int side) { return std::max(int(std::lround(float(side) * scale)), 1); };
    const std::pair size{scaled(target.Width()), scaled(target.Height())};
    // Cameras with targets of one size share a draft within the frame. That works because Finish
    // copies it out before the next camera draws.
    auto& draft = _drafts[size];
    if (!draft) draft = std::move(_lastDrafts[size]);
    if (!draft) draft = std::make_unique<gl::Target>(size.first, size.second);
    return *draft;
}

void Painter::DrawCamera(const Camera& camera, gl::Target& target, bool clears) {
    // A covered camera skips its own world, but its stack is still drawn: what covers it may be in
    // there. Stacked cameras are never told to clear, or they would wipe out what lies below them.
    if (!IsCovered(camera)) DrawBelowStack(camera, target, clears);
    for (const Ref<Camera>& overlay : const_cast<Camera&>(camera).Stack())
        if (IsDrawnInStack(overlay)) DrawCamera(*overlay, target, false);
}

void Painter::DrawBelowStack(const Camera& camera, gl::Target& target, bool clears) {
    const Mat4 view = camera.View();
    View seen{camera,
              {target.Width(), target.Height()},
              view,
              camera.Projection() * view,
              camera.transform().Position(),
              camera.Planes()};
    // With such a matrix nothing could be placed. The target isn't cleared either.
    if (!seen.viewProjection.IsFinite()) return;
    seen.openings = ThinsOut::Openings(seen.eye);
    if (const auto feet = camera.InSight()) {
        constexpr float Before = 1;  // metres before him
        // For feet 12 metres away this gives 11; for less than one metre it gives 0.
        seen.thinsWithin = std::max(Distance(seen.eye, *feet) - Before, 0.f);
        seen.feet = feet->y;
    }
    ViewLight::Use(_stream, seen, _shadows.Shadow());
    _items.clear(), _solid.clear(), _thinned.clear(), _clear.clear();
    MeshItem::Collect(seen, _items);
    // Thinning is asked first: an item that thins goes to _thinned even when it is clear.
    for (const MeshItem& item : _items) (item.thins ? _thinned : item.IsClear() ? _clear : _solid).push_back(item);
    _counts.meshes += int(_items.size());

    const bool isFlat = camera.OrthographicHeight() > 0;
    const float scale = isFlat ? 1 : SceneScaleFor(target);
    const bool isFinished = !(_solid.empty() && _thinned.empty()) && (Quality::SmoothsEdges() || scale != 1);
    const bool readsDepths = !isFlat && target.GetKind() == gl::Target::Kind::WINDOW;  // the sea does
    // A camera that doesn't clear draws over what is already there. A draft would lack that, so it
    // goes straight to the target.
    if (clears && (isFinished || readsDepths)) {
        gl::Target& draft = DraftFor(target, scale);
        seen.size = {draft.Width(), draft.Height()};
        DrawWorld(seen, draft, true);
        Finish(draft, target);
        // Back to the target's size, which the interface of a flat camera is drawn at below.
        seen.size = {target.Width(), target.Height()};
    } else DrawWorld(seen, target, clears);
    if (isFlat) DrawInterface(seen);
}

// The order matters: solid things leave their depths, the sky comes behind them, sea and clouds
// read those depths, and what is seen through is blended over it all.
void Painter::DrawWorld(const View& view, gl::Target& target, bool clears) {
    target.Bind();
    const bool isFlat = view.camera.OrthographicHeight() > 0;
    if (clears) gl::Clear(view.camera.Background());
    if (!isFlat || !_items.empty()) gl::Clear();
    _meshes.DrawSolid(_solid);
    const bool hasFewOpenings = view.openings[MeshPainter::FewOpenings].w <= 0;
    _meshes.DrawWhole(view, _thinned, hasFewOpenings);
    DrawOutlines(view);
    if (clears) _sea.DrawSky(view);
    DrawSeaAndClouds(view, target);
    DrawSeeThrough(view);
    DrawLinesOfHidden(view);
    DrawTints(view);
    if (!isFlat) DrawInterface(view);  // some things may stand before it
    _meshes.DrawThinned(_thinned, hasFewOpenings);
}

std::vector<MeshItem>& Painter::MeshesIn(const Outline& outline, const View& view) {
    _outlined.clear();
    if (!view.Shows(outline.Object().Layer)) return _outlined;
    for (const MeshRenderer* renderer : outline.Object().GetAllBelow<MeshRenderer>())
        if (renderer->IsRunning()) MeshItem::CollectSeen(view, *renderer, _outlined);
    return _outlined;
}

void Painter::DrawOutlines(const View& view) {
    for (const Outline* outline : Outline::All()) {
        std::vector<MeshItem>& meshes = MeshesIn(*outline, view);
        if (!meshes.empty())
            _meshes.DrawOutline(view, meshes, outline->GetColour(), outline->Width(), outline->ShowsThrough());
    }
}

// With all that is clear already there: sails are.
void Painter::DrawLinesOfHidden(const View& view) {
    constexpr float Size = 7;  // metres: what is further from the line of sight isn't hidden by a ship
    for (const Outline* before : Outline::All()) {
        if (!before->ShowsThrough()) continue;
        const Vec3 way = before->transform().Position() - view.eye;
        const auto isBehind = [&](const Outline& other) {
            const Vec3 to = other.transform().Position() - view.eye;
            // The share of the way at which the other is level: 1 is as far off as the ship. The
            // room allowed grows with it: with the ship at 10 metres and the other at 30, it is 3,
            // so up to 21 metres from the line count.
            const float along = Dot(to, way) / way.LengthSqr();
            return !other.ShowsThrough() && along > 1 && Distance(to, way * along) < Size * along;
        };
        bool isMarked = false;
        for (const Outline* other : Outline::All()) {
            if (!isBehind(*other)) continue;
            // Marks are made at the first thing found behind, so a ship with nothing behind it
            // costs no drawing. MeshesIn reuses one list, hence marking must be over before the
            // other's meshes are collected.
            if (!std::exchange(isMarked, true)) _meshes.MarkSeen(MeshesIn(*before, view));
            _meshes.DrawOutlineOnMarks(view, MeshesIn(*other, view), other->GetColour(), other->Width());
        }
    }
}

// Both read the depths of all that is solid, to fade into it. Changing the target costs much, so one change does for both.
void Painter::DrawSeaAndClouds(const View& view, gl::Target& target) {
    _quads.Clear();
    CloudWall::AddClouds(view.camera, _quads);
    const bool showsSea = _sea.ShowsSea(view);
    if (!showsSea && _quads.Runs().empty()) return;
    target.BindWithoutDepth();
    gl::BindTo(gl::depths, target.Depths());
    if (showsSea) _sea.DrawSea(view);
    _flat.Draw(view, _quads);
    // A picture can't be read while it is drawn into, so the depths are let go before Bind takes
    // them up again.
    gl::BindTo(gl::depths, 0);
    target.Bind();
}

// From far to near.
void Painter::DrawSeeThrough(const View& view) {
    std::vector<WorldQuads> things;
    ParticleSystem::AddSeen(view.camera, things);
    Trail::AddSeen(view.camera, things);
    BowWave::AddSeen(view.camera, things);
    CloudWall::AddSeen(view.camera, things);
    RingOnSea::AddSeen(view.camera, things);
    if (QuadSources::InWorld) QuadSources::InWorld(view.camera, things);
    // What lies in one place keeps its order: else smoke and flames would change places from frame to frame.
    std::ranges::stable_sort(_clear, std::greater(), &MeshItem::depth);
    std::ranges::stable_sort(things, std::greater(), &WorldQuads::depth);
    _quads.Clear();
    const auto flush = [&] {
        _flat.Draw(view, _quads);
        _quads.Clear();
    };
    std::span<const MeshItem> meshes = _clear;
    for (const WorldQuads& thing : things) {
        // Both lists run from far to near, and quads gather until a mesh lies between them. With
        // meshes at 50 and 20 and quads at 40, 30 and 10: mesh 50, quads 40 and 30 together, mesh
        // 20, quad 10. At equal depth the quads come first.
        size_t further = 0;
        while (further < meshes.size() && meshes[further].depth > thing.depth) ++further;
        if (further > 0) {
            flush();
            _meshes.DrawClear(meshes.first(further));
            meshes = meshes.subspan(further);
        }
        thing.add(_quads);
    }
    flush();
    _meshes.DrawClear(meshes);
}

static void Collect(const Camera& camera, QuadBatch& interface) {
    interface.Clear();
    if (QuadSources::OfInterface) QuadSources::OfInterface(camera, interface);
}

void Painter::DrawInterface(const View& view) {
    if (view.camera.OrthographicHeight() > 0) return _flat.Draw(view, InterfaceOf(view.camera));
    Collect(view.camera, _quads);
    _flat.Draw(view, _quads);
}

QuadBatch& Painter::InterfaceOf(const Camera& flat) {
    // Only the camera asked for last is remembered. Another flat camera overwrites _interface, and
    // asking for the first again collects it again.
    if (std::exchange(_interfaceOf, &flat) != &flat) Collect(flat, _interface);
    return _interface;
}

bool Painter::IsCovered(const Camera& camera) {
    const auto covers = [&](const Camera& above) {
        return above.OrthographicHeight() > 0 && InterfaceOf(above).Covers(above.Projection() * above.View());
    };
    for (const Ref<Camera>& overlay : const_cast<Camera&>(camera).Stack())
        if (IsDrawnInStack(overlay) && covers(*overlay)) return true;
    auto later = std::ranges::find(_cameras, &camera);
    // Starts at the camera after this one. A stacked camera isn't in the list, so for it the loop
    // doesn't run.
    while (later != _cameras.end() && ++later != _cameras.end())
        if ((*later)->Target() == camera.Target() && covers(**later)) return true;
    return false;
}

// ---- whole pictures ----

void Painter::Fill(const gl::Program& program, bool blends) {
    gl::State state;
    state.depth = gl::State::Depth::ANY;
    state.writesDepth = false;
    state.blends = blends;
    state.Use();
    program.Use();
    // The array has no attributes: the shader makes the three corners from their numbers. Core
    // OpenGL still wants an array bound.
    glBindVertexArray(_empty);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void Painter::DrawTints(const View& view) {
    if (view.camera.OrthographicHeight() > 0 || view.camera.LightsBelow()) return;
    for (const ScreenTint* tint : ScreenTint::All()) {
        if (tint->Weight() <= 0) continue;
        const Colour c = tint->GetColour();
        const float cover = c.a * Clamp01(tint->Weight());
        _tint.Use();
        // The colour is multiplied by its cover beforehand: red 1 with alpha 0.5 and weight 0.5
        // gives red 0.25 and cover 0.25.
        _tint.Set("colour", Colour{c.r * cover, c.g * cover, c.b * cover, cover});
        Fill(_tint, true);
    }
}

void Painter::Finish(gl::Target& draft, gl::Target& target) {
    target.BindWithoutDepth();
    gl::BindTo(gl::picture, draft.Picture());
    const bool isSmooth = draft.Width() >= target.Width() * 2;  // each pixel is made of four
    Fill(Quality::SmoothsEdges() && !isSmooth ? _smooth : _copy, false);
}

void Painter::ShowIn(ScreenSize window) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // The viewport is still that of the last target, whose size differs from the window's.
    glViewport(0, 0, window.width, window.height);
    gl::BindTo(gl::picture, _screen->Picture());
    Fill(_copy, false);
}

std::unique_ptr<Texture> Painter::ReadPicture() {
    if (!_screen) return nullptr;
    // What a window holds after it was shown can't be relied on, so the cameras draw once more
    // into a picture. The effects don't move on meanwhile. The next DrawFrame sees the other kind
    // and makes its own target again.
    if (_screen->GetKind() == gl::Target::Kind::WINDOW) {
        _screen = std::make_unique<gl::Target>(_screen->Width(), _screen->Height());
        DrawCameras();
    }
    auto picture = std::make_unique<Texture>(_screen->Width(), _screen->Height());
    _screen->Bind();
    glReadPixels(0, 0, _screen->Width(), _screen->Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture->WritableBytes().data());
    // Blending leaves any alpha behind; the picture has to be opaque.
    for (size_t i = 3; i < picture->WritableBytes().size(); i += 4) picture->WritableBytes()[i] = 255;
    return picture;
}
