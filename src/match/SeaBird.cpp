/*
 * Flies a bird in circles by the clock alone: ShareOf turns the time into a share of a period, and
 * circle, bobbing and wing beat all come from that. Twice a second Fright looks for ships below,
 * and _away then slides between 0 and 1 and shifts the whole circle. This transform turns and
 * shifts, while _bird hangs from it at the radius.
 */
#include "match/SeaBird.h"

#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(SeaBird, Component, _bird, _radius, _roundTime, _beatTime, _beat, _glides)

void SeaBird::BeforeFirstFrame() {
    _home = transform().LocalPosition();
    _start = LooksRandom::Float(0, 100);
}

// Where ships fight below, or the player's one is: it never gets between him and them.
std::optional<Vec3> SeaBird::Fright() const {
    constexpr float near = 34;  // metres
    // Measured from home, not from where the bird is now: once away, it would see no ship and turn
    // back too early.
    const Vec3 home = transform().Parent() ? transform().Parent()->PointToWorld(_home) : _home;
    const auto below = ActorDataBoat::GetAllBoatsWithinRange(home, near, true);
    if (below.empty() || (below.size() == 1 && !below.front()._actorLogicBoat->_pIsPlayer())) return {};
    return home - below.front()._actorLogicBoat->_pPosition();
}

void SeaBird::EachFrame() {
    constexpr float looksEvery = 0.5f, flees = 0.6f, returns = 0.08f;  // seconds; shares of the way in a second
    constexpr float rise = 1.5f, far = 48;                             // metres: not up to the camera
    if ((_lookedAt += Time::Delta()) > looksEvery) {
        _lookedAt = 0;
        const auto fright = Fright();
        // A way out is chosen only at home. A new one in mid-flight would make the bird jump,
        // since its place is _home plus a share of _wayOut.
        if (fright && _away == 0) _wayOut = Vec3{fright->x, 0, fright->z}.Normalised();
        _isShy = fright.has_value();
    }
    // It is gone after 1 / 0.6, about 1.7 seconds, and back after 1 / 0.08 = 12.5.
    _away = MoveTowards(_away, _isShy ? 1 : 0, (_isShy ? flees : returns) * Time::Delta());
    const float went = SmoothStep(0, 1, _away);
    transform().SetLocalPosition(_home + _wayOut * (far * went) + Vec3{0, rise * went, 0});
    transform().SetLocalRotation(Quat::About(Vec3::Up(), ShareOf(_roundTime) * 360));
    if (_bird) Flap();
}

float SeaBird::ShareOf(float seconds) const { return float(std::fmod((Time::Now() + _start) / seconds, 1)); }

void SeaBird::Flap() {
    _bird->SetLocalPosition({-_radius, std::sin(ShareOf(9) * 2 * Pi) * 0.6f, 0});
    // A round is 12 beats, 12 * 0.48 = 5.76 seconds. In the first 0.4 of it, about 2.3 seconds,
    // the wings move by 24 * 0.12, about 3 degrees; a shy bird beats in full throughout.
    const float round = ShareOf(12 * _beatTime), time = round * 12;
    const float share = _isShy || round > _glides ? 1 : 0.12f;
    // The tips lag 0.7 radians behind, about a ninth of a beat.
    const float up = std::sin(time * 2 * Pi) * _beat * share, tip = std::sin(time * 2 * Pi - 0.7f) * _beat * share;
    for (const auto& [name, side] : {std::pair{"body/wingLeft", -1.f}, {"body/wingRight", 1.f}})
        if (Transform* const wing = _bird->FindChild(name)) {
            wing->SetLocalEuler({0, 0, side * (up + 4)});
            if (wing->ChildCount() > 0) wing->Child(0).SetLocalEuler({0, 0, side * tip});
        }
}
