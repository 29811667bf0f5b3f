#pragma once

// The card for the points of an event that a won fight has brought. A circle shows the progress towards the
// event's next reward; when it is full, the reward flies to its counter in the HUD.

#include "core/easing/Glide.h"
#include "screens/rewards/BossRewardGenericTokenFX.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class BossRewardEPCircleFX : public BossRewardGenericTokenFX {
public:
    void Fields(engine::FieldList& f) {
        BossRewardGenericTokenFX::Fields(f);
        f.Required(FIELDS(XPCircle, XPText));
        f(FIELDS(DoubleBonusIcon, MinXPCircle, MaxXPCircle, XPIcon, XPDoublerIcon));
    }

    void OnUpdate() override;

protected:
    void Fill(const Gain& gain) override;
    void OnFadedIn() override;

private:
    using Points = PremiumRewardConfig::EPExtraData;
    void SetEP(const Points& points);
    void ShowPoints(float points);

    engine::Ref<engine::Object> DoubleBonusIcon;  // shown when the doubler was used
    engine::Ref<engine::Image> XPCircle, XPIcon, XPDoublerIcon;
    float MinXPCircle = 0, MaxXPCircle = 1;  // fill amounts of the picture for no points and for all
    engine::Ref<LocalizableText> XPText;

    util::Glide shown;
    float epEnd = 0, epNeeded = 0;
};

}  // namespace velmora::ui
