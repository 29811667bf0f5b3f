#include "backend/Door.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <openssl/ssl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <system_error>
#include <thread>
#include <tuple>
#include <utility>

#include "engine/Digests.h"

namespace velmora::backend {

namespace {

using std::chrono::seconds;
using std::chrono::steady_clock;

constexpr int kMostCalls = 500, kMostOfOneCaller = 150;
constexpr seconds kToAsk(60), kToHear(600);  // an answer may be a whole film

/// Name and port of one of the line's ends. A server for long and short addresses sees the short ones as
/// "::ffff:10.0.0.5".
std::pair<std::string, int> AddressOf(int line, int (*end)(int, sockaddr*, socklen_t*)) {
    sockaddr_storage bytes{};
    auto* address = reinterpret_cast<sockaddr*>(&bytes);
    socklen_t size = sizeof bytes;
    std::array<char, NI_MAXHOST> name{};
    std::array<char, NI_MAXSERV> port{};
    const bool isKnown =
        end(line, address, &size) == 0 && getnameinfo(address, size, name.data(), name.size(), port.data(),
                                                      port.size(), NI_NUMERICHOST | NI_NUMERICSERV) == 0;
    if (!isKnown) return {};
    const std::string_view text = name.data(), shortOne = "::ffff:";
    return {std::string(text.substr(text.starts_with(shortOne) ? shortOne.size() : 0)),
            std::atoi(port.data())};
}

/// Who is here, and until when.
class Calls {
public:
    void Begin(int line) {
        const std::lock_guard lock(mutex);
        EndOldOnes();
        calls[line].end = steady_clock::now() + kToAsk;
    }
    /// Whose line it is. False when that caller has too many others.
    bool Assign(int line, const std::string& address) {
        const std::string caller = CallerOf(address);
        const std::lock_guard lock(mutex);
        const auto isTheirs = [&](const auto& call) { return call.second.caller == caller; };
        if (std::ranges::count_if(calls, isTheirs) >= kMostOfOneCaller) return false;
        calls[line].caller = caller;
        return true;
    }
    void BeginAnswer(int line) {
        const std::lock_guard lock(mutex);
        calls[line].end = steady_clock::now() + kToHear;
    }
    void End(int line) {
        const std::lock_guard lock(mutex);
        calls.erase(line);
    }
    void MakeRoom() {
        const std::lock_guard lock(mutex);
        EndOldOnes();
    }

private:
    struct Call {
        std::string caller;
        steady_clock::time_point end;
    };
    /// Whoever waits for something on such a line hears that it is closed.
    void EndOldOnes() {
        for (const auto& [line, call] : calls)
            if (steady_clock::now() > call.end) shutdown(line, SHUT_RDWR);
    }

    std::mutex mutex;
    std::map<int, Call> calls;
};

class ThreadForEach : public httplib::TaskQueue {
public:
    explicit ThreadForEach(Calls& calls) : calls(calls) {}

    Taken enqueue(std::function<void()> answer) override {
        std::unique_lock lock(mutex);
        while (!changed.wait_for(lock, seconds(1), [this] { return busy < kMostCalls; })) calls.MakeRoom();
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
        return Taken(true);
    }
    void shutdown() override {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return busy == 0; });
    }

private:
    Calls& calls;
    std::mutex mutex;
    std::condition_variable changed;
    int busy = 0;
};

/// With or without encryption. The server has told the system how long each step may take.
class PlayersLine : public httplib::Stream {
public:
    PlayersLine(int line, SSL_CTX* certificate, Calls& calls) : line(line), calls(calls) {
        if (!certificate) return;
        tls.reset(SSL_new(certificate));
        isOpen = tls && SSL_set_fd(tls.get(), line) == 1 && SSL_accept(tls.get()) == 1;
    }
    ~PlayersLine() override {
        if (tls && isOpen) SSL_shutdown(tls.get());
    }
    PlayersLine(const PlayersLine&) = delete;
    PlayersLine& operator=(const PlayersLine&) = delete;

    bool IsOpen() const { return isOpen; }
    bool is_readable() const override { return isOpen; }
    bool is_writable() const override { return isOpen; }

    /// The library asks for a request's head letter by letter, however long it is.
    ssize_t read(char* to, size_t size) override {
        constexpr int longestHead = 16 << 10;
        if (size == 1 && ++letters > longestHead) return Checked(-1);
        if (at == end) {
            at = 0, end = 0;
            const auto count =
                Checked(tls ? SSL_read(tls.get(), buffer.data(), static_cast<int>(buffer.size()))
                            : recv(line, buffer.data(), buffer.size(), 0));
            if (count <= 0) return count;
            end = static_cast<size_t>(count);
        }
        const size_t count = std::min(size, end - at);
        std::copy_n(buffer.data() + at, count, to);
        at += count;
        return static_cast<ssize_t>(count);
    }
    ssize_t write(const char* from, size_t size) override {
        if (!std::exchange(isAnswering, true)) calls.BeginAnswer(line);
        const size_t part = std::min<size_t>(size, 1 << 20);
        return Checked(tls ? SSL_write(tls.get(), from, static_cast<int>(part))
                           : send(line, from, part, MSG_NOSIGNAL));
    }

    void get_remote_ip_and_port(std::string& ip, int& port) const override {
        std::tie(ip, port) = AddressOf(line, getpeername);
    }
    void get_local_ip_and_port(std::string& ip, int& port) const override {
        std::tie(ip, port) = AddressOf(line, getsockname);
    }
    socket_t socket() const override { return line; }

private:
    ssize_t Checked(ssize_t count) {
        isOpen = isOpen && count > 0;
        return count;
    }

    struct Free {
        void operator()(SSL* tls) const { SSL_free(tls); }
    };
    const int line;
    Calls& calls;
    std::unique_ptr<SSL, Free> tls;
    bool isOpen = true, isAnswering = false;
    std::array<char, 4096> buffer;
    size_t at = 0, end = 0;
    int letters = 0;
};

SSL_CTX* CertificateOf(const httplib::Server&) { return nullptr; }
SSL_CTX* CertificateOf(const httplib::SSLServer& server) { return server.ssl_context(); }

template <class Server>
class Door : public Server {
public:
    template <class... Words>
    explicit Door(const std::string& balancer, Words... words) : Server(words...), balancer(balancer) {
        Server::new_task_queue = [this] { return new ThreadForEach(calls); };
        Server::set_read_timeout(5);
    }

private:
    /// The server calls this in the line's own thread.
    bool process_and_close_socket(socket_t socket) override {
        bool isAnswered = false, isClosed = false;
        calls.Begin(socket);
        const std::string address = AddressOf(socket, getpeername).first;
        if (IsBalancer(address) || calls.Assign(socket, address)) {
            PlayersLine line(socket, CertificateOf(*this), calls);
            isAnswered = line.IsOpen() && Answer(line, isClosed);
        }
        calls.End(socket);
        shutdown(socket, SHUT_RDWR);
        close(socket);
        return isAnswered;
    }
    /// Older versions of the library ask the line for both addresses, newer ones want to be told.
    bool Answer(PlayersLine& line, bool& isClosed) {
        const auto prepare = [&](httplib::Request& request) { Prepare(request, line.socket()); };
        if constexpr (requires { Server::process_request(line, true, isClosed, prepare); }) {
            return Server::process_request(line, true, isClosed, prepare);
        } else {
            const auto [caller, callersPort] = AddressOf(line.socket(), getpeername);
            const auto [own, ownPort] = AddressOf(line.socket(), getsockname);
            return Server::process_request(line, caller, callersPort, own, ownPort, true, isClosed, prepare);
        }
    }
    /// A question has been read so far, without what follows its head.
    void Prepare(httplib::Request& request, socket_t socket) {
        request.ranges.clear();  // however many there are, the library would copy them all together
        if (!IsBalancer(request.remote_addr)) return void(request.headers.erase("X-Forwarded-Proto"));
        // The balancer's word is the last one; callers can write others in front of it. With two such lines
        // nobody knows whose is whose.
        const std::string names = request.get_header_value("X-Forwarded-For");
        if (request.get_header_value_count("X-Forwarded-For") == 1)
            request.remote_addr = names.substr(names.find_last_of(", ") + 1);
        if (!calls.Assign(socket, request.remote_addr)) shutdown(socket, SHUT_RDWR);
    }
    bool IsBalancer(const std::string& address) const { return !balancer.empty() && address == balancer; }

    const std::string balancer;
    Calls calls;
};

}  // namespace

std::unique_ptr<httplib::Server> MakeDoor(const std::string& certificate, const std::string& key,
                                          const std::string& balancer) {
    if (certificate.empty()) return std::make_unique<Door<httplib::Server>>(balancer);
    return std::make_unique<Door<httplib::SSLServer>>(balancer, certificate.c_str(), key.c_str());
}

std::string CallerOf(const std::string& address) {
    in6_addr bytes{};
    if (inet_pton(AF_INET6, address.c_str(), &bytes) != 1 || IN6_IS_ADDR_V4MAPPED(&bytes)) return address;
    return engine::HexText(engine::ByteView(bytes.s6_addr, 8));
}

}  // namespace velmora::backend
