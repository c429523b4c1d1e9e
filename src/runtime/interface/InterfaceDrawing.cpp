// Hands the elements to whoever draws.
#include "runtime/core/SceneObject.h"
#include "runtime/interface/InterfaceWalk.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Quads.h"

namespace {

// Takes the x and y rows of the world-to-local matrix and subtracts the middle, so a world point
// comes out as its offset from the middle of the rectangle, to be compared with half the size.
// With a rectangle from 0 to 200, a local x of 150 gives 50, within the half of 100.
QuadMask MaskOf(const RectangleTransform& rectangle, Vec2 softness) {
    const Mat4 m = rectangle.ToLocal();
    const Rect rect = rectangle.GetRect();
    const Vec2 middle = rect.Centre();
    return {{m.m[0], m.m[4], m.m[8], m.m[12] - middle.x},
            {m.m[1], m.m[5], m.m[9], m.m[13] - middle.y},
            rect.Size() / 2,
            softness};
}

// Ties the callbacks of an InterfaceWalk to one batch. They capture this, so a Drawer must not be
// copied or moved, and the batch has to outlive it.
class Drawer {
public:
    explicit Drawer(QuadBatch& quads) : _quads(quads) {
        _walk.onGraphic = [this](Graphic& graphic, const InterfaceWalk::Above& above) {
            const auto [outer, inner] = Masks(above);
            Colour colour = graphic.GetColour();
            colour.a *= above.alpha;
            const Rect rect = graphic.Rectangle()->GetRect();
            // A rectangle with a negative or non-finite size, or a transform that is not finite,
            // is left out before it can put broken corners into the batch.
            const bool isSound = std::isfinite(rect.width) && std::isfinite(rect.height) && rect.width >= 0 &&
                                 rect.height >= 0 && graphic.transform().ToWorld().IsFinite();
            if (colour.a > 0 && isSound) graphic.Draw(_quads, colour, outer, inner);
        };
        _walk.onOther = [this](SceneObject& object, const InterfaceWalk::Above&) {
            if (auto* mesh = object.Get<MeshRenderer>(); mesh && mesh->IsRunning()) _quads.AddMeshes({mesh});
            if (const auto* system = object.Get<ParticleSystem>()) {
                const Transform& plane = Canvas::Of(*system)->transform();  // wherever the particles fly to
                system->AddQuads(_quads, plane.Right(), plane.Up());
            }
        };
        // Draws the same shape before and after the children, with 1 at the start and -1 at the
        // end; 2 holds for what lies between. White at full alpha and masks of 0 keep group alpha
        // and soft rectangles out of the shape.
        _walk.onPictureMask = [this](PictureMask& mask, bool isEnd, const InterfaceWalk::Above&) {
            auto* image = mask.Object().Get<Graphic>();
            if (!image || !image->Rectangle()) return;
            _quads.SetStencil(isEnd ? -1 : 1);
            image->Draw(_quads, {1, 1, 1, 1}, 0, 0);
            _quads.SetStencil(isEnd ? 0 : 2);
        };
    }
    void Draw(const Canvas& canvas) { _walk.Over(canvas); }

private:
    // The two innermost rectangles.
    std::pair<uint8_t, uint8_t> Masks(const InterfaceWalk::Above& above) {
        const InterfaceWalk::Mask* mask = above.mask;
        // Each call goes on outwards from where the last one stopped, passing over masks without a
        // soft rectangle, and gives 0 when none is left.
        const auto next = [&]() -> uint8_t {
            while (mask && !mask->soft) mask = mask->outer;
            if (!mask) return 0;
            const InterfaceWalk::Mask& found = *std::exchange(mask, mask->outer);
            return _quads.Mask(MaskOf(*found.rectangle, found.soft->Softness()));
        };
        // The order matters: the first call finds the innermost rectangle, the second the one
        // around it.
        const uint8_t inner = next(), outer = next();
        return {outer, inner};
    }

    QuadBatch& _quads;
    InterfaceWalk _walk;
};

// Below a canvas that a camera alone draws.
bool IsInterface(const Component& component) {
    const Canvas* canvas = Canvas::Of(component);
    return canvas && canvas->GetMode() == Canvas::Mode::CAMERA;
}

// Fills in the QuadSources once, during static initialisation; the 0 is only there to be stored.
const int entered = [] {
    QuadSources::OfInterface = [](const Camera& camera, QuadBatch& quads) {
        for (const Canvas* canvas : InterfaceWalk::CanvasesInOrder())
            if (canvas->GetMode() == Canvas::Mode::CAMERA && canvas->GetCamera() == &camera)
                Drawer(quads).Draw(*canvas);
    };
    QuadSources::InWorld = [](const Camera& camera, std::vector<WorldQuads>& things) {
        const Mat4 view = camera.View();
        // Each entry carries its depth along the camera's view. Layer 5 is seen if bit 5 of
        // Layers() is set; the & 31 keeps the shift in range. The closures hold plain pointers, so
        // they have to be run while canvas and label still exist.
        for (const Canvas* canvas : InterfaceWalk::CanvasesInOrder())
            if (canvas->GetMode() == Canvas::Mode::WORLD && camera.Layers() >> (canvas->Object().Layer & 31) & 1)
                things.push_back({view.Point(canvas->transform().Position()).z,
                                  [canvas](QuadBatch& quads) { Drawer(quads).Draw(*canvas); }});
        // No canvas walk reaches these labels, so they are drawn directly, with their own colour
        // and no masks.
        for (Label* label : Label::WithoutCanvas())
            if (camera.Layers() >> (label->Object().Layer & 31) & 1)
                things.push_back({view.Point(label->transform().Position()).z,
                                  [label](QuadBatch& quads) { label->Draw(quads, label->GetColour(), 0, 0); }});
    };
    QuadSources::IsInterface = &IsInterface;
    return 0;
}();

}  // namespace
