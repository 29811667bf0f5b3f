/*
 * Builds the database, the stores and all services in the order of their needs, and is the single
 * entry for the server, the support and authors. Requests reach the services through the router
 * that Serve hands to each of them. Calls from the support and authors bypass the router, so they
 * take the database's lock themselves with RunLocked. Serve passes the owner's secret on, so
 * BelongTo has to come before it.
 */
#include "backend/Backend.h"

#include "backend/Broadcasts.h"
#include "backend/LinkedPasses.h"
#include "backend/Messages.h"
#include "backend/OldSavegames.h"
#include "backend/Passes.h"
#include "backend/Promotions.h"
#include "backend/Ranks.h"
#include "backend/Restores.h"
#include "backend/Uploads.h"
#include "engine/Log.h"

namespace velmora::backend {

namespace {

// Both kinds of linked pass run the same class, LinkedPasses, and differ only in these words.
constexpr LinkedPasses::Words kCommunity{
    Passes::kCommunity,          "/v2/facebook", "fbToken", "connect_v2", "ERR_FB_TOKEN_VALIDATION_FAILED",
    "ERR_FB_TOKEN_NOT_CONNECTED"};
constexpr LinkedPasses::Words kGameService{
    Passes::kGameService,         "/v2/googleplay", "idToken", "connect", "ERR_GOOGLE_ID_VALIDATION_FAILED",
    "ERR_GOOGLE_ID_NOT_CONNECTED"};

}  // namespace

// Members are initialized in the order of their declaration, not of this list. The vector of
// services must be declared before the references, because Add appends to it, and the database
// before everything that uses it. Destruction runs backwards, so the services go before the
// database.
Backend::Backend(const std::string& folder, PublishedVersion published)
    : publicFolder(folder + "/files"),
      database(folder + "/backend.db"),
      passwords(database),
      games(database),
      accounts(Add<Accounts>(database, passwords)),
      friends(Add<Friends>(database, accounts)),
      discovery(Add<Discovery>(database, accounts, games)),
      messages(Add<Messages>(database, accounts, games)),
      promotions(Add<Promotions>(database, publicFolder)),
      broadcasts(Add<Broadcasts>(database, publicFolder)),
      pilots(database, accounts, games, friends, discovery) {
    // Only other services need these, so local references are enough. They stay valid while the
    // vector grows, since it holds pointers.
    auto& passes = Add<Passes>(database, passwords);
    auto& community = Add<LinkedPasses>(kCommunity, database, passes, accounts);
    auto& gameService = Add<LinkedPasses>(kGameService, database, passes, accounts);
    Add<Uploads>(database, accounts, games, friends, discovery);
    Add<Restores>(accounts, games, community, gameService);
    Add<OldSavegames>(accounts, games, community);
    Add<Ranks>(database, passes);
    Add<NewestVersion>(std::move(published));
}

Backend::~Backend() = default;

void Backend::Serve(httplib::Server& server) {
    database.Checkpoint();
    Router router(server, database, publicFolder, ownersSecret);
    for (const auto& service : services) service->Serve(router);
}

void Backend::BelongTo(std::string secret) {
    ownersSecret = std::move(secret);
    accounts.BelongToPlayer();
    games.SetDamagedAside();  // the player's device then uploads its own copy
}

void Backend::SettlePilots() { pilots.Settle(); }

bool Backend::IsDamaged(const std::string& folder) {
    const auto looksDamaged = [&] {
        try {
            // Opening the backend already runs statements on the database, so damage can show
            // there as an exception, too. The temporary backend is gone when the lambda returns,
            // and a second try opens the file anew.
            return Backend(folder, {}).database("PRAGMA quick_check(1)").With().OnlyText() != "ok";
        } catch (const Damaged& fault) {
            engine::LogError(fault.what());
            return true;
        }
    };
    // A single failed read looks the same, so the database only counts as damaged if it happens twice.
    return looksDamaged() && looksDamaged();
}

// ---- the support ----

std::optional<std::string> Backend::SendMessage(const std::string& player, const std::string& text) {
    return database.RunLocked([&] {
        const auto account = accounts.FindByHandle(player);
        return account ? messages.Send(*account, text) : "There is no player \"" + player + "\".";
    });
}

bool Backend::GiveGame(const std::string& lost, const std::string& player) {
    return database.RunLocked([&] {
        Change change(database);
        const auto from = accounts.FindByHandle(lost), to = accounts.FindByHandle(player);
        // Give runs only for two known, different accounts. The same player may be named once by
        // the whole id and once by the last eight letters, hence the comparison of the numbers
        // found.
        if (!from || !to || from == to || !games.Give(*from, *to)) return false;
        friends.Compare(*from, {}, {});  // ends the lost account's friendships
        const auto game = games.Load(*to);
        // Runs after Give, so the loaded game is the received one, and the player's friendships
        // are matched to its friends and messages.
        friends.Compare(*to, game->state.Inventory.friends, game->state.MQMessages);
        change.Keep();
        return true;
    });
}

// ---- authors ----

std::optional<std::string> Backend::Promote(const std::string& source) {
    return database.RunLocked([&] { return promotions.Publish(source); });
}

std::optional<std::string> Backend::Broadcast(const std::string& source) {
    return database.RunLocked([&] { return broadcasts.Publish(source); });
}

}  // namespace velmora::backend
