#pragma once

// Runs an HTTP server on a thread of its own, at a free port of this machine, until the end of its scope. The
// server's handlers are registered before.

#include <httplib.h>

#include <thread>

class ServerThread {
public:
    explicit ServerThread(httplib::Server& server) : server(server) {
        server.set_keep_alive_max_count(1);  // so that it stops at once
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([&server] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();  // before that, it can't be stopped
    }
    ~ServerThread() {
        server.stop();
        thread.join();
    }
    ServerThread(const ServerThread&) = delete;
    ServerThread& operator=(const ServerThread&) = delete;

    int Port() const { return port; }

private:
    httplib::Server& server;
    int port;
    std::thread thread;
};
