#pragma once

// A button behind which an advertisement waits, with a reward for whoever watches it to its end. While none
// is ready a wheel turns in its place. All other sound is off meanwhile.

#include "engine/ui/Button.h"

namespace velmora::ui {

class AdButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Button", Button), f.Required("WatchText", WatchText);
        f("ShineFX", ShineFX), f("LoadingSpinner", LoadingSpinner), f("Repeats", Repeats);
    }

    /// Whether to its end. Then the button has had its day, unless it repeats; otherwise the player can try
    /// again.
    engine::Event<bool> AdClosed;

    /// It plays, or has been asked for in this frame.
    bool IsWatchingAd() const { return isWatchingAd; }
    /// What it would have brought is gone.
    void EndOffer();

    void OnActivate() override;
    void OnUpdate() override;

protected:
    virtual void OnCompleted() {}

private:
    void onWatchButton();
    void OnAdClosed(bool watched);
    void Show(bool isReady, bool isLoading);

    engine::Ref<engine::Button> Button;
    engine::Ref<engine::Object> WatchText, ShineFX, LoadingSpinner;
    bool Repeats = false;  // each further advertisement brings the same again
    bool isWatchingAd = false;
    bool completed = false;
};

}  // namespace velmora::ui
