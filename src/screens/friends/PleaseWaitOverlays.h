#pragma once

// Overlays that wait for data from the backend, and close when it is there or when the player cancels.

#include "ui/Dialog.h"

namespace velmora::ui {

/// What the backend has sent so far.
class OnlineData {
public:
    virtual ~OnlineData() = default;
    static inline engine::Ref<OnlineData> Current;

    virtual bool IsConnected() const { return true; }
    virtual bool FriendsLoaded() const = 0;
    virtual bool MailboxLoaded() const = 0;
};

class PleaseWaitConfig : public ScreenConfig {
public:
    engine::Callback<bool> ClosedCallback;  // true: the data are there
};

class PleaseWaitOverlay : public ScreenOf<PleaseWaitConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, CancelButton, CloseButton, Waiting, Offline));
    }
    void OnCreate() override;
    void OnUpdate() override;

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> CancelButton;

protected:
    virtual bool DataLoaded(const OnlineData& data) const = 0;

private:
    void OnBackKey() override { Cancel(); }
    void Cancel() { Close(false); }
    void Close(bool loaded);

    engine::Ref<engine::Object> Waiting, Offline;  // only one is visible, with its own button
    engine::Ref<TutorialAwareButton> CloseButton;
};

class PleaseWaitFriendsOverlay : public PleaseWaitOverlay {
    bool DataLoaded(const OnlineData& data) const override { return data.FriendsLoaded(); }
};

class PleaseWaitMailboxOverlay : public PleaseWaitOverlay {
    bool DataLoaded(const OnlineData& data) const override { return data.MailboxLoaded(); }
};

}  // namespace velmora::ui
