/*
 * Switches between the research categories and shows in which of them research is running. A
 * category's value is also the index of its button and its animation, which is why the loops can
 * cast between the two.
 */
#include "screens/research/TechtreeTabsUI.h"

#include "core/Phase.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/TechtreeManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeTabsUI, Phase::Interface);

void TechtreeTabsUI::OnCreate() {
    for (size_t i = 0; i < kTabs; ++i)
        Buttons[i]->Clicked.Add(this, [this, i] { SetTab(static_cast<ResearchCategory>(i)); });
}

void TechtreeTabsUI::SetTab(ResearchCategory tab) {
    currentTab = tab;
    // Disables the chosen tab's own button and enables the others.
    for (size_t i = 0; i < kTabs; ++i) Buttons[i]->SetInteractable(i != static_cast<size_t>(tab));
    TabChanged(tab);
}

void TechtreeTabsUI::OnUpdate() {
    const auto& statistics = transaction::TransactionDBManager::Instance().Statistics();
    for (size_t i = 0; i < kTabs; ++i)
        ResearchAnims[i]->SetActive(
            TechtreeManager::Instance().IsResearching(static_cast<ResearchCategory>(i), statistics));
}

}  // namespace velmora::ui
