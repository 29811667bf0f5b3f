#pragma once

// Ties the player's account at the backend to who he is elsewhere, so that he finds his game again on another
// device. An identity without an account gets this device's. One that belongs to another account is
// a conflict: the player decides which game goes on.

#include <map>
#include <optional>
#include <string>

#include "engine/Callback.h"
#include "online/savegame/NimbraGameDBService.h"
#include "online/savegame/NimbraSavegameService.h"

namespace velmora {

class AccountLinking {
public:
    virtual ~AccountLinking() = default;
    /// At each start of the game.
    void Initialize();

    /// Ties the identity to this device's account, whatever it belonged to.
    void ConnectAccount();
    /// Whether the player can come back to this device's account after another one has taken its place.
    static bool IsAccountTied();

    virtual void SignOut() = 0;
    /// Empty while the player isn't signed in there.
    virtual std::string Token() const = 0;
    /// By which the service tells its members apart.
    virtual std::string MemberId() const = 0;

    /// The account that the identity belongs to, once the backend has told.
    const std::string& ConnectedUserId() const { return connectedUserId; }
    /// What that account's game is like: "HighestSector", "Dimension". None when there is no game.
    std::optional<std::string> GetConnctedUserMeta(const std::string& key) const;
    bool IsGameDBUser() const { return isGameDBUser; }
    /// The savegames that an account from before there was a database has instead; none when the backend
    /// refuses.
    RequestQueue::Id SyncFiles(engine::Callback<NimbraSavegameService::Files> callback);

    bool HasAccountConflict() const { return hasAccountConflict; }
    void ClearAccountConflict() { hasAccountConflict = false; }
    /// It has come, or gone because the player signed out.
    engine::Event<> AccountConflict;

protected:
    /// How the backend speaks about this kind of identity.
    struct Words {
        const char *path, *tokenField, *linkAction, *wrongToken, *notLinked;
        RequestQueue::Id (NimbraGameDBService::*askForGame)(const std::string& token,
                                                            GameInfoCallback callback);
    };
    explicit AccountLinking(Words words) : words(words) {}

    virtual engine::Event<>& SignInChanged() = 0;

private:
    struct AccountInfo;

    void OnSignInChanged();
    void OnAccount(const Reply<AccountInfo>& reply);
    void OnGameInfo(const std::optional<InfoResponse>& info);
    void OnConnected(int status, const std::string& text);
    void OnLinked();
    void RememberTie() const;
    void SetConflict(bool isThere);

    /// An identity, of whatever kind, has become this account's.
    static inline engine::Event<> Linked;

    const Words words;
    bool initialized = false;
    std::string connectedUserId;
    std::map<std::string, std::string> connectUserMeta;
    bool isGameDBUser = false;
    bool hasAccountConflict = false;
    RequestQueue::Id request = 0;  // the one whose answer counts
};

}  // namespace velmora
