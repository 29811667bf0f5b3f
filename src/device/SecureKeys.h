#pragma once

// The device's safe place for a key of its own. It turns a secret into a text that only this installation can
// open again, so that secrets can lie in ordinary files.

#include <optional>
#include <string>

namespace velmora {

class SecureKeys {
public:
    virtual ~SecureKeys() = default;

    /// None when there is no key and none can be made. The same secret gives another text each time.
    virtual std::optional<std::string> Protect(const std::string& secret) = 0;
    /// None when the text was made with another key, or was changed.
    virtual std::optional<std::string> Open(const std::string& text) = 0;

    static SecureKeys& Instance();
};

/// On a desktop the key lies in the data folder, in files that nobody but their owner can read. There are
/// two, since all secrets, the player's account among them, are lost with it.
class DesktopSecureKeys : public SecureKeys {
public:
    static constexpr const char *kKeyFile = "installation.key", *kSecondFile = "installation-copy.key";

    std::optional<std::string> Protect(const std::string& secret) override;
    std::optional<std::string> Open(const std::string& text) override;
};

}  // namespace velmora
