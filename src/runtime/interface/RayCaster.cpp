/*
 * Sends a ray through a screen point for each canvas that has a camera and collects the graphics
 * it meets. A graphic counts if its flags allow it, its plane lies ahead, its own test agrees and
 * no mask cuts the point off. Hits gather in walking order and are reversed at the end; distance
 * does not sort them.
 */
#include "runtime/interface/RayCaster.h"

#include <algorithm>

#include "runtime/interface/InterfaceWalk.h"
#include "runtime/picture/Camera.h"

DESCRIBE(RayCaster, Component)

std::vector<RayCaster::Hit> RayCaster::Cast(Vec2 pointer) {
    std::vector<Hit> hits;
    for (const Canvas* canvas : InterfaceWalk::CanvasesInOrder()) {
        const Camera* camera = canvas->GetCamera();
        if (!camera) continue;
        const Ray ray = camera->ScreenRay(pointer);
        InterfaceWalk walk;
        walk.onGraphic = [&](Graphic& graphic, const InterfaceWalk::Above& above) {
            if (!graphic.TakesHits() || !above.blocksHits || !above.hasRayCaster) return;
            const RectangleTransform& rectangle = *graphic.Rectangle();
            const Vec3 scale = rectangle.WorldScale();
            if (scale.x == 0 || scale.y == 0) return;  // every point would lie on it
            // A ray along the plane gives no finite distance, and a negative one lies behind its
            // start.
            const float distance = ray.To(Plane::Through(rectangle.Position(), rectangle.Forward()));
            if (!std::isfinite(distance) || distance < 0) return;
            const Vec3 point = ray.At(distance), local = rectangle.PointToLocal(point);
            if (!graphic.IsHitAt({local.x, local.y})) return;
            // Each mask tests the point in its own space, so masks may be turned differently from
            // the graphic.
            for (const InterfaceWalk::Mask* mask = above.mask; mask; mask = mask->outer) {
                const Vec3 inMask = mask->rectangle->PointToLocal(point);
                if (!mask->rectangle->GetRect().Contains({inMask.x, inMask.y})) return;
            }
            hits.push_back({graphic.Object(), point});
        };
        walk.Over(*canvas);
    }
    std::reverse(hits.begin(), hits.end());
    return hits;
}
