#include "device/DesktopSocialNetwork.h"

#include <unistd.h>

#include <cstdlib>
#include <string>
#include <utility>

namespace velmora {

void DesktopSocialNetwork::Initialize(engine::Callback<> done) {
    if (!std::exchange(isInitialized, true)) pass.Resume();
    done();
}

std::optional<SocialNetwork::Token> DesktopSocialNetwork::CurrentToken() const {
    if (!pass.IsSignedIn()) return std::nullopt;
    return Token{pass.Owner().token, pass.Owner().id};
}

bool DesktopSocialNetwork::IsAppInstalled() const {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    const std::string own = data && *data ? data : std::string(home ? home : "") + "/.local/share";
    for (const std::string& folder : {own, std::string("/usr/local/share"), std::string("/usr/share")})
        if (access((folder + "/applications/starward-community.desktop").c_str(), F_OK) == 0) return true;
    return false;
}

}  // namespace velmora
