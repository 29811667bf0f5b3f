#pragma once

// What the players' devices and the backend's services say to each other. A service names the paths that it
// answers, and the word in the field "action" that leads to each of its functions:
//
//     line.Post("/v2/auth", this, {{"register", &Accounts::Register}, {"login_password", &Accounts::LogIn}});

#include <httplib.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>

#include "backend/Sqlite.h"
#include "engine/Json.h"

namespace velmora::backend {

/// What a device asks with.
struct Form {
    std::map<std::string, std::string> fields;
    std::string caller;      // from which address, or network
    std::string ownAddress;  // where it has reached the backend: "https://play.example:443"
};
/// Any field may be missing, and reads as an empty one.
const std::string& Field(const Form& form, const char* name);

/// Where everybody finds the files of the public folder.
inline constexpr const char* kPublicPath = "/starward-drift-assets";

struct Answer {
    Answer(const engine::Json& content) : text(content.Write()), type("application/json") {}
    Answer(std::string text, const char* type) : text(std::move(text)), type(type) {}

    std::string text;
    const char* type;
};

/// A refusal, with the word that the game understands. Services throw it.
struct Refused {
    const char* word;
    int status = 400;
};
/// The device has to show anew who it is.
inline constexpr int kUnknownCaller = 401;
inline constexpr Refused kInvalid{"ERR_VALIDATION"};

/// Throws kInvalid when the field holds anything but one number.
template <class Number>
Number NumberIn(const Form& form, const char* name);

/// Each answer is given in a turn of its own at the database.
class Line {
public:
    /// The public folder is made when it is missing. Where there is an owner, only who shows the secret is
    /// answered; elsewhere everybody is who doesn't ask too much (Turns.h).
    Line(httplib::Server& server, Database& database, const std::string& publicFolder,
         const std::string& ownersSecret);

    template <class Service>
    using Action = Answer (std::type_identity_t<Service>::*)(const Form&);

    /// Several services may share a path.
    template <class Service>
    void Post(const std::string& path, Service* service,
              const std::map<std::string, Action<Service>>& actions) {
        for (const auto& [name, action] : actions)
            WorksAt(path)[name] = [service, action = action](const Form& form) {
                return (service->*action)(form);
            };
    }
    /// The fields stand in the address. What the path leaves open, as in "/picture/([0-9]+)", is the field
    /// "id".
    template <class Service>
    void Get(const std::string& path, Service* service, Action<Service> action) {
        AddGet(path, [service, action](const Form& form) { return (service->*action)(form); });
    }

private:
    using Work = std::function<Answer(const Form&)>;
    using Works = std::map<std::string, Work>;
    /// By the word in "action".
    Works& WorksAt(const std::string& path);
    void AddGet(const std::string& path, Work work);

    httplib::Server& server;
    Database& database;
    std::map<std::string, std::shared_ptr<Works>> paths;
};

}  // namespace velmora::backend
