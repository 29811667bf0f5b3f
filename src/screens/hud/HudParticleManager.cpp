/*
 * Bursts wait in one list and flying icons in another, and each frame works through both.
 * SpawnParticles only queues a burst. OnUpdate asks Due how many of its icons start now and lets
 * Emit take them from the pool, aim them and put them on this layer. It then moves the flying
 * icons, so a new icon already moves in the frame it starts in. An icon that has arrived goes back
 * to the pool before its callback runs. The target is looked up when the burst is queued and again
 * for each icon, since it may be hidden in between.
 */
#include "screens/hud/HudParticleManager.h"

#include <cmath>
#include <utility>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/ui/Canvas.h"
#include "screens/hud/HudPositionManager.h"
#include "ui/TutorialAwareUI.h"

using engine::vec2;
using engine::vec3;

namespace velmora::ui {

REGISTER_COMPONENT(HudParticleManager, Phase::Interface);

namespace {

constexpr float kSpeed = 600, kGravity = 2000;  // canvas units a second
constexpr float kSpawnDuration = 0.15f;         // seconds, for the whole burst
constexpr float kFullPull = 1;                  // seconds until an icon flies straight to its target

}  // namespace

// The place is a point in the world, so it is turned into pixels once, here: the burst keeps that
// screen position even if the camera moves on. Without a main camera no icons start.
void HudParticleManager::SpawnParticles(const std::shared_ptr<engine::Template>& icon, const vec3& place,
                                        int count, HudPositionType target) {
    if (const engine::Camera* camera = cachedCamera.Main())
        SpawnParticles(icon, vec3(vec2(camera->WorldToScreen(place)), 0), count, target, nullptr, {});
}

void HudParticleManager::SpawnParticles(const std::shared_ptr<engine::Template>& icon, const vec3& pixel,
                                        int count, HudPositionType target,
                                        std::shared_ptr<engine::Sprite> sprite, engine::Callback<> callback) {
    if (!icon || count <= 0) return;
    // No icons fly to an element that the tutorial hasn't introduced yet.
    const HudPositionHelper* element = HudPositionManager::Instance().Find(target);
    // An element that is missing or has no TutorialAwareUI doesn't stop the burst here. Emit looks
    // for the target again.
    const auto* known = element ? element->Get<TutorialAwareUI>() : nullptr;
    if (known && !known->IsActivated()) return;

    const auto* particle = icon->Get<HudParticle>();
    scheduledSpawn.push_back({icon, pixel, count, target, std::move(sprite), std::move(callback),
                              particle ? particle->GravityFadeDuration : kSpawnDuration});
}

void HudParticleManager::OnUpdate() {
    const float frameTime = engine::World::Current().FrameTime();
    // Both loops run backwards, because erasing an entry shifts only those behind it, which have
    // been visited already.
    for (size_t i = scheduledSpawn.size(); i-- > 0;) {
        for (int due = Due(scheduledSpawn[i], frameTime); due > 0; --due) Emit(scheduledSpawn[i]);
        if (scheduledSpawn[i].SpawnedCount >= scheduledSpawn[i].Count)
            scheduledSpawn.erase(scheduledSpawn.begin() + static_cast<std::ptrdiff_t>(i));
    }
    for (size_t i = particles.size(); i-- > 0;) {
        // This is a copy, not a reference into the list, as the entry is erased before the icon is
        // released. A Ref that has become empty is just dropped, without a callback.
        const engine::Ref<HudParticle> particle = particles[i];
        if (particle && !particle->Move(frameTime)) continue;
        particles.erase(particles.begin() + static_cast<std::ptrdiff_t>(i));
        if (!particle) continue;
        // The callback is taken out first, so the pooled icon doesn't keep it for its next flight,
        // and it runs last, when the icon has left the list and gone back to the pool.
        const engine::Callback<> arrived = std::exchange(particle->Callback, {});
        PooledObjectManager::Instance().ReleaseObject(particle->Owner());
        arrived();
    }
}

/// How many icons start in this frame. After a slow frame the sum can exceed `Count`.
int HudParticleManager::Due(SpawnInfo& burst, float seconds) {
    burst.timeElapsed += seconds;
    // Count is at least 1, since SpawnParticles turns away the rest. With 5 icons the pause is
    // 0.03 s: a first frame of 0.1 s starts 3, and a second one 3 more, so 6 in all.
    const float pause = kSpawnDuration / static_cast<float>(burst.Count);
    // A single icon starts in the first frame, without waiting for the pause to pass.
    const int due = burst.Count == 1 ? 1 : static_cast<int>((burst.timeElapsed - burst.lastSpawn) / pause);
    if (due > 0) burst.lastSpawn = burst.timeElapsed;
    burst.SpawnedCount += due;
    return due;
}

void HudParticleManager::Emit(const SpawnInfo& burst) {
    // Due has already counted this icon, so a burst whose target is hidden still comes to its end,
    // only without icons and callbacks.
    if (!HudPositionManager::Instance().Find(burst.Target)) return;
    auto* particle = PooledObjectManager::Instance().GetObject<HudParticle>(burst.Icon);
    if (!particle) return;
    particle->Callback = burst.callback;
    particle->SetType(burst.Target, Owner());
    if (burst.Sprite) particle->SetIcon(burst.Sprite);

    engine::Random& random = engine::TheRandom();
    // Turns canvas units into pixels, so the flight looks alike on all resolutions. With a factor
    // of 2 an icon starts at 1080 to 1320 pixels a second.
    const float scale = engine::Canvas::ScaleFactor();
    particle->SetSpeed(StartDirection(burst) * kSpeed * scale * random.Float(0.9f, 1.1f),
                       kGravity * scale * random.Float(0.9f, 1.1f), burst.gravityFadeDuration, kFullPull);
    engine::Object& icon = particle->Owner();
    icon.SetParent(&Owner());
    icon.SetSiblingIndex(static_cast<int>(Owner().Children().size()));
    // Set after SetParent, so that the change of parent can't shift the starting point.
    icon.SetPosition(burst.Position);
    particles.emplace_back(particle);
}

/// A random direction. A single icon starts roughly towards its target.
vec3 HudParticleManager::StartDirection(const SpawnInfo& burst) {
    engine::Random& random = engine::TheRandom();
    const HudPositionHelper* target = HudPositionManager::Instance().Find(burst.Target);
    if (burst.Count == 1 && target) {
        const vec3 way = target->ArrivalPoint() - burst.Position;
        // A way of length 0 can't be normalized, so an icon that starts right on its target gets a
        // random direction too.
        if (glm::length(way) > 0)
            return engine::FromEuler({0, 0, random.Float(-60, 60)}) * glm::normalize(way);
    }
    const float angle = random.Float(0, 2 * glm::pi<float>());
    return {std::sin(angle), std::cos(angle), 0};
}

}  // namespace velmora::ui
