#pragma once

// Describes a boss on the map of an event: its picture, its weapons, its remaining health, and the event
// points for defeating it. Only the boss at the player's current stop can be attacked.

#include "combat/enemies/BossGroupInfo.h"
#include "engine/ui/Image.h"
#include "screens/events/BossMapV2EntryUI.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"
#include "ui/PooledList.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

class BossMapV2BossInfoConfig : public ScreenConfig {
public:
    int EP = 0;
    float BossHealth = 1;  // the remaining part, from 0 to 1
    std::string Name;
    std::shared_ptr<engine::Sprite> BossImage;
    std::array<BossGroupInfo::BossGroupStats, 4> Stats{};
    BossMapV2EntryUI::States State{};
    engine::Callback<bool> ClosedCallback;  // true: attack
};

class BossMapV2BossInfoOverlay : public ScreenOf<BossMapV2BossInfoConfig, Dialog> {
public:
    void Fields(engine::FieldList& f);
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnBackKey() override { Leave(); }
    void Leave() { CallOnce(config->ClosedCallback, false); }
    void Attack() { CallOnce(config->ClosedCallback, true); }

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<engine::Object> BossLockedUI, BossDefeatedUI;
    engine::Ref<LocalizableText> EPLabel;
    engine::Ref<engine::Text> NameLabel;
    engine::Ref<engine::Image> BossImage;
    std::vector<engine::Ref<engine::Object>> StatsContent;
    engine::Ref<ProgressBar> BossHealthBar;
    engine::Ref<TutorialAwareButton> Button;
    std::array<std::shared_ptr<engine::Template>, 8> traitIcons;  // by BossGroupStats; empty for None

    PooledList<Prefetchable> statObjects;
};

}  // namespace velmora::ui
