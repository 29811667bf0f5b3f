/*
 * Signs a player in at the backend and keeps the sign-in across starts. SignIn opens the window,
 * OnAnswer posts what was entered, and OnReply either shows a fault, so that the player can try
 * again, or stores the new holder and ends. Resume accepts the stored holder at once, and drops it
 * only when the backend rejects its token. A callback that is still unanswered marks a sign-in in
 * progress.
 */
#include "device/PilotPass.h"

#include <utility>

#include "device/SecureKeys.h"
#include "engine/Fields.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

namespace velmora {

using engine::Json;
using engine::WebRequest;

namespace {

PassFault FaultIn(const WebRequest& reply) {
    static const std::pair<const char*, PassFault> words[] = {
        {"ERR_CREDENTIALS", PassFault::WrongPassword},
        {"ERR_NAME_TAKEN", PassFault::NameTaken},
        {"ERR_NAME", PassFault::BadName},
        {"ERR_PASSWORD", PassFault::ShortPassword},
        {"ERR_TOO_MANY_TRIES", PassFault::TooManyTries}};
    for (const auto& [word, fault] : words)
        if (reply.Text() == word) return fault;
    // Any other text ends here, such as a 200 reply whose JSON lacks the token or id.
    return PassFault::NoAnswer;
}

}  // namespace

std::shared_ptr<WebRequest> PilotPass::Ask(engine::WebForm form) const {
    form.emplace_back("door", door);
    return engine::Web::Current().PostForm(Backend + "/v2/pass", form);
}

// ---- asking the player ----

void PilotPass::SignIn(engine::Callback<bool> callback) {
    // A second SignIn during the first is answered at once with the current state; the first
    // callback keeps waiting.
    if (IsAsking() || !PassWindow::Current) return callback(IsSignedIn());
    answer = std::move(callback);
    if (!PassWindow::Current->Open(engine::Callback<const PassAnswer&>::Of<&PilotPass::OnAnswer>(this)))
        std::exchange(answer, {})(IsSignedIn());
}

void PilotPass::OnAnswer(const PassAnswer& given) {
    if (!IsAsking()) return;
    // Giving up doesn't sign out a player who was signed in before: the answer is then true.
    if (given.wish == PassWish::None) return End(IsSignedIn());
    request = Ask({{"action", given.wish == PassWish::Create ? "create" : "signIn"},
                   {"name", given.name},
                   {"password", given.password}});
    request->Done.Add<&PilotPass::OnReply>(this);
}

void PilotPass::OnReply(const WebRequest& reply) {
    const auto json = reply.Status() == 200 ? Json::Parse(reply.Text()) : std::nullopt;
    Holder signedIn;
    if (json) engine::ReadRecord(signedIn, *json);
    if (signedIn.token.empty() || signedIn.id.empty()) {
        if (PassWindow::Current) PassWindow::Current->ShowFault(FaultIn(reply));
        return;
    }
    holder = std::move(signedIn);
    Keep();
    End(true);
}

/// Takes the callback out first: closing the window may call OnAnswer again, which must do nothing then.
void PilotPass::End(bool isSignedIn) {
    request = nullptr;
    const auto callback = std::exchange(answer, {});
    if (PassWindow::Current) PassWindow::Current->Close();
    // Comes last, when the answer is cleared, so the callback can already start another SignIn.
    callback(isSignedIn);
}

// ---- without asking ----

void PilotPass::Resume() {
    if (!IsSignedIn()) Load();
    // During a sign-in the request belongs to the window, and a resume would replace it.
    if (!IsSignedIn() || Backend.empty() || IsAsking()) return;
    request = Ask({{"action", "resume"}, {"token", holder.token}});
    request->Done.Add<&PilotPass::OnResumed>(this);
}

void PilotPass::Load() {
    // If the file can't be read, opened or parsed, the token stays empty and Resume asks nothing.
    const auto kept = engine::ReadFile(engine::TheFiles(), FileName());
    const auto text = kept ? SecureKeys::Instance().Open(std::string(engine::AsText(*kept))) : std::nullopt;
    const auto json = text ? Json::Parse(*text) : std::nullopt;
    if (json) engine::ReadRecord(holder, *json);
}

void PilotPass::OnResumed(const WebRequest& reply) {
    if (reply.Status() != 401) return;  // the player stays signed in, also without a response
    holder = {};
    engine::EraseFile(engine::TheFiles(), FileName());
    Refused();
}

void PilotPass::SignOut() {
    if (!IsSignedIn()) return;
    // Must come before the holder is cleared, which empties the token. The reply isn't listened
    // to: the player is signed out here whatever the backend says.
    request = Ask({{"action", "signOut"}, {"token", holder.token}});
    holder = {};
    engine::EraseFile(engine::TheFiles(), FileName());
}

void PilotPass::Keep() const {
    const auto text = SecureKeys::Instance().Protect(engine::WriteRecord(holder).Write());
    if (!text || !engine::ReplaceFile(engine::TheFiles(), FileName(), engine::BytesOf(*text)))
        engine::LogWarning("The sign-in can't be stored: the player will have to sign in again");
}

}  // namespace velmora
