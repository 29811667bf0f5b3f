#include "screens/events/ChristmasEventBossFriendListScreen.h"

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/ProgressUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(ChristmasEventBossFriendListScreen);

void ChristmasEventBossFriendListScreen::OnCreate() {
    WhenTapped<&ChristmasEventBossFriendListScreen::Close>(ClickCatcher, this);
    WhenTapped<&ChristmasEventBossFriendListScreen::Close>(CloseButton, this);
    WhenTapped<&ChristmasEventBossFriendListScreen::onAttackButton>(AttackButton, this);
}

void ChristmasEventBossFriendListScreen::Show(bool) {
    PlayerName->SetText(GameContext::Instance().PlayerName());
    PlayerSector->SetText(std::to_string(GameProgressManager::Instance().HighestSector()));
    PlayerPower->SetText(util::GameUtil::DoubleToText(ProgressUtil::GetPowerFigure()));
}

void ChristmasEventBossFriendListScreen::onAttackButton() {
    if (!config->EventConfig) return;
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    scenes.Set(util::SceneKeys::GameEventId, config->EventConfig->Id);
    scenes.Set(util::SceneKeys::GameEventPlayerSelected, true);
    Lifecycle::Instance().switchState(LifecycleState::BossDimension);
}

}  // namespace velmora::ui
