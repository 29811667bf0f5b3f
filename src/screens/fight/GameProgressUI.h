#pragma once

// Shows the sector's number, and how many of its enemies are gone. After a lost boss fight, a button below
// calls the boss again.

#include "core/scene/OnlyOne.h"
#include "engine/ui/Rectangle.h"
#include "level/LevelHud.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class GameProgressUI : public OnlyOne<GameProgressUI, engine::Component, SectorProgressDisplay> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(ProgressGroup, SectorLabel, FillSize, ProgressBarFill, FightBossButton, ExitBossButton));
        f(FIELDS(SectoreLabelGroup, Skull));
    }

    void ShowProgressBar() override { invisibleProgressBar = false; }
    void HideProgressBar() override { invisibleProgressBar = true; }
    void ClearBossButtons() override;
    void ActivateFightBossButton() override;
    void ActivateExitBossButton() override;
    /// Shows the current sector and the progress in it.
    void UpdateUI();

    void OnActivate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void ShowProgress();
    void OnFightBoss() { BossButtonClicked(); }
    void OnExitBoss() { EscapeButtonClicked(); }

    engine::Ref<engine::Object> ProgressGroup, SectoreLabelGroup;
    engine::Ref<LocalizableText> SectorLabel;
    engine::vec2 FillSize{0};  // of the full bar
    engine::Ref<engine::Rectangle> ProgressBarFill;
    engine::Ref<engine::Object> Skull;  // visible in sectors with a boss
    engine::Ref<TutorialAwareButton> FightBossButton, ExitBossButton;

    bool invisibleProgressBar = false;
    bool hasBoss = false;
};

}  // namespace velmora::ui
