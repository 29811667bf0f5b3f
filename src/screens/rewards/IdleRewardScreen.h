#pragma once

// What the ship has earned while the player was away, or in the hours that a time warp skips. The screen is
// a scene of its own: it counts the earnings up, offers three times the credits for an advertisement, and
// books everything when the player takes it. What beaten bosses have dropped is shown later, in the sector.

#include <memory>
#include <optional>

#include "core/easing/Glide.h"
#include "engine/animation/Animation.h"
#include "rules/OfflineEarnings.h"
#include "screens/AdButton.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

/// Shows a thank-you text after a watched advertisement.
class IdleRewardAdUI : public AdButton {
public:
    void Fields(engine::FieldList& f) {
        AdButton::Fields(f);
        f.Required(FIELDS(ThankYouText));
    }
    void OnActivate() override;

protected:
    void OnCompleted() override { ThankYouText->SetActive(true); }

private:
    engine::Ref<engine::Object> ThankYouText;
};

class IdleRewardScreen : public engine::Component {
public:
    using Needs = engine::Animation;

    void Fields(engine::FieldList& f);
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    enum class State { FadeIn, WaitForUser, FadeOut, Ended };

    void ShowProgress(double part);
    void ShowCredits(double credits);
    void CountUp();
    void OnAdClosed(bool earned);
    bool Book() const;
    void Take();
    void Leave();

    std::shared_ptr<engine::AnimationClip> StartClip, EndClip;
    engine::Ref<IdleRewardAdUI> adUI;
    engine::Ref<LocalizableText> CreditsLabel, SectorsLabel, BossLabel, OfflineTimeLabel, MaxTimeLabel;
    engine::Ref<ProgressBar> TimeProgressBar;
    engine::Ref<engine::Button> TakeButton;

    std::optional<OfflineEarnings> earnings;
    State state = State::FadeIn;
    util::DoubleGlide progress;       // of the count-up, from 0 to 1
    util::DoubleGlide creditsWithAd;  // from the plain credits to the multiplied ones
    bool adWatched = false;
    bool taken = false;
};

}  // namespace velmora::ui
