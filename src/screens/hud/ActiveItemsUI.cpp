/*
 * Keeps the row of icons in step with the running boosts and the bounty rush. Events from both,
 * and an icon whose time has run out, make the row ask for the current state again. Show compares
 * that with the map of shown icons, and takes an icon from its pool or gives it back only if the
 * two differ, so a repeated call changes nothing.
 */
#include "screens/hud/ActiveItemsUI.h"

#include <cmath>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "level/BountyRushContext.h"
#include "rules/BoostManager.h"
#include "ui/PooledList.h"

namespace velmora::ui {

REGISTER_COMPONENT(ActiveItemsUI);
REGISTER_COMPONENT(TemporaryBoostIconUI, Phase::Interface);
REGISTER_COMPONENT(BountyRushIconUI);

// ---- the icons ----

void ActiveItemsIconUI::OnCreate() {
    if (!Button) Button = Get<TutorialAwareButton>();
    if (Button) Button->Clicked.Add<&ActiveItemsIconUI::OnTap>(this);
}

void TemporaryBoostIconUI::OnUpdate() {
    if (!Timer) return;
    const double left = BoostManager::Instance().GetRemainingTime(Type);
    const int seconds = engine::ToInteger<int>(std::floor(left));
    // The text is built only when the whole second changes: 59.8 and 59.1 both give 59.
    if (seconds != shownSeconds) Timer->SetText(util::GameUtil::DoubleToShortCountdownString(left));
    shownSeconds = seconds;
    if (left <= 0) NotifyTimerFinished();
}

void BountyRushIconUI::OnActivate() {
    Listen<&BountyRushIconUI::ShowCount>(BountyRushContext::Instance().Changed);
    ShowCount();
}

void BountyRushIconUI::ShowCount() { Counter->SetText(BountyRushContext::Instance().RushCount()); }

// ---- the row ----

void ActiveItemsUI::OnActivate() {
    Listen<&ActiveItemsUI::ShowBoosts>(BoostManager::Instance().BoostsUpdated);
    Listen<&ActiveItemsUI::ShowBountyRush>(BountyRushContext::Instance().Changed);
    ShowBoosts();
    ShowBountyRush();
}

void ActiveItemsUI::ShowBoosts() {
    using enum TemporaryBoostType;
    const auto isRunning = [](TemporaryBoostType boost) {
        return BoostManager::Instance().GetRemainingTime(boost) > 0;
    };
    Show(Credits_x2_Icon, isRunning(Credits_x2));
    Show(MGDamage_x2_Icon, isRunning(MGDamage_x2));
    Show(HyperDrive_Icon, isRunning(HyperDrive));
}

void ActiveItemsUI::ShowBountyRush() { Show(BountyRush_Icon, BountyRushContext::Instance().IsActive()); }

void ActiveItemsUI::Show(const Icon& icon, bool on) {
    const auto* pool = icon ? icon->Get<Prefetchable>() : nullptr;
    // Past this check, a true value means that the icon isn't in the map yet, and false that it
    // is.
    if (!pool || icons.contains(pool->Id) == on) return;
    if (on) {
        auto* shown = PlaceFromPool<ActiveItemsIconUI>(icon, Owner());
        // Nothing has been entered in the map, so the next call tries again.
        if (!shown) return;
        shown->TimerFinished.AddOnce<&ActiveItemsUI::ShowBoosts>(this);
        icons[pool->Id] = shown;
        return;
    }
    // The check above guarantees an entry here; calling mapped on an empty node would be
    // undefined.
    const auto shown = icons.extract(pool->Id).mapped();
    if (shown) PooledObjectManager::Instance().ReleaseObject(shown->Owner());
}

}  // namespace velmora::ui
