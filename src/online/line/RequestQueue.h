#pragma once

// Sends requests to one server, one at a time and in their order, and hands each answer to the one who asked.
// A request that got no answer, or a gateway's in the server's place, is sent again as it is, after a pause
// that grows. Every other answer reaches the caller, errors included.

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "engine/Instant.h"
#include "engine/web/Web.h"
#include "online/line/Request.h"

namespace velmora {

class RequestQueue {
public:
    /// Zero is no request.
    using Id = uint64_t;
    using AnswerCallback = engine::Callback<int, const std::string&>;  // status and text
    /// How long to wait before the attempt after the next.
    using GrowPause = float (*)(float seconds);

    RequestQueue(std::string url, GrowPause growPause) : url(std::move(url)), growPause(growPause) {}

    const std::string& URL() const { return url; }
    /// Without an address, requests wait.
    void SetURL(std::string address) { url = std::move(address); }

    template <class Answer>
    Id Send(const Request<Answer>& request) {
        return QueueRequest(
            request.path, request.form,
            AnswerCallback::Do([callback = request.callback](int status, const std::string& text) {
                callback(ReadReply<Answer>(status, text));
            }));
    }
    Id QueueRequest(std::string path, engine::WebForm form, AnswerCallback callback);
    Id QueueRawRequest(std::string path, std::string bytes, AnswerCallback callback);

    /// Waiting, or on its way.
    bool IsPending(Id id) const;
    /// Its answer is never delivered.
    void CancelRequest(Id id);
    void ClearQueue();

    /// Once a frame.
    void CheckRequests(float frameSeconds);

    /// How far the device's clock is ahead of the server's, also when it was set since the last answer. None
    /// before the first one.
    engine::TimeSpan ServerTimeDiff() const;
    /// The server's time, for what it has dated.
    engine::DateTime ServerUtcNow() const { return engine::TheClock().UtcNow() - ServerTimeDiff(); }
    /// As far as the backend knows.
    bool IsClockRight() const {
        const engine::TimeSpan wrong = ServerTimeDiff();
        return std::max(wrong, -wrong) < engine::TimeSpan::FromMinutes(15);
    }
    /// When the server last told its time.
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
        /// For the log: what stands behind the question mark is nobody's business.
        std::string PlainPath() const { return path.substr(0, path.find('?')); }
    };

    Id Add(Entry entry);
    void SendNext();
    void TakeAnswer();
    void LearnTime(const engine::WebRequest& answer);

    std::string url;
    GrowPause growPause;
    Id lastId = 0;
    std::deque<Entry> waiting;
    Entry current;
    std::shared_ptr<engine::WebRequest> onTheWire;  // of the current request
    float pause = 0;
    float nextPause = kFirstPause;
    engine::DateTime serverTime;  // UTC, as it was told then
    engine::Instant serverHeardAt;

    static constexpr float kFirstPause = 10;
};

}  // namespace velmora
