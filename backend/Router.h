#pragma once

// Routes the HTTP requests of the players' devices to the services. A service registers its paths and, for
// each value of the form field "action", the function that answers it:
//
//     router.Post("/v2/auth", this, {{"register", &Accounts::Register}, {"login_password",
//     &Accounts::LogIn}});

#include <httplib.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>

#include "backend/Sqlite.h"
#include "engine/Json.h"

namespace velmora::backend {

/// The fields of a request, and where it came from.
struct Form {
    std::map<std::string, std::string> fields;
    std::string caller;      // the client's IP address, or its IPv6 network
    std::string ownAddress;  // the backend's address as the client sees it: "https://play.example:443"
};
/// The field's value; empty when the field is missing.
const std::string& Field(const Form& form, const char* name);

/// The URL path at which everybody can download the files of the public folder.
inline constexpr const char* kPublicPath = "/starward-drift-assets";

struct Answer {
    Answer(const engine::Json& content) : text(content.Write()), type("application/json") {}
    Answer(std::string text, const char* type) : text(std::move(text)), type(type) {}

    std::string text;
    const char* type;
};

/// An error response with a code that the game understands. Services throw it.
struct Refused {
    const char* word;
    int status = 400;
};
/// The HTTP status for an unknown session, token or password: the device has to log in again.
inline constexpr int kUnknownCaller = 401;
inline constexpr Refused kInvalid{"ERR_VALIDATION"};

/// Throws kInvalid when the field holds anything but one number.
template <class Number>
Number NumberIn(const Form& form, const char* name);

/// Handles each request in a turn of its own (Database::RunLocked), so services need no locks.
class Router {
public:
    /// Creates the public folder when it is missing. If there is an owner's secret, only requests that carry
    /// it are answered; otherwise those of all clients that don't send too many (Turns.h).
    Router(httplib::Server& server, Database& database, const std::string& publicFolder,
           const std::string& ownersSecret);

    template <class Service>
    using Action = Answer (std::type_identity_t<Service>::*)(const Form&);

    /// Several services may share a path.
    template <class Service>
    void Post(const std::string& path, Service* service,
              const std::map<std::string, Action<Service>>& actions) {
        for (const auto& [name, action] : actions)
            HandlersAt(path)[name] = [service, action = action](const Form& form) {
                return (service->*action)(form);
            };
    }
    /// The fields are the URL's query parameters. If the path has a group, as in "/picture/([0-9]+)", its
    /// match is the field "id".
    template <class Service>
    void Get(const std::string& path, Service* service, Action<Service> action) {
        AddGet(path, [service, action](const Form& form) { return (service->*action)(form); });
    }

private:
    using Handler = std::function<Answer(const Form&)>;
    using Handlers = std::map<std::string, Handler>;
    /// The functions of a path, by the value of "action".
    Handlers& HandlersAt(const std::string& path);
    void AddGet(const std::string& path, Handler handler);

    httplib::Server& server;
    Database& database;
    std::map<std::string, std::shared_ptr<Handlers>> paths;
};

}  // namespace velmora::backend
