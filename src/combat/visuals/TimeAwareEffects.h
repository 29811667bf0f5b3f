#pragma once

// Animations and particles run in real time by default. These components make them follow the game's time:
// they slow down with it, and those of enemies also when only the enemies are slowed down.

#include <memory>
#include <vector>

#include "core/pools/Prefetchable.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/graphics/ParticleSystem.h"

namespace velmora {

class TimeManagerAware : public engine::Component {
public:
    void OnCreate() override;

protected:
    /// The speed of time for this object; 1 is normal.
    float TimeFactor() const;

private:
    bool isNPCLayer = false;
};

class TimeManagerAwareAnimation : public TimeManagerAware {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(AnimationComp, Clips)); }
    void OnCreate() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Animation> AnimationComp;  // null: the one on its own object
    std::vector<std::shared_ptr<engine::AnimationClip>> Clips;
    std::vector<std::string> clipNames;
};

class TimeManagerAwareAnimator : public TimeManagerAware, public IPoolingAware {
public:
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}
};

class TimeManagerAwareParticles : public TimeManagerAware {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(particleComp)); }
    void OnCreate() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::ParticleSystem> particleComp;  // null: the one on its own object
};

}  // namespace velmora
