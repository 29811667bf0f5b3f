#pragma once

// The running promotions, with a banner for each. The screen opens by itself when a player comes back to the
// game. The player can switch that off for the rest of the day.

#include "core/easing/Glide.h"
#include "engine/ui/AlphaGroup.h"
#include "screens/promotions/PromoBanner.h"
#include "ui/Dialog.h"
#include "ui/PooledList.h"
#include "ui/ToggleButton.h"

namespace velmora::ui {

class PromoScreenConfig : public SimpleScreenConfig {
public:
    bool CloseOnToggle = false;  // "no more today" closes it
    bool WithoutFading = false;
};

class PromoScreen : public ScreenOf<PromoScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(Canvas, Background, Content, Empty, MaxHeight, ClickCatcher, CloseButton, NoMoreToday));
        f(FIELDS(HeightOffset));
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& given) override;
    void FadeIn(engine::Callback<> callback) override;
    void FadeOut(engine::Callback<> callback) override;
    void OnUpdate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void ShowBanners();
    void FitHeight();
    void Fade(float from, float to, engine::Callback<> callback);
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->ClosedCallback); }
    void ToggleStateCanged();

    engine::Ref<engine::AlphaGroup> Canvas;
    engine::Ref<engine::Rectangle> Background, Content;
    engine::Ref<engine::Object> Empty;  // a text for when there are no promotions
    float HeightOffset = 0, MaxHeight = 0;
    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> CloseButton;
    engine::Ref<ToggleButton> NoMoreToday;

    PooledList<PromoBanner> entries;
    util::Glide alpha{1};
};

}  // namespace velmora::ui
