/*
 * Fills one row of the achievement list and pays out its reward. The rank a row shows follows from
 * the highest rank already taken, read from the statistics, and from the current value of the
 * achievement's type. SetConfig has to run first, because ShowProgress and OnTake read the config
 * pointer it stores. After a successful take, OnTake calls SetConfig again, so the same row moves
 * on to whatever comes next.
 */
#include "screens/achievements/AchievementEntryUI.h"

#include <algorithm>

#include "actions/RewardTransactions.h"
#include "core/texts/GameUtil.h"
#include "engine/audio/AudioSource.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementManager.h"
#include "screens/hud/HudParticleManager.h"

using velmora::transaction::TransactionDBManager;
using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(AchievementEntryUI);

namespace {

AchievementRank TakenRank(const AchievementConfig& achievement) {
    return static_cast<AchievementRank>(
        TransactionDBManager::Instance().Statistics().achievements.GetTakenRank(achievement.Id));
}
// Doesn't check for the last rank: callers rule out GoldUltimate before they ask for the next one.
AchievementRank Next(AchievementRank rank) {
    return static_cast<AchievementRank>(static_cast<int>(rank) + 1);
}

}  // namespace

bool AchievementEntryUI::IsTakeable(const AchievementConfig& achievement) {
    const AchievementRank taken = TakenRank(achievement);
    // The comparison with GoldUltimate has to come first, since it keeps Next from going past the
    // last rank that has a value to look up.
    return taken < AchievementRank::GoldUltimate &&
           AchievementManager::Instance().GetValue(achievement.Type) >= achievement.GetValue(Next(taken));
}

void AchievementEntryUI::SetConfig(const AchievementConfig& achievement) {
    config = &achievement;
    const AchievementRank taken = TakenRank(achievement);
    const bool isComplete = taken >= AchievementRank::GoldUltimate;
    Name->SetText(achievement.Name.LocalizedText());
    Description->SetText(achievement.Description.LocalizedText());
    Badge->SetRank(achievement, isComplete ? AchievementRank::GoldUltimate : Next(taken));
    Level->SetText(static_cast<int>(isComplete ? taken : Next(taken)));
    ProgressGroup->SetActive(!isComplete);
    CompletedText->SetActive(isComplete);
    TakeButton->Owner().SetActive(!isComplete);
    // A completed achievement has no next rank, so ShowProgress must not run for it.
    if (!isComplete) ShowProgress(taken);
}

void AchievementEntryUI::ShowProgress(AchievementRank taken) {
    const double low = config->GetValue(taken), high = config->GetValue(Next(taken));
    const double value = AchievementManager::Instance().GetValue(config->Type);
    ProgressText->SetText(DoubleToFormatedString(value), DoubleToFormatedString(high));
    // The bar covers only the step between two ranks. With low 100, high 300 and value 150 it is
    // filled to 0.25; a value above high stays at 1. If both bounds are equal it is 0, which
    // avoids a division by zero.
    ProgressBar->Reset(high > low ? static_cast<float>(std::clamp((value - low) / (high - low), 0.0, 1.0))
                                  : 0);
    const bool isReached = IsTakeable(*config);
    ProgressBar->Fill->Get<engine::Image>()->SetSprite(isReached ? ReachedFill : Fill);
    Reward->SetText(std::to_string(config->GetReward(Next(taken))));
    TakeButton->SetInteractable(isReached);
}

void AchievementEntryUI::OnTake() {
    if (!IsTakeable(*config)) return;  // a second tap in the same frame
    constexpr int mostIcons = 10;
    // Worked out before the transaction is applied, so that the amount belongs to the rank being
    // taken now.
    const int crystals = config->GetReward(Next(TakenRank(*config)));
    // If the transaction is refused, the row stays as it is, without sound or icons.
    if (!TransactionDBManager::Instance().ApplyTransaction(
            transaction::TakeAchievementTransaction(config->Id, crystals, kTellNow)))
        return;
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
    // The icons are only decoration, one per crystal up to ten: 3 crystals give 3 icons, 50 give
    // 10. Without a particle manager the reward is still taken.
    if (HudParticleManager* icons = HudParticleManager::Instance())
        icons->SpawnParticles(HudParticle, TakeButton->Owner().Position(), std::min(mostIcons, crystals),
                              HudPositionType::CrystalUI, HudParticleImage, {});
    SetConfig(*config);
}

}  // namespace velmora::ui
