#pragma once

// A proxy between a game and its backend, which fails when a test wants it to.

#include <httplib.h>

#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "support/ServerThread.h"

/// An HTTP client for that address, which may contain a login.
httplib::Client ClientOf(const std::string& address);

class FaultyProxy {
public:
    enum class Fault {
        None,
        Cut,         // the request never arrives
        LostAnswer,  // it arrives, but the response gets lost
        Twice,       // it arrives twice
        Timeout,     // a gateway answers 504 instead of the backend
        Busy,        // a gateway answers 429: too many requests
        Stumble,     // the backend answers 500: an internal error
        Endless,     // the response never ends
    };
    struct Exchange {
        std::string path, body;
    };

    FaultyProxy();

    /// The proxy's address. It contains a login, like that of the player's local backend.
    std::string Address() const {
        return "http://" + std::string(kLogin) + "127.0.0.1:" + std::to_string(running->Port()) + "/live";
    }
    static constexpr const char* kLogin = "player:line-secret@";
    /// Where the requests go: "http://127.0.0.1:1234/live".
    void ConnectTo(std::string backend);

    /// The faults of the next requests, one for each. All later requests succeed.
    void Expect(std::deque<Fault> faults);
    /// Answers the next request to that path, and with that action if one is given, in the backend's place.
    void Answer(const std::string& path, int status, const std::string& text, const std::string& action = {});
    /// Called on the proxy's thread before each request is passed on.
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
    std::optional<ServerThread> running;
};
