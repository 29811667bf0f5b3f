#include "rules/GameContext.h"

#include "core/texts/GameUtil.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

namespace velmora {

using transaction::TransactionDBManager;

const std::string& GameContext::ABGroup() const {
    return TransactionDBManager::Instance().Statistics().meta.ABGroup;
}

const std::string& GameContext::InstallVersion() const {
    return TransactionDBManager::Instance().Statistics().meta.InstallVersion;
}

engine::DateTime GameContext::IdleSuspendtime() const {
    static const engine::DateTime beforeTheGame = engine::DateTime::FromDate(2010, 1, 1);
    const engine::DateTime last = TransactionDBManager::Instance().Statistics().progress.LastIdleReward;
    return last < beforeTheGame ? engine::TheClock().UtcNow() : last;
}

bool FeatureToggles::HasHull() {
    constexpr util::Version lastWithHull{1, 5, 0};
    const GameContext& context = GameContext::Instance();
    if (context.ABGroup() == "gameplay_v10_test" || context.ABGroup() == "gameplay_v10_test_zoom")
        return false;
    // Who can't tell the version plays as those who begin today.
    const auto version = util::GameUtil::ParseVersion(context.InstallVersion());
    return version && *version <= lastWithHull;
}

bool FeatureToggles::DontPauseInUpgradeMenu() { return !HasHull(); }

}  // namespace velmora
