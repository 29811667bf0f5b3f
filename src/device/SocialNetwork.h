#pragma once

// The social network's library: it signs the player in, and gives his token and the address of his profile.

#include <optional>
#include <string>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

class SocialNetwork {
public:
    struct Token {
        std::string text, userId;
    };

    virtual ~SocialNetwork() = default;
    /// None on a device without it.
    static inline engine::Ref<SocialNetwork> Current;

    virtual void Initialize(engine::Callback<> done) = 0;
    virtual bool IsInitialized() const = 0;

    /// Asks the player. Answers once, with whether he is signed in now.
    virtual void LogIn(const std::vector<std::string>& permissions, engine::Callback<bool> answer) = 0;
    virtual void LogOut() = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual std::optional<Token> CurrentToken() const = 0;

    /// The address below which each player has a name and a picture.
    virtual std::string GraphEndpoint() const = 0;
    /// Whether the network's own app is on this device.
    virtual bool IsAppInstalled() const = 0;
};

}  // namespace velmora
