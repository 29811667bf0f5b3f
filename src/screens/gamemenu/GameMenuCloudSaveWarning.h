#pragma once

// Shows whether the backend has all of the player's progress. While this is visible, missing transactions are
// sent without the usual pauses.

#include "engine/Object.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

class GameMenuCloudSaveWarning : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(OKIcon, LoadingSpinner, OKText, ConnectingText, ProgressText, ProgressBar));
    }
    void OnActivate() override;
    void OnUpdate() override;
    void OnDeactivate() override;

private:
    enum class State { Checking, Syncing, Synced };

    void CheckWarning();
    void ShowState(float duration);

    engine::Ref<engine::Object> OKIcon, LoadingSpinner, OKText, ConnectingText;
    engine::Ref<LocalizableText> ProgressText;
    engine::Ref<velmora::ProgressBar> ProgressBar;

    State state = State::Checking;
    uint64_t diff = 0;  // how many transactions were missing at first
};

}  // namespace velmora::ui
