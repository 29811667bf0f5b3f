#pragma once

// The panel of a running promotion: in the promotion screen, or among the notifications in the HUD. It counts
// down to the promotion's end.

#include "engine/ui/Text.h"
#include "rules/PromotionManager.h"

namespace velmora::ui {

class PromoBanner : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Timer)); }
    /// Raised after a purchase: the promotion screen then closes.
    engine::Event<> Closed;

    void SetPromotionState(const PromotionManager::PromotionState& state);
    const std::string& PromotionId() const { return promoState.PromotionId; }
    bool IsOver() const { return !PromotionManager::Instance().GetPromotionState(PromotionId()); }

    void OnUpdate() override;

private:
    bool HasEnd() const { return promoState.End != engine::DateTime(); }
    void ShowTime();

    engine::Ref<engine::Text> Timer;
    PromotionManager::PromotionState promoState;
    int64_t secondsShown = -1;
};

}  // namespace velmora::ui
