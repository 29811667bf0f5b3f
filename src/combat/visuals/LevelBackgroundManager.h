#pragma once

// Shows the space through which a fight flies. Each jump to another sector brings another background, as far
// as the sector has a choice; jumps and the hyper drive let it rush by.

#include <memory>
#include <optional>

#include "combat/visuals/ScrollingBackground.h"
#include "core/easing/Easing.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

class LevelBackgroundManager : public OnlyOne<LevelBackgroundManager> {
public:
    void Fields(engine::FieldList& f) { f.Required("ScrollingBackgroundPlane", planeTemplate); }

    /// Chooses a background for the current sector or event, and calls back when it is there.
    void UpdateSectorBackground(engine::Callback<> callback);
    void SwitchLevelBackground(std::shared_ptr<LevelBackgroundConfig> config, engine::Callback<> callback);

    void HyperspeedInAnim(bool fastMode);
    void HyperspeedOutAnim(bool fastMode);
    void KillTransition() { hyperSpeedEasing.reset(); }
    /// For the hyper drive; the scrolling takes half a second to get there.
    void SetSpeedFactor(float factor);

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
    std::optional<util::ValueEasing> hyperSpeedEasing;  // keeps its end value
    std::optional<util::ValueEasing> baseSpeedEasing;
};

}  // namespace velmora
