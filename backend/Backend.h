#pragma once

// The backend of the game: accounts, the players' games, and what players have with each other. It answers
// over HTTP what the game's online services ask. Each kind of question has a service of its own (Service.h);
// all of them are made in Backend.cpp.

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

    /// Serves one player, whose game shows the secret with each question (Accounts.h, Line.h).
    void BelongTo(std::string secret);
    /// See Pilots.h.
    void SettlePilots();
    /// Whether the database there can't be read from end to end any more. Any other fault may pass, and is
    /// thrown. Takes long with many players.
    static bool IsDamaged(const std::string& folder);

    /// Tells the server which paths it answers.
    void Serve(httplib::Server& server);

    // For the support

    /// A sentence when nobody has that name, or the text is no message (Messages.h); none when it is sent.
    std::optional<std::string> SendMessage(const std::string& player, const std::string& text);
    /// Also when the lost account has no game.
    bool GiveGame(const std::string& lost, const std::string& player);

    // For authors. Both give a sentence about what is wrong with the folder, or none.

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
    // Those that are of use from within, too.
    Accounts& accounts;
    Friends& friends;
    Discovery& discovery;
    Messages& messages;
    Promotions& promotions;
    Broadcasts& broadcasts;
    Pilots pilots;
};

}  // namespace velmora::backend
