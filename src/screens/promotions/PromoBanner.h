#pragma once

// A panel that stands for a promotion which runs now: in the promotion screen, or among the notices of the
// fight. It counts down to the promotion's end.

#include "engine/ui/Text.h"
#include "rules/PromotionManager.h"

namespace velmora::ui {

class PromoBanner : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("Timer", Timer); }
    /// The player has got what they came for.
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
