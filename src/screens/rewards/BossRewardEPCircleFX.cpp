/*
 * Moves a circle from the points held before the gain to those held after it, on top of the token
 * card it derives from. Fill draws the start and stores the end; OnFadedIn sets the glide off, and
 * OnUpdate moves it and redraws through ShowPoints.
 */
#include "screens/rewards/BossRewardEPCircleFX.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "engine/Numbers.h"
#include "rules/ItemManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardEPCircleFX, Phase::Interface);

void BossRewardEPCircleFX::Fill(const Gain& gain) {
    const auto* points = std::get_if<Points>(&gain.Extra);
    if (!points) return;
    SetEP(*points);
    const int reward = engine::ToInteger<int>(gain.Amount);
    SetTokenImage(points->RewardImage, reward);
    // Without a reward the count is 0, so SendIcons asks for no icons.
    SetParticle(points->Particle, points->WithReward ? reward : 0, points->Target);
}

void BossRewardEPCircleFX::SetEP(const Points& points) {
    const ItemManager& items = ItemManager::Instance();
    const ItemConfig* doubler = items.GetConfigByType(points.EPDoublerType);
    if (XPIcon) XPIcon->SetSprite(items.PictureOf(points.EPItemType));
    if (XPDoublerIcon) XPDoublerIcon->SetSprite(doubler ? doubler->SmallImage : nullptr);
    if (DoubleBonusIcon) DoubleBonusIcon->SetActive(points.EPDoublerUsed);
    epEnd = points.From + points.Increment;
    // Has to be set before ShowPoints, which divides by it.
    epNeeded = points.Needed;
    shown.Set(points.From);
    ShowPoints(points.From);
}

void BossRewardEPCircleFX::ShowPoints(float points) {
    XPText->SetText(NumberText(points), NumberText(epNeeded));
    // With 80 of 100 points and fill amounts from 0.1 to 0.9, the circle is filled to 0.1 + 0.8 *
    // 0.8 = 0.74. Surplus points leave it full, though the text still shows them; a need of 0
    // counts as full and avoids a division by zero.
    const float part = epNeeded > 0 ? std::clamp(points / epNeeded, 0.0f, 1.0f) : 1;
    XPCircle->SetFillAmount(MinXPCircle + part * (MaxXPCircle - MinXPCircle));
}

void BossRewardEPCircleFX::OnFadedIn() {
    shown.To(epEnd, 1, util::SplineEasing::QuadOut);
    BossRewardGenericTokenFX::OnFadedIn();
}

void BossRewardEPCircleFX::OnUpdate() {
    shown.Move(engine::World::Current().FrameTime(), [this](float points) { ShowPoints(points); });
    BossRewardGenericTokenFX::OnUpdate();
}

}  // namespace velmora::ui
