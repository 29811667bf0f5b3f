#pragma once

// The background of a reward sequence: it says where the rewards come from, and shines behind their cards.

#include "screens/rewards/LoopingFX.h"

namespace velmora::ui {

class PurchaseSucceededFX : public LoopingFX {
public:
    /// In fast mode it comes and goes three times as fast.
    void StartFx(bool fast) override;
    void TriggerFadeOut() override;

protected:
    void OnFadedIn() override;
    void OnFadedOut() override { Report(LoopingFXState::Ended); }

private:
    bool fastMode = false;
};

/// Ignores the fast mode.
class BossDefeatedFX : public PurchaseSucceededFX {
public:
    void StartFx(bool) override { PurchaseSucceededFX::StartFx(false); }
};

}  // namespace velmora::ui
