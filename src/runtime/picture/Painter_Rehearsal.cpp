// Drivers finish a shader when something is first drawn with it, and again for each way in which its pixels arrive and
// each kind of picture that it reads. Where the processor draws, that takes 20 ms and more. So everything is drawn once
// while the first screens are shown: nothing of it is seen.
#include <malloc.h>

#include <chrono>

#include "runtime/picture/CloudPattern.h"
#include "runtime/picture/MeshMaker.h"
#include "runtime/picture/Painter.h"

namespace {

constexpr int Side = 15;  // no power of two, like most targets

// Those with sides that are powers of two are read in another way.
const Texture& PictureOfKind(size_t kind) {
    static const auto pictures = [] {
        std::array<const Texture*, 4> made;
        // The two bits of the kind choose the sides: 0 is 8 x 8, 1 is 6 x 8, 2 is 8 x 6 and 3 is 6
        // x 6.
        for (size_t i = 0; i < made.size(); ++i) made[i] = &Resources::Make<Texture>(i & 1 ? 6 : 8, i & 2 ? 6 : 8);
        return made;
    }();
    return *pictures[kind];
}

std::vector<MeshItem> Speck(Material::Shader shader, const Texture* picture = nullptr) {
    static const Mesh& mesh = []() -> const Mesh& {
        MeshMaker maker;
        maker.Box({}, Vec3::One());
        // Let go by its owner, the mesh stays for good, so the items may hold its bare address.
        return *maker.Finish().release();
    }();
    return {{&mesh, 0, shader, picture, 0, {}}};
}

const Texture& Letters() {
    static const Texture& letters = Resources::Make<Texture>(8, 8, Texture::Kind::SHAPES);
    return letters;
}

QuadBatch Quad(QuadKind kind, const Texture* picture, int stencil) {
    QuadVertex corner{};
    corner.kind = uint8_t(kind);
    QuadBatch batch;
    batch.SetStencil(stencil);
    // All four corners lie in one place: the draw call is made in full, yet the quad has no area.
    batch.Add(picture, {corner, corner, corner, corner});
    return batch;
}

}  // namespace

void Painter::PlanRehearsal() {
    // Both cameras stay for good, because the queued steps refer to them in later frames. A height
    // above 0 is what makes a camera flat everywhere in the painter.
    static const Camera& deep = *new Camera();
    static const Camera& flat = []() -> const Camera& {
        auto& camera = *new Camera();
        camera.SetOrthographicHeight(1);
        return camera;
    }();
    const auto add = [this](const Camera& camera, std::function<void(const View&, gl::Target&)> draw) {
        // Nothing is drawn here: the step is kept, with what it needs, until Rehearse runs it.
        // Each run has a stage of its own, which goes when the step is over.
        _rehearsal.push_back([this, &camera, draw = std::move(draw)] {
            gl::Target stage(Side, Side);
            const View view{camera, {Side, Side}, {}, {}, {}, {}};
            ViewLight::Use(_stream, view, _shadows.Shadow());
            // Flat cameras rehearse on the screen, the others on a picture, as the two kinds of
            // target count as different.
            gl::Target& target = camera.OrthographicHeight() > 0 ? *_screen : stage;
            target.Bind();
            draw(view, target);
        });
    };
    const auto addQuad = [&](const Camera& camera, QuadKind kind, int stencil = 0, const Texture* picture = nullptr) {
        add(camera, [=, this](const View& view, gl::Target&) {
            // Lends the small picture of letters for this one draw and puts back what was there,
            // which may be the real one by then.
            const Texture* letters = std::exchange(QuadBatch::Letters, &Letters());
            _flat.Draw(view, Quad(kind, picture, stencil));
            QuadBatch::Letters = letters;
        });
    };
    using enum Material::Shader;
    // What is added first also runs first, thanks to the reversal at the end.
    for (size_t kind = 0; kind < 4; ++kind) addQuad(flat, QuadKind::PICTURE, 0, &PictureOfKind(kind));
    for (const auto shader : {model, unlit, slime})
        add(deep, [=, this](const View&, gl::Target&) { _meshes.DrawClear(Speck(shader)); });
    for (const auto shader : {model, unlit, flow})
        add(deep, [=, this](const View&, gl::Target&) {
            auto items = Speck(shader);
            _meshes.DrawSolid(items);
        });
    add(deep, [this](const View& view, gl::Target&) {
        View onFoot = view;
        // A view with something to thin, such as DrawBelowStack makes when the camera has someone
        // in sight.
        onFoot.thinsWithin = 1;
        for (const auto shader : {model, ground, unlit})
            for (const bool hasFewOpenings : {true, false}) {
                auto items = Speck(shader);
                _meshes.DrawWhole(view, items, hasFewOpenings);  // it is whole there, and shows in part here
                _meshes.DrawWhole(onFoot, items, hasFewOpenings);
                _meshes.DrawThinned(items, hasFewOpenings);
            }
    });
    add(deep, [this](const View& view, gl::Target&) { _sea.Rehearse(view); });
    // Once to the screen and, in the next step, once to a picture. The stage isn't twice as wide
    // as either target, so Finish takes the smoothing program if the quality asks for it, else the
    // copying one.
    add(deep, [this](const View&, gl::Target& stage) { Finish(stage, *_screen); });
    add(deep, [this](const View&, gl::Target& stage) {
        gl::Target other(Side, Side);
        Finish(stage, other);
    });
    add(deep, [this](const View&, gl::Target&) {
        auto items = Speck(model);
        _shadows.Rehearse(_meshes, items);
    });
    for (size_t kind = 0; kind < 4; ++kind) {
        const Texture* picture = &PictureOfKind(kind);
        add(deep, [=, this](const View&, gl::Target&) { _meshes.DrawClear(Speck(card, picture)); });
        addQuad(deep, QuadKind::PICTURE, 0, picture);
        // Stencil 0 was already added for the flat camera, at the top.
        for (const int stencil : {-1, 2}) addQuad(flat, QuadKind::PICTURE, stencil, picture);
    }
    for (const auto kind :
         {QuadKind::LETTER, QuadKind::RIBBON, QuadKind::WAKE, QuadKind::HULL, QuadKind::SMOKE, QuadKind::FOAM})
        addQuad(deep, kind);
    addQuad(deep, QuadKind::CLOUD, 0, &CloudPattern::Picture());
    for (const auto kind : {QuadKind::LETTER, QuadKind::SMOKE}) addQuad(flat, kind);
    add(deep, [this](const View& view, gl::Target&) {
        auto items = Speck(model);
        _meshes.DrawOutline(view, items, {}, 0);
    });
    add(deep, [this](const View&, gl::Target&) { Fill(_tint, true); });
    // Steps are taken from the back, where removing one moves no others.
    std::ranges::reverse(_rehearsal);
}

void Painter::Rehearse() {
    using namespace std::chrono;
    // The clock is read between steps, so a step is never cut short. Steps of 2 ms run three to a
    // frame; one of 20 ms overruns and ends the turn.
    for (const auto begun = steady_clock::now(); !_rehearsal.empty() && steady_clock::now() - begun < 6ms;) {
        // The step has to stay in the list while it runs, since removing it destroys what it
        // captured.
        _rehearsal.back()();
        _rehearsal.pop_back();
    }
    // This happens once: DrawFrame doesn't call again when the list is empty.
    if (_rehearsal.empty()) malloc_trim(0);  // the driver's compiler leaves much behind
}
