/*
 * Opens tall things so that what the camera must keep in view shows through them. SimulateAll runs
 * three steps in order: FindKept gathers what is within the camera's planes, MeasureClose moves
 * closeBy, and Open asks the running components which kept things they hide. The outcome lies in
 * the renderers' flags, in the opening of the KeptInView things and in closeBy. Openings, Close
 * and ShownIn only read it, so they show the state of the last SimulateAll.
 */
#include "runtime/picture/ThinsOut.h"

#include <algorithm>
#include <bit>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/LineOfSight.h"
#include "runtime/picture/MeshRenderer.h"

DESCRIBE(ThinsOut, Component, _opensAsOne, _whirls)

static std::vector<ThinsOut*> running;
// MeasureClose moves it before Open runs, as Looms compares with it in the same frame. At 0
// nothing looms, since no distance is below 0.
static float closeBy = 0;  // metres

void ThinsOut::OnActivation() { running.push_back(this); }
void ThinsOut::OnDeactivation() { std::erase(running, this); }
float ThinsOut::Close() { return closeBy; }

static constexpr float Foot = 1.5f;  // metres: what is lower hides nothing

// Open calls it as long as _parts is empty. Once a renderer has been found the list stays, so
// those put below later are not noticed.
void ThinsOut::FindParts() {
    for (MeshRenderer* renderer : Object().GetAllBelow<MeshRenderer>()) {
        _parts.push_back({renderer});
        if (_opensAsOne) renderer->SetClear(0);
    }
}

// The eye is clamped to the mesh's box in the mesh's own space, and the distance is measured back
// in the world, so that closeBy means metres for scaled things too. An eye within the box is its
// own nearest point and looms at once if closeBy is above 0.
bool ThinsOut::Looms(const MeshRenderer& renderer, Vec3 eye) {
    if (!renderer.IsRunning() || !renderer.GetMesh()) return false;
    const Box& box = renderer.GetMesh()->Bounds();
    const Vec3 at = renderer.transform().ToWorld().Inverse().Point(eye), low = box.Minimum(), high = box.Maximum();
    const Vec3 nearest{Clamp(at.x, low.x, high.x), Clamp(at.y, low.y, high.y), Clamp(at.z, low.z, high.z)};
    return Distance(renderer.transform().PointToWorld(nearest), eye) < closeBy;
}

// Half of its points: what hides only a corner of it stays as it is. What is open already stays so for one.
bool ThinsOut::Hides(Vec3 eye, std::vector<Kept>& kept) {
    // A kept thing can therefore have at most 32 points.
    std::vector<uint32_t> hidden(kept.size());  // a bit for each point
    // One row for each part, one column for each kept thing: with 3 kept things, part 1 and thing
    // 2 meet at 1 * 3 + 2 = 5.
    std::vector<uint32_t> byParts(_parts.size() * kept.size());
    for (size_t part = 0; part < _parts.size(); ++part) {
        const Ref<MeshRenderer>& renderer = _parts[part].renderer;
        const Mesh* const mesh = renderer && renderer->IsRunning() ? renderer->GetMesh().Get() : nullptr;
        if (!mesh) continue;
        // Bringing the ray into the mesh's space spares moving the mesh. The way is not
        // normalised, so t runs from 0 at the eye to 1 at the point in both spaces, and the Lerp
        // below may use it in the world.
        const Mat4 inwards = renderer->transform().ToWorld().Inverse();
        const Vec3 from = inwards.Point(eye);
        const auto stops = [&](Vec3 place) {
            const Vec3 way = inwards.Point(place) - from;
            if (_whirls) return LineOfSight::Meets(mesh->Bounds(), from, way);
            return LineOfSight::Find(*mesh, from, way, [&](float t, bool) { return Lerp(eye, place, t).y > Foot; });
        };
        for (size_t i = 0; i < kept.size(); ++i) {
            // A point that an earlier part hides is not tested again, which saves rays. With
            // _opensAsOne it is, because there each part must know for itself whether it is in the
            // way.
            uint32_t& own = byParts[part * kept.size() + i];
            for (size_t point = 0; point < kept[i].points.size(); ++point)
                if (const uint32_t bit = 1u << point;
                    (_opensAsOne || !(hidden[i] & bit)) && stops(kept[i].points[point]))
                    own |= bit;
            hidden[i] |= own;
        }
    }
    bool hidesSome = false;
    for (size_t i = 0; i < kept.size(); ++i) {
        // Of 7 points 3 must be hidden, of a single one that one. For a thing that is already open
        // one point is enough, so that it does not flicker at the limit.
        const int half = std::max(int(kept[i].points.size()) / 2, 1);
        if (std::popcount(hidden[i]) < (kept[i].thing->opening > 0 ? 1 : half)) continue;
        // It is only ever set here, not cleared: kept is shared by the running components, and one
        // that hides nothing must not undo what another has found.
        kept[i].isHidden = hidesSome = true;
        for (size_t part = 0; part < _parts.size(); ++part)
            _parts[part].isInTheWay |= byParts[part * kept.size() + i] != 0;
    }
    return hidesSome;
}

// What is in view.
std::vector<ThinsOut::Kept> ThinsOut::FindKept(const Camera& camera) {
    const auto planes = camera.Planes();
    std::vector<Kept> kept;
    for (KeptInView* thing : KeptInView::All()) {
        std::vector<Vec3> points = thing->Points();
        // The first point alone decides. What leaves the view closes at once and starts from 0
        // when it comes back.
        const auto isBeyond = [&](const Plane& plane) { return plane.DistanceTo(points.front()) <= 0; };
        if (std::ranges::any_of(planes, isBeyond)) thing->opening = 0;
        else kept.push_back({thing, std::move(points)});
    }
    return kept;
}

// What towers nearer than most of the way to the nearest of them.
void ThinsOut::MeasureClose(const Camera& camera, const std::vector<Kept>& kept, float time) {
    constexpr float Share = 0.64f, Speed = 12;  // of the way; metres a second
    if (camera.InSight()) {                     // on foot one needs the ground
        closeBy = 0;
        return;
    }
    const Vec3 eye = camera.transform().Position();
    // With nothing kept the goal is 0, and closeBy shrinks to it. With the nearest at 25 metres
    // the goal is 16, reached from 0 in 16 / 12, about 1.3 seconds.
    float nearest = kept.empty() ? 0 : INFINITY;
    for (const Kept& one : kept) nearest = std::min(nearest, Distance(one.points.front(), eye));
    closeBy = MoveTowards(closeBy, Share * nearest, Speed * time);
}

void ThinsOut::Open(Vec3 eye, std::vector<Kept>& kept, float time) {
    constexpr float Opening = 2.5f, Closing = 1.2f;  // shares a second
    for (ThinsOut* thing : running) {
        if (thing->_parts.empty()) thing->FindParts();
        bool looms = false;
        // Sets the flag afresh for this frame. Hides adds to it, so this has to come first.
        for (Part& part : thing->_parts) looms |= part.isInTheWay = part.renderer && Looms(*part.renderer, eye);
        // Hides stands before the || because it also marks kept things and parts; behind it, a
        // looming part would skip it. The 1 / 1.2, about 0.83 seconds, is what a full opening
        // needs to close, so the renderers stay ready until then.
        thing->_stays = thing->Hides(eye, kept) || looms ? 1 / Closing : thing->_stays - time;
        for (const Part& part : thing->_parts) {
            if (!part.renderer) continue;
            part.renderer->SetOpens(thing->_stays > 0);
            if (thing->_opensAsOne)
                part.renderer->SetClear(MoveTowards(part.renderer->Clear(), part.isInTheWay ? 1 : 0,
                                                    (part.isInTheWay ? Opening : Closing) * time));
        }
    }
    // Only now, as any of the running components may have hidden it, and as Hides still needs the
    // opening of the frame before.
    for (const Kept& one : kept)
        one.thing->opening =
            MoveTowards(one.thing->opening, one.isHidden ? 1 : 0, (one.isHidden ? Opening : Closing) * time);
}

void ThinsOut::SimulateAll(float seconds) {
    constexpr float Leap = 8;  // metres
    const Camera* const camera = Camera::Main();
    if (!camera || running.empty()) return;
    const Vec3 eye = camera->transform().Position();
    // Another view begins as if it had been there for long.
    static Vec3 before;
    // Ten seconds bring every share to its end in one step, as even closing moves by 1.2 * 10 =
    // 12, and closeBy by up to 120 metres.
    const float time = Distance(std::exchange(before, eye), eye) > Leap ? 10 : seconds;
    std::vector<Kept> kept = FindKept(*camera);
    MeasureClose(*camera, kept, time);
    Open(eye, kept, time);
}

ThinsOut::Shown ThinsOut::ShownIn(const std::array<Vec4, MostOpenings>& openings, Vec3 eye, Vec3 centre, float radius) {
    constexpr float foot = 0.8f, clearFrom = 1.4f;      // metres above the sea
    constexpr float wholeUpTo = 0.06f, clearAt = 0.3f;  // how far it is open
    // The ball's top is too low to be opened.
    if (centre.y + radius <= foot) return Shown::WHOLE;
    const Vec3 way = centre - eye;
    const float far = way.Length();
    // The eye is inside the ball, and the division by far - radius below needs a positive number.
    if (far <= radius) return Shown::PARTLY;
    // The most and the least that any part of it is open.
    float most = 0, least = 0;
    // Fully open up to 0.6 of closeBy, shut from closeBy on. With closeBy 20, far 18 and radius 4
    // the nearest side gives 2.5 - 2.5 * 14 / 20 = 0.75 and the farthest -0.25, so it is PARTLY.
    if (closeBy > 0) most = 2.5f - 2.5f * (far - radius) / closeBy, least = 2.5f - 2.5f * (far + radius) / closeBy;
    for (const Vec4& opening : openings) {
        // Relies on the order of Openings, the most open first.
        if (opening.w <= 0) break;
        const Vec3 to{opening.x, opening.y, opening.z};
        const float length2 = to.LengthSqr(), along = Dot(to, way) / far;
        const float spread = std::sqrt(length2) * radius / (far - radius);  // the ball, as far away as what shows
        // Rounding can bring the difference slightly below 0, which has no root.
        const float away = std::sqrt(std::max(length2 - along * along, 0.f));
        // Fades out about 7.5 metres aside, where aside * aside is 56.1, and grows to its full
        // strength over the first 2.5 metres before the kept thing.
        const auto open = [&](float aside, float before) {
            return opening.w * Clamp01(1.02f - aside * aside / 55) * Clamp01(before * 0.4f);
        };
        most = std::max(most, open(std::max(away - spread, 0.f), along + spread - far + radius));
        least = std::max(least, open(away + spread, along - spread - far - radius));
    }
    if (most <= wholeUpTo) return Shown::WHOLE;
    // CLEAR only if even the least open part is open enough and the ball's lowest point is high
    // enough.
    return least >= clearAt && centre.y - radius >= clearFrom ? Shown::CLEAR : Shown::PARTLY;
}

std::array<Vec4, ThinsOut::MostOpenings> ThinsOut::Openings(Vec3 eye) {
    std::vector<Vec4> open;
    for (const KeptInView* thing : KeptInView::All()) {
        const Vec3 way = thing->Middle() - eye;
        if (thing->opening > 0) open.push_back({way.x, way.y, way.z, thing->opening});
    }
    // Sorted before the cut, so that the least open ones are dropped when there are more than
    // MostOpenings.
    std::ranges::sort(open, std::greater(), &Vec4::w);
    std::array<Vec4, MostOpenings> openings{};
    std::copy_n(open.begin(), std::min(open.size(), MostOpenings), openings.begin());
    return openings;
}
