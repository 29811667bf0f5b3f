#pragma once

// The backend of the game: accounts, stored games, friendships, messages and rankings. It answers the HTTP
// requests of the game's online services. Each kind of request has a service of its own (Service.h); all of
// them are created in Backend.cpp.

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "backend/Games.h"
#include "backend/NewestVersion.h"
#include "backend/Pilots.h"
#include "backend/Secrets.h"
#include "backend/Service.h"

namespace velmora::backend {

class Broadcasts;
class Messages;
class Promotions;

class Backend {
public:
    Backend(const std::string& folder, PublishedVersion published);
    ~Backend();

    /// Restricts the backend to one player, whose game sends this secret with each request (Accounts.h,
    /// Router.h).
    void BelongTo(std::string secret);
    /// Adds simulated fellow players (Pilots.h).
    void SettlePilots();
    /// Whether the database in this folder is corrupt. Throws for any other fault, which may be temporary.
    /// Reads the whole database, which takes long with many players.
    static bool IsDamaged(const std::string& folder);

    /// Registers the request handlers of all services with the server.
    void Serve(httplib::Server& server);

    // For the support

    /// Returns what is wrong when there is no such player or the text is no valid message (Messages.h); none
    /// when the message was sent.
    std::optional<std::string> SendMessage(const std::string& player, const std::string& text);
    /// Gives the lost account's game to the player (Games::Give). False when one of them is unknown, or the
    /// lost account has no game.
    bool GiveGame(const std::string& lost, const std::string& player);

    // For authors. Both return what is wrong with the folder, or none.

    std::optional<std::string> Promote(const std::string& source);
    std::optional<std::string> Broadcast(const std::string& source);

private:
    template <class Kind, class... Needs>
    Kind& Add(Needs&&... needs) {
        auto service = std::make_unique<Kind>(std::forward<Needs>(needs)...);
        Kind& added = *service;
        services.push_back(std::move(service));
        return added;
    }

    std::string publicFolder, ownersSecret;
    Database database;
    Passwords passwords;
    Games games;
    std::vector<std::unique_ptr<Service>> services;
    // Services that the backend also calls itself.
    Accounts& accounts;
    Friends& friends;
    Discovery& discovery;
    Messages& messages;
    Promotions& promotions;
    Broadcasts& broadcasts;
    Pilots pilots;
};

}  // namespace velmora::backend
