/*
 * Simulates particles from their birth to their end. Advance cuts a frame into short steps; each
 * Step first moves and removes the old particles, then has EmitParticles count the new ones, which
 * Add places. Emission time, the carried fraction and the object's last matrix persist between
 * calls, and Play resets them.
 */
#include "engine/graphics/ParticleSystemState.h"

#include <algorithm>
#include <cmath>

namespace engine {

void ParticleSystemState::Restart(uint64_t seed) {
    random.Seed(seed);
    particles.clear();
    // Play does nothing while emitting, so this must come before it.
    isEmitting = false;
    Play();
}

void ParticleSystemState::Play() {
    if (isEmitting) return;
    isEmitting = true;
    time = 0;
    pending = 0;
    // Otherwise the first new particles would be strewn along the way from where the object was
    // last time.
    lastPlace.reset();
}

void ParticleSystemState::Advance(const ParticleEffect& effect, float seconds, const mat4& toWorld) {
    if (!IsPlaying() || seconds <= 0) return;
    const mat4 from = lastPlace.value_or(toWorld);
    lastPlace = toWorld;

    // A long frame is simulated in short steps, so that a particle can appear and vanish within it. At most
    // one whole run of the effect is simulated, since more would look the same.
    constexpr float kLongestStep = 0.05f;
    // With a Duration and a longest Life of 1 this is 2.05 seconds, so a frame of 10 seconds takes
    // about 41 steps. The 60 below limits the number of steps, not the time: longer runs get
    // longer steps.
    const float wholeRun = std::max(0.0f, effect.Duration) + std::max(0.0f, effect.Life.y) + kLongestStep;
    const int steps =
        static_cast<int>(std::ceil(std::min(seconds, std::min(wholeRun, 60.0f)) / kLongestStep));
    const float step = std::min(seconds, wholeRun) / static_cast<float>(steps);
    for (int i = 0; i < steps && IsPlaying(); ++i) {
        const auto between = [&](int part) {
            return from + (toWorld - from) * (static_cast<float>(part) / static_cast<float>(steps));
        };
        Step(effect, step, between(i), between(i + 1));
    }
}

void ParticleSystemState::Step(const ParticleEffect& effect, float seconds, const mat4& from,
                               const mat4& to) {
    // A Drag of 2 keeps 0.9 of the velocity over 0.05 seconds. The limit of 0 stops a strong drag
    // from turning particles round.
    const float kept = std::max(0.0f, 1 - effect.Drag * seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + effect.Pull * seconds) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    // Removing comes before emitting, so that the dead make room under MostParticles and new ones
    // start at age 0.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!isEmitting) return;

    const float duration = std::max(0.001f, effect.Duration);
    const float before = time;
    time += seconds;
    // For a looping Duration of 1, a step from 0.98 to 1.03 emits here for 0.98 to 1 and below for
    // 0 to 0.03.
    EmitParticles(effect, before, std::min(time, duration), from, to);
    if (time < duration) return;
    isEmitting = effect.Looping;
    time = std::fmod(time, duration);
    if (isEmitting) EmitParticles(effect, 0, time, from, to);
}

void ParticleSystemState::EmitParticles(const ParticleEffect& effect, float before, float now,
                                        const mat4& from, const mat4& to) {
    // A Rate of 30 makes 1.5 particles due in 0.05 seconds: one appears now, and the half left
    // over makes it two in the next step.
    pending += effect.Rate * (now - before);
    const float due = std::floor(pending);
    pending -= due;
    // Limited before the cast, since a float too large for an int has no defined result.
    int count = static_cast<int>(std::min(due, static_cast<float>(std::max(0, effect.MostParticles))));
    for (const ParticleEffect::Burst& burst : effect.Bursts)
        if (burst.At >= before && burst.At < now) count += burst.Count;
    Add(effect, count, from, to);
}

vec3 ParticleSystemState::RandomUnitVector() {
    // An even height and an even angle spread the directions evenly over the ball; two even angles
    // would crowd them at the poles.
    const float up = random.Float(-1, 1);
    const float around = random.Float(0, 6.2831853f);
    const float flat = std::sqrt(std::max(0.0f, 1 - up * up));
    return {flat * std::cos(around), up, flat * std::sin(around)};
}

void ParticleSystemState::Add(const ParticleEffect& effect, int count, const mat4& from, const mat4& to) {
    const int room = effect.MostParticles - static_cast<int>(particles.size());
    for (int i = 0; i < std::min(count, room); ++i) {
        vec3 place(0);
        vec3 direction = RandomUnitVector();
        if (effect.Shape == ParticleShape::Sphere) {
            // The cube root fills the ball evenly: half the radius holds an eighth of the volume,
            // and 0.125 gives 0.5.
            place = direction * effect.Radius * std::cbrt(random.Float());
        } else if (effect.Shape == ParticleShape::Ring) {
            const vec3 flat(direction.x, 0, direction.z);
            direction = glm::length(flat) > 0 ? glm::normalize(flat) : vec3(0, 0, 1);
            place = direction * effect.Radius;
        } else {
            const float off = glm::radians(effect.Spread) * std::sqrt(random.Float());
            // The tiny offset keeps normalize from dividing by zero when the direction points
            // straight up or down.
            const vec2 side = glm::normalize(vec2(direction.x, direction.z) + vec2(1e-6f, 0)) * std::sin(off);
            direction = {side.x, side.y, std::cos(off)};
            place = vec3(RandomUnitVector()) * effect.Radius;
        }
        vec3 velocity = direction * RandomIn(effect.Speed);
        if (!effect.FollowsObject) {
            // A fast object leaves an even trail, not a heap for each frame.
            const mat4 toWorld = from + (to - from) * random.Float();
            place = vec3(toWorld * vec4(place, 1));
            // The smaller matrix leaves out the object's position, but its turn and scale still
            // act on the velocity.
            velocity = glm::mat3(toWorld) * velocity;
        }
        particles.push_back({place, velocity, 0, std::max(0.001f, RandomIn(effect.Life)),
                             RandomIn(effect.Size), RandomIn(effect.Angle), RandomIn(effect.Spin)});
    }
}

}  // namespace engine
