#pragma once

// The points that a won fight brought in an event, on their way to the event's next reward: a circle fills
// up, and when it is full the reward flies to where it is counted.

#include "core/easing/Glide.h"
#include "screens/rewards/BossRewardGenericTokenFX.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class BossRewardEPCircleFX : public BossRewardGenericTokenFX {
public:
    void Fields(engine::FieldList& f) {
        BossRewardGenericTokenFX::Fields(f);
        f("DoubleBonusIcon", DoubleBonusIcon), f.Required("XPCircle", XPCircle);
        f("MinXPCircle", MinXPCircle), f("MaxXPCircle", MaxXPCircle), f.Required("XPText", XPText);
        f("XPIcon", XPIcon), f("XPDoublerIcon", XPDoublerIcon);
    }

    void OnUpdate() override;

protected:
    void Fill(const Gain& gain) override;
    void OnFadedIn() override;

private:
    using Points = PremiumRewardConfig::EPExtraData;
    void SetEP(const Points& points);
    void ShowPoints(float points);

    engine::Ref<engine::Object> DoubleBonusIcon;  // the doubler was used
    engine::Ref<engine::Image> XPCircle, XPIcon, XPDoublerIcon;
    float MinXPCircle = 0, MaxXPCircle = 1;  // how full the picture is with no points, and with all
    engine::Ref<LocalizableText> XPText;

    util::Glide shown;
    float epEnd = 0, epNeeded = 0;
};

}  // namespace velmora::ui
