#pragma once

// Who waits at a stop of the map: what the boss looks like, what he fights with, how much of him is left, and
// the points he is worth. The one at the player's stop can be attacked.

#include "combat/enemies/BossGroupInfo.h"
#include "engine/ui/Image.h"
#include "screens/events/BossMapV2EntryUI.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"
#include "ui/PooledList.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

/// `BossMapV2BossInfoOverlay::Config`
class BossMapV2BossInfoConfig : public ScreenConfig {
public:
    int EP = 0;
    float BossHealth = 1;  // what is left of it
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
    std::array<std::shared_ptr<engine::Template>, 8> traitIcons;  // none for the first, which is no trait

    PooledList<Prefetchable> statObjects;
};

}  // namespace velmora::ui
