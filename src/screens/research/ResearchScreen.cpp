/*
 * Switches between the research trees and opens their entries in a screen above. The tab is the
 * one state that is kept: Serialize saves it, Deserialize puts it in keptTab, and Show picks the
 * tab to start with. All tab changes reach the trees through the TabChanged event. A closed entry
 * can name another to open, so entries can follow each other.
 */
#include "screens/research/ResearchScreen.h"

#include <algorithm>

#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(ResearchScreen);

void ResearchScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&ResearchScreen::OnResourceConverter>(ResourceConverterButton, this);
    Tabs->TabChanged.Add<&ResearchScreen::OnTabChanged>(this);
    for (const auto& tree : Trees) tree->Clicked.Add<&ResearchScreen::Open>(this);
}

void ResearchScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    // All trees are switched off; the next tab change turns one on again.
    for (const auto& tree : Trees) tree->Owner().SetActive(false);
}

// ---- tabs ----

void ResearchScreen::Show(bool firstTime) { Tabs->SetTab(FirstTab(firstTime)); }

/// Leadership or defense while a completed research can be claimed there; otherwise the tab where the player
/// was, which is offense at first.
ResearchCategory ResearchScreen::FirstTab(bool firstTime) const {
    const auto& statistics = transaction::TransactionDBManager::Instance().Statistics();
    const engine::DateTime now = engine::TheClock().UtcNow();
    // The order matters: if both have a completed research, leadership wins.
    for (const auto category : {ResearchCategory::LeadershipResearch, ResearchCategory::DefenseResearch})
        if (TechtreeManager::Instance().HasCompletedResearch(category, statistics, now)) return category;
    return firstTime ? ResearchCategory::OffenseResearch : keptTab;
}

void ResearchScreen::OnTabChanged(ResearchCategory tab) {
    // The value of the category is the index into Trees, so the enum and the order in Fields must
    // agree.
    for (size_t i = 0; i < Trees.size(); ++i) Trees[i]->Owner().SetActive(i == static_cast<size_t>(tab));
}

SerializableData ResearchScreen::Serialize() {
    SerializableData data(1);
    data.PushInt(static_cast<int32_t>(Tabs->CurrentTab()));
    return data;
}

void ResearchScreen::Deserialize(SerializableData data) {
    // Keeps the value a valid index for the three trees: 7 becomes 2 and -1 becomes 0. It must run
    // before Show, which reads keptTab when firstTime is false.
    keptTab = static_cast<ResearchCategory>(
        std::clamp<int32_t>(data.ReadInt(), 0, static_cast<int32_t>(Trees.size()) - 1));
}

// ---- entries ----

void ResearchScreen::Open(const TechtreeEntryConfig& entry) {
    const auto opened = std::make_shared<TechtreeUpgradeConfig>();
    // Only a pointer is stored, so the entry has to outlive the upgrade screen.
    opened->TechtreeConfig = &entry;
    opened->ClosedCallback = Callback<std::string>::Of<&ResearchScreen::OnEntryClosed>(this);
    OpenScreen(UpgradeScreen, opened, &TechtreeUpgradeConfig::ClosedCallback, kAboveMenu);
}

/// `next` is the id of the research to open next, such as one that is needed first; empty when there is none.
void ResearchScreen::OnEntryClosed(std::string next) {
    const TechtreeEntryConfig* entry = TechtreeManager::Instance().GetById(next);
    if (!entry) return;
    // Scrolls in the tree of the current tab; the tab itself isn't changed, even for an entry of
    // another category.
    Trees[static_cast<size_t>(Tabs->CurrentTab())]->ScrollTo(*entry);
    Open(*entry);
}

void ResearchScreen::OnResourceConverter() { OpenScreen(ResourceConverterScreen); }

}  // namespace velmora::ui
