#pragma once

// Small things that move or change by themselves.

#include "engine/animation/Animation.h"
#include "engine/ui/Image.h"

namespace velmora {

/// Rotates continuously.
class RotatingUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Rotation, UseTimeManager)); }
    void OnUpdate() override;

    engine::vec3 Rotation{0};     // degrees per second
    bool UseTimeManager = false;  // stands still while the game is paused
};

/// Follows another object, but with that object's y coordinate multiplied by Factor.
class ParallaxScroller : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Reference));
        f(FIELDS(Factor));
    }
    void OnUpdate() override;

    engine::Ref<engine::Object> Reference;
    float Factor = 1;
};

/// Lets its child objects fall from its upper to its lower edge like paper, over and over, each at its own
/// speed.
class Confetti : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Seconds)); }
    void OnActivate() override { elapsed = 0; }
    void OnUpdate() override;

private:
    float Seconds = 5;  // that a piece takes to fall, on average
    float elapsed = 0;
};

/// Goes back to its pool when its clip is over.
class SelfReleasingAnimation : public engine::Component {
public:
    void OnUpdate() override;
};

/// Shows what another image shows.
class ImageReference : public engine::Component {
public:
    using Needs = engine::Image;

    void Fields(engine::FieldList& f) { f(FIELDS(Reference)); }
    void OnUpdate() override;

    engine::Ref<engine::Image> Reference;
};

}  // namespace velmora
