/*
 * Runs tutorial scripts one at a time and passes their wishes on to the registered controls. A
 * game event or a finished script leads to TriggerTutorial, which asks ITutorialGroups for the
 * next script and activates it with OnTutorialGroupCompleted as its callback. Controls and waiting
 * callbacks are kept in maps under their ids, and tutorial keys live in the transaction database.
 */
#include "rules/TutorialManager.h"

#include <algorithm>
#include <utility>

#include "actions/ProfileTransactions.h"
#include "engine/Object.h"
#include "engine/ui/Rectangle.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/GameProgressManager.h"
#include "rules/WalletManager.h"

namespace velmora {

const transaction::db::TutorialData& TutorialManager::Keys() {
    return transaction::TransactionDBManager::Instance().TutorialData();
}

using engine::Callback;

void TutorialManager::SetTutorialKey(const std::string& key, GenericValue value) {
    transaction::TransactionDBManager::Instance().ApplyTransaction(
        transaction::SetTutorialTransaction(key, std::move(value)));
}

void TutorialManager::RegisterUI(ITutorialControl& control) {
    const std::string& id = control.TutorialId();
    if (id.empty()) return;
    Controls& controls = uiObjects[id];
    // A control may register repeatedly, but is listed once, so a highlight reaches it once per
    // call.
    if (std::ranges::find(controls, engine::Ref(&control)) == controls.end()) controls.push_back(&control);
    // This also switches off a highlight left on a control whose id is no longer active.
    control.SetHighlight(activeUIHighlights.contains(id), false);
}

void TutorialManager::UnregisteUI(ITutorialControl& control) {
    // Drops references that have become empty along with the control itself.
    if (Controls* controls = uiObjects.Find(control.TutorialId()))
        std::erase_if(*controls, [&](const auto& known) { return !known || known == &control; });
}

void TutorialManager::HighlightTutorialUI(const std::string& id, bool on, bool disableOnClick) {
    // ControlsOf returns a copy, so a control may register or unregister during the loop.
    for (const auto& control : ControlsOf(id))
        if (control) control->SetHighlight(on, disableOnClick);
    // Remembered for RegisterUI. The disableOnClick choice isn't stored, so a control that appears
    // later gets false.
    if (on)
        activeUIHighlights.insert(id);
    else
        activeUIHighlights.erase(id);
}

void TutorialManager::ActivateUI(const std::string& id) {
    for (const auto& control : ControlsOf(id))
        if (control) control->ActivateUI();
}

engine::Ref<engine::Rectangle> TutorialManager::GetUIPosition(const std::string& id) const {
    for (const auto& control : ControlsOf(id))
        if (control) return control->Place();
    return nullptr;
}

void TutorialManager::BlockButtons() {
    blockButtons = true;
    // An earlier list would otherwise still apply, so AllowBlockedButton has to come after this
    // call.
    allowedButtons.clear();
}

bool TutorialManager::IsButtonAllowed(const std::string& buttonId) const {
    return !blockButtons || allowedButtons.contains(buttonId);
}

void TutorialManager::SimulateButtonClick(const std::string& buttonId) {
    Callbacks* waiting = buttonCallbacks.Find(buttonId);
    if (!waiting) return;
    // Callbacks that are added during these calls wait for the next tap.
    for (const Callback<>& callback : std::exchange(*waiting, {})) callback();
}

void TutorialManager::WaitForTutorialButton(const std::string& buttonId, Callback<> callback) {
    buttonCallbacks[buttonId].push_back(std::move(callback));
}

void TutorialManager::RemoveWaiTForButonCallback(const std::string& buttonId, const Callback<>& callback) {
    Callbacks* waiting = buttonCallbacks.Find(buttonId);
    if (!waiting) return;
    // Removes one entry at most: a callback that was added twice still waits once.
    const auto found = std::ranges::find(*waiting, callback);
    if (found != waiting->end()) waiting->erase(found);
}

void TutorialManager::RegisterToGameEvents() {
    WalletManager::Instance().CreditsIncreased.AddOnce<&TutorialManager::OnCreditsIncreased>(this);
    GameProgressManager::Instance().SectorChanged.AddOnce<&TutorialManager::TriggerTutorial>(this);
}

void TutorialManager::TriggerTutorial() {
    // A script that only sets its key ends at once, and the next one starts. Without a limit, a script that
    // forgets to set its key would start again for ever, and so would one whose key a full disk can't store.
    constexpr int mostAtOnce = 50;
    const auto& database = transaction::TransactionDBManager::Instance();
    // A script can complete inside Activate and so come back here through
    // OnTutorialGroupCompleted. That inner call returns at once, and the loop below goes on, which
    // keeps the calls from nesting and the limit valid for the whole run.
    if (startingGroups) return;
    startingGroups = true;
    for (int i = 0; i < mostAtOnce && !activeGroup && ITutorialGroups::Current && !database.IsDiskFull();
         ++i) {
        activeGroup = ITutorialGroups::Current->CreateNext();
        if (!activeGroup) break;
        // The group is stored before this call, so that a completion during it can destroy and
        // clear it. If two scripts end at once and the third waits, the loop stops with the third
        // in activeGroup.
        ITutorialGroups::Current->Activate(*activeGroup,
                                           Callback<>::Of<&TutorialManager::OnTutorialGroupCompleted>(this));
    }
    startingGroups = false;
}

void TutorialManager::OnTutorialGroupCompleted() {
    if (activeGroup) activeGroup->Destroy();
    // Must be cleared before TriggerTutorial, which starts nothing while a group is set.
    activeGroup = nullptr;
    TriggerTutorial();
}

void TutorialManager::Reset() {
    // Loops over a copy of the map, since SetHighlight may change the registrations.
    for (const auto& [id, controls] : OrderedMap(uiObjects))
        for (const auto& control : controls)
            if (control) control->SetHighlight(false, false);
    activeUIHighlights.clear();
    buttonCallbacks.Clear();
    blockButtons = false;
    if (activeGroup) activeGroup->Destroy();
    activeGroup = nullptr;
}

}  // namespace velmora
