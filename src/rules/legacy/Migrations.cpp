#include "rules/legacy/Migrations.h"

#include <algorithm>

#include "actions/MigrationTransactions.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/legacy/SaveGameUtil.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/UserData.h"
#include "rules/legacy/PlayerSaveData.h"
#include "rules/legacy/ShipSaveData.h"

using engine::Json;

namespace velmora::savegame {

namespace {

using namespace transaction;

const std::string kExpected = "OldSavegames.expected";

bool Book(TransactionV1&& migration) { return TransactionDBManager::Instance().ApplyTransaction(migration); }

// ---- each savegame, and where it goes; false when it couldn't ----

bool MigrateContext(const Json& savegame) {
    const auto old = ConvertSaveGame<context::SaveData_v10>(savegame);
    MigrateContextTransaction migration;
    migration.SetVersionData(old.InstallVersion, old.AbGroup, old.PlayerName);
    migration.SetRatingData(old.RatingPoupTime, old.RatingPopupShownCount, old.RatingPopupAnswered);
    return Book(std::move(migration));
}

bool MigrateBoosts(const Json& savegame) {
    MigrateBoostsTransaction migration;
    for (const auto& [type, level] : ConvertSaveGame<boosts::SaveData_v06>(savegame).PermanentBoosts)
        migration.SetBoost(type, level);
    return Book(std::move(migration));
}

bool MigrateProgress(const Json& savegame) {
    const auto old = ConvertSaveGame<progress::SaveData_v06>(savegame);
    return Book(
        MigrateProgressTransaction(old.Sector, old.HighestSector, old.KilledEnemies, old.Ascensions + 1));
}

bool MigrateShip(const Json& savegame) {
    const auto old = ConvertSaveGame<ship::SaveData_v10>(savegame);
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

bool MigrateTutorial(const Json& savegame) {
    MigrateTutorialTransaction migration;
    for (const auto& [key, value] : ConvertSaveGame<tutorial::SaveData_v03>(savegame).data)
        migration.AddTutorialValue(key, value);
    return Book(std::move(migration));
}

bool MigrateWallet(const Json& savegame) {
    const auto old = ConvertSaveGame<wallet::SaveData_v12>(savegame);
    MigrateWalletTransaction migration(old.Credits, old.Diamonds, old.DarkMatter, old.CollectedDarkMatter);
    for (const auto& [item, count] : old.Inventory) migration.AddItems(item, count);
    for (const auto& [product, count] : old.PremiumPurchaseCounts)
        migration.AddPremiumPurchase(product, count,
                                     old.PremiumPurchaseDates.Get(product, engine::TheClock().UtcNow()));
    return Book(std::move(migration));
}

bool MigrateDeveloperMessages(const Json& savegame) {
    MigrateDevMsgTransaction migration;
    for (const std::string& id : ConvertSaveGame<devmsg::SaveData_v02>(savegame).PendingAcks)
        migration.AddDevMsg(id);
    return Book(std::move(migration));
}

/// Who has an account already, such as after a restore, keeps that one.
bool MigrateAccount(const Json& savegame) {
    const auto old = ConvertSaveGame<account::SaveData_v02>(savegame);
    TransactionDBManager& database = TransactionDBManager::Instance();
    return !database.User().UserName.empty() || old.UserId.empty() ||
           database.SetUserData(old.UserId, old.Password);
}

bool MigrateSettings(const Json& savegame) {
    const auto old = ConvertSaveGame<settings::SaveData_v04>(savegame);
    MigrateSettingsTransaction migration;
    migration.Set("disableDamageNumbers", old.DisableDamageNumbers);
    migration.Set("disabledNotifications", old.DisableNotifications);
    migration.Set("sfxVolume", old.SFXVolume);
    migration.Set("musicVolume", old.MusicVolume);
    migration.Set("currentBackgroundMusic", old.BackgroundMusic);
    migration.Set("preventSleepMode", old.PreventSleepMode);
    return Book(std::move(migration));
}

bool MigrateRaffle(const Json& savegame) {
    const auto old = ConvertSaveGame<raffle::SaveData_v02>(savegame);
    return Book(MigrateDailyRaffleTransaction(old.LastDay, old.CurrentMonth, old.CurrentMonthDays));
}

struct OldSavegame {
    const char* id;
    bool (*migrate)(const Json& savegame);
    bool holdsPassword = false;
};
/// Nothing in today's game takes over running objectives, offers, chests and seen broadcasts: their savegames
/// stay where they are.
constexpr OldSavegame kOldSavegames[] = {
    {"CTX", MigrateContext, true},     {"BOO", MigrateBoosts},
    {"PROG", MigrateProgress},         {"SHIP", MigrateShip},
    {"TUT", MigrateTutorial},          {"CUR", MigrateWallet},
    {"SET", MigrateSettings},          {"NB_DEVMSG", MigrateDeveloperMessages},
    {"NB_USER", MigrateAccount, true}, {"DAILY_RAFFLE", MigrateRaffle},
};

void Migrate(const OldSavegame& old) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    // The program may have ended between the transaction and the files.
    if (!database.Statistics().migration.IsMigrated(old.id)) {
        const Json savegame = SaveGameUtil::LoadDataFromFile(old.id);
        if (savegame.Is(Json::Kind::Null) || !old.migrate(savegame)) return;
        engine::LogInfo("An old savegame was carried over", old.id);
    }
    if (!database.SyncTransactions()) return;
    old.holdsPassword ? SaveGameUtil::DeleteFile(old.id) : SaveGameUtil::MarkFileDeleted(old.id);
}

}  // namespace

bool ExpectOldSavegames() {
    const bool hasAny = std::ranges::any_of(
        kOldSavegames, [](const OldSavegame& old) { return SaveGameUtil::ExistsFile(old.id); });
    return !hasAny || (engine::TheFiles().Write(kExpected, {}) && engine::TheFiles().Sync(kExpected));
}

void MigrateOldSavegames() {
    if (!engine::TheFiles().Exists(kExpected)) return;
    for (const OldSavegame& old : kOldSavegames)
        if (SaveGameUtil::ExistsFile(old.id)) Migrate(old);
    const bool isDiskFull = TransactionDBManager::Instance().IsDiskFull();
    if (!isDiskFull) engine::TheFiles().Delete(kExpected);  // what is left can't be read
}

}  // namespace velmora::savegame
