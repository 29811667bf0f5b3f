#pragma once

// Where the player meets an event's bosses, one after the other: on a map or in a list. Each try costs
// energy, and crystals refill it. Once a day the player may go back to the first boss, who is easy again.

#include "screens/events/ChristmasEventBossFriendListScreen.h"
#include "screens/events/EventScreen.h"
#include "ui/Ask.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class EventBossScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f) {
        EventScreen::Fields(f);
        f.Required("ResetButton", ResetButton), f.Required("ResetTimer", ResetTimer);
        f.Required("ResetText", ResetText), f.Required("ResetWarning", ResetWarning);
        f.Required("NotEnoughEnergy", NotEnoughEnergy), f.Required("RefillCrystals", RefillCrystals);
        f.Required("RefillEnergy", RefillEnergy), f.Required("FriendsScreen", FriendsScreen);
    }
    void OnActivate() override { Listen<&EventBossScreen::OnReset>(ResetButton->Clicked); }
    void OnUpdate() override { UpdateReset(); }

protected:
    /// The place from which the player goes on, counted from 1.
    int Progress() const;
    /// The progress has changed.
    virtual void UpdateBosses() = 0;
    /// To the choice of a ship, if there is energy for the fight.
    void Attack();

private:
    void UpdateReset();
    void OnReset();
    void ResetProgress();
    void OfferEnergy();
    void BuyEnergy();

    engine::Ref<TutorialAwareButton> ResetButton;
    engine::Ref<LocalizableText> ResetTimer;
    engine::Ref<engine::Object> ResetText;
    Question ResetWarning, NotEnoughEnergy;
    int RefillCrystals = 0, RefillEnergy = 0;
    ScreenReference<ChristmasEventBossFriendListConfig> FriendsScreen;
};

}  // namespace velmora::ui
