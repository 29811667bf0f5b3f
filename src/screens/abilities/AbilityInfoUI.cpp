#include "screens/abilities/AbilityInfoUI.h"

#include <cmath>

#include "actions/HangarTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/scene/EventLevel.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ShipManager.h"

using velmora::transaction::TransactionDBManager;
namespace GameUtil = velmora::util::GameUtil;

namespace velmora::ui {

REGISTER_COMPONENT(AbilityInfoUI);

double FinalAbilityValue(const PlayerShipAbilityConfig& ability) {
    return ability.GetFinalAbilityValue(
        ShipManager::Instance().GetBoostedPropertyValue(ShipPropertyType::Abilities));
}

bool IsNewAbility(const PlayerShipAbilityConfig& ability) {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    return !IsEventLevel() && ability.IsUnlocked(database.Statistics(), database.ShipData()) &&
           !AbilityManager::Instance().IsTutorialAbility(ability.Id) &&
           !ShipManager::Instance().HasSeenAbility(ability.Id);
}

std::string StatText(const PlayerShipAbilityConfig& ability, const std::string& value) {
    return GameUtil::FillPlaceholders(ability.Stat.LocalizedText(), {value});
}

void AbilityInfoUI::SetAbility(const PlayerShipAbilityConfig& newAbility) {
    ability = &newAbility;
    Image->SetSprite(ability->Image);
    if (!ability->Ability) return Name->SetText(ComingSoon.LocalizedText());
    Name->SetText(ability->Name.LocalizedText());
    Description->SetText(ability->Description.LocalizedText());
    Button->SetTutorialId("TECH_" + ability->Id + "_BUTTON");
    ShowLockState();
}

void AbilityInfoUI::ShowLockState() {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    const bool isUnlocked = ability->IsUnlocked(database.Statistics(), database.ShipData());
    const bool needsResearch = ability->UnlockType == PlayerShipAbilityConfig::TechUnlockTypes::Techtree;

    Button->SetInteractable(isUnlocked && !IsEventLevel() &&
                            AbilityManager::Instance().IsAssignable(ability));
    NewBadge->SetActive(IsNewAbility(*ability));
    Image->SetAlpha(isUnlocked ? 1 : 0.5f);
    UnlockedGroup->SetActive(isUnlocked);
    LockedResearchGroup->SetActive(!isUnlocked && needsResearch);
    LockedSectorGroup->SetActive(!isUnlocked && !needsResearch);
    if (isUnlocked)
        ShowStrength();
    else
        SectorText->SetText(ability->UnlockSector + 1);
}

void AbilityInfoUI::ShowStrength() {
    const double value = FinalAbilityValue(*ability);
    const bool isSmall = value > 0 && value < 100;
    CoolDown->SetText(GameUtil::DoubleToText(ability->GetCooldown()));
    Stats->SetText(StatText(*ability, isSmall ? GameUtil::DoubleToText(std::nearbyint(value * 10) / 10)
                                              : GameUtil::DoubleToFormatedString(value)));
}

void AbilityInfoUI::OnClicked() {
    if (!ShipManager::Instance().HasSeenAbility(ability->Id))
        TransactionDBManager::Instance().ApplyTransaction(transaction::MarkTechTransaction(ability->Id));
    ShowLockState();
    Clicked(*ability);
}

}  // namespace velmora::ui
