/*
 * Runs a sea battle that needs no player. Battle builds the islands and ships and then serves
 * them: it finds free places, shows effects and writes down hits. A ship that is afloat turns its
 * side to the nearest enemy and fires when it bears; the ball flies on its own and reports back
 * through TakeHit, which may set the ship on fire or sink it. Sunk ships are not destroyed but
 * come back at the edge, so references to them hold. Chance comes from the shared Random, so the
 * order of draws is part of the outcome.
 */
#include "gallery/Battle.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Light.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"

DESCRIBE(Battle, Component)
DESCRIBE(BattleShip, Component)
DESCRIBE(BattleShot, Component)
DESCRIBE(BattleView, Component, _back, _height, _pitch, _ship)

namespace {

// Ships farther out than this turn for the middle, and sunk ones come back at exactly this
// distance.
constexpr float Field = 34;  // metres from the middle
// Used both to build the land and to keep ships off it, so the two cannot drift apart.
constexpr std::array Islands{Vec3{-10, 0, 12}, Vec3{17, 0, -12}};

struct Skin {
    Colour hull, sail, flag;
};
constexpr std::array<Skin, 8> Skins{{
    {{0.79f, 0.56f, 0.32f}, {0.98f, 0.95f, 0.88f}, {0.18f, 0.49f, 0.88f}},
    {{0.55f, 0.36f, 0.26f}, {0.56f, 0.76f, 0.66f}, {0.17f, 0.11f, 0.07f}},
    {{0.36f, 0.44f, 0.52f}, {0.93f, 0.86f, 0.72f}, {0.88f, 0.26f, 0.23f}},
    {{0.72f, 0.46f, 0.36f}, {0.64f, 0.56f, 0.78f}, {0.95f, 0.95f, 0.9f}},
    {{0.84f, 0.7f, 0.48f}, {0.44f, 0.66f, 0.84f}, {0.17f, 0.11f, 0.07f}},
    {{0.42f, 0.3f, 0.24f}, {0.9f, 0.62f, 0.46f}, {0.95f, 0.95f, 0.9f}},
    {{0.46f, 0.54f, 0.42f}, {0.98f, 0.95f, 0.88f}, {0.34f, 0.62f, 0.36f}},
    {{0.62f, 0.42f, 0.3f}, {0.3f, 0.34f, 0.42f}, {0.9f, 0.88f, 0.8f}},
}};

// Colours only the renderers that exist by now, so the model's parts have to be added first.
void Dress(SceneObject& hull, const Skin& skin) {
    MaterialValues values;
    values.SetColour(Material::Id("_Main"), skin.hull);
    values.SetColour(Material::Id("_Sail"), skin.sail);
    values.SetColour(Material::Id("_Flag"), skin.flag);
    for (MeshRenderer* renderer : hull.GetAllBelow<MeshRenderer>()) {
        renderer->SetOverride(values);
        renderer->SetBlend(0, 70);
    }
}

}  // namespace

// ---- the battle ----

void Battle::OnCreation() {
    for (const Vec3 place : Islands) {
        SceneObject& island = SceneObject::Create("Island", &Object());
        island.transform().SetPose(place, Quat::FromEuler({0, place.x * 9, 0}));
        Model::AddParts(island, "islands/palms");
    }
    for (int i = 0; i < 16; ++i) {
        SceneObject& object = SceneObject::Create("Ship", &Object());
        // Steps of 137.5 degrees, the golden angle, with a distance that grows by the square root,
        // spread the ships evenly. Ship 0 starts 7 metres out and ship 15 at 7 + 6.2 * 3.87, about
        // 31, still within the field.
        const float angle = float(i) * 137.5f * DegreesToRadians, away = 7 + 6.2f * std::sqrt(float(i));
        object.transform().SetPosition({std::sin(angle) * away, 0, std::cos(angle) * away});
        object.transform().SetYaw(Random::Float(0, 360));
        // The hull has to be the ship's first child: Steer and Sink take the front child to rock
        // it and to lower it. The wake therefore comes after.
        SceneObject& hull = SceneObject::Create("Hull", &object);
        Model::AddParts(hull, "ships/default");
        Dress(hull, Skins[size_t(i) % Skins.size()]);
        if (i == 0) hull.Add<Outline>();
        Clone(Resources::Load<SceneObject>("Effects/Wake"), &object);
        auto& ship = object.Add<BattleShip>();
        // Needed before the ship's first frame, as it finds its enemies and its free places
        // through the battle.
        ship.battle = *this;
        ship.number = i;
        _ships.push_back(ship);
    }
}

void Battle::EachFrame() {
    // Show lets effects switch themselves off at their end, and here they are cleared away. A fire
    // may be gone sooner, as ReturnToSea destroys it, so the reference is tested first.
    std::erase_if(_effects, [](const Ref<SceneObject>& effect) {
        if (effect && effect->IsActive()) return false;
        Destroy(effect);
        return true;
    });
}

// The effect needs a ParticleSystem on its top object. With a parent it moves along and goes when
// the parent goes.
void Battle::Show(const char* effect, Vec3 place, Quat turn, SceneObject* parent) {
    SceneObject& shown = *Clone(Resources::Load<SceneObject>(std::string("Effects/") + effect), place, turn, parent);
    auto& particles = *shown.Get<ParticleSystem>();
    particles._atEnd = ParticleSystem::AtEnd::Deactivate;
    particles.Play();  // some wait for it
    _effects.emplace_back(shown);
}

Vec3 Battle::FreePlace(const BattleShip& ship, Vec3 place) const {
    // Moves place itself, so a later push starts from where the earlier one left it. A place 2
    // metres from another ship ends 3.6 from it on the same line. Islands come last, so land has
    // the final word.
    const auto keepOff = [&](Vec3 other, float distance) {
        const Vec3 way = place - other;
        if (way.Length() < distance) place = other + way.Normalised() * distance;
    };
    for (const Ref<BattleShip>& other : _ships)
        if (other.Get() != &ship && other->IsAfloat()) keepOff(other->transform().Position(), 3.6f);
    for (const Vec3 island : Islands) keepOff(island, 9.5f);
    return place;
}

void Battle::Tell(const BattleShip& from, const BattleShip& hit) {
    const Vec3 a = from.transform().Position(), b = hit.transform().Position();
    _story += Format("{0:F2} s: {1} at {2:F3}, {3:F3} hits {4} at {5:F3}, {6:F3}\n", Time::Now(), from.number, a.x, a.z,
                     hit.number, b.x, b.z);
}

// ---- ships ----

void BattleShip::EachFrame() {
    if (!IsAfloat()) return Sink();
    const BattleShip* enemy = Nearest();
    Steer(enemy);
    // Runs on below 0 while nothing is in reach: Fire sets it anew only when a ball really leaves,
    // so until then the ship tries again in the next frame.
    _reload -= Time::Delta();
    if (enemy && _reload <= 0) Fire(*enemy);
}

// Null when no other ship is afloat; between two equally near, the earlier in the list stays.
const BattleShip* BattleShip::Nearest() const {
    const BattleShip* nearest = nullptr;
    const auto away = [this](const BattleShip& other) {
        return Distance(transform().Position(), other.transform().Position());
    };
    for (const Ref<BattleShip>& other : battle->Ships())
        if (other.Get() != this && other->IsAfloat() && (!nearest || away(*other) < away(*nearest)))
            nearest = other.Get();
    return nearest;
}

// Shows the enemy its side; keeps off land and the edge of the field.
void BattleShip::Steer(const BattleShip* enemy) {
    const Vec3 place = transform().Position(), ahead = place + transform().Forward() * 6;
    float wanted = transform().Yaw();
    if (enemy) {
        const Vec3 way = enemy->transform().Position() - place;
        const float bearing = std::atan2(way.x, way.z) / DegreesToRadians, distance = way.Length();
        // The enemy is kept on the side where it already is. With yaw 0, bearing 40 and distance
        // 8, wanted is 40 - 88 = -48, which puts the enemy almost square to starboard. Beyond 11
        // metres the smaller angle closes in, under 6 the larger one sails away.
        const float side = DeltaAngle(transform().Yaw(), bearing) > 0 ? -1.f : 1.f;
        wanted = bearing + side * (distance > 11 ? 35.f : distance < 6 ? 130.f : 88.f);
    }
    // FreePlace gives back its input unchanged when nothing is in the way, so any difference means
    // land or a ship 6 metres ahead. Getting clear goes before both the edge and the enemy.
    if (battle->FreePlace(*this, ahead) != ahead) wanted = transform().Yaw() + 60;
    else if (place.Length() > Field) wanted = std::atan2(-place.x, -place.z) / DegreesToRadians;
    // Turns at 48 degrees a second until less than 1 degree is left, then more slowly: half a
    // degree off gives 24. This keeps the bow from swinging to and fro about its goal.
    const float turn = Clamp(DeltaAngle(transform().Yaw(), wanted), -1, 1) * 48 * Time::Delta();
    transform().SetYaw(transform().Yaw() + turn);
    // A full turn leans the hull towards 48 * 0.16, about 7.7 degrees, and it gets there
    // gradually.
    _lean = Lerp(_lean, turn / Time::Delta() * 0.16f, Clamp01(Time::Delta() * 3));
    transform().SetPosition(battle->FreePlace(*this, place + transform().Forward() * (_speed * Time::Delta())));
    const float beat = float(Time::Now()) * 1.9f + float(number);
    // Only the hull bobs and tilts. The ship itself stays level on the water, so distances and aim
    // are not disturbed.
    Transform& hull = *transform().Children().front();
    hull.SetLocalPosition({0, std::sin(beat) * 0.06f, 0});
    hull.SetLocalEuler({std::sin(beat * 0.8f) * 2.2f - 1, 0, _lean + std::sin(beat * 0.6f) * 2.5f});
}

void BattleShip::Fire(const BattleShip& enemy) {
    // Aims 2 metres ahead of the enemy, which is half a second of its sailing at 4 metres a
    // second; a ball takes that long for 9.5 metres.
    const Vec3 way = enemy.transform().Position() + enemy.transform().Forward() * 2 - transform().Position();
    const float side = Dot(way.Normalised(), transform().Right());
    // Fires only within 15 metres and within about 37 degrees of square abeam, whose cosine is
    // 0.8.
    if (way.Length() > 15 || std::abs(side) < 0.8f) return;
    _reload = Random::Float(1.6f, 2.6f);
    const Vec3 out = (transform().Right() * (side > 0 ? 1.f : -1.f) + way.Normalised()).Normalised();
    const Vec3 muzzle = transform().Position() + transform().Right() * (side > 0 ? 1.6f : -1.6f) + Vec3{0, 1.1f, 0} +
                        transform().Forward() * 0.2f;
    battle->Show("CannonFire", muzzle, Quat::Look(out));
    SceneObject& object = SceneObject::Create("Shot");
    object.transform().SetPosition(muzzle);
    Model::AddParts(object, "things/cannonball");
    auto& trail = object.Add<Trail>();
    trail._time = 0.22f, trail._width = 0.22f, trail._colour = {1, 1, 1, 0.55f};
    auto& shot = object.Add<BattleShot>();
    shot.from = *this;
    const Vec3 aim = way + Vec3{Random::Float(-1.3f, 1.3f), 0, Random::Float(-1.3f, 1.3f)};
    const float seconds = aim.Length() / 19;
    // Covers the ground at 19 metres a second and rises so that gravity brings it down in time.
    // For 9.5 metres that is 0.5 s and 2.45 - 0.8 = 1.65 upwards; from 1.1 the ball arrives at a
    // height of 0.7, close to the 0.8 that BattleShot measures from.
    shot.velocity = aim / seconds + Vec3{0, 9.81f * seconds / 2 - 0.4f / seconds, 0};
}

void BattleShip::TakeHit(const BattleShip& from) {
    battle->Tell(from, *this);
    --_health;
    // The third hit leaves 2 of 5 and lights the fire; the exchange sees to it that the fourth
    // does not light another.
    if (_health <= 2 && !std::exchange(_burns, true))
        battle->Show("Fire", transform().Position() + Vec3{0, 0.9f, 0} - transform().Forward() * 0.5f,
                     Quat::FromEuler({-90, 0, 0}), &Object());
    if (!IsAfloat()) Explode();
}

void BattleShip::Explode() {
    battle->Show("Explosion", transform().Position() + Vec3{0, 1.4f, 0});
    // Wake and fire stop while the hull goes down; ReturnToSea turns the trails on again.
    for (Trail* trail : Object().GetAllBelow<Trail>()) trail->_emitting = false;
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>()) system->Stop();
}

void BattleShip::Sink() {
    _sunk += Time::Delta();
    Transform& hull = *transform().Children().front();
    // Sinks ever faster: after the 4 seconds the hull is 8 metres down, tipped by 64 and 48
    // degrees.
    hull.SetLocalPosition({0, -_sunk * _sunk * 0.5f, 0});
    hull.SetLocalEuler({-_sunk * 16, 0, _sunk * 12});
    if (_sunk > 4) ReturnToSea();
}

void BattleShip::ReturnToSea() {
    const float angle = Random::Float(0, 360) * DegreesToRadians;
    transform().SetPosition({std::sin(angle) * Field, 0, std::cos(angle) * Field});
    for (Trail* trail : Object().GetAllBelow<Trail>()) {
        // Only after the ship has moved, or the trail would stretch across the field from where it
        // sank.
        trail->Clear();
        trail->_emitting = true;
    }
    for (Transform* child : transform().Children())
        if (child->Object().Name.starts_with("Fire")) Destroy(child->Object());
    for (ParticleSystem* spray : Object().GetAllBelow<ParticleSystem>()) spray->Play();
    // Health above 0 hands the ship back to Steer, which also sets the hull upright, so that needs
    // no reset here.
    _health = 5, _sunk = 0, _burns = false;
}

// ---- shots ----

void BattleShot::EachFrame() {
    velocity.y -= 9.81f * Time::Delta();
    const Vec3 place = transform().Position() + velocity * Time::Delta();
    transform().SetPosition(place);
    Battle& battle = *from->battle;
    for (const Ref<BattleShip>& ship : battle.Ships()) {
        // Balls pass over ships that are already sinking, so TakeHit only ever gets one that is
        // afloat and a sinking explodes once.
        if (ship == from || !ship->IsAfloat() ||
            Distance(ship->transform().Position() + Vec3{0, 0.8f, 0}, place) > 1.5f)
            continue;
        battle.Show("Explosion", place);
        ship->TakeHit(*from);
        // Ends the ball at the first ship found, so one ball never counts twice.
        return Destroy(Object());
    }
    if (place.y > 0) return;
    battle.Show("Splash", {place.x, 0, place.z});
    Destroy(Object());
}

// ---- the view ----

void BattleView::AfterEachFrame() {
    const Battle* battle = SceneObject::Find<Battle>();
    if (!battle) return;
    const Transform& ship = battle->Ships()[size_t(_ship)]->transform();
    // The first frame takes the ship's heading at once, later ones ease after it. DeltaAngle goes
    // the short way round, so from 350 to 10 the eye turns by 20, not by 340.
    _yaw = _isThere ? _yaw + DeltaAngle(_yaw, ship.Yaw()) * Clamp01(Time::Delta() * 1.5f) : ship.Yaw();
    _isThere = true;
    const Quat turn = Quat::FromEuler({0, _yaw, 0});
    if (Light* sun = SceneObject::Find<Light>())
        sun->transform().SetEuler({44, _yaw + 40, 0});  // always behind the eye
    // The offset turns with the yaw alone, so pitch changes the view but not how high or how far
    // back the eye stands.
    transform().SetPose(ship.Position() + turn * Vec3{0, _height, -_back}, Quat::FromEuler({_pitch, _yaw, 0}));
}
