/*
 * Emits, moves and draws small flat particles. Begin sets a system's clock; Simulate moves the
 * living, drops the old and emits what has fallen due since the last call. AddSeen hands over one
 * entry for each system in sight, and its AddQuads runs later, when the painter reaches that
 * depth. EndThoseOver stops systems whose time is up and may switch their objects off. They all
 * work on one list of active systems, so an inactive one is neither drawn nor ended.
 */
#include "runtime/picture/ParticleSystem.h"

#include <algorithm>
#include <limits>
#include <memory>

#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/ParticleRenderer.h"
#include "runtime/picture/WaterSurface.h"

DESCRIBE(ParticleSystem, Component, _loops, _duration, _startDelay, _rate, _burst, _lifetime, _speed, _gravity, _drag,
         _wind, _startSize, _endSize, _startColour, _endColour, _isWater, _shape, _facing, _stretch, _turn, _spin,
         _glow, _source, _sourceSize, _spread, _isSign, _inWorld, _playOnActivation, _atEnd)

namespace {

std::vector<ParticleSystem*> systems;
constexpr size_t MostParticles = 500;  // of one system

// Where a shape stands in the picture of all shapes: some share a row.
Rect PartOf(ParticleSystem::Shape shape, int variant) {
    struct Place {
        int row, column, variants;
    };
    static constexpr Place places[] = {{0, 0, 4}, {1, 0, 4}, {2, 0, 4}, {3, 0, 4}, {4, 0, 4},
                                       {5, 0, 4}, {6, 0, 2}, {6, 2, 2}, {7, 0, 2}, {7, 2, 2},
                                       {8, 0, 2}, {8, 2, 2}, {9, 0, 2}, {9, 2, 2}, {10, 0, 2}};
    constexpr float columns = 4, rows = 11;
    // The PUFF would give an index below 0; AddQuads uses a rectangle of its own for it.
    const Place& place = places[size_t(shape) - 1];  // all but the PUFF
    // Any variant will do, as it wraps round. Rows count from the top but uv from below: for {6,
    // 2, 2} and variant 5 the column is 2 + 1 = 3, so x is 0.75 and y is 1 - 7 / 11 = 0.36.
    const int column = place.column + variant % place.variants;
    return {float(column) / columns, 1 - float(place.row + 1) / rows, 1 / columns, 1 / rows};
}

}  // namespace

const std::vector<ParticleSystem*>& ParticleSystem::All() { return systems; }

// Half as long as the particle at size 1.
ParticleSystem::Axes ParticleSystem::AxesOf(const Particle& p, const Axes& view) const {
    if (_facing == Facing::WAY) {
        const Vec3 way = _inWorld ? p.velocity : transform().DirectionToWorld(p.velocity);
        // Square to both the flight and the line of view, so the quad lies along its way and still
        // shows its face.
        const Vec3 across = Cross(way, Cross(view.right, view.up)).Normalised();
        // A particle at rest, or flying straight along the view, has no such direction and is
        // drawn like the others below.
        if (across != Vec3()) return {across * -0.5f, way.Normalised() * 0.5f};
    }
    const Axes plain = _facing == Facing::WATER ? Axes{Vec3::Right(), Vec3::Forward()} : view;
    const float turn = p.turn * DegreesToRadians, cos = std::cos(turn) / 2, sin = std::sin(turn) / 2;
    // Turns both axes in their plane: at 90 degrees the right one becomes half of up, and the up
    // one half of left.
    return {plain.right * cos + plain.up * sin, plain.up * cos - plain.right * sin};
}

// The sea doesn't cut off what only shines: the part below it is seen upon the water.
static void AddLight(QuadBatch& quads, const Texture& picture, const std::array<QuadVertex, 4>& corners) {
    constexpr float Crests = 0.15f;  // metres
    const auto isBelow = [](const QuadVertex& corner) { return corner.position.y < Crests; };
    if (std::ranges::none_of(corners, isBelow)) return quads.Add(&picture, corners);
    // Cuts the quad at the crests and adds the part above, then the part below as ON_SEA. Either
    // may have three to five corners, or none.
    for (const bool below : {false, true}) {
        std::vector<QuadVertex> part;
        for (size_t i = 0; i < corners.size(); ++i) {
            const QuadVertex &corner = corners[i], &next = corners[(i + 1) % corners.size()];
            if (isBelow(corner) == below) part.push_back(corner);
            if (isBelow(corner) == isBelow(next)) continue;
            // The share of the edge up to the cut: from 0.45 down to -0.05 it is -0.3 / -0.5 =
            // 0.6. The two corners lie on different sides, so the divisor isn't 0.
            const float share = (Crests - corner.position.y) / (next.position.y - corner.position.y);
            part.push_back(corner);
            part.back().position = Lerp(corner.position, next.position, share);
            part.back().uv = corner.uv + (next.uv - corner.uv) * share;
        }
        if (below)
            for (QuadVertex& corner : part) corner.kind = uint8_t(QuadKind::ON_SEA);
        // A fan from the first corner, two triangles to a quad. Five corners give 0 1 2 3 and 0 3
        // 4 4: the last one is doubled where the number is odd.
        for (size_t i = 1; i + 1 < part.size(); i += 2)
            quads.Add(&picture, {part[0], part[i], part[i + 1], part[std::min(i + 2, part.size() - 1)]});
    }
}

void ParticleSystem::AddQuads(QuadBatch& quads, Vec3 right, Vec3 up, const Sightlines* sightlines) const {
    static const int pictureId = Material::Id("_Picture"), colourId = Material::Id("_Color");
    const auto* renderer = Object().Get<ParticleRenderer>();
    // A renderer that is switched off hides the particles. With none at all they are drawn with
    // the common picture.
    if (renderer && !renderer->IsRunning()) return;
    const Material* material = renderer ? renderer->SharedMaterial().Get() : nullptr;
    const Texture* own = material ? material->values.TextureOf(pictureId).Get() : nullptr;
    const Texture* picture = own ? own : Resources::Load<Texture>("effects/particles");
    if (!picture) return;
    const Colour tint = material ? material->values.ColourOf(colourId) : Colour();
    const bool isSmoke = _shape == Shape::PUFF && !own;
    // In the interface there is no sea.
    const bool isLight = sightlines && !own && _facing == Facing::CAMERA &&
                         (_shape == Shape::FLASH || _shape == Shape::GLOW || _shape == Shape::RING);
    const auto kind = uint8_t(!isSmoke                   ? QuadKind::PICTURE
                              : _facing == Facing::WATER ? QuadKind::FOAM
                                                         : QuadKind::SMOKE);
    const uint8_t glow = uint8_t(std::lround(Clamp01(_glow) * 255));
    const Mat4 matrix = _inWorld ? Mat4() : transform().ToWorld();
    constexpr float flash = 0.1f, third = 0.25f;  // seconds: a blow may hide everything, but not for long
    // Cover counts for nothing until 0.1 seconds after the delay and fully from 0.25 on; at 0.175
    // it counts half.
    const float lasts =
        sightlines ? Clamp01((float(Time::Now() - _playedAt) - _startDelay - flash) / (third - flash)) : 0;
    for (const Particle& p : _particles) {
        const float age = p.age / p.lifetime;
        // What grows does so quickly at first: at half its age it has 0.75 of the growth. What
        // shrinks does so evenly.
        const float size = Lerp(p.startSize, p.endSize, p.endSize > p.startSize ? age * (2 - age) : age);
        Colour c = Lerp(p.startColour, p.endColour, age);
        // Alpha holds out longer than the colour: at half the age it has gone only an eighth of
        // the way to its end.
        c.a = Lerp(p.startColour.a, p.endColour.a, age * age * age) * _strength;
        const Axes axes = AxesOf(p, {right, up});
        // Speed lengthens one axis only: size 1, speed 10 and stretch 0.1 make a quad twice as
        // long as it is wide.
        const Vec3 a = axes.right * size, b = axes.up * (size + p.velocity.Length() * _stretch);
        Vec3 middle = matrix.Point(p.position);
        // On the water the height is fixed just above 0, whatever the particle's own, and cover is
        // ignored. For the rest, signs excepted, cover lowers the alpha.
        if (_facing == Facing::WATER) middle.y = 0.03f;
        else if (lasts > 0 && !_isSign) c.a *= Lerp(1, sightlines->CoverAt(middle, size), lasts);
        const auto colour = Bytes({c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a * tint.a});
        const Rect part = own ? Rect{0, 0, 1, 1} : isSmoke ? Rect{-1, -1, 2, 2} : PartOf(_shape, p.variant);
        // The product wraps within its byte, which makes a second number from the same variant: 3
        // gives 267 - 256 = 11.
        const std::array<uint8_t, 4> billows{uint8_t(p.variant), uint8_t(p.variant * 89), uint8_t(age * 255), 0};
        const auto corner = [&](float x, float y) {
            const Vec2 uv{part.x + part.width * (x * 0.5f + 0.5f), part.y + part.height * (y * 0.5f + 0.5f)};
            return QuadVertex{middle + a * x + b * y, uv, colour, billows, kind, 0, 0, glow};
        };
        const std::array<QuadVertex, 4> corners{corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)};
        if (isLight) AddLight(quads, *picture, corners);
        else quads.Add(isSmoke ? nullptr : picture, corners);
    }
}

void ParticleSystem::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const Mat4 view = camera.View();
    const Vec3 right = camera.transform().Right(), up = camera.transform().Up();
    // Shared by all entries, which are called after this function has returned and so must keep it
    // alive.
    const auto sightlines = std::make_shared<const Sightlines>(camera);
    for (const ParticleSystem* system : systems) {
        if (system->_particles.empty() || !(camera.Layers() >> (system->Object().Layer & 31) & 1)) continue;
        if (QuadSources::IsInterface && QuadSources::IsInterface(*system)) continue;
        // One depth serves the whole system, taken from its object: its particles aren't sorted
        // among themselves or against others.
        const float depth =
            system->_facing == Facing::WATER ? WorldQuads::OnTheSea : view.Point(system->transform().Position()).z;
        things.push_back({depth, [=](QuadBatch& quads) { system->AddQuads(quads, right, up, sightlines.get()); }});
    }
}

// ---- time ----

void ParticleSystem::OnActivation() {
    systems.push_back(this);
    if (_playOnActivation) Begin(true);
}
void ParticleSystem::OnDeactivation() {
    std::erase(systems, this);
    _isPlaying = false;
    _particles.clear();
}

void ParticleSystem::Begin(bool withDelay) {
    _isPlaying = true;
    // Without the delay the clock is set back by it: at time 10 with a delay of 2 it reads 8, and
    // Simulate gets 10 - 8 - 2 = 0 at once.
    _playedAt = Time::Now() - (withDelay ? 0 : _startDelay);
    // Zero tells Simulate that the first burst is still due.
    _emittedUntil = 0;
    _owed = 0;
}

void ParticleSystem::Play() {
    // A loop that is already playing goes on undisturbed; the others begin anew. Living particles
    // stay, unlike in Restart.
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>())
        if (!system->_loops || !system->_isPlaying) system->Begin(true);
}
void ParticleSystem::Restart() {
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>()) {
        system->_particles.clear();
        system->Begin(false);
    }
}
void ParticleSystem::Stop() {
    // Only emission ends: Simulate still moves the living particles until they die of age.
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>()) system->_isPlaying = false;
}
void ParticleSystem::Clear() {
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>()) system->_particles.clear();
}
void ParticleSystem::SetStrength(float share) {
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>(true)) system->_strength = share;
}

float ParticleSystem::Length() const {
    // The longest of all systems found here: delay 0.5, duration 2 and lifetime 1 make 3.5. A
    // single loop makes it endless.
    float length = 0;
    for (const ParticleSystem* system : Object().GetAllBelow<ParticleSystem>())
        length = std::max(length, system->_loops ? std::numeric_limits<float>::infinity()
                                                 : system->_startDelay + system->_duration + system->_lifetime);
    return length;
}
bool ParticleSystem::HasEnded() const {
    const double played = Time::Now() - _playedAt;
    // The system's own time is checked first, which mostly spares the walk through those below. A
    // loop among them keeps this one from ending.
    return !_loops && played >= _startDelay + _duration + _lifetime && played >= Length();
}

void ParticleSystem::EndThoseOver() {
    static std::vector<ParticleSystem*> over;  // what ends may take others along
    // Works on a copy, since switching an object off removes its systems from the list. One that
    // went with an earlier object has stopped playing by its turn and is passed over.
    over.clear();
    std::ranges::copy_if(systems, std::back_inserter(over), [](auto* s) { return s->_isPlaying && s->HasEnded(); });
    for (ParticleSystem* const system : over) {
        if (!std::exchange(system->_isPlaying, false)) continue;
        if (system->_atEnd == AtEnd::Deactivate) system->Object().SetActive(false);
    }
}
// The value isn't used: setting it registers the call when the program starts.
static const int ending = (Game::InPhase(Phase::PARTICLES, [] { ParticleSystem::EndThoseOver(); }), 0);

// ---- looks ----

void ParticleSystem::Emit() {
    // What is too much is dropped, not put off: Simulate counts it as emitted all the same.
    if (_particles.size() >= MostParticles) return;
    Vec3 place, direction = Vec3::Forward();
    switch (_source) {
        case Source::POINT: direction = LooksRandom::OnSphere(); break;
        case Source::BALL:
            place = LooksRandom::InSphere();
            direction = place.Normalised();
            break;
        case Source::RING: {
            const Vec2 p = LooksRandom::OnCircle();
            place = direction = {p.x, 0, p.y};
            break;
        }
        case Source::BOX:
            place = {LooksRandom::Float(-0.5f, 0.5f), LooksRandom::Float(-0.5f, 0.5f), LooksRandom::Float(-0.5f, 0.5f)};
            direction = Vec3::Up();
            break;
        case Source::CONE: {
            const Vec2 p = LooksRandom::InCircle();
            place = {p.x, p.y, 0};
            // The further from the middle a particle starts, the further out it flies, up to
            // _spread at the rim.
            direction = Quat::FromEuler({-p.y * _spread, p.x * _spread, 0}) * Vec3::Forward();
            break;
        }
    }
    // The shapes above have size 1 and are scaled here; the direction was taken before and doesn't
    // change with it.
    place = Scaled(place, _sourceSize);
    const Vec3 scale = transform().WorldScale();
    const float size = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    // One number for speed and size, so larger particles are also faster. Only a PUFF draws its
    // size separately.
    const float variety = LooksRandom::Float(0.8f, 1.2f);
    const float bulk = _shape == Shape::PUFF ? LooksRandom::Float(0.65f, 1.3f) : variety;
    // The least lifetime keeps the age from being divided by 0 when drawn.
    Particle particle{place,
                      direction * _speed * variety,
                      0,
                      std::max(_lifetime * LooksRandom::Float(0.8f, 1), 0.01f),
                      LooksRandom::Float(-_turn, _turn),
                      LooksRandom::Float(-_spin, _spin),
                      LooksRandom::Int(0, 256),
                      _startSize * bulk,
                      _endSize * bulk,
                      _startColour,
                      _endColour};
    // The foam's colour is taken at birth and kept. Without a sea the colours stay as they were
    // set.
    if (const WaterSurface* const sea = _isWater ? WaterSurface::Current() : nullptr)
        for (Colour* colour : {&particle.startColour, &particle.endColour})
            colour->r *= sea->Foam().r, colour->g *= sea->Foam().g, colour->b *= sea->Foam().b;
    // Turned into the world once, at birth, so it stays behind when the object moves on. Otherwise
    // it keeps the object's own space, and AddQuads applies the matrix at each drawing.
    if (_inWorld) {
        particle.position = transform().PointToWorld(place);
        particle.velocity = transform().DirectionToWorld(particle.velocity) * size;
        particle.startSize *= size, particle.endSize *= size;
    }
    _particles.push_back(particle);
}

void ParticleSystem::Simulate(float seconds) {
    // An exponent, so that two steps of 0.05 seconds slow a particle as much as one of 0.1.
    const float kept = std::exp(-_drag * seconds);
    const Vec3 wind = _inWorld ? Wind * _wind : Vec3();
    for (Particle& p : _particles) {
        p.age += seconds;
        p.velocity.y -= 9.81f * _gravity * seconds;
        p.velocity *= kept;
        // The wind takes hold bit by bit, fully after a third of a second, and doesn't add to the
        // velocity.
        p.position += (p.velocity + wind * std::min(p.age * 3, 1.f)) * seconds;
        p.turn += p.spin * seconds;
    }
    // The old go before new ones are emitted, which makes room below the limit.
    std::erase_if(_particles, [](const Particle& p) { return p.age >= p.lifetime; });

    const double now = Time::Now() - _playedAt - _startDelay;
    if (!_isPlaying || now < 0) return;
    const double until = _loops ? now : std::min<double>(now, _duration);
    const auto round = [&](double time) { return _duration > 0 ? std::floor(time / _duration) : 0; };
    const bool isFirst = _emittedUntil == 0;
    // A burst opens each round: with a duration of 2, going from 3.9 to 4.1 passes from round 1 to
    // 2. A long step over several rounds gives one burst. With duration 0 there is only the first.
    if (isFirst || (_loops && round(until) > round(_emittedUntil)))
        for (int i = 0; i < _burst; ++i) Emit();
    // The fraction is carried over: a rate of 30 over 0.05 seconds owes 1.5, so one is emitted now
    // and 0.5 waits.
    _owed += _rate * float(std::max(0.0, until - _emittedUntil));
    for (; _owed >= 1; --_owed) Emit();
    // Never back to 0, or a first step at time 0 would be followed by a second first burst.
    _emittedUntil = std::max(until, 1e-6);
}
