/*
 * Only the first Initialize resumes the pass; done is called at once, without waiting for the
 * backend to check the token.
 */
#include "device/DesktopSocialNetwork.h"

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

}  // namespace velmora
