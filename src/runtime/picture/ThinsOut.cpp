#include "runtime/picture/ThinsOut.h"

#include <bitset>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(ThinsOut, Component)

static std::vector<ThinsOut*> running;

void ThinsOut::OnActivation() { running.push_back(this); }
void ThinsOut::OnDeactivation() { std::erase(running, this); }

namespace {

constexpr float Foot = 1.5f;  // metres: what is lower hides no ship

bool Passes(const Box& box, Vec3 from, Vec3 way) {
    float begin = 0, end = 1;
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        const float step = std::abs(way.*axis) > 1e-6f ? way.*axis : 1e-6f, middle = box.centre.*axis - from.*axis;
        const float a = (middle - box.halfSizes.*axis) / step, b = (middle + box.halfSizes.*axis) / step;
        begin = std::max(begin, std::min(a, b)), end = std::min(end, std::max(a, b));
    }
    return begin <= end;
}

// How far along the way it meets the triangle; 2: it does not.
float Meeting(Vec3 from, Vec3 way, Vec3 a, Vec3 b, Vec3 c) {
    const Vec3 one = b - a, other = c - a, across = Cross(way, other);
    const float size = Dot(one, across);
    if (std::abs(size) < 1e-9f) return 2;
    const Vec3 to = from - a, turned = Cross(to, one);
    const float u = Dot(to, across) / size, v = Dot(way, turned) / size, t = Dot(other, turned) / size;
    return u >= 0 && v >= 0 && u + v <= 1 && t > 0 && t < 1 ? t : 2;
}

}  // namespace

bool ThinsOut::Looms(const Camera& camera) const {
    const bool isClear = _stays > 0;
    const float most = isClear ? 0.05f : 0.07f;  // of the view
    const Vec3 eye = camera.transform().Position();
    const float close = 0.65f * eye.y / std::max(-camera.transform().Forward().y, 0.1f);
    const Mat4 view = camera.View(), projection = camera.Projection();
    for (const Ref<MeshRenderer>& renderer : _renderers) {
        const Mesh* const mesh = renderer && renderer->IsRunning() ? renderer->GetMesh().Get() : nullptr;
        if (!mesh) continue;
        const Box& box = mesh->Bounds();
        Vec2 low{1, 1}, high{-1, -1};
        float nearest = close;
        for (int corner = 0; corner < 8; ++corner) {
            const Vec3 side{corner & 1 ? 1.f : -1.f, corner & 2 ? 1.f : -1.f, corner & 4 ? 1.f : -1.f};
            Vec3 place = renderer->transform().PointToWorld(box.centre + Scaled(box.halfSizes, side));
            place.y = std::max(place.y, Foot);
            const Vec3 seen = view.Point(place);
            if (seen.z < 0.5f) continue;
            const Vec3 at = projection.Point(seen);
            low = {std::min(low.x, at.x), std::min(low.y, at.y)},
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
            nearest = std::min(nearest, Distance(place, eye));
        }
        const float width = std::min(high.x, 1.f) - std::max(low.x, -1.f),
                    height = std::min(high.y, 1.f) - std::max(low.y, -1.f);
        if (nearest < close && width > 0 && height > 0 && width * height / 4 > most) return true;
    }
    return false;
}

// Most of a ship, or soon: what hides only a mast or the bow stays as it is. What is clear already stays so for less.
bool ThinsOut::Hides(Vec3 eye, const std::vector<Places>& kept) const {
    const bool isClear = _stays > 0;
    const size_t places = isClear ? std::tuple_size_v<Places> : OfShip, enough = isClear ? 1 : 2;
    std::vector<std::bitset<std::tuple_size_v<Places>>> hidden(kept.size());
    for (const Ref<MeshRenderer>& renderer : _renderers) {
        const Mesh* const mesh = renderer && renderer->IsRunning() ? renderer->GetMesh().Get() : nullptr;
        if (!mesh) continue;
        const Mat4 inwards = renderer->transform().ToWorld().Inverse();
        const Vec3 from = inwards.Point(eye);
        const auto stops = [&](Vec3 place) {
            const Vec3 way = inwards.Point(place) - from;
            if (!Passes(mesh->Bounds(), from, way)) return false;
            const auto& points = mesh->Vertices();
            for (const auto& slot : mesh->Slots())
                for (size_t i = 0; i + 2 < slot.size(); i += 3) {
                    const float t = Meeting(from, way, points[slot[i]].position, points[slot[i + 1]].position,
                                            points[slot[i + 2]].position);
                    if (t < 1 && Lerp(eye, place, t).y > Foot) return true;
                }
            return false;
        };
        for (size_t i = 0; i < kept.size(); ++i) {
            for (size_t place = 0; place < places; ++place)
                if (!hidden[i][place]) hidden[i][place] = stops(kept[i][place]);
            if (hidden[i].count() >= enough) return true;
        }
    }
    return false;
}

void ThinsOut::SimulateAll(float seconds) {
    constexpr float least = 0.25f, thinning = 1.2f, thickening = 0.5f;  // shares; shares a second
    constexpr float stays = 6;                                          // seconds
    const Camera* const camera = Camera::Main();
    if (!camera || running.empty()) return;
    const auto planes = camera->Planes();
    std::vector<Places> kept;
    for (const KeptInView* object : KeptInView::All()) {
        const Vec3 middle = object->transform().PointToWorld({0, 0.4f, 0}), bow = object->transform().Forward() * 2;
        if (std::ranges::all_of(planes, [&](const Plane& plane) { return plane.DistanceTo(middle) > 0; }))
            kept.push_back({middle, middle + bow, middle - bow, middle + bow * 3,  // soon
                            middle + Vec3{7, 0, 0}, middle - Vec3{7, 0, 0}, middle + Vec3{0, 0, 7},
                            middle - Vec3{0, 0, 7}});
    }
    for (ThinsOut* thing : running) {
        if (thing->_renderers.empty())
            for (MeshRenderer* renderer : thing->Object().GetAllBelow<MeshRenderer>())
                thing->_renderers.push_back(renderer);
        const bool isInTheWay = thing->Looms(*camera) || thing->Hides(camera->transform().Position(), kept);
        thing->_stays = isInTheWay ? stays : thing->_stays - seconds;
        const bool isClear = thing->_stays > 0;
        const float cover =
            MoveTowards(thing->_cover, isClear ? least : 1, (isClear ? thinning : thickening) * seconds);
        if (std::exchange(thing->_cover, cover) == cover) continue;
        for (const Ref<MeshRenderer>& renderer : thing->_renderers)
            if (renderer) renderer->SetCover(cover);
    }
}
