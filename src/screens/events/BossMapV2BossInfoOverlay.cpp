/*
 * Shows the details of one boss: name, EP, picture, trait icons and a part that depends on the
 * boss's state. OnCreate connects the taps once, while Init fills the overlay from its config. The
 * icons it creates are held in statObjects until onObjectReleased clears them.
 */
#include "screens/events/BossMapV2BossInfoOverlay.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossMapV2BossInfoOverlay);

namespace {

/// How the template names an icon for each trait, in the order of BossGroupStats.
constexpr std::array kTraits = {"",          "BombStat",     "DronesStat",   "ShieldStat",
                                "LaserStat", "GattlingStat", "SquadronStat", "MissileStat"};

}  // namespace

void BossMapV2BossInfoOverlay::Fields(engine::FieldList& f) {
    f.Required(FIELDS(ClickCatcher, BossLockedUI, BossDefeatedUI, EPLabel, NameLabel, BossImage, StatsContent,
                      BossHealthBar, Button));
    f(FIELDS(CloseButton));
    // Starts at 1 because the first trait has no icon name. The names are looked up by the same
    // index, so kTraits must be at least as long as traitIcons.
    for (size_t trait = 1; trait < traitIcons.size(); ++trait) f.Required(kTraits[trait], traitIcons[trait]);
}

void BossMapV2BossInfoOverlay::OnCreate() {
    WhenTapped<&BossMapV2BossInfoOverlay::Leave>(ClickCatcher, this);
    WhenTapped<&BossMapV2BossInfoOverlay::Leave>(CloseButton, this);
    WhenTapped<&BossMapV2BossInfoOverlay::Attack>(Button, this);
}

void BossMapV2BossInfoOverlay::Init(const ScreenConfigPtr& given) {
    using enum BossMapV2EntryUI::States;
    ScreenOf::Init(given);
    NameLabel->SetText(config->Name);
    EPLabel->SetText(config->EP);
    BossImage->SetSprite(config->BossImage);
    // Runs over the slots rather than the traits: with 4 slots and 2 traits the last two are
    // hidden, and traits beyond the last slot are not shown.
    for (size_t i = 0; i < StatsContent.size(); ++i) {
        // The size is checked before the trait is read. A trait without an icon hides its slot,
        // and later ones don't move up.
        const bool hasTrait = i < config->Stats.size() && traitIcons[static_cast<size_t>(config->Stats[i])];
        StatsContent[i]->SetActive(hasTrait);
        if (hasTrait) statObjects.Add(traitIcons[static_cast<size_t>(config->Stats[i])], *StatsContent[i]);
    }

    // A current boss gets the health bar and the attack button; the other two states get the
    // locked or the defeated part instead.
    const bool isCurrent = config->State == Current;
    BossHealthBar->Owner().SetActive(isCurrent);
    BossHealthBar->Reset(1);
    BossHealthBar->SetProgress(config->BossHealth);
    Button->Owner().SetActive(isCurrent);
    BossLockedUI->SetActive(config->State == Uncompleted);
    BossDefeatedUI->SetActive(config->State == Completed);
}

void BossMapV2BossInfoOverlay::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    statObjects.Clear();
}

}  // namespace velmora::ui
