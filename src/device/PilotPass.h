#pragma once

// A pilot's pass is a player's account at the backend, with a name and a password. It opens several services,
// here called doors, such as the community. Each door has a token of its own, which is stored encrypted on
// this device; the password isn't stored.

#include <memory>
#include <string>

#include "engine/Callback.h"
#include "engine/web/Web.h"

namespace velmora {

enum class PassWish { None, SignIn, Create };
enum class PassFault { NoAnswer, WrongPassword, NameTaken, BadName, ShortPassword, TooManyTries };

struct PassAnswer {
    PassWish wish = PassWish::None;
    std::string name, password;
};

/// The sign-in window, above everything that the game shows.
class PassWindow {
public:
    virtual ~PassWindow() = default;
    static inline engine::Ref<PassWindow> Current;

    /// After any answer but PassWish::None the window stays open, and waits for ShowFault or Close. False
    /// when the player can't be asked now.
    virtual bool Open(engine::Callback<const PassAnswer&> answer) = 0;
    virtual void ShowFault(PassFault fault) = 0;
    virtual void Close() = 0;
};

class PilotPass : public engine::Living {
public:
    struct Holder {
        std::string id, name, token;
        void Fields(auto& f) { f("id", id), f("name", name), f("token", token); }
    };

    /// The backend's address. Empty: there are no passes.
    static inline std::string Backend;

    explicit PilotPass(std::string door) : door(std::move(door)) {}
    void SetDoor(std::string id) { door = std::move(id); }

    bool IsSignedIn() const { return !holder.token.empty(); }
    bool IsAsking() const { return bool(answer); }
    const Holder& Owner() const { return holder; }

    /// Signs in with the token stored on this device. The backend checks it meanwhile; if it rejects the
    /// token, the player is signed out and Refused is raised.
    void Resume();
    engine::Event<> Refused;
    /// Asks the player. Answers once, with whether he is signed in now.
    void SignIn(engine::Callback<bool> answer);
    void SignOut();

private:
    void OnAnswer(const PassAnswer& given);
    void OnReply(const engine::WebRequest& reply);
    void OnResumed(const engine::WebRequest& reply);
    void End(bool isSignedIn);
    std::shared_ptr<engine::WebRequest> Ask(engine::WebForm form) const;

    std::string FileName() const { return "pass-" + door + ".dat"; }
    void Load();
    void Keep() const;

    std::string door;
    Holder holder;
    engine::Callback<bool> answer;
    std::shared_ptr<engine::WebRequest> request;
};

}  // namespace velmora
