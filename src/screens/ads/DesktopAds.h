#pragma once

// The ad service of desktops. An advertisement is a few seconds of the game's own pictures. The service
// behaves like those of phones: it takes time to start and to load, and a player who closes an advertisement
// early gets no reward.

#include <set>

#include "device/AdMediation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/DeviceWindow.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

/// The window that shows one advertisement.
class AdBreak : public DeviceWindow {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(CloseButton, Countdown, Progress, Earned));
        f(FIELDS(Seconds));
    }
    /// The callback gets true when the player has watched the advertisement to its end.
    void Begin(engine::Callback<bool> callback) { answer = std::move(callback); }

    void OnCreate() override {
        DeviceWindow::OnCreate();
        CloseButton->Clicked.Add<&AdBreak::Close>(this);
    }
    void OnUpdate() override;
    /// Answers even if the scene changes while the advertisement is shown.
    void OnDestroy() override { Answer(); }

private:
    void OnBackKey() override { Close(); }
    void Close();
    void Answer() { std::exchange(answer, {})(watched >= Seconds); }

    engine::Ref<engine::Button> CloseButton;
    engine::Ref<LocalizableText> Countdown;
    engine::Ref<engine::Image> Progress;
    engine::Ref<engine::Object> Earned;
    float Seconds = 5;

    engine::Callback<bool> answer;
    float watched = 0;
};

class DesktopFullScreenAds : public engine::Living, public FullScreenAds {
public:
    explicit DesktopFullScreenAds(bool rewards) : rewards(rewards) {}

    void Load(const std::string& adUnit) override;
    bool IsReady(const std::string& adUnit) const override { return loaded.contains(adUnit); }
    void Show(const std::string& adUnit) override;

private:
    void OnLoaded(const std::string& adUnit);
    void OnClosed(const std::string& adUnit, bool watched);

    bool rewards;
    std::set<std::string> loading, loaded;  // ad units
};

/// There are no banners on desktops: each request fails.
class DesktopBannerAds : public engine::Living, public BannerAds {
public:
    void Create(const std::string& adUnit) override;
    void Show(const std::string&) override {}
    void Hide(const std::string&) override {}
};

class DesktopAds : public engine::Living, public AdMediation {
public:
    /// Short enough that an advertisement is loaded before the player has closed the report of the earnings:
    /// the fight checks for one as it begins.
    static constexpr float kSecondsToStart = 0.2f, kSecondsToLoad = 1;
    static constexpr int kNoFill = 204, kNotReady = -24;  // error codes

    void SetSdkKey(const std::string& key) override { sdkKey = key; }
    void SetUserId(const std::string& /*id*/) override {}  // no server needs it
    void SetHasUserConsent(bool /*hasConsent*/) override {}
    /// Without an SDK key this only logs an error, and Initialized is never raised.
    void Initialize() override;
    void ShowMediationDebugger() override;

    FullScreenAds& Rewarded() override { return rewarded; }
    FullScreenAds& Interstitials() override { return interstitials; }
    BannerAds& Banners() override { return banners; }

private:
    std::string sdkKey;
    DesktopFullScreenAds rewarded{true}, interstitials{false};
    DesktopBannerAds banners;
};

}  // namespace velmora::ui
