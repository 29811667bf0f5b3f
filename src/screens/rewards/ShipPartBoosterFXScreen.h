#pragma once

// What a booster of ship parts has drawn: boxes appear one after the other, and the player opens each. When
// all are open, another tap closes the screen.

#include <vector>

#include "screens/rewards/FadingFX.h"
#include "screens/rewards/ShipPartRewardBoxUI.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class ShipPartBoosterFXConfig : public ScreenConfig {
public:
    struct BoosterRewardEntry {
        const ShipPartConfig* ShipPart;
        std::function<void()> Transaction;
    };
    void AddShipPart(const ShipPartConfig& part, std::function<void()> action) {
        rewards.push_back({&part, std::move(action)});
    }
    engine::Callback<> CloseCallback;
    std::vector<BoosterRewardEntry> rewards;
};

class ShipPartBoosterFXScreen : public ScreenOf<ShipPartBoosterFXConfig>, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, Intro, BoosterBox, Positions, IntroContent));
        f(FIELDS(timeBetweenBoxes));
    }
    void Show(bool firstTime) override;

    void OnActivate() override { Listen<&ShipPartBoosterFXScreen::OnTap>(ClickCatcher->Clicked); }
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override;

private:
    enum class State { None, FadeInIntro, FadeInBoxes, WaitForBoxes, WaitForClick, FadeOutBoxes, FadeOut };

    void OnIntroChanged(LoopingFX& intro);
    void PlaceBoxes();
    void OnBoxOpened();
    void OnBoxFadedOut();
    void OnTap();
    void EndIntro();

    engine::Ref<engine::Button> ClickCatcher;
    std::shared_ptr<engine::Template> Intro, BoosterBox;
    std::vector<engine::Ref<engine::Object>> Positions;  // one for each box; further parts get none
    float timeBetweenBoxes = 0.25f;                      // seconds
    engine::Ref<engine::Object> IntroContent;

    State state = State::None;
    engine::Ref<LoopingFX> introFX;
    std::vector<engine::Ref<ShipPartRewardBoxUI>> boxes;
    size_t fadeBoxIdx = 0, openBoxCount = 0, fadeOutBoxCount = 0;
    float timeElapsed = 0;  // seconds until the next box appears
};

}  // namespace velmora::ui
