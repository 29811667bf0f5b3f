#include "screens/shops/ConfirmDimensionJumpUI.h"

#include "core/config/GlobalConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"

using velmora::balancing::SectorBalancing;
using velmora::balancing::SectorBalancingType;
using velmora::util::GameUtil::DoubleFactorToFormatedstring;
using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(ConfirmDimensionJumpUI);

ConfirmDimensionJumpConfig ConfirmDimensionJumpConfig::Now() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    const SectorBalancing& balancing = SectorBalancing::Instance();
    const auto bonusAt = [&](int sector) {
        return balancing.GetGenericBalancing(SectorBalancingType::DarkMatterMultiplicator, sector);
    };
    const int sector = progress.CurrentSector();
    ConfirmDimensionJumpConfig jump;
    jump.CollectedDarkMatter = WalletManager::Instance().CollectedDrakMatter();
    for (int passed = 1; passed < sector; ++passed) jump.BossCount += balancing.HasBoss(passed) ? 1 : 0;
    jump.CurrentSector = jump.NextSector = sector;
    if (const auto* bonus = balancing.GetGenericBalancing(SectorBalancingType::DarkMatterMultiplicator))
        jump.NextSector = bonus->GetNextValueChange(sector);
    jump.CurrentBonus = bonusAt(sector);
    jump.NextBonus = bonusAt(jump.NextSector);
    jump.DarkMatterAmount = jump.CollectedDarkMatter * jump.CurrentBonus;
    // The first leap is always worth one.
    jump.MissileStormAmount = progress.Dimension() == 1
                                  ? 1
                                  : engine::ToInteger<int>(balancing.GetGenericBalancing(
                                        SectorBalancingType::MissileStormCount, sector));
    return jump;
}

void ConfirmDimensionJumpUI::OnCreate() {
    WhenTapped<&ConfirmDimensionJumpUI::Cancel>(ClickCatcher, this);
    WhenTapped<&ConfirmDimensionJumpUI::Cancel>(CloseButton, this);
    WhenTapped<&ConfirmDimensionJumpUI::Jump>(JumpButton, this);
}

void ConfirmDimensionJumpUI::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    CollectedDarkMatter->SetText(DoubleToFormatedString(config->CollectedDarkMatter));
    BossCount->SetText(DoubleToFormatedString(config->BossCount));
    DarkMatterAmount->SetText(DoubleToFormatedString(config->DarkMatterAmount));
    MissileStormAmount->SetText(config->MissileStormAmount);
    CurrentSector->SetText(config->CurrentSector);
    NextSector->SetText(config->NextSector);
    CurrentBonus->SetText(DoubleFactorToFormatedstring(config->CurrentBonus));
    NextBonus->SetText(DoubleFactorToFormatedstring(config->NextBonus));

    const int unlockSector = GlobalConfig::Instance().DDrive.UnlockSector;
    const bool isOpen = config->CurrentSector >= unlockSector;
    JumpButton->SetInteractable(isOpen);
    JumpUnlockText->SetText(unlockSector);
    JumpUnlockText->Owner().SetActive(!isOpen);
}

void ConfirmDimensionJumpUI::Cancel() {
    if (TutorialManager::Instance().IsButtonAllowed("ClickCatcher")) CallOnce(config->EndedCallback, false);
}

}  // namespace velmora::ui
