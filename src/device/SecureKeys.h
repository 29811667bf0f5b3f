#pragma once

// Encrypts secrets with a key that only this installation has, so that they can be stored in ordinary files.

#include <optional>
#include <string>

namespace velmora {

class SecureKeys {
public:
    virtual ~SecureKeys() = default;

    /// None when there is no key and none can be made. The same secret gives a different text each time.
    virtual std::optional<std::string> Protect(const std::string& secret) = 0;
    /// None when the text was made with another key, or was changed.
    virtual std::optional<std::string> Open(const std::string& text) = 0;

    static SecureKeys& Instance();
};

/// On a desktop the key is stored in the data folder, in files that only their owner can read. There are two
/// copies, since without the key all secrets are lost, including the player's account.
class DesktopSecureKeys : public SecureKeys {
public:
    static constexpr const char *kKeyFile = "installation.key", *kSecondFile = "installation-copy.key";

    std::optional<std::string> Protect(const std::string& secret) override;
    std::optional<std::string> Open(const std::string& text) override;
};

}  // namespace velmora
