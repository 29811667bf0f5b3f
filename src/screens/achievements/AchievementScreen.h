/*
 * Declares a menu screen whose achievement rows live in a pooled list, which Show refills and
 * onObjectReleased empties. One row template serves both the list and the prefetch request.
 */
#pragma once

// All achievements. Those with a reward to take come first.

#include "engine/ui/ScrollView.h"
#include "screens/achievements/AchievementEntryUI.h"
#include "ui/MenuScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class AchievementScreen : public MenuScreen, public IPrefetchRequired {
public:
    void Fields(engine::FieldList& f) {
        // The base's fields have to be listed too, or they wouldn't be filled in.
        MenuScreen::Fields(f);
        f.Required(FIELDS(ScrollRect, AchievementEntry));
    }
    void Show(bool firstTime) override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override { return {{AchievementEntry, 20}}; }

    void onObjectReleased(engine::Object& released) override;

private:
    engine::Ref<engine::ScrollView> ScrollRect;
    std::shared_ptr<engine::Template> AchievementEntry;

    PooledList<AchievementEntryUI> entries;
};

}  // namespace velmora::ui
