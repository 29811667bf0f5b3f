/*
 * Refines a chosen mineral into the next one of its chain, ConvertFactor pieces for each result. A
 * tap on a mineral sets `source`, and the two pictures, the largest possible number of results and
 * the state of the buttons follow from it. Both buttons end in Convert, the one for all by way of
 * a confirmation. Convert books the transaction first and then starts the animation; until
 * OnUpdate sees that the animation has ended, isConverting keeps a second conversion from
 * starting.
 */
#include "screens/research/ResourceConverterScreen.h"

#include "actions/RewardTransactions.h"
#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "engine/audio/AudioSource.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(ResourceConverterMineralUI);
REGISTER_COMPONENT(ResourceConverterScreen, Phase::Interface);

namespace {

using enum ConsumableItemType;

// The refining steps, read in both directions by the two lookups below. No mineral occurs twice as
// a source or twice as a result, so the first match is the only one.
constexpr struct {
    ConsumableItemType source, result;
} kSteps[] = {{Radogen_Dust, Radogen_Shard}, {Radogen_Shard, Radogen_Core}, {Gradon_Dust, Gradon_Shard},
              {Gradon_Shard, Gradon_Core},   {Berium_Dust, Berium_Shard},   {Berium_Shard, Berium_Core}};

ConsumableItemType ResultOf(ConsumableItemType mineral) {
    for (const auto& [source, result] : kSteps)
        if (source == mineral) return result;
    // Nothing starts from a core or from None, so both end here.
    return None;
}

ConsumableItemType SourceOf(ConsumableItemType mineral) {
    for (const auto& [source, result] : kSteps)
        if (result == mineral) return source;
    return None;
}

}  // namespace

// ---- a mineral ----

void ResourceConverterMineralUI::OnActivate() {
    Listen<&ResourceConverterMineralUI::OnClicked>(MineralButton->Clicked);
    if (const ItemConfig* look = ItemManager::Instance().GetConfigByType(Type)) {
        Image->SetSprite(look->Image);
        NameLabel->SetText(look->Name.LocalizedText());
    }
    Refresh();
}

void ResourceConverterMineralUI::Refresh() {
    CountLabel->SetText(std::to_string(WalletManager::Instance().GetItemCount(Type)));
}

// ---- the refinery ----

void ResourceConverterScreen::OnCreate() {
    MenuScreen::OnCreate();
    for (const auto& mineral : Minerals)
        mineral->Clicked.Add<&ResourceConverterScreen::OnMineralClicked>(this);
    WhenTapped<&ResourceConverterScreen::OnCombineOneButton>(CombineOneButton, this);
    WhenTapped<&ResourceConverterScreen::OnCombineAllButton>(CombineAllButton, this);
}

void ResourceConverterScreen::Show(bool) {
    // Must come before SetSourceMineral, whose Refresh would otherwise leave both buttons
    // disabled.
    isConverting = false;
    AnimationComp->Rewind();  // it may have been closed in the middle
    Story->SetText(ConvertFactor);
    SetSourceMineral(None);
}

/// A core can't be refined. A tap on it chooses the shards that it is made of.
void ResourceConverterScreen::OnMineralClicked(ConsumableItemType mineral) {
    // Radogen_Core has no result, so Radogen_Shard becomes the source; Radogen_Dust has one and is
    // taken as it is.
    SetSourceMineral(ResultOf(mineral) == None ? SourceOf(mineral) : mineral);
}

void ResourceConverterScreen::SetSourceMineral(ConsumableItemType mineral) {
    source = mineral;
    SourceMineral->Owner().SetActive(source != None);
    DestinationMineral->Owner().SetActive(source != None);
    SourceMineral->SetSprite(ItemManager::Instance().PictureOf(source));
    DestinationMineral->SetSprite(ItemManager::Instance().PictureOf(ResultOf(source)));
    Refresh();
}

int ResourceConverterScreen::MostResults() const {
    // The division drops the remainder: with a factor of 15, 47 pieces allow 3 results, and 2
    // pieces are left over.
    return source == None ? 0 : WalletManager::Instance().GetItemCount(source) / ConvertFactor;
}

void ResourceConverterScreen::Refresh() {
    for (const auto& mineral : Minerals) mineral->Refresh();
    const bool canConvert = MostResults() > 0 && !isConverting;
    CombineOneButton->SetInteractable(canConvert);
    CombineAllButton->SetInteractable(canConvert);
}

void ResourceConverterScreen::OnCombineAllButton() {
    // The number is fixed when the question is asked, so that the player gets what the overlay
    // showed. Convert compares it with the wallet again when the answer arrives.
    const int results = MostResults();
    const auto question = std::make_shared<ResourceConverterConfirmConfig>();
    question->SourceType = source, question->SourceCount = results * ConvertFactor;
    question->DestinationType = ResultOf(source), question->DestinationCount = results;
    question->ClosedCallback = Callback<bool>::Do(this, [this, results](bool isYes) {
        if (isYes) Convert(results);
    });
    OpenScreen(ConfirmOverlay, question, &ResourceConverterConfirmConfig::ClosedCallback, kAboveMenu);
}

void ResourceConverterScreen::Convert(int results) {
    // The answer of the overlay comes later and not through a disabled button, so the conditions
    // are checked again here. With 47 pieces and a factor of 15, 3 results pass and 4 are refused.
    if (isConverting || results < 1 || results > MostResults()) return;
    transaction::ItemConverterTransaction converter("MineralConverter", source, results * ConvertFactor,
                                                    ResultOf(source), results, true);
    // A refused transaction leaves the screen as it was, without animation or sound.
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(converter)) return;
    isConverting = true;
    CombineOneButton->SetInteractable(false);
    CombineAllButton->SetInteractable(false);
    AnimationComp->Play();
    if (auto* sound = AnimationComp->Get<engine::AudioSource>()) sound->Play();
}

/// The new amounts are shown when the animation has ended.
void ResourceConverterScreen::OnUpdate() {
    if (!isConverting || AnimationComp->IsPlaying()) return;
    // Refresh reads this flag, so it has to be cleared first for the buttons to become usable
    // again.
    isConverting = false;
    Refresh();
}

}  // namespace velmora::ui
