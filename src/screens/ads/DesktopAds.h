#pragma once

// The advertisements of a desktop: some seconds of the game's own pictures, from a service that behaves like
// those of phones. It takes its time to start and to load, now and then it has nothing to show, and whoever
// closes an advertisement early earns nothing.

#include <set>

#include "device/AdMediation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/DeviceWindow.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

/// One of them.
class AdBreak : public DeviceWindow {
public:
    void Fields(engine::FieldList& f) {
        f.Required("CloseButton", CloseButton), f.Required("Countdown", Countdown);
        f.Required("Progress", Progress), f.Required("Earned", Earned), f("Seconds", Seconds);
    }
    /// Tells whether it was watched to its end.
    void Begin(engine::Callback<bool> callback) { answer = std::move(callback); }

    void OnCreate() override {
        DeviceWindow::OnCreate();
        CloseButton->Clicked.Add<&AdBreak::Close>(this);
    }
    void OnUpdate() override;
    /// Also when the scene is left meanwhile.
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
    int requests = 0;
    std::set<std::string> loading, loaded;  // ad units
};

/// Nobody offers any.
class DesktopBannerAds : public engine::Living, public BannerAds {
public:
    void Create(const std::string& adUnit) override;
    void Show(const std::string&) override {}
    void Hide(const std::string&) override {}
};

class DesktopAds : public engine::Living, public AdMediation {
public:
    /// Sooner than anybody is through the report of the earnings: the fight looks for one as it begins.
    static constexpr float kSecondsToStart = 0.2f, kSecondsToLoad = 1;
    static constexpr int kNoFill = 204, kNotReady = -24;  // errors
    /// Each of these requests finds nothing.
    static constexpr int kFailingRequest = 4;

    void SetSdkKey(const std::string& key) override { sdkKey = key; }
    void SetUserId(const std::string& /*id*/) override {}  // there is nobody to tell it
    void SetHasUserConsent(bool /*hasConsent*/) override {}
    /// Never ends without a key.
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
