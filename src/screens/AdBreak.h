#pragma once

// The advertisements of a desktop: some seconds of the game's own pictures. Who closes one early earns
// nothing, and after each the next takes its time to load. No tutorial keeps the player from closing it.

#include <optional>

#include "core/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "online/RewardedAdsManager.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

/// One of them, above everything that the game shows.
class AdBreak : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("CloseButton", CloseButton), f.Required("Countdown", Countdown);
        f.Required("Progress", Progress), f.Required("Earned", Earned), f("Seconds", Seconds);
    }
    void Begin(engine::Callback<bool> callback) { answer = std::move(callback); }

    void OnCreate() override {
        CloseButton->Clicked.Add<&AdBreak::Close>(this);
        backKey.emplace();
    }
    void OnUpdate() override;
    /// Also when the scene is left meanwhile.
    void OnDestroy() override { Answer(); }

private:
    void Close();
    void Answer() { std::exchange(answer, {})(watched >= Seconds); }

    engine::Ref<engine::Button> CloseButton;
    engine::Ref<LocalizableText> Countdown;
    engine::Ref<engine::Image> Progress;
    engine::Ref<engine::Object> Earned;
    float Seconds = 5;

    engine::Callback<bool> answer;
    float watched = 0;
    std::optional<BackKey::Hold> backKey;  // the screens below don't hear it; a template takes it from nobody
};

class DesktopAds : public engine::Living, public IAdLibrary {
public:
    static constexpr double kSecondsToLoad = 15;

    static void InitAdLib(engine::Callback<> ready);

    bool RewardedAdAvailable() const override;
    void ShowRewardedAd(engine::Callback<bool> callback) override;
    int GetPriority() const override { return 10; }

private:
    double loadedAt = 0;  // by the clock since the start
};

}  // namespace velmora::ui
