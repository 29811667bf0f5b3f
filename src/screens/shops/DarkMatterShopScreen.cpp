/*
 * Fills the slots from the BoostManager's shop list and handles their taps: it buys the tapped
 * offer and passes the slot its successor. The jump button opens a confirmation, and a yes there
 * starts the ascent with the amounts that the confirmation held.
 */
#include "screens/shops/DarkMatterShopScreen.h"

#include <algorithm>

#include "level/LevelContext.h"
#include "rules/BoostManager.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(DarkMatterShopScreen);

namespace {

void Jump(double darkMatter, int missileStorms) {
    // Clears the overlay's screens before the ascent begins. Either instance may be absent, and
    // its step is then skipped.
    if (ScreenController* rewards = ScreenController::UiFxOverlayInstance()) rewards->ClearScreens();
    if (LevelContext* level = LevelContext::Instance()) level->Ascent(darkMatter, missileStorms);
}

}  // namespace

void DarkMatterShopScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&DarkMatterShopScreen::OnJump>(JumpButton, this);
    WhenTapped<&DarkMatterShopScreen::OnInfo>(InfoButton, this);
    for (const auto& slot : Slots) slot->Clicked.Add<&DarkMatterShopScreen::OnEntryClicked>(this);
}

void DarkMatterShopScreen::Show(bool) {
    const auto& offers = BoostManager::Instance().GetShopList();
    // Slots beyond the end of the list are emptied: with four offers, the fifth and later slots
    // get none.
    for (size_t i = 0; i < Slots.size(); ++i)
        Slots[i]->SetOffer(i < offers.size() ? std::optional(offers[i]) : std::nullopt);
}

void DarkMatterShopScreen::OnEntryClicked(DarkMatterShopEntryUI& entry) {
    const PermanentBoostShopEntry offer = *entry.Offer();
    BoostManager& boosts = BoostManager::Instance();
    // Sold-out slots aren't in the list, so an offer's index there may differ from that of its slot.
    const auto& offers = boosts.GetShopList();
    // Looked up before the purchase, so that the place refers to the list as it was when the
    // player tapped.
    const auto place = std::ranges::find(offers, offer) - offers.begin();
    // A failed purchase leaves the slot as it is, with the same offer.
    if (!BoostManager::Buy(offer)) return;
    entry.Replace(boosts.OnPremanentBoostBought(static_cast<size_t>(place)));
}

void DarkMatterShopScreen::OnJump() {
    const auto config = std::make_shared<ConfirmDimensionJumpConfig>();
    // Copies the two amounts and not the config: the config owns this callback, so a shared
    // pointer to itself in there would keep it alive forever.
    config->EndedCallback = Callback<bool>::Do(
        [darkMatter = config->DarkMatterAmount, storms = config->MissileStormAmount](bool jumps) {
            if (jumps) Jump(darkMatter, storms);
        });
    OpenScreen(ConfirmJumpScreen, config, &ConfirmDimensionJumpConfig::EndedCallback, {.PausesGame = false});
}

void DarkMatterShopScreen::OnInfo() { OpenScreen(BoosterInfoScreen, {.PausesGame = false}); }

}  // namespace velmora::ui
