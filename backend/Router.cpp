#include "backend/Router.h"

#include <arpa/inet.h>

#include <charconv>
#include <cstdint>
#include <ctime>
#include <filesystem>
#include <string_view>
#include <utility>

#include "backend/Secrets.h"
#include "engine/Digests.h"
#include "engine/Log.h"

namespace velmora::backend {

namespace {

constexpr const char* kBase = "/live";
constexpr size_t kLargestRequest = 400 << 10;  // a whole game, in Base64
constexpr size_t kMostFields = 30;

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        uint8_t byte = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2)
            plain += static_cast<char>(byte), i += 2;
        else
            plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

std::map<std::string, std::string> ReadFields(std::string_view body) {
    std::map<std::string, std::string> fields;
    while (!body.empty() && fields.size() < kMostFields) {
        const std::string_view field = body.substr(0, body.find('&'));
        const size_t equals = std::min(field.find('='), field.size());
        fields[Unescape(field.substr(0, equals))] =
            Unescape(field.substr(std::min(equals + 1, field.size())));
        body.remove_prefix(std::min(field.size() + 1, body.size()));
    }
    return fields;
}

std::string HttpDate() {
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    gmtime_r(&now, &parts);
    char text[40];
    std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &parts);
    return text;
}

/// The client's IP address. A web server in front of the backend adds it to X-Forwarded-For as the last
/// entry; all others can be forged. An IPv6 customer has a whole network of addresses, often hundreds of
/// networks, so only the part that stays the same counts.
std::string CallerOf(const httplib::Request& request) {
    const std::string names = request.get_header_value("X-Forwarded-For");
    const std::string address =
        names.empty() ? request.remote_addr : names.substr(names.find_last_of(", ") + 1);
    in6_addr bytes{};
    constexpr size_t customer = 6;  // of the address's 16 bytes
    if (inet_pton(AF_INET6, address.c_str(), &bytes) != 1) return address;
    return engine::HexText(engine::ByteView(bytes.s6_addr, customer));
}

Form FormOf(const httplib::Request& request, std::map<std::string, std::string> fields) {
    const bool isSafe = request.get_header_value("X-Forwarded-Proto") == "https";
    return {std::move(fields), CallerOf(request),
            (isSafe ? "https://" : "http://") + request.get_header_value("Host")};
}

void Refuse(httplib::Response& response, const Refused& refused) {
    response.status = refused.status;
    response.set_content(refused.word, "text/plain");
}

/// For the backend of a single player: other users of the machine and web pages in the player's browser can
/// reach it, too, so each request must carry the secret. Published files are for everybody.
bool IsFromOwner(const httplib::Request& request, const std::string& login) {
    return request.path.starts_with(kPublicPath) ||
           ConstantTimeEqual(engine::BytesOf(request.get_header_value("Authorization")),
                             engine::BytesOf(login));
}

/// Lets the service answer in a turn of its own.
void Respond(httplib::Response& response, Database& database, const Form& form,
             const std::function<Answer(const Form&)>& handler) {
    // A refusal is caught within the turn: it, too, may only be sent once all that it tells is safe on the
    // disk.
    const auto answerOrRefuse = [&] {
        try {
            return handler(form);
        } catch (const Refused& refused) {
            response.status = refused.status;
            return Answer(refused.word, "text/plain");
        }
    };
    try {
        const Answer answer = database.RunLocked(answerOrRefuse, form.caller);
        response.set_content(answer.text, answer.type);
    } catch (const std::exception& fault) {
        engine::LogError(fault.what());
        Refuse(response, {"ERR_INTERNAL", 500});
    }
}

}  // namespace

const std::string& Field(const Form& form, const char* name) {
    static const std::string none;
    const auto found = form.fields.find(name);
    return found == form.fields.end() ? none : found->second;
}

template <class Number>
Number NumberIn(const Form& form, const char* name) {
    const std::string& text = Field(form, name);
    Number number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) throw kInvalid;
    return number;
}
template int64_t NumberIn(const Form&, const char*);
template uint64_t NumberIn(const Form&, const char*);

Router::Router(httplib::Server& server, Database& database, const std::string& publicFolder,
               const std::string& ownersSecret)
    : server(server), database(database) {
    std::filesystem::create_directories(publicFolder);
    server.set_payload_max_length(kLargestRequest);
    server.set_mount_point(kPublicPath, publicFolder);
    const std::string login = httplib::make_basic_authentication_header("player", ownersSecret).second;
    const bool hasOwner = !ownersSecret.empty();
    server.set_pre_routing_handler(
        [=, &database](const httplib::Request& request, httplib::Response& response) {
            using enum httplib::Server::HandlerResponse;
            if (hasOwner ? IsFromOwner(request, login) : !database.IsRateLimited(CallerOf(request)))
                return Unhandled;
            Refuse(response, hasOwner ? Refused{"ERR_STRANGER", 403} : Refused{"ERR_BUSY", 429});
            return Handled;
        });
    server.set_post_routing_handler([](const httplib::Request&, httplib::Response& response) {
        response.set_header("Date", HttpDate());
    });
}

Router::Handlers& Router::HandlersAt(const std::string& path) {
    auto& handlers = paths[path];
    if (handlers) return *handlers;
    handlers = std::make_shared<Handlers>();
    server.Post(kBase + path, [&database = database, handlers = handlers](
                                  const httplib::Request& request, httplib::Response& response,
                                  const httplib::ContentReader& content) {
        std::string body;  // the library would read no form that is longer than 8 KB
        if (!content([&](const char* data, size_t size) { return body.append(data, size), true; })) return;
        const Form form = FormOf(request, ReadFields(body));
        const auto handler = handlers->find(Field(form, "action"));
        if (handler == handlers->end()) return Refuse(response, {"ERR_UNKNOWN_ACTION"});
        Respond(response, database, form, handler->second);
    });
    return *handlers;
}

void Router::AddGet(const std::string& path, Handler handler) {
    server.Get(kBase + path, [&database = database, handler = std::move(handler)](
                                 const httplib::Request& request, httplib::Response& response) {
        Form form = FormOf(request, {request.params.begin(), request.params.end()});
        if (request.matches.size() > 1) form.fields["id"] = request.matches[1];
        Respond(response, database, form, handler);
    });
}

}  // namespace velmora::backend
