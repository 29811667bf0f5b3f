#pragma once

// Sends requests to one server, one at a time and in order, and passes each response to the request's
// callback, errors included. If the server itself hasn't answered (WebRequest::IsRetryable), the same
// request is sent again after a pause that grows.

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "engine/Instant.h"
#include "engine/web/Web.h"
#include "online/requests/Reply.h"

namespace velmora {

class RequestQueue {
public:
    /// Zero is no request.
    using Id = uint64_t;
    using AnswerCallback = engine::Callback<int, const std::string&>;  // status and text
    /// Returns the next pause between two attempts, given the last one.
    using GrowPause = float (*)(float seconds);

    RequestQueue(std::string url, GrowPause growPause) : url(std::move(url)), growPause(growPause) {}

    const std::string& URL() const { return url; }
    /// Without an address, requests wait.
    void SetURL(std::string address) { url = std::move(address); }

    // The path continues the address, and may carry a query. A form is posted; without fields it is a GET.

    /// Hands the reply to a member function of the object, if that still lives then.
    template <class T, class Answer>
    Id Send(std::string path, engine::WebForm form, T* object, void (T::*onReply)(const Reply<Answer>&)) {
        return Send<Answer>(std::move(path), std::move(form), object,
                            [=](const Reply<Answer>& reply) { (object->*onReply)(reply); });
    }
    /// The same for a lambda: Send<VersionResponse>(path, form, this, [](const auto& reply) { ... }).
    template <class Answer, class T, class F>
    Id Send(std::string path, engine::WebForm form, T* owner, F onReply) {
        return QueueRequest(std::move(path), std::move(form),
                            AnswerCallback::Do(owner, [onReply](int status, const std::string& text) {
                                onReply(ReadReply<Answer>(status, text));
                            }));
    }
    Id QueueRequest(std::string path, engine::WebForm form, AnswerCallback callback);
    Id QueueRawRequest(std::string path, std::string bytes, AnswerCallback callback);

    /// Whether the request is waiting, or was sent and has no response yet.
    bool IsPending(Id id) const;
    /// The request's callback is never called.
    void CancelRequest(Id id);
    void ClearQueue();

    /// Once a frame.
    void CheckRequests(float frameSeconds);

    /// How far the device's clock is ahead of the server's, also if it was changed since the last response.
    /// Zero before the first response.
    engine::TimeSpan ServerTimeDiff() const;
    /// The server's time, for timestamps that the server has written or will check.
    engine::DateTime ServerUtcNow() const { return engine::TheClock().UtcNow() - ServerTimeDiff(); }
    /// Whether the device's clock differs from the server's by less than a quarter of an hour.
    bool IsClockRight() const {
        const engine::TimeSpan wrong = ServerTimeDiff();
        return std::max(wrong, -wrong) < engine::TimeSpan::FromMinutes(15);
    }
    /// When the server last sent its time.
    engine::Instant ServerHeardAt() const { return serverHeardAt; }

private:
    struct Entry {
        Id id = 0;
        std::string path;
        engine::WebForm form;
        std::optional<std::string> bytes;
        AnswerCallback callback;
        bool isCancelled = false;

        const char* Method() const { return bytes || !form.empty() ? "POST " : "GET "; }
        /// For the log, without the query, which may contain secrets.
        std::string PlainPath() const { return path.substr(0, path.find('?')); }
    };

    Id Add(Entry entry);
    void SendNext();
    void TakeAnswer();
    void UpdateServerTime(const engine::WebRequest& answer);

    std::string url;
    GrowPause growPause;
    Id lastId = 0;
    std::deque<Entry> waiting;
    Entry current;
    std::shared_ptr<engine::WebRequest> onTheWire;  // of the current request
    float pause = 0;
    float nextPause = kFirstPause;
    engine::DateTime serverTime;  // UTC, at serverHeardAt
    engine::Instant serverHeardAt;

    static constexpr float kFirstPause = 10;
};

}  // namespace velmora
