/*
 * Adds a player's entry to the panel's list; callers must expect null and attach their own
 * listeners to the entry.
 */
#include "screens/friends/FriendsPanelUI.h"

namespace velmora::ui {

FriendEntryUI* FriendsPanelUI::AddEntry(const std::string& userId, FriendEntryUI::Mode mode) {
    FriendEntryUI* entry = entries.Add(FriendPrefab, *Content);
    if (!entry) return nullptr;
    entry->SetMode(mode);
    entry->Card().Show(userId);
    return entry;
}

}  // namespace velmora::ui
