/*
 * Walks a canvas depth first, parents before children, and hands elements to the callbacks
 * together with what the objects above impose: alpha, hit blocking, ray caster and masks. Over
 * gathers this from the ancestors of the canvas, then Visit passes a copy down at each level, so
 * siblings do not affect each other. The masks form a chain through local variables of the running
 * calls, so a callback must not keep Above::mask.
 */
#include "runtime/interface/InterfaceWalk.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/RayCaster.h"

namespace {

// Takes in what an object says about itself and all below.
void TakeInGroups(const SceneObject& object, InterfaceWalk::Above& above) {
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled()) continue;
        const Type& type = component->DescribedClass();
        if (type.Is(TypeOf<CanvasGroup>())) {
            const auto& group = static_cast<const CanvasGroup&>(*component);
            // A group of 0.5 below an alpha of 0.5 gives 0.25, or 0.5 if it forgets what is above.
            // Blocking, once off, stays off for all below.
            above.alpha = group.Alpha() * (group.ForgetsAlphaAbove() ? 1 : above.alpha);
            above.blocksHits = above.blocksHits && group.BlocksHits();
        } else if (type.Is(TypeOf<RayCaster>())) above.hasRayCaster = true;
    }
}

// Takes in what cuts all below an object, but not itself. It is kept in `own`.
void TakeInMask(const SceneObject& object, InterfaceWalk::Above& above, InterfaceWalk::Mask& own) {
    bool cuts = false;
    own.soft = nullptr;
    for (const auto& component : object.Components()) {
        const Type& type = component->DescribedClass();
        if (!component->IsEnabled() || !(type.Is(TypeOf<RectangleMask>()) || type.Is(TypeOf<PictureMask>()))) continue;
        cuts = true;
        if (type.Is(TypeOf<RectangleMask>())) own.soft = static_cast<const RectangleMask*>(component.get());
    }
    // Null for an object without a RectangleTransform; its mask then stays out of the chain.
    own.rectangle = cuts ? dynamic_cast<const RectangleTransform*>(&object.transform()) : nullptr;
    // Read before above.mask is set to own, or the mask would become its own outer one.
    own.outer = above.mask;
    if (own.rectangle) above.mask = &own;
}

}  // namespace

std::vector<const Canvas*> InterfaceWalk::CanvasesInOrder() {
    std::vector<const Canvas*> canvases;
    // An unsorted canvas inside another is left out, since the walk over the enclosing one draws
    // it in place.
    for (const Canvas* canvas : Canvas::All())
        if (canvas->IsSorted() || canvas->IsRoot()) canvases.push_back(canvas);
    // What stands in the world lies behind the interface.
    const auto rank = [](const Canvas* canvas) {
        // Tuples compare from the left and false sorts before true, so the mode decides first and
        // each later value only breaks ties.
        return std::tuple(canvas->GetMode() != Canvas::Mode::WORLD, canvas->SortingOrder(), canvas->BroughtToFront(),
                          canvas->Order());
    };
    std::sort(canvases.begin(), canvases.end(), [&](const Canvas* a, const Canvas* b) { return rank(a) < rank(b); });
    return canvases;
}

void InterfaceWalk::Over(const Canvas& canvas) {
    Above above;
    std::vector<const SceneObject*> outer;
    for (const Transform* parent = canvas.transform().Parent(); parent; parent = parent->Parent()) {
        const Canvas* enclosing = parent->Object().Get<Canvas>();
        // A canvas below one that is not running is not drawn at all.
        if (enclosing && !enclosing->IsRunning()) return;
        outer.push_back(&parent->Object());
    }
    // Sized in advance, because above.mask points into it and growth would move the elements.
    std::vector<Mask> masks(outer.size());
    // The nearest parent is at index 0, so counting down goes from the root inwards. An empty list
    // skips the loop.
    for (size_t i = outer.size(); i-- > 0;) {
        TakeInGroups(*outer[i], above);
        TakeInMask(*outer[i], above, masks[i]);
    }
    Visit(canvas.Object(), above, canvas);
}

void InterfaceWalk::Visit(SceneObject& object, const Above& outer, const Canvas& canvas) {
    // Ends the walk for the whole branch, so the children need not look upwards.
    if (!object.IsActiveSelf()) return;
    Graphic* graphic = nullptr;
    PictureMask* shape = nullptr;
    for (const auto& component : object.Components()) {
        const Type& type = component->DescribedClass();
        if (type.Is(TypeOf<Canvas>()) && component.get() != &canvas) {
            const auto& inner = static_cast<const Canvas&>(*component);
            if (inner.IsSorted() || !inner.IsEnabled()) return;  // it has its own turn, or none
        }
        if (type.Is(TypeOf<Graphic>()) && component->IsEnabled()) graphic = static_cast<Graphic*>(component.get());
        if (type.Is(TypeOf<PictureMask>()) && component->IsEnabled())
            shape = static_cast<PictureMask*>(component.get());
    }
    Above above = outer;
    TakeInGroups(object, above);
    // Drawn before the object's own mask is taken in, which cuts only what is below. With
    // ShowsPicture off the picture is skipped, but its shape still goes to onPictureMask.
    if (graphic && graphic->Rectangle() && (!shape || shape->ShowsPicture()) && onGraphic) onGraphic(*graphic, above);
    if (!graphic && onOther) onOther(object, above);
    Mask own;
    TakeInMask(object, above, own);
    // The two calls enclose the children, so whatever the first sets up the second can undo.
    if (shape && onPictureMask) onPictureMask(*shape, false, above);
    for (Transform* child : object.transform().Children()) Visit(child->Object(), above, canvas);
    if (shape && onPictureMask) onPictureMask(*shape, true, above);
}
