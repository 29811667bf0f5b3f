#pragma once

// Links the player's account at the backend to an identity elsewhere, at the social network or the store's
// game service, so that the player finds the game again on another device. An identity without an account is
// linked to this device's account. If it belongs to another account, that is a conflict: the player decides
// which game goes on.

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
    /// Called at each start of the game.
    void Initialize();

    /// Links the identity to this device's account, even if it belongs to another one.
    void ConnectAccount();
    /// Whether an identity is linked to this device's account, so that the player can come back to it after
    /// another account has taken its place.
    static bool IsAccountLinked();

    virtual void SignOut() = 0;
    /// The service's token for the player; empty without a sign-in.
    virtual std::string Token() const = 0;
    /// The player's id at the service.
    virtual std::string MemberId() const = 0;

    /// The account that the identity belongs to, once the backend has answered.
    const std::string& ConnectedUserId() const { return connectedUserId; }
    /// Progress of that account's game, by the keys "HighestSector" and "Dimension". None when there is no
    /// game.
    std::optional<std::string> GetConnctedUserMeta(const std::string& key) const;
    bool IsGameDBUser() const { return isGameDBUser; }
    /// Fetches the savegame files of an account that is older than the game's database; none when the backend
    /// refuses.
    RequestQueue::Id SyncFiles(engine::Callback<NimbraSavegameService::Files> callback);

    bool HasAccountConflict() const { return hasAccountConflict; }
    void ClearAccountConflict() { hasAccountConflict = false; }
    /// Raised when there is a conflict, and when it has gone, for example because the player signed out.
    engine::Event<> AccountConflict;

protected:
    /// The names that the backend's requests use for this kind of identity.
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
    void UpdateSavedLink() const;
    void SetConflict(bool isThere);

    /// Raised when an identity of either kind was linked to this device's account.
    static inline engine::Event<> Linked;

    const Words words;
    bool initialized = false;
    std::string connectedUserId;
    std::map<std::string, std::string> connectUserMeta;
    bool isGameDBUser = false;
    bool hasAccountConflict = false;
    RequestQueue::Id request = 0;  // the latest one; earlier ones are cancelled
};

}  // namespace velmora
