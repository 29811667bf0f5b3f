/*
 * Takes picture, name, count and flying icon from a gain's event token data; a gain with other
 * data leaves the card as it is. Subclasses can feed SetTokenImage and SetParticle from data of
 * another kind.
 */
#include "screens/rewards/BossRewardGenericTokenFX.h"

#include <algorithm>

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardGenericTokenFX, Phase::Interface);

void BossRewardGenericTokenFX::Fill(const Gain& gain) {
    const auto* token = std::get_if<PremiumRewardConfig::EventTokenExtraData>(&gain.Extra);
    if (!token) return;
    SetTokenImage(token->Icon, token->Count);
    if (Name) Name->SetText(token->Name);
    SetParticle(token->Particle, token->Count, token->Target);
}

void BossRewardGenericTokenFX::SetTokenImage(std::shared_ptr<engine::Sprite> picture, int count) {
    Icon->SetSprite(std::move(picture));
    // A count of 0 leaves the label empty.
    Count->SetText(count == 0 ? "" : NumberText(count));
}

void BossRewardGenericTokenFX::SetParticle(std::shared_ptr<engine::Template> icon, int count,
                                           HudPositionType target) {
    Particle = std::move(icon);
    ParticleCount = count;
    ParticleTarget = target;
}

void BossRewardGenericTokenFX::SendIcons() {
    // The limit applies to the icons, not to the label: with the default, 50 tokens show as 50 but
    // send 20 icons.
    Fly(Particle, std::min(MaxParticles, ParticleCount), ParticleTarget, Icon->GetSprite());
}

}  // namespace velmora::ui
