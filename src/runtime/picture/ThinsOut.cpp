#include "runtime/picture/ThinsOut.h"

#include <bit>

#include "runtime/core/Ease.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(ThinsOut, Component, _bridges, _fades, _whirls)

static std::vector<ThinsOut*> running;

void ThinsOut::OnActivation() { running.push_back(this); }
void ThinsOut::OnDeactivation() { std::erase(running, this); }

namespace {

constexpr float Foot = 1.5f;  // metres: what is lower hides nothing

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
    const float inner = _bridges ? 0.85f : 0.25f;  // of the view, across and up: its middle, where one looks
    const float most = (isClear ? 0.6f : 1) * (_bridges ? 0.16f : 0.25f);  // of that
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
            const Vec3 at = projection.Point(seen) / seen.z;
            low = {std::min(low.x, at.x), std::min(low.y, at.y)},
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
            nearest = std::min(nearest, Distance(place, eye));
        }
        const float width = std::min(high.x, inner) - std::max(low.x, -inner),
                    height = std::min(high.y, inner) - std::max(low.y, -inner);
        if (nearest < close && width > 0 && height > 0 && width * height / (4 * inner * inner) > most) return true;
    }
    return false;
}

// Half of its points: what hides only a corner of it stays as it is. What is clear already stays so for less.
bool ThinsOut::Hides(Vec3 eye, std::vector<Kept>& kept) const {
    const bool isClear = _stays > 0;
    std::vector<uint32_t> hidden(kept.size());  // a bit for each place
    for (const Ref<MeshRenderer>& renderer : _renderers) {
        const Mesh* const mesh = renderer && renderer->IsRunning() ? renderer->GetMesh().Get() : nullptr;
        if (!mesh) continue;
        const Mat4 inwards = renderer->transform().ToWorld().Inverse();
        const Vec3 from = inwards.Point(eye);
        const auto stops = [&](Vec3 place) {
            const Vec3 way = inwards.Point(place) - from;
            if (!Passes(mesh->Bounds(), from, way)) return false;
            if (_whirls) return true;
            const auto& points = mesh->Vertices();
            for (const auto& slot : mesh->Slots())
                for (size_t i = 0; i + 2 < slot.size(); i += 3) {
                    const float t = Meeting(from, way, points[slot[i]].position, points[slot[i + 1]].position,
                                            points[slot[i + 2]].position);
                    if (t < 1 && Lerp(eye, place, t).y > Foot) return true;
                }
            return false;
        };
        for (size_t i = 0; i < kept.size(); ++i)
            for (size_t place = 0; place < (isClear ? kept[i].places.size() : kept[i].points); ++place)
                if (const uint32_t bit = 1u << place; !(hidden[i] & bit) && stops(kept[i].places[place]))
                    hidden[i] |= bit;
    }
    bool hidesSome = false;
    for (size_t i = 0; i < kept.size(); ++i) {
        const int half = std::max(int(kept[i].points) / 2, 1);
        const uint32_t points = hidden[i] & ((1u << kept[i].points) - 1);
        hidesSome = hidesSome || std::popcount(hidden[i]) >= (isClear ? 1 : half);
        if (std::popcount(points) >= (kept[i].thing->opening > 0 ? 1 : half)) kept[i].isHidden = true;
    }
    return hidesSome;
}

static float openingInTheMiddle = 0;

void ThinsOut::Show(float seconds) {
    constexpr float least = 0.25f, thinning = 1.2f, thickening = 0.5f;  // shares; shares a second
    constexpr float ducking = 1.8f, rising = 0.9f;                      // the same
    const bool isClear = _stays > 0 || _whirls;
    if (_fades || _whirls) {
        const float cover = MoveTowards(_cover, isClear ? least : 1, (isClear ? thinning : thickening) * seconds);
        if (std::exchange(_cover, cover) == cover) return;
        for (const Ref<MeshRenderer>& renderer : _renderers)
            if (renderer) renderer->SetCover(cover);
        return;
    }
    const float low = MoveTowards(_low, isClear ? 1 : 0, (isClear ? ducking : rising) * seconds);
    if (std::exchange(_low, low) == low) return;
    for (const Ref<MeshRenderer>& renderer : _renderers)
        if (renderer) renderer->SetLow(Eased(Ease::InOutSine, low), _bridges);
}

void ThinsOut::SimulateAll(float seconds) {
    constexpr float opening = 2.5f, closing = 1.2f;  // shares a second
    constexpr float stays = 6;                       // seconds
    const Camera* const camera = Camera::Main();
    if (!camera || running.empty()) return;
    const auto planes = camera->Planes();
    std::vector<Kept> kept;
    for (KeptInView* thing : KeptInView::All()) {
        std::vector<Vec3> places = thing->Points();
        const size_t points = places.size();
        const Vec3 middle = places.front();
        if (std::ranges::any_of(planes, [&](const Plane& plane) { return plane.DistanceTo(middle) <= 0; })) {
            thing->opening = 0;
            continue;
        }
        const float round = 3.5f * thing->Radius();
        for (const Vec3 side : {Vec3{round, 0, 0}, {-round, 0, 0}, {0, 0, round}, {0, 0, -round}})
            places.push_back(middle + side);
        kept.push_back({thing, std::move(places), points});
    }
    constexpr float close = 25;  // metres
    const bool isFight = std::ranges::any_of(kept, [&](const Kept& one) {
        return std::ranges::any_of(kept, [&](const Kept& other) {
            return &one != &other && Distance(one.places.front(), other.places.front()) < close;
        });
    });
    // Another view begins as if it had been there for long.
    constexpr float leap = 8;  // metres
    static Vec3 before;
    const Vec3 eye = camera->transform().Position();
    const bool isCut = Distance(std::exchange(before, eye), eye) > leap;
    bool someLoom = false;
    for (ThinsOut* thing : running) {
        if (thing->_renderers.empty())
            for (MeshRenderer* renderer : thing->Object().GetAllBelow<MeshRenderer>())
                thing->_renderers.push_back(renderer);
        if (isCut) thing->_stays = 0;
        const bool looms = thing->Looms(*camera), hides = thing->Hides(eye, kept);
        someLoom = someLoom || (looms && (thing->_fades || thing->_whirls));
        if (looms || hides) thing->_stays = stays;
        else if (!isFight || thing->_fades || thing->_whirls) thing->_stays -= seconds;
        thing->Show(isCut ? stays : seconds);
    }
    const auto open = [&](float& share, bool isOpen) {
        share = MoveTowards(share, isOpen ? 1 : 0, (isOpen ? opening : closing) * seconds);
    };
    for (const Kept& one : kept) open(one.thing->opening, one.isHidden);
    open(openingInTheMiddle, someLoom);
}

std::array<Vec4, ThinsOut::MostOpenings> ThinsOut::Openings(const Mat4& view, const Mat4& projection) {
    constexpr float round = 3.25f, middle = 0.95f;  // radii of what is kept in view; half heights of the screen
    std::array<Vec4, MostOpenings> openings{};
    size_t count = 0;
    if (openingInTheMiddle > 0) openings[count++] = {0, 0, middle, openingInTheMiddle};
    for (const KeptInView* thing : KeptInView::All()) {
        const Vec3 seen = view.Point(thing->Middle());
        if (thing->opening <= 0 || seen.z < 0.5f || count == MostOpenings) continue;
        const Vec3 at = projection.Point(seen) / seen.z;
        openings[count++] = {at.x, at.y, projection.m[5] * round * thing->Radius() / seen.z, thing->opening};
    }
    return openings;
}
