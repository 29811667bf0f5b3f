#pragma once

// Animations and particles run on real time by themselves. These let them follow the game's time: they slow
// down when it does, and those of enemies also when only the enemies are held back.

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
    /// How fast time passes for this object.
    float TimeFactor() const;

private:
    bool isNPCLayer = false;
};

class TimeManagerAwareAnimation : public TimeManagerAware {
public:
    void Fields(engine::FieldList& f) { f("AnimationComp", AnimationComp), f("Clips", Clips); }
    void OnCreate() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Animation> AnimationComp;  // the one beside it when none is named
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
    void Fields(engine::FieldList& f) { f("particleComp", particleComp); }
    void OnCreate() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::ParticleSystem> particleComp;  // the one beside it when none is named
};

}  // namespace velmora
