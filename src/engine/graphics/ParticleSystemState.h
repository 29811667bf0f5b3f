#pragma once

// The simulation of particles: sparks, smoke, debris. It draws nothing, so that the game can wait for an
// explosion to end also without a window. It has a random generator of its own, so that effects don't change
// the sequence of the game's random numbers.

#include <glm/mat4x4.hpp>
#include <optional>
#include <vector>

#include "engine/Object.h"
#include "engine/Random.h"

namespace engine {

enum class ParticleShape : uint8_t {
    Point,   // start on the surface of a ball and fly forward, within the spread
    Sphere,  // start in a ball and fly outwards
    Ring     // start on a circle in the ground plane and fly outwards
};

struct ParticleEffect {
    struct Burst {
        float At = 0;  // seconds from the start
        int Count = 10;
        void Fields(auto& f) { f(FIELDS(At, Count)); }
    };

    float Duration = 1;  // of the emission; the last particles live on
    bool Looping = false;
    float Rate = 0;  // particles a second
    std::vector<Burst> Bursts;
    int MostParticles = 500;

    // Ranges, from which each particle gets a random value.
    vec2 Life{1, 1};
    vec2 Speed{1, 1};
    vec2 Size{1, 1};
    vec2 Angle{0, 360};  // at the start, in degrees
    vec2 Spin{0, 0};     // degrees a second

    ParticleShape Shape = ParticleShape::Point;
    float Radius = 0;
    float Spread = 0;  // degrees off the forward direction, for Point
    vec3 Pull{0};      // gravity or wind, in units a second squared
    float Drag = 0;    // the part of the speed lost each second
    bool FollowsObject = false;

    std::vector<vec4> Colors;  // over a particle's life
    std::vector<float> Sizes;  // likewise, as a part of its size
    float Stretch = 0;         // lengthens particles by their way in this many seconds

    void Fields(auto& f) {
        f(FIELDS(Duration, Looping, Rate, Bursts, MostParticles, Life, Speed, Size, Angle, Spin, Shape,
                 Radius, Spread, Pull, Drag, FollowsObject, Colors, Sizes, Stretch));
    }
};

class ParticleSystemState {
public:
    struct Particle {
        vec3 position;
        vec3 velocity;
        float age;
        float life;
        float size;
        float angle;  // degrees
        float spin;
    };

    explicit ParticleSystemState(uint64_t seed = 0) : random(seed) {}

    /// Starts anew with this random seed, but keeps the allocated memory.
    void Restart(uint64_t seed);
    /// Starts from the beginning, unless it is still emitting. Older particles stay.
    void Play();
    /// No new particles; those there are live on.
    void Stop() { isEmitting = false; }
    void Clear() { particles.clear(); }
    /// From Play until the last particle is gone.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }

    void Advance(const ParticleEffect& effect, float seconds, const mat4& toWorld);
    const std::vector<Particle>& Particles() const { return particles; }

private:
    void Step(const ParticleEffect& effect, float seconds, const mat4& from, const mat4& to);
    void EmitParticles(const ParticleEffect& effect, float before, float now, const mat4& from,
                       const mat4& to);
    void Add(const ParticleEffect& effect, int count, const mat4& from, const mat4& to);
    vec3 RandomUnitVector();
    float RandomIn(vec2 range) { return random.Float(range.x, range.y); }

    Random random;
    std::vector<Particle> particles;
    bool isEmitting = false;
    float time = 0;                 // since Play, or since the loop began anew
    float pending = 0;              // fraction of a particle, carried over to the next step
    std::optional<mat4> lastPlace;  // none before the first step
};

}  // namespace engine
