/*
 * Draws a ring of cloud around each active wall, and rain and a lightning bolt outside it. For
 * every camera, Seen first works out one Sight per wall: where the camera looks, which things must
 * stay visible and whether lightning strikes now. AddClouds turns these into quads at once, while
 * AddSeen hands over work that is done later with a copy of the Sight. Nothing is remembered
 * between frames: flashes and drops follow from the time and from CloudPattern::Chance, so that
 * cameras asking at the same moment see the same storm.
 */
#include "runtime/picture/CloudWall.h"

#include <algorithm>
#include <optional>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/CloudPattern.h"
#include "runtime/picture/KeptInView.h"

DESCRIBE(CloudWall, Component, _radius, _height, _cloud, _rain, _lightning)

static std::vector<const CloudWall*> running;

void CloudWall::OnActivation() { running.push_back(this); }
// The list holds bare pointers, so a wall has to leave it before it is destroyed.
void CloudWall::OnDeactivation() { std::erase(running, this); }

// From the foot upwards and away from the middle: outwards and up, metres.
static constexpr std::array<Vec2, 8> Profile{
    {{-2.6f, 0.1f}, {0, 0.3f}, {0.4f, 2.5f}, {1.4f, 6}, {3.4f, 10}, {7.5f, 13.5f}, {14, 15.5f}, {23, 16}}};

// What the camera's view means for the wall.
struct CloudWall::Sight {
    Vec3 eye, middle;  // of the wall
    Vec3 focus;        // on the sea, where the camera looks
    float radius;
    struct Kept {
        Vec3 place;
        float open, closed;  // metres from it: up to the first nothing hides it, from the second on all is as usual
    };
    std::vector<Kept> kept;
    std::array<Plane, 6> planes;
    Vec3 flash;         // where lightning strikes now
    float flashes = 0;  // how bright
    int bolt = 0;       // its number

    void Keep(const KeptInView& thing);
    void Strike();
    bool Shows(Vec3 place, float size) const {
        // The place is the middle of a ball with size as its radius. It is turned down when it
        // lies wholly behind one plane, so a ball near a corner of the view may pass though
        // nothing of it shows.
        return std::ranges::all_of(planes, [&](const Plane& plane) { return plane.DistanceTo(place) > -size; });
    }
    Vec3 Outwards(Vec3 place) const { return Vec3{place.x - middle.x, 0, place.z - middle.z}.Normalised(); }
};

// Who sails out of the calm sees more and more of what surrounds him.
void CloudWall::Sight::Keep(const KeptInView& thing) {
    constexpr float border = 4;  // metres to both sides
    const Vec3 place = thing.transform().Position();
    // 0 from 4 metres within the wall inwards, 1 from 4 metres beyond it. A thing of radius 2 has
    // its limits at 5 and 9 metres deep inside, and at 12 and 26 far outside.
    const float outside = SmoothShare(-border, border, Distance(place, middle) - radius);
    kept.push_back({place, Lerp(2.5f, 6, outside) * thing.Radius(), Lerp(4.5f, 13, outside) * thing.Radius()});
}

// Now and then, near the part of the wall that the camera looks at.
void CloudWall::Sight::Strike() {
    constexpr float every = 2.6f, lasts = 0.6f;  // seconds
    const double now = Time::Now() / every;
    bolt = int(now);
    // Each 2.6 seconds hold one strike, put off by up to 2 seconds so that it still ends within
    // them. At 27.3 seconds the bolt is number 10 and 1.3 seconds have gone; with a chance of 0.5
    // it began 0.3 seconds ago.
    const float since = float(now - bolt) * every - CloudPattern::Chance(bolt) * (every - lasts);
    if (since < 0 || since > lasts) return;
    const float toFocus = std::atan2(focus.x - middle.x, focus.z - middle.z);
    // Up to 20 metres along the wall to either side of the focus; on a wall smaller than 20
    // metres, up to one radian.
    const float angle = toFocus + (CloudPattern::Chance(bolt + 7919) - 0.5f) * 40 / std::max(radius, 20.f);
    flash = middle + Vec3{std::sin(angle), 0, std::cos(angle)} * (radius + 3);
    const float fades = 1 - since / lasts;
    flashes = fades * fades * (since > 0.09f && since < 0.16f ? 0.3f : 1);  // it flickers once
}

std::vector<std::pair<const CloudWall*, CloudWall::Sight>> CloudWall::Seen(const Camera& camera) {
    std::vector<std::pair<const CloudWall*, Sight>> seen;
    if (camera.LightsBelow() || camera.OrthographicHeight() > 0) return seen;
    const Transform& eye = camera.transform();
    for (const CloudWall* wall : running) {
        if (!(camera.Layers() >> (wall->Object().Layer & 31) & 1)) continue;
        // The values go by the order of the members in Sight. Radius and focus are filled in next,
        // since Keep needs the radius and Strike needs both.
        Sight sight{eye.Position(), wall->transform().Position(), {}, 0, {}, camera.Planes(), {}, 0, 0};
        sight.radius = wall->_radius * wall->transform().ToWorld().Vector(Vec3::Right()).Length();
        const Vec3 way = eye.Forward();
        // The sea is at height 0. From 20 metres up with way.y at -0.5, the focus is 40 metres
        // along the view; a level or rising view would never meet the sea, so it stops at 60.
        sight.focus = sight.eye + way * std::min(sight.eye.y / std::max(-way.y, 0.05f), 60.f);
        for (const KeptInView* thing : KeptInView::All()) sight.Keep(*thing);
        sight.Strike();
        seen.emplace_back(wall, std::move(sight));
    }
    return seen;
}

void CloudWall::AddClouds(const Camera& camera, QuadBatch& quads) {
    for (const auto& [wall, sight] : Seen(camera)) wall->AddCloud(quads, sight);
}

void CloudWall::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    // The work may run when the list from Seen is gone, so it takes a copy of the sight. Of the
    // wall it has just the pointer, which must stay good until then.
    for (const auto& [wall, sight] : Seen(camera))
        things.push_back({WorldQuads::OnTheSea / 2, [=](QuadBatch& quads) {
                              wall->AddRain(quads, sight);
                              wall->AddBolt(quads, sight);
                          }});
}

// 1: nothing behind this place needs to be seen. What counts is the water that it hides.
float CloudWall::Openness(const Sight& sight, Vec3 place) const {
    const Vec3 way = place - sight.eye;
    // Follows the line of sight on to height 0: with the eye at 20 and the place at 10, twice as
    // far. A place level with the eye or above it hides no water and stands for itself.
    const Vec3 hidden = way.y < -0.1f ? sight.eye + way * (-sight.eye.y / way.y) : place;
    float covers = 1;
    for (const auto& [kept, open, closed] : sight.kept) {
        const Vec2 aside{kept.x - hidden.x, kept.z - hidden.z};
        // A cheap test by square, which spares the root for things too far away to matter.
        if (std::abs(aside.x) < closed && std::abs(aside.y) < closed)
            covers = std::min(covers, SmoothShare(open, closed, aside.Length()));
    }
    return covers;
}

// From the foot upwards, where it stands in that direction.
CloudWall::Edge CloudWall::EdgeAt(const Sight& sight, float angle) const {
    const Vec3 out{std::sin(angle), 0, std::cos(angle)}, foot = sight.middle + out * sight.radius;
    // Right below the camera it would change sides all at once.
    constexpr float turns = 14;  // metres
    const Vec3 way{foot.x - sight.eye.x, 0, foot.z - sight.eye.z};
    // 1 where the wall stands beyond the eye, so it rises to full height; 0 where its foot lies
    // behind the eye as seen from the middle, so it drops to 0.06 of that. A foot 26 metres
    // straight beyond gives 26 / 40 = 0.65, one as far on the other side -0.65.
    const float within = SmoothShare(-0.3f, 0.35f, Dot(way, out) / (way.Length() + turns));
    const float lit = sight.flashes * 0.28f * (1 - SmoothShare(2, 22, Distance(sight.flash, foot)));
    Edge edge;
    for (size_t row = 0; row < Profile.size(); ++row) {
        const float far = float(row) / float(Profile.size() - 1);
        const Vec2 at = Profile[row] * _height;
        const Vec3 place = foot + out * at.x + Vec3{0, at.y * Lerp(0.06f, 1, within), 0};
        const float thin = 0.5f * (1 - SmoothShare(0.1f, 0.5f, far));  // the foot still tells where it begins
        Colour colour = _cloud;
        // Before kept things the cloud thins to half at the foot and to nothing from the middle
        // row on.
        colour.a = Lerp(thin, 1, Openness(sight, place)) * Lerp(0.8f, 1, within);
        colour.a *= SmoothShare(5, 16, Distance(place, sight.eye));  // who stands in it looks out of it
        // The first texture coordinate goes from 0 to 1 once round. AddCloud ends at a full turn
        // and not at angle 0 again, or its last part would run backwards through the whole
        // picture.
        edge[row] = {place,
                     {angle / (2 * Pi), at.x + at.y * 0.8f},
                     Bytes(colour),
                     Bytes({_lightning.r * lit, _lightning.g * lit, _lightning.b * lit, far}),
                     uint8_t(QuadKind::CLOUD),
                     0,
                     0,
                     0};
    }
    return edge;
}

void CloudWall::AddCloud(QuadBatch& quads, const Sight& sight) const {
    constexpr float width = 3;  // metres of a part
    // Radius 10 would give 20 parts and gets 24; radius 50 gets 104.
    const int parts = std::clamp(int(sight.radius * 2 * Pi / width), 24, 300);
    const float turn = 2 * Pi / float(parts);
    std::optional<Edge> last;  // of the part before
    for (int part = 0; part < parts; ++part) {
        const float angle = (float(part) + 0.5f) * turn;
        const Vec3 out{std::sin(angle), 0, std::cos(angle)};
        // One ball around the part from foot to rim stands for all its quads.
        if (!sight.Shows(sight.middle + out * (sight.radius + 13) + Vec3{0, 6, 0}, 18 * _height)) {
            last.reset();
            continue;
        }
        // Neighbours share an edge, so it is worked out once. After a part that was left out there
        // is none to take over.
        const Edge from = last ? *last : EdgeAt(sight, float(part) * turn), to = EdgeAt(sight, float(part + 1) * turn);
        for (size_t row = 0; row + 1 < Profile.size(); ++row)
            quads.Add(&CloudPattern::Picture(), {from[row], to[row], to[row + 1], from[row + 1]});
        last = to;
    }
}

// Each drop falls at a place of its own in the world, again and again.
void CloudWall::AddRain(QuadBatch& quads, const Sight& sight) const {
    constexpr int drops = 260;
    constexpr float field = 76, height = 12, speed = 26, length = 1.7f;  // metres, and a second
    const Vec3 fall = Vec3{0.16f, -1, 0.05f}.Normalised();
    // Square to both the fall and the view, so that the thin strip turns its broad side to the
    // camera.
    const Vec3 aside = Cross(fall, sight.focus - sight.eye).Normalised() * 0.035f;
    const auto near = [](float place, float middle) {
        // Moves the place by whole fields until it is within 38 metres of the middle: 10 becomes
        // 86 for a middle of 100. Drops thus stay where they are in the world while the camera
        // moves, and a few hundred are enough.
        return place - field * std::floor((place - middle) / field + 0.5f);
    };
    for (int i = 0; i < drops; ++i) {
        const Vec3 foot{near(CloudPattern::Chance(i * 3) * field, sight.focus.x), 0,
                        near(CloudPattern::Chance(i * 3 + 1) * field, sight.focus.z)};
        if (Distance({foot.x, 0, foot.z}, {sight.middle.x, 0, sight.middle.z}) < sight.radius + 2) continue;
        // Counted in whole falls, each drop starting at its own point of the fall. What follows
        // the decimal point is how much of the present one is done.
        const double fallen = Time::Now() * speed / height + CloudPattern::Chance(i * 3 + 2);
        const float left = 1 - float(fallen - std::floor(fallen));
        const Vec3 end = foot - fall * (left * height), begin = end - fall * length;
        const auto corner = [&](Vec3 place, float side) {
            return QuadVertex{
                place + aside * side, {1, side * 0.5f + 0.5f}, Bytes(_rain), {}, uint8_t(QuadKind::RIBBON), 0, 0, 0};
        };
        quads.Add(nullptr, {corner(begin, -1), corner(end, -1), corner(end, 1), corner(begin, 1)});
    }
}

void CloudWall::AddBolt(QuadBatch& quads, const Sight& sight) const {
    // The bolt is gone after about half of the 0.6 seconds, while the wall still glows. It also
    // vanishes during the flicker, when flashes is at most about 0.22.
    if (sight.flashes < 0.25f) return;
    constexpr int joints = 7;
    constexpr float top = 11;
    const Vec3 aside = Cross(Vec3::Up(), sight.flash - sight.eye).Normalised();
    const auto joint = [&](int i) {
        // The bend depends on the bolt's number and the joint alone, so the bolt keeps its shape
        // from frame to frame and neighbouring pieces meet. The last joint has none and hits the
        // flash exactly.
        const float share = float(i) / joints,
                    bend = i == joints ? 0 : CloudPattern::Chance(sight.bolt * 31 + i) - 0.5f;
        return sight.flash + Vec3{0, top * (1 - share), 0} + aside * (bend * 3.2f) +
               sight.Outwards(sight.flash) * (5 * (1 - share));
    };
    Colour colour = _lightning;
    colour.a = Clamp01(sight.flashes * 1.4f);
    for (int i = 0; i < joints; ++i) {
        const auto corner = [&](Vec3 place, float side, float wide) {
            return QuadVertex{place + aside * (side * wide),
                              {1, side * 0.5f + 0.5f},
                              Bytes(colour),
                              {},
                              uint8_t(QuadKind::RIBBON),
                              0,
                              0,
                              0};
        };
        // Half widths: from 0.34 at the top to 0.13 at the foot, each piece starting as wide as
        // the last one ended.
        const float from = 0.34f - 0.03f * float(i), to = from - 0.03f;
        quads.Add(nullptr, {corner(joint(i), -1, from), corner(joint(i + 1), -1, to), corner(joint(i + 1), 1, to),
                            corner(joint(i), 1, from)});
    }
}
