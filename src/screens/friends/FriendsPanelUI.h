#pragma once

// One of the friends screen's panels: a list of players.

#include "screens/friends/FriendEntryUI.h"
#include "screens/hud/MenuSubUI.h"
#include "ui/OpenScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class FriendsPanelUI : public MenuSubUI, public IPrefetchRequired {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Content, FriendPrefab)); }
    void onHide() override { entries.Clear(); }
    std::vector<PrefetchInfo> RequiredPrefetchables() const override { return {{FriendPrefab, 20}}; }

protected:
    using Warning = ScreenReference<SimpleScreenConfig>;

    /// Adds the entry at the end of the list. None, with a warning, when the template isn't poolable.
    FriendEntryUI* AddEntry(const std::string& userId, FriendEntryUI::Mode mode);
    static void Warn(const Warning& warning) { OpenScreen(warning, kAboveMenu); }

    engine::Ref<engine::Object> Content;
    PooledList<FriendEntryUI> entries;

private:
    std::shared_ptr<engine::Template> FriendPrefab;
};

}  // namespace velmora::ui
