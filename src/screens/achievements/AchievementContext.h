#pragma once

// Checks during the fight whether achievements have reached a new rank, and announces each rank once.

#include "core/scene/OnlyOne.h"
#include "level/AchievementNotice.h"
#include "screens/achievements/AchievementUnlockedScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class AchievementContext : public OnlyOne<AchievementContext, engine::Component, AchievementNotice> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(AchievementNotification)); }

    /// Raised when a new rank was reached during the fight.
    static inline engine::Event<> AchievementUnlocked;

    void ShowNotify(AchievementType type, AchievementRank rank, engine::Callback<> callback) override;
    void OnBossFightWon() override;
    void OnChestOpened() override { Examine(AchievementType::Chests_Opened); }

    void OnCreate() override { TakeOver(); }
    void OnActivate() override;

    ScreenReference<AchievementUnlockedConfig> AchievementNotification;

private:
    void Examine(AchievementType type);

    void OnShipUpgraded();
    void OnSectorProgress() { Examine(AchievementType::Enemies_Killed); }
    void OnSectorChanged();
    void OnCreditsIncreased() { Examine(AchievementType::Collected_Credits); }
    void OnInventoryChanged() { Examine(AchievementType::Collected_Scrap); }
    void OnTechUsed();
    void OnBoostsUpdated() { Examine(AchievementType::Spent_Dark_Matter); }
};

}  // namespace velmora::ui
