// Short-lived things in numbers: smoke, splashes, sparks.
#pragma once

#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/picture/Quads.h"

class Sightlines;

// When an effect ends is reckoned from game time, whether it is drawn or not. All operations take the systems below along.
class ParticleSystem : public Component {
    DESCRIBED(ParticleSystem)
public:
    enum class Source { POINT, BALL, RING, BOX, CONE };  // CONE: along forward, within the spread
    enum class AtEnd { Nothing, Deactivate };            // of its own object, when it has ended by itself
    // As in effects/particles.svg; a PUFF billows, catches the light and wears away, on the WATER it is foam.
    enum class Shape {
        PUFF,
        FLAME,
        GLOW,
        FLASH,
        DROP,
        RING,
        FOAM,
        CHIP,
        SPARK,
        BUBBLE,
        SNORE,
        NOTE,
        BANANA,
        ICE,
        SKULL,
        BOOK
    };
    enum class Facing {
        CAMERA,
        WATER,
        WAY
    };  // WATER: flat on the sea, however high the system is; WAY: its upper end goes first

    // New particles take the values as they are then.
    bool _loops = false;
    float _duration = 1, _startDelay = 0;
    float _rate = 10;  // a second
    int _burst = 0;    // at the beginning of each duration
    float _lifetime = 1, _speed = 1;
    float _gravity = 0;                           // shares of the world's
    float _drag = 0;                              // how fast the speed goes: after 1 / drag seconds a third is left
    float _wind = 0;                              // shares of the wind that take it along, soon after it has come out
    float _startSize = 0.3f, _endSize = 0;        // growth is quick at first
    Colour _startColour, _endColour{1, 1, 1, 0};  // the opacity changes late
    bool _isWater = false;                        // both in the colour of the sea's foam
    Shape _shape = Shape::PUFF;
    Facing _facing = Facing::CAMERA;
    float _stretch = 0;            // with WAY: longer by so many seconds of the way
    float _turn = 15, _spin = 20;  // up to so many degrees either way, at first and a second
    float _glow = 0;               // 0: covers what lies behind it, 1: adds its light
    Source _source = Source::POINT;
    Vec3 _sourceSize = Vec3::One();
    float _spread = 20;    // degrees
    bool _isSign = false;  // it tells how something KeptInView is: it doesn't thin out before it
    bool _inWorld = true;  // particles stay where they are when the system moves
    bool _playOnActivation = true;
    AtEnd _atEnd = AtEnd::Nothing;

    static inline Vec3 Wind;  // metres a second, set by who makes it

    void Play();                    // a loop that plays goes on; any other starts anew, living particles stay
    void Stop();                    // living particles fade out
    void Clear();                   // they are gone
    void Restart();                 // from time 0, without the delay
    void SetStrength(float share);  // of its colours
    // From Play until the last particle, here or below, is gone; false at once after Stop.
    bool IsPlaying() const { return _isPlaying && !HasEnded(); }

    void OnActivation() override;
    void OnDeactivation() override;

    // ---- for drawing ----

    struct Particle {
        Vec3 position, velocity;
        float age, lifetime, turn, spin;
        int variant;
        float startSize, endSize;
        Colour startColour, endColour;
    };
    const std::vector<Particle>& Particles() const { return _particles; }
    // Which lie along these axes. What lasts lets show what is KeptInView.
    void AddQuads(QuadBatch& quads, Vec3 right, Vec3 up, const Sightlines* sightlines = nullptr) const;
    static void AddSeen(const Camera& camera, std::vector<WorldQuads>& things);
    void Simulate(float seconds);
    static const std::vector<ParticleSystem*>& All();
    static void EndThoseOver();  // each frame, drawn or not

private:
    struct Axes {
        Vec3 right, up;
    };
    Axes AxesOf(const Particle& particle, const Axes& view) const;
    void Begin(bool withDelay);
    float Length() const;  // with all below; infinite for a loop
    bool HasEnded() const;
    void Emit();

    float _strength = 1;
    bool _isPlaying = false;
    double _playedAt = 0;  // game time, the delay taken off by Restart
    std::vector<Particle> _particles;
    double _emittedUntil = 0;  // seconds of play
    float _owed = 0;           // parts of a particle
};
DESCRIBE_ENUM(ParticleSystem::Source, POINT, BALL, RING, BOX, CONE)
DESCRIBE_ENUM(ParticleSystem::AtEnd, Nothing, Deactivate)
DESCRIBE_ENUM(ParticleSystem::Shape, PUFF, FLAME, GLOW, FLASH, DROP, RING, FOAM, CHIP, SPARK, BUBBLE, SNORE, NOTE,
              BANANA, ICE, SKULL, BOOK)
DESCRIBE_ENUM(ParticleSystem::Facing, CAMERA, WATER, WAY)
