// Creates the data folder of a player who has come far, to test what is normally reached only after days of
// play:
//
//     prepare-player FOLDER sector 40 levels 50 fragments 12
//     starward-drift --data FOLDER
//
// "levels", "fragments", "research" and "items" set the same number for all upgrades, ship parts, research
// and items. The tutorial's lessons count as done, unless "lessons" is 0, and the first unlocked abilities
// are in their slots. No offer opens by itself today. The scripts in tests/ also use this program.

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <string>

#include "actions/InitGameTransactions.h"
#include "actions/ProfileTransactions.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/scene/LayerUtil.h"
#include "engine/Assets.h"
#include "engine/EnumNames.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementConfigManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "support/Lessons.h"
#include "support/ReadyPlayer.h"

using namespace velmora;
using namespace velmora::transaction;

// Fills a new player's save by writing numbers straight into the database's models, between the
// first transactions and the final save. The platform pointers come first because loading and the
// database work through them, and the managers must be ready before the table below asks them for
// parts and research. The exit status is 2 for a wrong command line, 1 if one of the first two
// transactions or the save fails, otherwise 0.
int main(int count, char** words) {
    if (count < 2 || words[1][0] == '-') return std::puts("prepare-player FOLDER [WHAT NUMBER]..."), 2;
    engine::SystemClock clock;
    engine::Random random;
    engine::FolderFiles files(words[1]);
    engine::Platform& platform = engine::Platform::Current();
    // The platform keeps only addresses of these locals, so they have to stay in main's scope
    // until the save is done.
    platform.clock = &clock;
    platform.random = &random;
    platform.files = &files;
    platform.assetFolder = SOURCE_DIR "/assets";
    platform.version = GAME_VERSION;
    platform.headless = true;

    util::LayerUtil::DefineLayers();
    engine::Assets assets;
    TransactionDBManager database;
    RunToEnd(database.Initialize());
    RunToEnd(PlayerShipConfigManager::Instance().InitCo());
    RunToEnd(ShipPartManager::Instance().InitCo());
    RunToEnd(AchievementConfigManager::Instance().InitCo());
    RunToEnd(TechtreeManager::Instance().InitCo());
    // A refusal ends the program here, before a number is changed; the second transaction isn't
    // tried if the first one fails.
    if (!database.ApplyTransaction(InitGameTransaction_v4(1, "", "Linux", "", clock.UtcNow())) ||
        !database.ApplyTransaction(AcceptDSGVOTransaction(true)))
        return std::puts("Somebody plays in this folder already."), 1;

    // The models are handed out as const because changes normally go through transactions. The
    // writes below bypass ApplyTransaction, so the save at the end has to carry them.
    auto& statistics = const_cast<db::Statistics&>(database.Statistics());
    auto& inventory = const_cast<db::Inventory&>(database.Inventory());
    auto& ship = const_cast<db::ShipData&>(database.ShipData());
    // Read only after the loop, so "lessons 0" works at any position among the words.
    bool knowsLessons = true;
    const std::map<std::string, std::function<void(int)>> what = {
        {"lessons", [&](int number) { knowsLessons = number > 0; }},
        {"sector", [&](int number) { statistics.progress.SetSector(number); }},
        {"away",  // hours since the player last took the earnings for time away
         [&](int number) {
             // Moves the last reward into the past: "away 5" at 12:00 UTC stores 07:00 UTC.
             statistics.progress.LastIdleReward = clock.UtcNow() - engine::TimeSpan::FromHours(number);
         }},
        {"ads", [&](int number) { statistics.ads.offline = static_cast<uint64_t>(number); }},  // watched
        {"dimension", [&](int number) { statistics.progress.Dimension = number; }},
        {"credits", [&](int number) { inventory.Currencies.Credits = number; }},
        {"crystals", [&](int number) { inventory.Currencies.Crystals = number; }},
        {"darkMatter", [&](int number) { inventory.Currencies.DarkMatter = number; }},
        {"collected", [&](int number) { inventory.Currencies.CollectedDarkMatter = number; }},
        {"levels",
         [&](int number) {
             for (const auto type : engine::EnumValues<ShipPropertyType>())
                 ship.upgrades.SetLevel(type, number);
         }},
        {"fragments",
         [&](int number) {
             // Fragments are stored per part and not per type, so the ids come from the loaded
             // part configuration.
             for (const auto type : engine::EnumValues<ShipPartType>())
                 for (const auto* part : ShipPartManager::Instance().GetByType(type))
                     ship.fragments.Set(part->Id, number);
         }},
        {"research",
         [&](int number) {
             for (const auto type : engine::EnumValues<TechTreeModifierType>())
                 for (const auto* entry : TechtreeManager::Instance().GetByType(type))
                     ship.techtree.AddLevel(entry->Id, number);
         }},
        {"items", [&](int number) {
             for (const auto item : engine::EnumValues<ConsumableItemType>())
                 inventory.Consumables.SetItemCount(item, number);
         }}};
    // Words come in pairs after the folder. "FOLDER sector 40" gives a count of 4, so the loop
    // runs once, with next at 2; the check of next + 1 keeps the read of the number inside the
    // array.
    for (int next = 2; next + 1 < count; next += 2) {
        const auto found = what.find(words[next]);
        // Leaves before the save, so the numbers from earlier pairs aren't saved either.
        if (found == what.end()) return std::printf("Nobody has \"%s\".\n", words[next]), 2;
        found->second(std::atoi(words[next + 1]));
    }
    // Has to follow the loop, to work with the final numbers.
    SettleIn(database);
    // Takes local time, unlike the other moments in this function, which are UTC.
    database.ApplyTransaction(MarkPromoPopupTransaction(clock.LocalNow()));
    if (knowsLessons) {
        TeachAllLessons();
        database.ApplyTransaction(SetTutorialTransaction("JUMP_SUGGESTED", clock.UtcNow()));
    }
    return SaveWithoutLog(database) ? 0 : 1;
}
