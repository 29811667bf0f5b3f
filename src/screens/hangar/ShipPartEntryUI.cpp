/*
 * Fills one entry of the part list from a part's configuration and the player's fragments.
 * SetConfig stores the part first, because the helpers it then calls read it from there. ShowTiers
 * goes through the rows, finds the highest reached tier and hands it to ShowProgress, which picks
 * the labels and fills the bar.
 */
#include "screens/hangar/ShipPartEntryUI.h"

#include <algorithm>

#include "core/assets/AssetCache.h"
#include "core/config/GlobalConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartEntryModifierUI);
REGISTER_COMPONENT(ShipPartEntryUI);

void ShipPartEntryUI::SetConfig(const ShipPartConfig& part) {
    config = &part;
    Owner().SetName(part.Asset::Name());  // scripts find the entry by this name
    const ShipFragmentConfig& rarities = GlobalConfig::Instance().ShipFragments;
    Name->SetText(part.Name.LocalizedText());
    Rarity->SetText(rarities.GetLocalizedName(part.Rarity));
    Rarity->SetColor(rarities.GetColor(part.Rarity));
    SetTutorialIds();
    ShowIcon();
    ShowTiers();
    UpdateNewBadge();
}

void ShipPartEntryUI::SetTutorialIds() {
    const std::string id = "PART_ENTRY_" + config->Asset::Name();
    Button->SetTutorialId(id);
    Progress->SetTutorialId(id + "_progress");
    for (size_t tier = 0; tier < Modifiers.size(); ++tier)
        Modifiers[tier]->SetTutorialId(id + "_" + std::to_string(tier));
}

/// The icon may load so late that the pooled entry already shows another part.
void ShipPartEntryUI::ShowIcon() {
    // The lambda keeps the part it was made for, while config is read when it runs: if the two
    // differ, the entry has been reused and the late icon is dropped.
    const auto show = [this, part = config] {
        if (part == config) Image->SetSprite(AssetCache::Instance().GetObject(part->PartIcon));
    };
    AssetCache::Instance().Ensure(config->PartIcon, engine::Callback<>::Do(this, show));
}

void ShipPartEntryUI::ShowTiers() {
    const int fragments = ShipManager::Instance().GetCollectedFragments(config->Id);
    // Stays -1 if no tier is reached, which ShowProgress takes as a locked part.
    int highest = -1;
    for (int tier = 0; tier < std::ssize(Modifiers); ++tier) {
        ShipPartEntryModifierUI& row = *Modifiers[static_cast<size_t>(tier)];
        const ShipPartModifier* modifier = config->Modifier.GetModifier(tier);
        const bool isReached = modifier && config->Modifier.IsTierUnlocked(fragments, tier);
        row.SetUnlocked(isReached);
        // isReached implies that modifier isn't null, so it can be dereferenced.
        row.SetText(isReached ? ShipPartManager::Instance().GetModifierDescription(*modifier, true) : "???");
        if (isReached) highest = tier;
    }
    ShowProgress(highest, fragments);
}

void ShipPartEntryUI::ShowProgress(int tier, int fragments) {
    const bool isComplete = tier >= ShipPartModifierList::TierCount - 1;
    UnlockText->SetActive(tier < 0);
    LockedGroup->SetActive(tier < 0);
    LevelupText->SetActive(tier >= 0 && !isComplete);
    if (UnlockedGroup) UnlockedGroup->SetActive(tier >= 0);
    // After the last tier there is no next threshold to ask for, so this returns before the calls
    // below.
    if (isComplete) return Progress->SetMaxed();
    const int reached = config->Modifier.GetFragmentsForTier(tier);
    // Both numbers count from the reached tier: if that needs 10 fragments and the next one 30, a
    // player with 15 gets 5 of 20.
    Progress->SetValues(fragments - reached, config->Modifier.GetFragmentsForTier(tier + 1) - reached);
}

void ShipPartEntryUI::SetSelected(bool on) {
    SelectedMarker->SetActive(on);
    UpdateNewBadge();
}

void ShipPartEntryUI::UpdateNewBadge() { NewBadge->SetActive(ShipPartManager::IsNewPart(*config)); }

}  // namespace velmora::ui
