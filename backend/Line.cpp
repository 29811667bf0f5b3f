/*
 * Answers the HTTP requests of the devices. The handler set in the constructor sees a request
 * first: it refuses what nobody expects and serves public files itself, so that only known
 * questions reach the routes. A route turns the request into a Form, picks the work (for a POST by
 * its "action" field) and runs it through Database::TakeTurn; the Answer or the refusal becomes
 * the response. The paths and their works are read without a lock while requests are served, so
 * they have to be added before the server starts to listen.
 */
#include "backend/Line.h"

#include <charconv>
#include <cstdint>
#include <ctime>
#include <filesystem>
#include <mutex>
#include <set>
#include <string_view>
#include <utility>
#include <variant>

#include "backend/Door.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora::backend {

namespace {

constexpr const char* kBase = "/live";
constexpr size_t kLargestRequest = 2 << 20;  // a whole game, as a text
constexpr size_t kUsualRequest = 64 << 10;
constexpr size_t kMostFields = 30;
constexpr Refused kNothingThere{"ERR_UNKNOWN", 404};

// Decodes the text of a form: "a%41+b" becomes "aA b". A percent sign that isn't followed by two
// hexadecimal digits stays as it is, so "5%" and "%4g" come out unchanged.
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

/// A request lies in memory as a whole, until it is answered. So of the large ones, which are rare, only some
/// are read at the same time, and few of one caller; the others have to come again.
class Body {
public:
    // The library calls the lambda for each piece that arrives, and stops reading when it returns
    // false, which also makes isWhole false. Up to 64 KiB need no place among the large ones; the
    // piece that exceeds this has to get one, and above 2 MiB reading ends in any case.
    Body(const httplib::ContentReader& content, std::string caller) : caller(std::move(caller)) {
        isWhole = content([this](const char* data, size_t size) {
            text.append(data, size);
            return text.size() <= kLargestRequest && (text.size() <= kUsualRequest || HasRoom());
        });
    }
    ~Body() {
        const std::lock_guard lock(mutex);
        // Erases by iterator, since erasing by key would also give back the places of the caller's
        // other requests.
        if (isLarge) large.erase(large.find(caller));
    }
    // A copy would give back the same place twice.
    Body(const Body&) = delete;
    Body& operator=(const Body&) = delete;

    bool IsWhole() const { return isWhole; }
    std::string_view Text() const { return text; }

private:
    // Takes a place once and keeps it for the pieces that follow. A caller who holds 8 places gets
    // no ninth, even if fewer than 64 are taken altogether.
    bool HasRoom() {
        constexpr size_t most = 64, mostOfOneCaller = 8;
        if (isLarge) return true;
        const std::lock_guard lock(mutex);
        isLarge = large.size() < most && large.count(caller) < mostOfOneCaller;
        if (isLarge) large.insert(caller);
        return isLarge;
    }

    // Shared by the requests of all server threads, so the set is only touched under this lock.
    static inline std::mutex mutex;
    static inline std::multiset<std::string> large;  // whose
    const std::string caller;
    std::string text;
    bool isWhole = false, isLarge = false;
};

// Splits before it decodes, so an escaped "&" or "=" stays part of its value. "a=1&b" gives a the
// value "1" and b an empty one; of fields with the same name the last one counts. Whatever follows
// after 30 different names is ignored.
std::map<std::string, std::string> ReadFields(std::string_view body) {
    std::map<std::string, std::string> fields;
    while (!body.empty() && fields.size() < kMostFields) {
        const std::string_view field = body.substr(0, body.find('&'));
        const size_t equals = std::min(field.find('='), field.size());
        fields[Unescape(field.substr(0, equals))] =
            Unescape(field.substr(std::min(equals + 1, field.size())));
        // Removes the field with its "&"; the last field has none, hence the minimum.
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

Form FormOf(const httplib::Request& request, const httplib::Server& server,
            std::map<std::string, std::string> fields) {
    // Behind a proxy that ends TLS, this server itself speaks plain HTTP, and only the header
    // tells that the device used https.
    const bool isSafe = dynamic_cast<const httplib::SSLServer*>(&server) ||
                        request.get_header_value("X-Forwarded-Proto") == "https";
    return {std::move(fields), CallerOf(request.remote_addr),
            (isSafe ? "https://" : "http://") + request.get_header_value("Host")};
}

void Refuse(httplib::Response& response, const Refused& refused) {
    response.status = refused.status;
    response.set_content(refused.word, "text/plain");
}

/// The library reads whatever follows a question, and keeps it, also where nobody wants it.
bool IsExpected(const httplib::Request& request, const std::set<std::string>& postPaths) {
    if (request.method == "POST") return postPaths.contains(request.path);
    return (request.method == "GET" || request.method == "HEAD") && !request.has_header("Content-Length") &&
           !request.has_header("Transfer-Encoding");
}

/// Piece by piece from the disk: many players may load the same film, and slowly.
void GiveFile(httplib::Response& response, std::shared_ptr<const engine::FolderFiles> files,
              const std::string& name) {
    // An empty file is answered like a missing one.
    const uint64_t size = files->Size(name).value_or(0);
    if (size == 0) return Refuse(response, kNothingThere);
    // Runs after GiveFile has returned, so it owns the name and a share of the files. A file of
    // 150 KiB goes out as 64, 64 and 22 KiB. If a part can't be read any more, false ends the
    // transfer.
    const auto givePart = [files = std::move(files), name](size_t from, size_t left,
                                                           httplib::DataSink& sink) {
        constexpr size_t most = 64 << 10;
        const auto part = files->ReadPart(name, from, std::min(left, most));
        return part && !part->empty() &&
               sink.write(reinterpret_cast<const char*>(part->data()), part->size());
    };
    response.set_content_provider(size, "application/octet-stream", givePart);
}

void Give(httplib::Response& response, Database& database, const Form& form,
          const std::function<Answer(const Form&)>& work) {
    // Hands a refusal through TakeTurn as a value, apart from real faults: those are logged below,
    // and the device only learns ERR_INTERNAL.
    const auto attempt = [&]() -> std::variant<Answer, Refused> {
        try {
            return work(form);
        } catch (const Refused& refused) {
            return refused;
        }
    };
    try {
        const auto outcome = database.TakeTurn(attempt, form.caller);
        if (const auto* refused = std::get_if<Refused>(&outcome)) return Refuse(response, *refused);
        const Answer& answer = std::get<Answer>(outcome);
        response.set_content(answer.text, answer.type);
    } catch (const std::exception& fault) {
        engine::LogError(fault.what());
        Refuse(response, {"ERR_INTERNAL", 500});
    }
}

}  // namespace

// A missing field looks like an empty one. The reference is valid as long as the form.
const std::string& Field(const Form& form, const char* name) {
    static const std::string none;
    const auto found = form.fields.find(name);
    return found == form.fields.end() ? none : found->second;
}

// The whole text must be a number that fits the type: an empty text, "12a", "+5", or "-1" for an
// unsigned one throws kInvalid.
template <class Number>
Number NumberIn(const Form& form, const char* name) {
    const std::string& text = Field(form, name);
    Number number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) throw kInvalid;
    return number;
}
// The template's body is only visible here, so other files can use just these two types.
template int64_t NumberIn(const Form&, const char*);
template uint64_t NumberIn(const Form&, const char*);

Line::Line(httplib::Server& server, Database& database, const std::string& publicFolder)
    : server(server), database(database) {
    std::filesystem::create_directories(publicFolder);
    server.set_payload_max_length(kLargestRequest);
    const auto files = std::make_shared<const engine::FolderFiles>(publicFolder);
    server.set_pre_routing_handler(
        [postPaths = postPaths, files](const httplib::Request& request, httplib::Response& response) {
            // With the slash at the end, a longer name that merely begins like the public path
            // doesn't match.
            static const std::string filesPath = std::string(kPublicPath) + '/';
            // Only web pages say where they come from, and none has anything to ask here.
            if (request.has_header("Origin"))
                Refuse(response, {"ERR_ORIGIN", 403});
            else if (!IsExpected(request, *postPaths))
                Refuse(response, kNothingThere);
            else if (request.path.starts_with(filesPath))
                GiveFile(response, files, request.path.substr(filesPath.size()));
            else
                return httplib::Server::HandlerResponse::Unhandled;
            return httplib::Server::HandlerResponse::Handled;
        });
    server.set_post_routing_handler([](const httplib::Request&, httplib::Response& response) {
        response.set_header("Date", HttpDate());
    });
}

// The first call for a path adds its route, later ones return the same works. The route shares
// them, so it also finds actions that are added after this returns.
Line::Works& Line::WorksAt(const std::string& path) {
    auto& works = paths[path];
    if (works) return *works;
    works = std::make_shared<Works>();
    // Without this, IsExpected would turn away each POST to the path.
    postPaths->insert(kBase + path);
    server.Post(kBase + path, [&server = server, &database = database, works = works](
                                  const httplib::Request& request, httplib::Response& response,
                                  const httplib::ContentReader& content) {
        // Lives until the work is done, and so keeps its place among the large ones until then.
        const Body body(content, CallerOf(request.remote_addr));
        if (!body.IsWhole()) return Refuse(response, {"ERR_TOO_LARGE", 413});
        const Form form = FormOf(request, server, ReadFields(body.Text()));
        const auto work = works->find(Field(form, "action"));
        if (work == works->end()) return Refuse(response, {"ERR_UNKNOWN_ACTION"});
        Give(response, database, form, work->second);
    });
    return *works;
}

void Line::AddGet(const std::string& path, Work work) {
    server.Get(kBase + path, [&server = server, &database = database, work = std::move(work)](
                                 const httplib::Request& request, httplib::Response& response) {
        Form form = FormOf(request, server, {request.params.begin(), request.params.end()});
        // The path may be a pattern: its first group becomes "id", and replaces a parameter of
        // that name.
        if (request.matches.size() > 1) form.fields["id"] = request.matches[1];
        Give(response, database, form, work);
    });
}

}  // namespace velmora::backend
