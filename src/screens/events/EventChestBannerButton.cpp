/*
 * Fills a chest banner from the event's next reward and the wallet. SetConfig and the wallet's
 * InventoryChanged event both lead to UpdateButton, which works out the price and the look anew. A
 * tap counts the missing keys again and opens either the event's chest screen or a question that
 * can lead to the elite boss menu.
 */
#include "screens/events/EventChestBannerButton.h"

#include "core/texts/GameUtil.h"
#include "rules/EventRewards.h"
#include "rules/WalletManager.h"
#include "screens/events/EventBanners.h"
#include "screens/events/EventScreen.h"
#include "screens/hud/MainMenu.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(EventChestBannerButton);
REGISTER_COMPONENT(EventChestBanners);

int EventChestBannerButton::NeededKeys() const {
    const EventReward* next = config ? EventRewards::Next(*config) : nullptr;
    return next ? next->NeededTokens : 0;
}

// Negative when the player holds more than enough: 10 needed and 14 held give -4. Callers
// therefore test for more than 0, and with no reward left the tap still opens the chest screen.
int EventChestBannerButton::MissingKeys() const {
    return config ? NeededKeys() - WalletManager::Instance().GetItemCount(config->Token) : 0;
}

void EventChestBannerButton::OnActivate() {
    Listen<&EventChestBannerButton::OnTap>(Button->Clicked);
    Listen<&EventChestBannerButton::UpdateButton>(WalletManager::Instance().InventoryChanged);
}

void EventChestBannerButton::SetConfig(std::shared_ptr<EventConfig> event) {
    config = std::move(event);
    UpdateButton();
}

void EventChestBannerButton::UpdateButton() {
    CostLabel->SetText(util::GameUtil::DoubleToFormatedString(NeededKeys()));
    Button->Button().LookDisabled(MissingKeys() > 0);
}

void EventChestBannerButton::OnTap() {
    if (!config) return;
    const int missing = MissingKeys();
    missing > 0 ? WarnOfMissingKeys(missing) : OpenEventScreen(config, config->ChestScreen);
}

void EventChestBannerButton::WarnOfMissingKeys(int missing) {
    // Looked up again inside the callback, because the menu may be gone by the time the player
    // answers.
    const MainMenu* menu = MainMenu::Instance();
    Ask(NotenoughKeys, Callback<>::Do([] {
            if (MainMenu::Instance()) MainMenu::Instance()->ShowEliteBossMenu({});
        }),
        {.Text = std::to_string(missing), .CanSayYes = menu && menu->HasEliteBossMenu()});
}

void EventChestBanners::OnActivate() { ShowRunningEvents(banners, Owner(), 0, &EventConfig::ChestButton); }

}  // namespace velmora::ui
