#pragma once

// Shown when the backend rejects the transactions of this device. The player can only load the savegame that
// the backend has stored, or write to the support.

#include "ui/IScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ServerSyncErrorScreen : public PlainScreen {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(RestoreButton, SupportButton)); }
    void OnCreate() override;
    void Show(bool firstTime) override;
    /// Pauses the game in every frame, since it would run on after other dialogs, such as the question
    /// whether to leave the game.
    void OnUpdate() override;

    engine::Ref<TutorialAwareButton> RestoreButton, SupportButton;

private:
    void Restore();
    void WriteToSupport();
};

}  // namespace velmora::ui
