/*
 * Loads the parts' assets, then lets the player fit parts and colours until the scene fades to
 * black. Each choice is a transaction, and the ship is redrawn from ShipManager's stored choice
 * after it succeeds. The list and the colour row follow the selected part type. Leaving marks new
 * parts as seen, asks for a save and an upload, and changes to the level once the screen is dark.
 */
#include "screens/hangar/HangarMenu.h"

#include <algorithm>
#include <utility>

#include "actions/HangarTransactions.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/BackKey.h"
#include "core/assets/AssetCache.h"
#include "core/config/ship/ShipColorStyleConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/ScreenFader.h"
#include "engine/EnumNames.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "online/savegame/NimbraSavegameService.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TutorialManager.h"

using engine::Callback;
using velmora::transaction::MarkShipPartTransaction;
using velmora::transaction::SelectShipPartTransaction;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(HangarMenu);

namespace {

constexpr float kFadeSeconds = 0.5f;

}  // namespace

// ---- coming in ----

void HangarMenu::OnStart() {
    // Frees unused assets before the hangar loads its own, so that both don't fill the memory at
    // the same time.
    AssetCache::Instance().UnloadUnused();
    // Besides the ship's assets, the icons of all exchangeable parts are requested, since the
    // player can switch to any of these types without another load.
    std::vector<AnyWeakReference> needed = PlayerShipHelper::GetShipAssets();
    for (const ShipPartType type : kExchangeableParts)
        for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type))
            needed.push_back(part->PartIcon);
    AssetCache::Instance().Ensure(needed, Callback<>::Of<&HangarMenu::OnLoaded>(this));
}

void HangarMenu::OnLoaded() {
    for (const auto type : engine::EnumValues<ShipPartType>()) ShowOnShip(type);
    for (const ShipPartType type : kExchangeableParts)
        TypeSelection->SetNewBadge(type, ShipPartManager::Instance().HasNewPart(type));
    // Fills the list for the type that is selected at the start, which raises no change event of
    // its own here.
    onSelectionChanged(TypeSelection->SelectedType());

    // Taps are connected only now, after loading, so that no handler runs before the parts and
    // icons are there.
    Listen<&HangarMenu::onSelectionChanged>(TypeSelection->SelectionChanged);
    Listen<&HangarMenu::onColorSelected>(ColorSelection->ColorSelected);
    Listen<&HangarMenu::onAcceptButton>(AcceptButton->Clicked);
    BackKey::RegisterCallback(Callback<>::Of<&HangarMenu::onBackButton>(this));
    ScreenFader::ToTransparent(kFadeSeconds);
    TutorialManager::Instance().TriggerTutorial();
}

// ---- parts ----

void HangarMenu::onSelectionChanged(ShipPartType type) {
    currentEntries.Clear();
    for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type)) AddEntry(*part);

    const std::string& fitted = ShipManager::Instance().GetAssignedShipPart(type);
    Mark(fitted);
    ColorSelection->SelectColor(ShipManager::Instance().GetAssignedColorStyle(type));
    const auto place = std::ranges::find_if(currentEntries,
                                            [&](const auto& entry) { return entry->Config()->Id == fitted; });
    // If the fitted part isn't in the list, it scrolls to the start.
    List->GlideTo(place == currentEntries.end() ? 0 : static_cast<size_t>(place - currentEntries.begin()),
                  currentEntries.size());
}

void HangarMenu::AddEntry(const ShipPartConfig& part) {
    auto* entry = currentEntries.Add(ShipPartEntry, *Content);
    if (!entry) return;
    entry->SetConfig(part);
    entry->Clicked.AddOnce<&HangarMenu::onShipPartEntryClicked>(this);
}

void HangarMenu::Mark(const std::string& partId) {
    for (const auto& entry : currentEntries) entry->SetSelected(entry->Config()->Id == partId);
}

void HangarMenu::onShipPartEntryClicked(const ShipPartConfig& part) {
    const int tier = part.Modifier.GetTier(ShipManager::Instance().GetCollectedFragments(part.Id));
    // A tier below 0 means that the collected fragments don't unlock the part yet. Tier 0 is
    // already enough to fit it.
    if (tier < 0) return NotUnlockedWarning->Pulse({});

    TransactionDBManager& database = TransactionDBManager::Instance();
    SelectShipPartTransaction choice;
    choice.SelectShipPart(part.Type, part.Id);
    // If the choice can't be stored, the old part stays marked and on the ship.
    if (!database.ApplyTransaction(choice)) return;
    // The fitted part has changed, so the damage value has to be worked out again.
    ShipManager::Instance().SetDpsDirty();
    // Seen is recorded for the part together with its tier, so having seen tier 0 doesn't cover
    // tier 1.
    if (!ShipManager::Instance().HasSeenShipPart(part.Id, tier))
        database.ApplyTransaction(MarkShipPartTransaction(part.Id, tier));
    // Asked after the part was marked as seen; before that, the part just tapped could keep the
    // badge lit.
    TypeSelection->SetNewBadge(part.Type, ShipPartManager::Instance().HasNewPart(part.Type));
    ShowOnShip(part.Type);
    Mark(part.Id);
}

// ---- colours ----

void HangarMenu::onColorSelected(const ShipColorStyleConfig& color) {
    const ShipPartType type = TypeSelection->SelectedType();
    SelectShipPartTransaction choice;
    choice.SelectShipColor(type, color.Style);
    if (TransactionDBManager::Instance().ApplyTransaction(choice)) return ShowOnShip(type);
    // The colour row has already marked the tapped colour, so after a failure it goes back to the
    // stored one.
    ColorSelection->SelectColor(ShipManager::Instance().GetAssignedColorStyle(type));
}

// Reads the stored part and colour, not the tapped ones, so it must come after the transaction
// that changes them.
void HangarMenu::ShowOnShip(ShipPartType type) {
    const ShipPartManager& parts = ShipPartManager::Instance();
    const ShipPartConfig* part = parts.GetById(ShipManager::Instance().GetAssignedShipPart(type));
    const ShipColorStyleConfig* color = parts.GetByStyle(ShipManager::Instance().GetAssignedColorStyle(type));
    if (!color) color = parts.GetDefaultColor();  // an update may have removed the colour
    if (part && color) Ship->AssignPartAndColor(*part, *color);
}

// ---- going out ----

void HangarMenu::onAcceptButton() {
    AcceptButton->SetInteractable(false);
    Leave();
}

void HangarMenu::Leave() {
    // Only the first call goes on, so the saves and the fade aren't started twice.
    if (std::exchange(isLeaving, true)) return;
    // Comes before the save and the upload are requested, so that they can include these marks.
    MarkAllAsSeen();
    savegame::SaveGameManager::Instance().NotifyPrioritySave();
    NimbraSavegameService::Instance().NotifyPriotiyPush();
    ScreenFader::ToBlack(kFadeSeconds, Callback<>::Do(this, [this] { isDark = true; }));
}

/// The game may be suspended when the fade ends. The scene changes only after it has resumed.
void HangarMenu::OnUpdate() {
    if (!isDark || Lifecycle::Instance().State() != LifecycleState::Hangar) return;
    // Cleared before the switch, so that later updates don't ask for it again.
    isDark = false;
    Lifecycle::Instance().switchState(LifecycleState::Level);
}

// New parts count as seen on leaving, even those of types that the player never opened.
void HangarMenu::MarkAllAsSeen() {
    for (const ShipPartType type : kExchangeableParts)
        for (const auto& [part, tier] : ShipPartManager::Instance().GetNewParts(type))
            TransactionDBManager::Instance().ApplyTransaction(MarkShipPartTransaction(part->Id, tier));
}

// Must name the same method and object as the registration in OnLoaded, so that the back key no
// longer calls a destroyed menu.
void HangarMenu::OnDestroy() { BackKey::UnregisterCallback(Callback<>::Of<&HangarMenu::onBackButton>(this)); }

}  // namespace velmora::ui
