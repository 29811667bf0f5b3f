#include "backend/Line.h"

#include <charconv>
#include <condition_variable>
#include <cstdint>
#include <ctime>
#include <filesystem>
#include <mutex>
#include <string_view>
#include <system_error>
#include <thread>
#include <variant>

#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora::backend {

namespace {

constexpr const char* kBase = "/live";
constexpr size_t kLargestRequest = 8 << 20;
constexpr double kLongestRequest = 60;  // seconds

/// A thread for each player who is connected: whoever sends slowly, or nothing, keeps nobody waiting.
class ThreadForEach : public httplib::TaskQueue {
public:
    void enqueue(std::function<void()> answer) override {
        constexpr int kMost = 500;
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return busy < kMost; });
        ++busy;
        lock.unlock();
        const auto work = [this, answer = std::move(answer)] {
            answer();
            const std::lock_guard ended(mutex);
            --busy;
            changed.notify_all();
        };
        try {
            std::thread(work).detach();
        } catch (const std::system_error&) {
            work();  // the system has no thread left: the next one has to wait
        }
    }
    void shutdown() override {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return busy == 0; });
    }

private:
    std::mutex mutex;
    std::condition_variable changed;
    int busy = 0;
};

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

Form ReadForm(std::string_view body) {
    Form form;
    while (!body.empty()) {
        const std::string_view field = body.substr(0, body.find('&'));
        const size_t equals = std::min(field.find('='), field.size());
        form[Unescape(field.substr(0, equals))] = Unescape(field.substr(std::min(equals + 1, field.size())));
        body.remove_prefix(std::min(field.size() + 1, body.size()));
    }
    return form;
}

std::string HttpDate() {
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    gmtime_r(&now, &parts);
    char text[40];
    std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &parts);
    return text;
}

std::string AddressFor(const httplib::Request& request, const httplib::Server& server) {
    const bool isSafe = dynamic_cast<const httplib::SSLServer*>(&server);
    return (isSafe ? "https://" : "http://") + request.get_header_value("Host") + kBase;
}

void Refuse(httplib::Response& response, const Refused& refused) {
    response.status = refused.status;
    response.set_content(refused.word, "text/plain");
}

void Give(httplib::Response& response, Database& database, const std::function<Answer()>& work) {
    const auto attempt = [&]() -> std::variant<Answer, Refused> {
        try {
            return work();
        } catch (const Refused& refused) {
            return refused;
        }
    };
    try {
        const auto outcome = database.TakeTurn(attempt);
        if (const auto* refused = std::get_if<Refused>(&outcome)) return Refuse(response, *refused);
        const Answer& answer = std::get<Answer>(outcome);
        response.set_content(answer.text, answer.type);
    } catch (const std::exception& fault) {
        engine::LogError(fault.what());
        Refuse(response, {"ERR_INTERNAL", 500});
    }
}

}  // namespace

const std::string& Field(const Form& form, const char* name) {
    static const std::string none;
    const auto found = form.find(name);
    return found == form.end() ? none : found->second;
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

Line::Line(httplib::Server& server, Database& database) : server(server), database(database) {
    server.set_payload_max_length(kLargestRequest);
    // A player who is connected but says nothing must not keep others waiting.
    server.set_keep_alive_max_count(1);
    server.set_read_timeout(5);
    server.new_task_queue = [] { return new ThreadForEach; };
    server.set_post_routing_handler([](const httplib::Request&, httplib::Response& response) {
        response.set_header("Date", HttpDate());
    });
}

void Line::GiveFiles(const std::string& publicFolder) {
    std::filesystem::create_directories(publicFolder);
    server.set_mount_point(std::string(kBase) + kPublicPath, publicFolder);
}

Line::Works& Line::WorksAt(const std::string& path) {
    auto& works = paths[path];
    if (works) return *works;
    works = std::make_shared<Works>();
    server.Post(kBase + path,
                [&database = database, works = works](const httplib::Request&, httplib::Response& response,
                                                      const httplib::ContentReader& content) {
                    std::string body;
                    const double latest = engine::TheClock().SinceStart() + kLongestRequest;
                    const bool isWhole = content([&](const char* data, size_t size) {
                        body.append(data, size);
                        return body.size() <= kLargestRequest && engine::TheClock().SinceStart() < latest;
                    });
                    if (!isWhole) return;
                    const Form form = ReadForm(body);
                    const auto work = works->find(Field(form, "action"));
                    if (work == works->end()) return Refuse(response, {"ERR_UNKNOWN_ACTION"});
                    Give(response, database, [&] { return work->second(form); });
                });
    return *works;
}

void Line::AddGet(const std::string& path, Work work) {
    server.Get(kBase + path, [&server = server, &database = database, work = std::move(work)](
                                 const httplib::Request& request, httplib::Response& response) {
        Form form(request.params.begin(), request.params.end());
        if (request.matches.size() > 1) form["id"] = request.matches[1];
        form[kOwnAddress] = AddressFor(request, server);
        Give(response, database, [&] { return work(form); });
    });
}

}  // namespace velmora::backend
