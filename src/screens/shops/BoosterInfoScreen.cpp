/*
 * Fills the labels in Init from the current values of BoostManager and GameProgressManager. Each
 * pair of labels shows one boost: the gain in percent and the number of permanent boosts.
 */
#include "screens/shops/BoosterInfoScreen.h"

#include "core/texts/GameUtil.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"

using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(BoosterInfoScreen);

void BoosterInfoScreen::Init(const ScreenConfigPtr& opened) {
    MenuScreen::Init(opened);
    const BoostManager& boosts = BoostManager::Instance();
    const auto show = [&](const Label& value, BoostQueryType query, const Label& count, BoostType boost) {
        // The boosted value is used as a factor, where 1 means no gain: 1.5 gives (1.5 - 1) * 100
        // = 50 percent.
        value->SetText("+" + DoubleToFormatedString((boosts.GetBoostedValue(query) - 1) * 100) + "%");
        count->SetText("x" + DoubleToFormatedString(boosts.GetPermanentBoostCount(boost, false)));
    };
    show(MgValue, BoostQueryType::MachineGunDamage, MgCount, BoostType::MachineGunDamageInc);
    show(MissileValue, BoostQueryType::MissileDamage, MisileCount, BoostType::MissileDamageInc);
    show(ShieldValue, BoostQueryType::Hull, ShieldCount, BoostType::HullInc);
    show(AbilityValue, BoostQueryType::AbilityValue, AbilityCount, BoostType::AbilityValueInc);
    show(CreditsValue, BoostQueryType::CreditsDropLevel, CreditsCount, BoostType::CreditsDropInc);
    show(DarkMatterValue, BoostQueryType::DarkMatter, DarkMatterCount, BoostType::DarkMatterDropInc);
    // This count comes from the game progress and not from a boost, so it has no percentage beside
    // it.
    AscensionCount->SetText("x" + std::to_string(GameProgressManager::Instance().Ascensions()));
}

}  // namespace velmora::ui
