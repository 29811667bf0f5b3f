#pragma once

// The line between a game and its backend, which fails when a test wants it to.

#include <httplib.h>

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// Speaks to the backend as a game does. A login may stand in its address.
httplib::Client ClientOf(const std::string& address);

class FaultyLine {
public:
    enum class Fault {
        None,
        Cut,         // the request never arrives
        LostAnswer,  // it arrives, but nobody hears of it
        Twice,       // it arrives two times
        Timeout,     // a gateway answers in the backend's place
        Busy,        // it turns the request away, since there are too many
        Stumble,     // the backend has troubles of its own
        Endless,     // the answer never ends
    };
    struct Exchange {
        std::string path, body;
    };

    FaultyLine();
    ~FaultyLine();

    /// With a login, like that of the player's own backend.
    std::string Address() const {
        return "http://" + std::string(kLogin) + "127.0.0.1:" + std::to_string(port) + "/live";
    }
    static constexpr const char* kLogin = "player:line-secret@";
    /// Where the requests go: "http://127.0.0.1:1234/live".
    void ConnectTo(std::string backend);

    /// What happens to the next requests; none when the list is at its end.
    void Expect(std::deque<Fault> faults);
    /// Answers the next request of that path in the backend's place; or the next one with that action.
    void Answer(const std::string& path, int status, const std::string& text, const std::string& action = {});
    /// Called, on the line's own thread, before each request goes on.
    std::function<void()> beforeEach;

    std::vector<Exchange> Heard() const;
    int Count() const { return static_cast<int>(Heard().size()); }

private:
    struct Canned {
        std::string path;
        int status;
        std::string text, action;
    };
    void Pass(const httplib::Request& request, const std::string& body, httplib::Response& response);
    bool Forward(const httplib::Request& request, const std::string& body, httplib::Response& response);

    mutable std::mutex mutex;
    std::string backend;
    std::deque<Fault> faults;
    std::vector<Canned> answers;
    std::vector<Exchange> heard;
    httplib::Server server;
    int port;
    std::thread thread;
};
