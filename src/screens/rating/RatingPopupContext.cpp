/*
 * Watches the level's state and opens the rating question when a boss has been beaten and enough
 * time has passed. The answer is saved as a transaction, and depending on it a mail to support or
 * the store page follows. The limits on asking are read from GameContext, so this component keeps
 * no counters itself.
 */
#include "screens/rating/RatingPopupContext.h"

#include "actions/ProfileTransactions.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "engine/web/Links.h"
#include "gamedb/TransactionDBManager.h"
#include "level/LevelContext.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "ui/GameLinks.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(RatingPopupContext);

namespace {
constexpr int kFirstSector = 28;
}

void RatingPopupContext::OnStart() {
    // Without a level there is nothing to watch, and the question is never opened from here.
    if (LevelContext* level = LevelContext::Instance())
        level->StateChanged.Add<&RatingPopupContext::OnLevelStateChanged>(this);
}

bool RatingPopupContext::IsTimeToAsk() {
    const GameContext& player = GameContext::Instance();
    if (player.RatingPopupAnswered() || GameProgressManager::Instance().HighestSector() < kFirstSector)
        return false;
    const int count = player.RatingPopupShownCount();
    // The first time needs no wait. After one showing 24 hours must have passed since the last
    // view, after two or more 48.
    return count == 0 || engine::TheClock().UtcNow() - player.RatingPopupViewTime() >=
                             engine::TimeSpan::FromHours(count == 1 ? 24 : 48);
}

void RatingPopupContext::OnLevelStateChanged(LevelState state) {
    if (state != LevelState::LevelEnemies) return;
    const auto fight = EventBus::Instance().GetLastEvent<eventbus::BossFightResultEvent>();
    if (!fight || !fight->Won || !IsTimeToAsk()) return;
    const auto config = std::make_shared<RatingPopupConfig>();
    config->EndedCallback = Callback<RatingResult>::Do(&OnAnswer);
    OpenScreen(RatingScreen, config, &RatingPopupConfig::EndedCallback);
}

void RatingPopupContext::OnAnswer(RatingResult answer) {
    // Each result is recorded, NoAnswer too, before a link can take the player out of the game.
    transaction::TransactionDBManager::Instance().ApplyTransaction(
        transaction::RatingTransaction(engine::TheClock().UtcNow(), answer));
    if (answer == RatingResult::Mail) GameLinks::WriteToSupport("Starward Drift Feedback");
    if (answer == RatingResult::Rate) engine::OpenLink(GameLinks::kStorePage);
}

}  // namespace velmora::ui
