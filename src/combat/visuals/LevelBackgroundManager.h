#pragma once

// Shows the background of a fight. Each jump to another sector brings a different one, if that sector has
// any; during jumps and the hyper drive it scrolls faster.

#include <memory>

#include "combat/visuals/ScrollingBackground.h"
#include "core/easing/Glide.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

class LevelBackgroundManager : public OnlyOne<LevelBackgroundManager> {
public:
    void Fields(engine::FieldList& f) { f.Required("ScrollingBackgroundPlane", planeTemplate); }

    /// Chooses a background for the current sector or event, and calls back when it is shown.
    void UpdateSectorBackground(engine::Callback<> callback);
    void SwitchLevelBackground(std::shared_ptr<LevelBackgroundConfig> config, engine::Callback<> callback);

    void HyperspeedInAnim(bool fastMode);
    void HyperspeedOutAnim(bool fastMode);
    void KillTransition() { hyperSpeedEasing.Set(1); }
    /// Changes the scrolling speed for the hyper drive, within half a second.
    void SetSpeedFactor(float factor) { baseSpeedEasing.To(factor, 0.5f); }

    void OnStart() override { UpdateSectorBackground({}); }
    void OnUpdate() override;

private:
    std::shared_ptr<LevelBackgroundConfig> ChooseForSector() const;
    void Show(const std::shared_ptr<LevelBackgroundConfig>& config,
              const WeakScrollingBackgroundReference& object);
    void ShowPlane(const LevelBackgroundConfig& config);

    std::shared_ptr<engine::Template> planeTemplate;
    engine::Ref<ScrollingBackgroundPlane> scrollingBackgroundPlaneObj;
    engine::Ref<engine::Object> scrollingBackgroundObj;
    std::shared_ptr<LevelBackgroundConfig> currentConfig;
    util::Glide hyperSpeedEasing{1};
    util::Glide baseSpeedEasing{1};
};

}  // namespace velmora
