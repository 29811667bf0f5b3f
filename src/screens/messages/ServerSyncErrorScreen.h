#pragma once

// The backend refuses what this device has recorded. The player takes the game that is stored there, or asks
// for help; nothing else leads on.

#include "ui/IScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ServerSyncErrorScreen : public PlainScreen {
public:
    void Fields(engine::FieldList& f) {
        f.Required("RestoreButton", RestoreButton);
        f.Required("SupportButton", SupportButton);
    }
    void OnCreate() override;
    void Show(bool firstTime) override;
    /// Time stands still, whoever lets it go on: the question whether to leave the game does.
    void OnUpdate() override;

    engine::Ref<TutorialAwareButton> RestoreButton, SupportButton;

private:
    void Restore();
    void WriteToSupport();
};

}  // namespace velmora::ui
