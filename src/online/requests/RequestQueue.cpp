/*
 * Keeps one request on the wire and the rest in a deque. CheckRequests drives it all: it counts
 * down the pause, takes a finished answer and sends the next request. A request that has to be
 * repeated goes back to the front, so later ones can't overtake it. Each answer may also update
 * the server's time.
 */
#include "online/requests/RequestQueue.h"

#include <algorithm>

#include "online/requests/BackendLog.h"

namespace velmora {

using engine::Web;

namespace {

constexpr engine::WebLimits kLimits{.bodyBytes = 16 << 20};  // far more than any answer needs

}  // namespace

RequestQueue::Id RequestQueue::QueueRequest(std::string path, engine::WebForm form, AnswerCallback callback) {
    return Add({++lastId, std::move(path), std::move(form), std::nullopt, std::move(callback)});
}

RequestQueue::Id RequestQueue::QueueRawRequest(std::string path, std::string bytes, AnswerCallback callback) {
    return Add({++lastId, std::move(path), {}, std::move(bytes), std::move(callback)});
}

RequestQueue::Id RequestQueue::Add(Entry entry) {
    waiting.push_back(std::move(entry));
    return waiting.back().id;
}

bool RequestQueue::IsPending(Id id) const {
    // After an answer, current still holds the old id, so the id counts only while onTheWire is
    // set.
    return (onTheWire && current.id == id && !current.isCancelled) ||
           std::ranges::find(waiting, id, &Entry::id) != waiting.end();
}

void RequestQueue::CancelRequest(Id id) {
    std::erase_if(waiting, [&](const Entry& entry) { return entry.id == id; });
    // A sent request is only marked: it holds up the queue until its answer comes, which
    // TakeAnswer then drops without a callback or another attempt.
    if (onTheWire && current.id == id) current.isCancelled = true;
}

void RequestQueue::ClearQueue() {
    waiting.clear();
    onTheWire = nullptr;
}

void RequestQueue::CheckRequests(float frameSeconds) {
    if (pause > 0) pause -= frameSeconds;
    // Taking the answer first lets the next request go out in the same frame.
    if (onTheWire && onTheWire->IsDone()) TakeAnswer();
    if (!onTheWire && !waiting.empty() && !url.empty() && pause <= 0) SendNext();
}

void RequestQueue::SendNext() {
    current = std::move(waiting.front());
    waiting.pop_front();
    BackendLog::Log(std::string("NB_NET: Requesting ") + current.Method() + current.PlainPath());
    const std::string address = url + current.path;
    Web& web = Web::Current();
    if (!current.form.empty())
        onTheWire = web.PostForm(address, current.form, kLimits);
    else if (current.bytes)
        onTheWire = web.PostRaw(address, *current.bytes, kLimits);
    else
        onTheWire = web.Get(address, kLimits);
}

void RequestQueue::TakeAnswer() {
    // Both are moved out before the callback runs, so it finds the queue idle and may send, cancel
    // or clear.
    const auto answer = std::exchange(onTheWire, nullptr);
    Entry request = std::move(current);
    UpdateServerTime(*answer);
    if (request.isCancelled) return BackendLog::Log("NB_NET: request was canceled!");

    if (answer->IsRetryable()) {
        BackendLog::Log("NB_NET: request delayed!" + engine::NumberText(nextPause));
        waiting.push_front(std::move(request));
        // The pause holds back the whole queue. NimbraService waits 10, 20, 40 and then 60
        // seconds, a NetworkQueue 10 and then 20.
        pause = nextPause;
        nextPause = growPause(nextPause);
        return;
    }
    const int status = answer->Status();
    BackendLog::Log("NB_NET: Response: " + std::to_string(status) + " " + request.PlainPath());
    if (status != 200) BackendLog::Log("NB_NET: Error: " + answer->Text());
    // Errors such as 400 also end the growth, since the server itself has answered.
    nextPause = kFirstPause;
    request.callback(status, answer->Text());
}

void RequestQueue::UpdateServerTime(const engine::WebRequest& answer) {
    const auto date = engine::ParseHttpDate(answer.Header("Date").value_or(""));
    if (!date) return;
    serverTime = *date;
    serverHeardAt = engine::Instant::Now();
}

engine::TimeSpan RequestQueue::ServerTimeDiff() const {
    if (serverTime == engine::DateTime()) return {};
    // The server's time is carried forward by the time since it was heard. If it said 12:00:00
    // half a minute ago and the device shows 12:05:30, the device is 5 minutes ahead.
    return engine::TheClock().UtcNow() - (serverTime + serverHeardAt.Elapsed());
}

}  // namespace velmora
