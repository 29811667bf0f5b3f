#pragma once

// A button behind which an advertisement waits, with a reward for whoever watches it to its end. While none
// is ready a wheel turns in its place. All other sound is off meanwhile.
//
// What the player gets is settled before the advertisement begins, and it is booked when that was watched,
// whatever became of the button: the ship may be lost meanwhile, or the player comes back an hour later, in
// another scene.

#include <functional>
#include <memory>

#include "engine/ui/Button.h"

namespace velmora::ui {

class AdButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Button", Button), f.Required("WatchText", WatchText);
        f("ShineFX", ShineFX), f("LoadingSpinner", LoadingSpinner), f("Repeats", Repeats);
    }

    /// It holds all that it needs by itself: whoever made the promise may be gone when it is kept.
    struct Promise {
        /// False when that is refused.
        std::function<bool()> Book = [] { return false; };
        /// What AdClosed would do, if the offer isn't on show any more.
        std::function<void()> Later;
    };
    void SetPromise(Promise given) { promise = std::move(given); }

    /// Whether the player has earned it. Then the button has had its day, unless it repeats; otherwise the
    /// player can try again.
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
    /// One that was asked for.
    struct Advertisement {
        engine::Event<bool> Closed;
        bool isOver = false;
    };
    void onWatchButton();
    static void AwaitEnd(const engine::Ref<AdButton>& button, const std::shared_ptr<Advertisement>& ad,
                         float patience);
    void OnAdClosed(bool earned);
    void Show(bool isReady, bool isLoading);

    engine::Ref<engine::Button> Button;
    engine::Ref<engine::Object> WatchText, ShineFX, LoadingSpinner;
    bool Repeats = false;  // each further advertisement brings the same again
    Promise promise;
    bool isWatchingAd = false;
    bool completed = false;
};

}  // namespace velmora::ui
