#include "rules/legacy/Migrations.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "actions/MessageTransactions.h"
#include "actions/MigrationTransactions.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/legacy/SaveGameUtil.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/UserData.h"
#include "rules/legacy/OfferSaveData.h"
#include "rules/legacy/PlayerSaveData.h"
#include "rules/legacy/ShipSaveData.h"

using engine::Json;

namespace velmora::savegame {

namespace {

using namespace transaction;

const std::string kExpected = "OldSavegames.expected";

/// Refused: tried again at the next start. Left: the savegame is never taken over, and its files stay.
enum class Outcome { TakenOver, Refused, Left };

Outcome Book(TransactionV1&& migration) {
    return TransactionDBManager::Instance().ApplyTransaction(migration) ? Outcome::TakenOver
                                                                        : Outcome::Refused;
}

bool IsMigrated(const std::string& id) {
    return TransactionDBManager::Instance().Statistics().migration.IsMigrated(id);
}

// ---- each savegame, and where it goes ----

Outcome MigrateBoosts(const boosts::SaveData_v06& old) {
    MigrateBoostsTransaction migration;
    for (const auto& [type, level] : old.PermanentBoosts) migration.SetBoost(type, level);
    return Book(std::move(migration));
}

Outcome MigrateProgress(const progress::SaveData_v06& old) {
    return Book(
        MigrateProgressTransaction(old.Sector, old.HighestSector, old.KilledEnemies, old.Ascensions + 1));
}

Outcome MigrateShip(const ship::SaveData_v10& old) {
    MigrateShipTransaction migration;
    for (const auto& [slot, ability] : old.AssignedAbilities) migration.SetTech(slot, ability);
    for (const auto& [ability, isSeen] : old.SeenAbilities)
        if (isSeen) migration.AddSeenTech(ability);
    for (const auto& [type, level] : old.PropertyLevels) migration.SetShipUpgrade(type, level);
    for (const auto& [part, count] : old.ShipFragments) migration.SetFragment(part, count);
    for (const auto& [part, tier] : old.SeenShipParts) migration.SetSeenShipPart(part, tier);
    for (const auto& [type, part] : old.SelectedShipParts) migration.SetSelectedShipPart(type, part);
    for (const auto& [type, style] : old.SelectedColorStyle) migration.SetSelectedShipStyle(type, style);
    return Book(std::move(migration));
}

Outcome MigrateTutorial(const tutorial::SaveData_v03& old) {
    MigrateTutorialTransaction migration;
    for (const auto& [key, value] : old.data) migration.AddTutorialValue(key, value);
    return Book(std::move(migration));
}

Outcome MigrateWallet(const wallet::SaveData_v12& old) {
    MigrateWalletTransaction migration(old.Credits, old.Diamonds, old.DarkMatter, old.CollectedDarkMatter);
    for (const auto& [item, count] : old.Inventory) migration.AddItems(item, count);
    for (const auto& [product, count] : old.PremiumPurchaseCounts)
        migration.AddPremiumPurchase(product, count,
                                     old.PremiumPurchaseDates.Get(product, engine::TheClock().UtcNow()));
    return Book(std::move(migration));
}

Outcome MigrateDeveloperMessages(const devmsg::SaveData_v02& old) {
    MigrateDevMsgTransaction migration;
    for (const std::string& id : old.PendingAcks) migration.AddDevMsg(id);
    return Book(std::move(migration));
}

/// Marking a broadcast as seen twice changes nothing, so this may run again.
Outcome MigrateBroadcasts(const broadcasts::SaveData_v02& old) {
    ViewBroadcastTransaction views;
    for (const auto& [id, view] : old.Views)
        if (view.Viewed) views.AddMessage(id);
    return Book(std::move(views));
}

Outcome MigrateSettings(const settings::SaveData_v04& old) {
    MigrateSettingsTransaction migration;
    migration.Set("disableDamageNumbers", old.DisableDamageNumbers);
    migration.Set("disabledNotifications", old.DisableNotifications);
    migration.Set("sfxVolume", old.SFXVolume);
    migration.Set("musicVolume", old.MusicVolume);
    migration.Set("currentBackgroundMusic", old.BackgroundMusic);
    migration.Set("preventSleepMode", old.PreventSleepMode);
    return Book(std::move(migration));
}

Outcome MigrateRaffle(const raffle::SaveData_v02& old) {
    return Book(MigrateDailyRaffleTransaction(old.LastDay, old.CurrentMonth, old.CurrentMonthDays));
}

/// A player who already has another account, such as after a restore, keeps that one. The old account's
/// savegame then stays, too, since nothing else holds its password.
Outcome KeepAccount(const std::string& user, const std::string& password) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    const std::string& current = database.User().UserName;
    if (user.empty() || user == current) return Outcome::TakenOver;
    if (!current.empty()) return Outcome::Left;
    return database.SetUserData(user, password) ? Outcome::TakenOver : Outcome::Refused;
}

Outcome MigrateAccount(const account::SaveData_v02& old) { return KeepAccount(old.UserId, old.Password); }

Outcome MigrateContext(const context::SaveData_v10& old) {
    MigrateContextTransaction migration;
    migration.SetVersionData(old.InstallVersion, old.AbGroup, old.PlayerName);
    migration.SetRatingData(old.RatingPoupTime, old.RatingPopupShownCount, old.RatingPopupAnswered);
    if (!IsMigrated("CTX") && Book(std::move(migration)) == Outcome::Refused) return Outcome::Refused;
    return KeepAccount(old.NimbraUser, old.NimbraPassword);
}

struct OldSavegame {
    std::string id;
    bool (*canConvert)(const Json& savegame);
    std::function<Outcome(const Json& savegame)> migrate;
    bool holdsPassword;

    template <class Record>
    OldSavegame(const char* id, Outcome (*takeOver)(const Record&), bool holdsPassword = false)
        : id(id),
          canConvert(CanConvert<Record>),
          migrate([takeOver](const Json& savegame) { return takeOver(ConvertSaveGame<Record>(savegame)); }),
          holdsPassword(holdsPassword) {}
};

/// Nothing in today's game takes over running objectives, offers and chests: their savegames stay where they
/// are. The oldest accounts are in the context, later ones have a savegame of their own, which comes first.
const std::vector<OldSavegame>& OldSavegames() {
    static const std::vector<OldSavegame> all = {
        {"NB_USER", MigrateAccount, true},
        {"CTX", MigrateContext, true},
        {"BOO", MigrateBoosts},
        {"PROG", MigrateProgress},
        {"SHIP", MigrateShip},
        {"TUT", MigrateTutorial},
        {"CUR", MigrateWallet},
        {"SET", MigrateSettings},
        {"NB_DEVMSG", MigrateDeveloperMessages},
        {"NB_BROADCAST", MigrateBroadcasts},
        {"DAILY_RAFFLE", MigrateRaffle},
    };
    return all;
}

/// A savegame of an unknown version stays where it is.
Outcome Migrate(const OldSavegame& old) {
    // The program may have ended after the transaction, but before the files were renamed.
    if (old.holdsPassword || !IsMigrated(old.id)) {
        const Json savegame = SaveGameUtil::LoadDataFromFile(old.id);
        const Outcome outcome = old.canConvert(savegame) ? old.migrate(savegame) : Outcome::Left;
        if (outcome != Outcome::TakenOver) return outcome;
        engine::LogInfo("An old savegame was carried over", old.id);
    }
    const bool isDone =
        TransactionDBManager::Instance().SaveNow() &&
        (old.holdsPassword ? SaveGameUtil::DeleteFile(old.id) : SaveGameUtil::MarkFileDeleted(old.id));
    return isDone ? Outcome::TakenOver : Outcome::Refused;
}

/// False when a file can't be read, since it may be intact and readable at the next start. A file that
/// couldn't be read at an earlier start either is set aside, or the game could never start again.
bool CanReadAll() {
    engine::Files& files = engine::TheFiles();
    const engine::Bytes before = ReadFile(files, kExpected).value_or(engine::Bytes());
    std::string refused;
    for (const OldSavegame& old : OldSavegames())
        for (const std::string& file : SaveGameUtil::UnreadableFiles(old.id))
            if (engine::AsText(before).find(file) != std::string_view::npos)
                SetAside(files, file);
            else
                refused += file + " ";
    if (refused.empty()) return true;
    ReplaceFile(files, kExpected, engine::BytesOf(refused));
    return false;
}

}  // namespace

std::optional<bool> CanMigrate(const std::string& id, const Json& savegame) {
    const auto old = std::ranges::find(OldSavegames(), id, &OldSavegame::id);
    return old == OldSavegames().end() ? std::nullopt : std::optional(old->canConvert(savegame));
}

bool ExpectOldSavegames() {
    const bool hasAny = std::ranges::any_of(
        OldSavegames(), [](const OldSavegame& old) { return SaveGameUtil::ExistsFile(old.id); });
    return !hasAny || (engine::TheFiles().Write(kExpected, {}) && engine::TheFiles().Sync(kExpected));
}

bool MigrateOldSavegames() {
    engine::Files& files = engine::TheFiles();
    // Exists also returns true after a disk error, so a second call makes sure.
    if (!files.Exists(kExpected) || !files.Exists(kExpected)) return true;
    if (!CanReadAll()) return false;
    for (const OldSavegame& old : OldSavegames())
        if (SaveGameUtil::ExistsFile(old.id) && Migrate(old) == Outcome::Refused) return false;
    return files.Delete(kExpected);
}

}  // namespace velmora::savegame
