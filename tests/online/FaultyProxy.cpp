/*
 * Stands between the game and the backend as an HTTP server which records each request and then
 * decides how it ends. A matching canned answer comes first; without one, the next fault of the
 * list is taken, and the request is refused, broken off, answered without end or forwarded to the
 * backend. The test's thread sets up answers and faults while the server's thread uses them up, so
 * they are shared under one mutex. Neither forwarding nor `beforeEach` runs under it. ConnectTo()
 * has to name the backend before a request is forwarded.
 */
#include "online/FaultyProxy.h"

#include <utility>

#include "engine/web/Web.h"

namespace {

/// What TaskQueue::enqueue returns: whether it takes one more task, or nothing in older versions of the
/// library.
using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

/// Announces content and sends none, so that the client sees a broken connection.
void BreakOff(httplib::Response& response) {
    response.status = 200;
    // After a lost answer, Forward() has already filled the body.
    response.body.clear();
    response.set_content_provider(100, "text/plain",
                                  [](size_t, size_t, httplib::DataSink&) { return false; });
}

void AnswerForEver(httplib::Response& response) {
    response.status = 200;
    response.set_chunked_content_provider("application/json", [](size_t, httplib::DataSink& sink) {
        // 1 MiB per call, and the end is never announced: this goes on until the client hangs up
        // and the write fails.
        static const std::string part(1 << 20, '[');
        return sink.write(part.data(), part.size());
    });
}

}  // namespace

httplib::Client ClientOf(const std::string& address) {
    // Cuts off "/live", as the targets of the requests already contain it.
    httplib::Client client(engine::WithoutCredentials(address.substr(0, address.rfind('/'))));
    const size_t name = address.find("//") + 2, password = address.find(':', name) + 1;
    const size_t end = address.find('@');
    if (end != std::string::npos)
        client.set_basic_auth(address.substr(name, password - 1 - name),
                              address.substr(password, end - password));
    return client;
}

FaultyProxy::FaultyProxy() {
    // On a busy machine, to wake another thread for each request takes longer than everything else.
    struct SameThread : httplib::TaskQueue {
        // The cast also fits where enqueue returns nothing. Requests are handled one after
        // another.
        Taken enqueue(std::function<void()> task) override { return task(), Taken(true); }
        void shutdown() override {}
    };
    server.new_task_queue = [] { return new SameThread; };
    server.Get(".*", [this](const auto& request, auto& response) { Pass(request, {}, response); });
    server.Post(".*", [this](const auto& request, auto& response, const httplib::ContentReader& content) {
        std::string body;
        content([&](const char* data, size_t size) { return body.append(data, size), true; });
        Pass(request, body, response);
    });
    running.emplace(server);
}

void FaultyProxy::ConnectTo(std::string address) {
    const std::lock_guard lock(mutex);
    backend = std::move(address);
}

void FaultyProxy::Expect(std::deque<Fault> list) {
    const std::lock_guard lock(mutex);
    faults = std::move(list);
}

void FaultyProxy::Answer(const std::string& path, int status, const std::string& text,
                         const std::string& action) {
    const std::lock_guard lock(mutex);
    // "create" becomes "action=create", as it stands in the body. A bare "action=" means any
    // request to that path.
    answers.push_back({path, status, text, "action=" + action});
}

std::vector<FaultyProxy::Exchange> FaultyProxy::Heard() const {
    const std::lock_guard lock(mutex);
    return heard;
}

void FaultyProxy::Pass(const httplib::Request& request, const std::string& body,
                       httplib::Response& response) {
    Fault fault = Fault::None;
    {
        const std::lock_guard lock(mutex);
        heard.push_back({request.target, body});
        // Takes the oldest match. It uses up no fault and doesn't call `beforeEach`.
        const auto canned = std::find_if(answers.begin(), answers.end(), [&](const Canned& answer) {
            return request.path.ends_with(answer.path) &&
                   (answer.action == "action=" || body.find(answer.action) != std::string::npos);
        });
        if (canned != answers.end()) {
            response.status = canned->status;
            response.set_content(canned->text, "text/plain");
            answers.erase(canned);
            return;
        }
        if (!faults.empty()) fault = faults.front(), faults.pop_front();
    }
    // Called without the lock, as the function may use Count(), which takes it again.
    if (beforeEach) beforeEach();
    if (fault == Fault::Stumble) {
        response.status = 500;
        response.set_content("ERR_INTERNAL", "text/plain");
        return;
    }
    if (fault == Fault::Timeout || fault == Fault::Busy) {
        response.status = fault == Fault::Busy ? 429 : 504;
        response.set_content("<html>A gateway's own page</html>", "text/html");
        return;
    }
    if (fault == Fault::Endless) return AnswerForEver(response);
    if (fault == Fault::Twice) Forward(request, body, response);
    // The order decides: Cut is asked before anything is forwarded, LostAnswer after the backend
    // has got the request.
    if (fault == Fault::Cut || !Forward(request, body, response) || fault == Fault::LostAnswer)
        BreakOff(response);
}

bool FaultyProxy::Forward(const httplib::Request& request, const std::string& body,
                          httplib::Response& response) {
    std::string address;
    {
        const std::lock_guard lock(mutex);
        address = backend;
    }
    httplib::Client client = ClientOf(address);
    client.set_read_timeout(60);
    const auto type = request.get_header_value("Content-Type");
    // The backend builds the addresses of its files from the Host header, so that they lead through this
    // proxy, too.
    const httplib::Headers headers = {{"Host", request.get_header_value("Host")}};
    const auto answer = request.method == "GET" ? client.Get(request.target, headers)
                                                : client.Post(request.target, headers, body, type);
    if (!answer) return false;
    response.status = answer->status;
    response.set_header("Date", answer->get_header_value("Date"));
    response.body.clear();
    response.set_content(answer->body, "text/plain");
    return true;
}
