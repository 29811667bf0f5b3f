/*
 * Leads the player through a chain of states. Show starts the intro; once it loops, PlaceBoxes
 * puts out the boxes and OnUpdate fades them in one by one. The counts of opened and faded boxes
 * then lead to the closing tap and to EndIntro, and the end of the intro calls CloseCallback.
 */
#include "screens/rewards/ShipPartBoosterFXScreen.h"

#include <algorithm>
#include <utility>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "ui/PooledList.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartBoosterFXScreen, Phase::Interface);

// The counts are compared with boxes.size() by equality, so leftovers from an earlier use would
// spoil the match.
void ShipPartBoosterFXScreen::Reset() {
    state = State::None;
    fadeBoxIdx = openBoxCount = fadeOutBoxCount = 0;
    timeElapsed = 0;
}

void ShipPartBoosterFXScreen::onObjectReleased(engine::Object&) {
    PooledObjectManager& pools = PooledObjectManager::Instance();
    // The list is emptied before the boxes go back, so no reference to a pooled box stays here.
    for (const auto& box : std::exchange(boxes, {}))
        if (box) pools.ReleaseObject(box->Owner());
    if (introFX) pools.ReleaseObject(introFX->Owner());
    introFX = nullptr;
}

void ShipPartBoosterFXScreen::Show(bool) {
    introFX = PlaceFromPool<LoopingFX>(Intro, *IntroContent);
    // Listens before the intro starts, so that no change of its state is missed.
    Listen<&ShipPartBoosterFXScreen::OnIntroChanged>(introFX->StateChanged);
    introFX->StartFx(false);
    state = State::FadeInIntro;
}

void ShipPartBoosterFXScreen::OnIntroChanged(LoopingFX& intro) {
    if (intro.State() == LoopingFXState::Loop) PlaceBoxes();
    if (intro.State() == LoopingFXState::Ended) std::exchange(config->CloseCallback, {})();
}

void ShipPartBoosterFXScreen::PlaceBoxes() {
    for (size_t i = 0; i < std::min(Positions.size(), config->rewards.size()); ++i) {
        auto* box = PlaceFromPool<ShipPartRewardBoxUI>(BoosterBox, *Positions[i]);
        box->SetShipPart(*config->rewards[i].ShipPart, config->rewards[i].Transaction);
        Listen<&ShipPartBoosterFXScreen::OnBoxOpened>(box->Opened);
        Listen<&ShipPartBoosterFXScreen::OnBoxFadedOut>(box->FadedOut);
        boxes.emplace_back(box);
    }
    if (boxes.empty()) return EndIntro();  // there is nothing to wait for
    state = State::FadeInBoxes;
}

void ShipPartBoosterFXScreen::OnUpdate() {
    if (state != State::FadeInBoxes) return;
    timeElapsed -= engine::World::Current().FrameTime();
    if (timeElapsed > 0) return;
    // The countdown starts at 0, so the first box comes at once. A frame of 0.02 s leaves -0.02,
    // and adding 0.25 gives 0.23: the overshoot shortens the next wait.
    timeElapsed += timeBetweenBoxes;
    if (fadeBoxIdx < boxes.size())
        boxes[fadeBoxIdx++]->FadeIn();
    else
        state = State::WaitForBoxes;
}

void ShipPartBoosterFXScreen::OnBoxOpened() {
    if (++openBoxCount == boxes.size()) state = State::WaitForClick;
}

void ShipPartBoosterFXScreen::OnTap() {
    if (state != State::WaitForClick) return;
    state = State::FadeOutBoxes;
    for (const auto& box : boxes) box->FadeOut();
}

void ShipPartBoosterFXScreen::OnBoxFadedOut() {
    if (++fadeOutBoxCount == boxes.size()) EndIntro();
}

void ShipPartBoosterFXScreen::EndIntro() {
    state = State::FadeOut;
    introFX->TriggerFadeOut();
}

}  // namespace velmora::ui
