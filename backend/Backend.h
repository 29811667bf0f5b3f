#pragma once

// The backend of the game: accounts, the players' games, messages from the developers. It answers over HTTP
// what the game's online services ask.

#include <mutex>
#include <string>

#include "backend/Accounts.h"
#include "backend/Broadcasts.h"
#include "backend/Discovery.h"
#include "backend/Friends.h"
#include "backend/Games.h"
#include "backend/Line.h"
#include "backend/LinkedPasses.h"
#include "backend/Messages.h"
#include "backend/Passes.h"
#include "backend/Pilots.h"
#include "backend/Promotions.h"
#include "backend/Ranks.h"
#include "backend/SafeLog.h"
#include "backend/Sqlite.h"

namespace velmora::backend {

/// The newest version of the game that players can get.
struct PublishedVersion {
    std::string version, link;
};

class Backend {
public:
    Backend(const std::string& folder, PublishedVersion published);

    /// Serves one player, on their own machine: an account that isn't here any more is made anew, and its
    /// device then sends the whole game.
    void BelongToPlayer() { isPlayersOwn = true; }
    /// Whether the disk has kept everything as it was written. Takes long with many players.
    bool IsSound();

    /// Tells the server which paths it answers.
    void Serve(httplib::Server& server);
    /// See Pilots.h.
    void SettlePilots() { pilots.Settle(); }
    /// For the support. False when nobody has that name, or the text is no message (Messages.h).
    bool SendMessage(const std::string& player, const std::string& text);
    /// Also when the lost account has no game.
    bool GiveGame(const std::string& lost, const std::string& player);

    // For authors. Both give a sentence about what is wrong with the folder, or none.

    std::optional<std::string> Promote(const std::string& source) { return promotions.Publish(source); }
    std::optional<std::string> Broadcast(const std::string& source) { return broadcasts.Publish(source); }

private:
    Answer Register(const Form&);
    Answer LogIn(const Form&);
    Answer GetVersion(const Form&);
    Answer ApplyTransactions(const Form&);
    Answer PutGame(const Form&);
    Answer GetPart(const Form&);
    Answer GetGameOfPass(const Form&);
    /// For whoever asks for a game, with a session or with a pass. None when the pass opens no account.
    std::optional<std::string> SessionFor(const std::string& authType, const std::string& token);
    Answer GetMessages(const Form&);
    Answer GetPublishedVersion(const Form&);
    Answer SyncSavegames(const Form&);
    Answer GetSavegameSummary(const Form&);

    std::string folder;
    std::mutex mutex;
    Database database;
    Accounts accounts;
    Games games;
    Messages messages;
    Promotions promotions;
    Broadcasts broadcasts;
    Friends friends;
    Discovery discovery;
    Pilots pilots;
    SafeLog log;
    PublishedVersion published;
    Passes passes;
    LinkedPasses community, gameService;
    Ranks ranks;
    bool isPlayersOwn = false;
};

}  // namespace velmora::backend
