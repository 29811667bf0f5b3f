#pragma once

// An icon that flies to the HUD element that counts it: first outwards, then in a curve to the element.

#include "core/HudPositionType.h"
#include "core/pools/Prefetchable.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Image.h"

namespace velmora::ui {

class HudParticle : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image));
        f(FIELDS(CanvasGroup, ScaleVariation, GravityFadeDuration));
    }

    /// Moves the target element to `layer`, above all menus, until the icon arrives.
    void SetType(HudPositionType type, engine::Object& layer);
    /// In place of its own picture, for this flight.
    void SetIcon(std::shared_ptr<engine::Sprite> sprite) { Image->SetTemporarySprite(std::move(sprite)); }
    /// Speeds are in pixels per second. The icon flies with `startSpeed` for `initTime` seconds, then turns
    /// towards its target, and from `fadeTime` on flies straight to it with the speed `pull`.
    void SetSpeed(const engine::vec3& startSpeed, float pull, float initTime, float fadeTime);
    /// True when it has arrived, or when there is nothing left to fly to.
    bool Move(float seconds);

    engine::Callback<> Callback;  // at its arrival

    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

    float GravityFadeDuration = 0.15f;  // seconds until it turns

private:
    bool Arrived();

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::AlphaGroup> CanvasGroup;
    float ScaleVariation = 1;

    engine::vec3 speed{0};
    float gravity = 0;
    float initDuration = 0, fadeDuration = 0;
    HudPositionType targetType{};
    float timeElapsed = 0;
    float rnd = 1;  // a random factor for its size
    int updateCounter = 0;
};

}  // namespace velmora::ui
