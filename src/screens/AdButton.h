#pragma once

// A button that plays an advertisement, and gives a reward when the player watches it to its end. While no
// advertisement is loaded, the button shows a spinner. The game is muted while one plays.
//
// The reward is fixed before the advertisement begins, and booked after it was watched, even if the button no
// longer exists by then: the ship may be lost meanwhile, or the player may return an hour later, in another
// scene. Only the report of the earnings books its own, when the player takes them.

#include <functional>

#include "engine/ui/Button.h"

namespace velmora::ui {

class AdButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, WatchText));
        f(FIELDS(ShineFX, LoadingSpinner, Repeats));
    }

    /// The functions must own all data that they use: the screen may be destroyed before they are called.
    struct RewardHandler {
        /// Books the reward. False when the transaction is refused. Not set when the screen books it.
        std::function<bool()> Book = [] { return true; };
        /// Called instead of AdClosed when the reward is booked after the offer has left the screen.
        std::function<void()> Later;
    };
    void SetRewardHandler(RewardHandler given) { rewardHandler = std::move(given); }

    /// True when the player has earned the reward. The button is then used up, unless it repeats. After false
    /// the player can try again.
    engine::Event<bool> AdClosed;

    /// True from the tap on the button until the advertisement has closed.
    bool IsWatchingAd() const { return isWatchingAd; }
    /// Disables the button, because its reward is no longer available.
    void EndOffer();

    void OnActivate() override;
    void OnUpdate() override;

protected:
    virtual void OnCompleted() {}

private:
    void onWatchButton();
    void OnAdClosed(bool earned);
    void Show(bool isReady, bool isLoading);

    engine::Ref<engine::Button> Button;
    engine::Ref<engine::Object> WatchText, ShineFX, LoadingSpinner;
    bool Repeats = false;  // the reward can be earned again and again
    RewardHandler rewardHandler;
    bool isWatchingAd = false;
    bool completed = false;
};

}  // namespace velmora::ui
