/*
 * Counts the real time played in this run and answers questions about the installation from the
 * database. The handle and name functions build what players see of each other. The feature
 * toggles choose game variants from the A/B group and the first installed version, so a player's
 * variant doesn't change with an update.
 */
#include "rules/GameContext.h"

#include <algorithm>
#include <utility>

#include "core/texts/GameUtil.h"
#include "core/time/TimeManager.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/UserData.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

const transaction::db::Statistics::Rating& Rating() {
    return TransactionDBManager::Instance().Statistics().rating;
}

}  // namespace

void GameContext::Initialize() {
    // A second registration would count each second twice.
    if (std::exchange(initialized, true)) return;
    TimeManager::Instance().AddRealtimeCallback(
        engine::Callback<float>::Of<&GameContext::realtimeUpdate>(this));
}

void GameContext::realtimeUpdate(float seconds) {
    elapsedTime += seconds;
    // Whole seconds move to playtime and the rest is carried over: 2.25 adds 2 and keeps 0.25. The
    // float thus stays small and doesn't lose precision in a long run.
    const int64_t whole = engine::ToInteger<int64_t>(elapsedTime);
    playtime += whole;
    elapsedTime -= static_cast<float>(whole);
}

const std::string& GameContext::ABGroup() const {
    return TransactionDBManager::Instance().Statistics().meta.ABGroup;
}

const std::string& GameContext::InstallVersion() const {
    return TransactionDBManager::Instance().Statistics().meta.InstallVersion;
}

std::string GameContext::PlayerName() const {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    return NameOf(database.Statistics().meta.Name, database.User().UserName);
}

// Only an empty name is replaced, so a name of spaces would be shown as written.
std::string GameContext::NameOf(const std::string& written, const std::string& userId) {
    return written.empty() ? "Player-" + HandleOf(userId) : written;
}

std::string GameContext::UserHandle() { return HandleOf(TransactionDBManager::Instance().User().UserName); }

std::string GameContext::HandleOf(const std::string& id) {
    if (id.empty()) return "N/A";
    // Takes the last four characters and up to four before them. The minimums keep the unsigned
    // subtraction from wrapping for short ids: "ab12cd" gives "AB-12CD", and "abc" gives "-ABC".
    const size_t middle = id.size() - std::min<size_t>(4, id.size());
    const size_t start = middle - std::min<size_t>(4, middle);
    std::string handle = id.substr(start, middle - start) + "-" + id.substr(middle);
    // Changes only the letters a to z, whatever the locale; other characters stay as they are.
    for (char& letter : handle)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    return handle;
}

int GameContext::RatingPopupShownCount() const { return Rating().Count; }

bool GameContext::RatingPopupAnswered() const {
    return Rating().Answer != transaction::db::Statistics::Rating::RatingResult::NoAnswer;
}

engine::DateTime GameContext::RatingPopupViewTime() const { return Rating().Timestamp; }

engine::DateTime GameContext::IdleSuspendtime() const {
    // Any stored time before this date is taken as not set.
    static const engine::DateTime beforeTheGame = engine::DateTime::FromDate(2010, 1, 1);
    const transaction::db::Statistics& statistics = TransactionDBManager::Instance().Statistics();
    const engine::DateTime last = statistics.progress.LastIdleReward;
    if (last >= beforeTheGame) return last;
    // Nothing is stored until the player first leaves the game, or has fought for a minute. Play began with
    // the installation.
    return statistics.meta.HasInstallTimestamp() ? statistics.meta.InstallTimestamp()
                                                 : engine::TheClock().UtcNow();
}

bool FeatureToggles::HasNewerEconomy() {
    constexpr util::Version first{1, 4, 6};
    const GameContext& context = GameContext::Instance();
    const auto installed = util::GameUtil::ParseVersion(context.InstallVersion());
    // Members of the test group get the new amounts with any version. For others 1.4.6 is the
    // first that counts, and an unreadable version counts as older.
    return context.ABGroup() == "eco_v2_test" || (installed && *installed >= first);
}

bool FeatureToggles::HasHull() {
    constexpr util::Version lastWithHull{1, 5, 0};
    const GameContext& context = GameContext::Instance();
    // The test groups are checked first, so they play without the hull even if they installed an
    // early version.
    if (context.ABGroup() == "gameplay_v10_test" || context.ABGroup() == "gameplay_v10_test_zoom")
        return false;
    // Without a valid install version, the player gets the same variant as new players.
    const auto version = util::GameUtil::ParseVersion(context.InstallVersion());
    // Version 1.5.0 itself still has the hull; 1.5.1 doesn't.
    return version && *version <= lastWithHull;
}

// Defined as the opposite of HasHull, so the two variants can't overlap.
bool FeatureToggles::DontPauseInUpgradeMenu() { return !HasHull(); }

}  // namespace velmora
