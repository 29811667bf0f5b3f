#pragma once

// Shows the video promotions for the publisher's other games, in any scene. The game is paused and muted
// meanwhile. Afterwards it goes on, unless a menu is open.

#include "core/scene/SingleComponent.h"
#include "engine/Template.h"
#include "online/ads/OrvexRewardedAdManager.h"
#include "screens/ads/XPromoVelmoraUI.h"

namespace velmora::ui {

class OrvexContext : public SingleComponent<OrvexContext>, public IOrvexPromoHandler {
public:
    static constexpr const char* kObjectName = "OrvexContext";

    void Fields(engine::FieldList& f) { f.Required(FIELDS(promoPrefab)); }
    void OnCreate() override;
    void ShowXPromo(const OrvexService::AdConfiguration& ad, engine::Callback<bool> closed) override;

private:
    void Close();

    std::shared_ptr<engine::Template> promoPrefab;
    engine::Ref<XPromoVelmoraUI> promoInstance;
};

}  // namespace velmora::ui
