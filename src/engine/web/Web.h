#pragma once

// HTTP requests. A request starts at once and is processed once a frame, without a thread. The caller keeps
// the pointer, and checks each frame whether the request is done, or waits for its Done event. Releasing the
// last pointer cancels the request.
//
//     request = web.Get("https://example.org/news");
//     if (request->IsDone() && request->Status() == 200) Show(request->Text());

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Files.h"
#include "engine/Time.h"

namespace engine {

/// The fields of a form, in the order they are sent.
using WebForm = std::vector<std::pair<std::string, std::string>>;

struct WebLimits {
    double connectSeconds = 15;
    double totalSeconds = 60;  // from the start to the last byte of the answer
    size_t bodyBytes = 32 << 20;
};

class WebRequest {
public:
    ~WebRequest();
    WebRequest(const WebRequest&) = delete;
    WebRequest& operator=(const WebRequest&) = delete;

    bool IsDone() const { return !transfer; }
    /// The server's status code; -1 when there was no whole answer.
    int Status() const { return status; }
    /// The server itself hasn't answered: the connection failed, a gateway timed out (504), or there were too
    /// many requests (429). The same request may succeed later.
    bool IsRetryable() const { return status == -1 || status == 504 || status == 429; }
    /// Why there was no answer; empty when there was one.
    const std::string& Error() const { return error; }

    /// What the server sent, also with a status that reports an error.
    const std::string& Text() const { return body; }
    ByteView Body() const { return BytesOf(body); }

    /// A header of the answer, whatever the case of its name. "STATUS" is the whole status line.
    std::optional<std::string> Header(std::string_view name) const;

    /// Raised once, in Web::Update. The listener may release the request.
    Event<const WebRequest&> Done;

private:
    friend class Web;
    struct Transfer;

    WebRequest() = default;
    void ParseHeaderLine(std::string_view line);
    bool AppendBody(std::string_view part);
    void End(int newStatus, std::string newError);

    std::unique_ptr<Transfer> transfer;  // until it is done
    size_t bodyLimit = 0;
    int status = -1;
    std::string error;
    std::string body;
    std::vector<std::pair<std::string, std::string>> headers;
};

class Web {
public:
    /// The most connections to one host at a time, as in a browser; further requests wait. 0 is no limit.
    explicit Web(int connectionsPerHost = 6);
    ~Web();
    Web(const Web&) = delete;
    Web& operator=(const Web&) = delete;

    /// The one that the frame loop updates.
    static Web& Current();

    /// Only http and https addresses; others end at once without an answer.
    std::shared_ptr<WebRequest> Get(const std::string& url, const WebLimits& limits = {});
    std::shared_ptr<WebRequest> PostForm(const std::string& url, const WebForm& form,
                                         const WebLimits& limits = {});
    /// Sends exactly these bytes, without a content type.
    std::shared_ptr<WebRequest> PostRaw(const std::string& url, std::string bytes,
                                        const WebLimits& limits = {});

    /// Sends and receives what it can without waiting, and reports what has ended.
    void Update();

    /// Simulated time stands still while there are any, since servers answer in real time.
    bool HasOpenRequests() const;
    /// Sleeps until something arrives, but no longer than this.
    void WaitForAnswer(double seconds);

private:
    friend class WebRequest;
    struct Connections;

    std::shared_ptr<WebRequest> Start(const std::string& url, const WebLimits& limits,
                                      std::optional<std::string> post, const char* contentType);

    // Shared with the requests: one may be released after this object is destroyed.
    std::shared_ptr<Connections> connections;
};

/// Escapes everything but letters, digits and "-_.~".
std::string UrlEscape(std::string_view text);
/// As forms are sent, with "+" for a blank.
std::string UrlEncode(const WebForm& form);
/// The address without the user name and the password that it may contain, to be shown in logs.
std::string WithoutCredentials(std::string url);

/// A date as web servers write it, in UTC; none when it isn't one.
std::optional<DateTime> ParseHttpDate(const std::string& text);

}  // namespace engine
