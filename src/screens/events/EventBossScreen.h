#pragma once

// The base class of the screens with an event's bosses, which the player fights one after the other: a map or
// a list. Each attempt costs energy, which can be refilled for crystals. Once a day the player may restart
// with the first boss, which is easy.

#include "screens/events/EventScreen.h"
#include "ui/Ask.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class EventBossScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f) {
        EventScreen::Fields(f);
        f.Required(FIELDS(ResetButton, ResetTimer, ResetText, ResetWarning, NotEnoughEnergy, RefillCrystals,
                          RefillEnergy, FriendsScreen));
    }
    void OnActivate() override { Listen<&EventBossScreen::OnReset>(ResetButton->Clicked); }
    void OnUpdate() override { UpdateReset(); }

protected:
    /// The player's current boss or stop, counted from 1.
    int Progress() const;
    /// Shows the bosses according to the current progress.
    virtual void UpdateBosses() = 0;
    /// Opens the choice of a ship, or offers energy if the player has too little for the fight.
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
    ScreenReference<EventScreenConfig> FriendsScreen;
};

}  // namespace velmora::ui
