/*
 * Runs HTTP requests on libcurl's multi interface, without a thread of its own. Start configures a
 * transfer and registers it; Update moves all transfers forward, during which curl's callbacks
 * fill in headers and body, then ends the finished requests and raises their events. Callers own
 * the requests, while the shared connections hold only weak pointers to them. Nothing progresses
 * unless Update is called regularly.
 */
#include "engine/web/Web.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>

#include "engine/Numbers.h"

namespace engine {

struct Web::Connections {
    explicit Connections(long connectionsPerHost) {
        // A static, so curl's global setup runs once per process, however many Web objects there
        // are.
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (ready == CURLE_OK) multi = curl_multi_init();
        if (multi) curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, connectionsPerHost);
    }
    ~Connections() { curl_multi_cleanup(multi); }
    Connections(const Connections&) = delete;
    Connections& operator=(const Connections&) = delete;

    CURLM* multi = nullptr;
    // Not owned: the callers keep the requests, and releasing one cancels it.
    std::vector<std::weak_ptr<WebRequest>> open;
};

// The curl side of one running request. It shares the connections, so the multi handle outlives
// each transfer registered with it.
struct WebRequest::Transfer {
    Transfer(std::shared_ptr<Web::Connections> connections)
        : connections(std::move(connections)), easy(curl_easy_init()) {}
    ~Transfer() {
        // The handle has to leave the multi handle before it is cleaned up. This is also how
        // releasing a request cancels it.
        if (connections->multi) curl_multi_remove_handle(connections->multi, easy);
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(easy, option, value);
    }

    std::shared_ptr<Web::Connections> connections;
    CURL* easy;
    curl_slist* headers = nullptr;
    // curl keeps a pointer to these bytes and makes no copy, so they must stay unchanged until the
    // transfer ends.
    std::string post;
};

WebRequest::~WebRequest() = default;

// If a name occurs more than once, the first value is returned.
std::optional<std::string> WebRequest::Header(std::string_view name) const {
    for (const auto& [key, value] : headers)
        if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
    return std::nullopt;
}

// Gets one line at a time from curl. "Content-Type: text/html" is stored as the name and
// "text/html"; the blank line that ends the headers has no colon and is dropped.
void WebRequest::ParseHeaderLine(std::string_view line) {
    while (!line.empty() && (line.back() == '\r' || line.back() == '\n' || line.back() == ' '))
        line.remove_suffix(1);
    if (line.starts_with("HTTP/")) {
        headers.clear();  // after a redirect, a new response begins
        headers.emplace_back("STATUS", line);
        return;
    }
    const size_t colon = line.find(':');
    if (colon == std::string_view::npos || colon == 0) return;
    const size_t value = line.find_first_not_of(" \t", colon + 1);
    headers.emplace_back(line.substr(0, colon), value == std::string_view::npos ? "" : line.substr(value));
}

bool WebRequest::AppendBody(std::string_view part) {
    // The body never exceeds its limit, so the subtraction can't wrap, whereas a sum might. With a
    // limit of 10 and 8 bytes stored, 2 more fit and 3 are refused.
    if (part.size() > bodyLimit - body.size()) return false;
    body += part;
    return true;
}

void WebRequest::End(int newStatus, std::string newError) {
    // From here on IsDone is true. On failure the partial body and headers are dropped below, so
    // half an answer is never seen.
    transfer.reset();
    status = newStatus;
    error = std::move(newError);
    if (status != -1) return;
    body.clear();
    headers.clear();
}

Web::Web(int connectionsPerHost) : connections(std::make_shared<Connections>(connectionsPerHost)) {}

Web::~Web() {
    // Requests that callers still hold end without their Done event.
    for (const auto& weak : connections->open)
        if (const auto request = weak.lock()) request->End(-1, "The program ends");
}

Web& Web::Current() {
    static Web web;
    return web;
}

std::shared_ptr<WebRequest> Web::Get(const std::string& url, const WebLimits& limits) {
    return Start(url, limits, std::nullopt, nullptr);
}

std::shared_ptr<WebRequest> Web::PostForm(const std::string& url, const WebForm& form,
                                          const WebLimits& limits) {
    return Start(url, limits, UrlEncode(form), "Content-Type: application/x-www-form-urlencoded");
}

std::shared_ptr<WebRequest> Web::PostRaw(const std::string& url, std::string bytes, const WebLimits& limits) {
    // A header with nothing after the colon makes curl leave out the form content type that it
    // would add by itself.
    return Start(url, limits, std::move(bytes), "Content-Type:");
}

namespace {

/// Requests to this machine itself mustn't go through a proxy.
bool IsLoopback(const std::string& url) {
    // curl's own parser finds the host, so a user name "localhost" before an "@" isn't mistaken
    // for it.
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
        curl_url_get(parts.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK)
        return false;
    const std::string host = text;
    curl_free(text);
    return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}

}  // namespace

std::shared_ptr<WebRequest> Web::Start(const std::string& url, const WebLimits& limits,
                                       std::optional<std::string> post, const char* contentType) {
    const std::shared_ptr<WebRequest> request(new WebRequest);
    request->transfer = std::make_unique<WebRequest::Transfer>(connections);
    request->bodyLimit = limits.bodyBytes;
    WebRequest::Transfer& transfer = *request->transfer;

    transfer.Set(CURLOPT_URL, url.c_str());
    // Lets Update find the request that belongs to a finished handle.
    transfer.Set(CURLOPT_PRIVATE, request.get());
    transfer.Set(CURLOPT_NOSIGNAL, 1L);
    if (IsLoopback(url)) transfer.Set(CURLOPT_PROXY, "");
    transfer.Set(CURLOPT_PROTOCOLS_STR, "http,https");
    // A response over https mustn't redirect to unencrypted http.
    const bool safe = strncasecmp(url.c_str(), "https:", 6) == 0;
    transfer.Set(CURLOPT_REDIR_PROTOCOLS_STR, safe ? "https" : "http,https");
    transfer.Set(CURLOPT_FOLLOWLOCATION, 1L);
    transfer.Set(CURLOPT_MAXREDIRS, 5L);
    // curl takes whole milliseconds: the default limits become 15000 and 60000.
    transfer.Set(CURLOPT_CONNECTTIMEOUT_MS, ToInteger<long>(limits.connectSeconds * 1000));
    transfer.Set(CURLOPT_TIMEOUT_MS, ToInteger<long>(limits.totalSeconds * 1000));

    using Receive = size_t (*)(char*, size_t, size_t, void*);
    transfer.Set(CURLOPT_HEADERDATA, request.get());
    // curl passes 1 as the first size, so the second is the number of bytes. The cast makes a
    // plain function pointer, since a lambda object can't go through curl's variadic call.
    transfer.Set(CURLOPT_HEADERFUNCTION, Receive([](char* data, size_t, size_t size, void* target) {
                     static_cast<WebRequest*>(target)->ParseHeaderLine({data, size});
                     return size;
                 }));
    transfer.Set(CURLOPT_WRITEDATA, request.get());
    transfer.Set(CURLOPT_WRITEFUNCTION, Receive([](char* data, size_t, size_t size, void* target) {
                     // Returning fewer bytes than were offered makes curl abort, so a body over
                     // the limit ends with status -1.
                     return static_cast<WebRequest*>(target)->AppendBody({data, size}) ? size : 0;
                 }));

    if (post) {
        // Moved to its final place before curl gets the pointer. The explicit size lets the bytes
        // contain zeros.
        transfer.post = std::move(*post);
        transfer.Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer.post.size()));
        transfer.Set(CURLOPT_POSTFIELDS, transfer.post.c_str());
        transfer.headers = curl_slist_append(transfer.headers, contentType);
        transfer.headers = curl_slist_append(transfer.headers, "Expect:");  // no "100 Continue" first
        transfer.Set(CURLOPT_HTTPHEADER, transfer.headers);
    }

    // Only registers the transfer; the next Update gets it going.
    curl_multi_add_handle(connections->multi, transfer.easy);
    connections->open.push_back(request);
    return request;
}

void Web::Update() {
    int running = 0;
    curl_multi_perform(connections->multi, &running);

    // Events are raised from this local list, because a listener may start requests and so change
    // `open` during the loop.
    std::vector<std::weak_ptr<WebRequest>> ended;
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(connections->multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Copied now, because End removes the handle, and the message isn't valid after that.
        const CURLcode result = message->data.result;
        char* owner = nullptr;
        long status = 0;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &owner);
        curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
        for (const auto& weak : connections->open) {
            const auto request = weak.lock();
            // The pointer is only compared, never followed. Released requests lock to null and
            // don't match.
            if (static_cast<void*>(request.get()) != owner) continue;
            // A 404 is an answer and keeps its body; a timeout gives -1 and curl's error text.
            const bool answered = result == CURLE_OK && status > 0;
            request->End(answered ? static_cast<int>(status) : -1,
                         answered ? "" : curl_easy_strerror(result));
            ended.push_back(weak);
            break;
        }
    }
    std::erase_if(connections->open, [](const auto& weak) {
        const auto request = weak.lock();
        return !request || request->IsDone();
    });
    for (const auto& weak : ended)  // a listener may release other requests
        if (const auto request = weak.lock()) request->Done(*request);
}

bool Web::HasOpenRequests() const {
    // Released requests stay in the list until the next Update, so they are skipped here.
    return std::any_of(connections->open.begin(), connections->open.end(),
                       [](const auto& request) { return !request.expired(); });
}

void Web::WaitForAnswer(double seconds) {
    // Only waits; Update must still be called to process what arrived.
    curl_multi_poll(connections->multi, nullptr, 0, ToInteger<int>(seconds * 1000), nullptr);
}

namespace {

std::string Escaped(std::string_view text, std::string_view blank) {
    static constexpr char digits[] = "0123456789ABCDEF";
    static constexpr std::string_view plain = "-_.~";
    std::string escaped;
    escaped.reserve(text.size());
    for (const char sign : text) {
        const auto byte = static_cast<uint8_t>(sign);
        // Setting this bit turns "A" (0x41) into "a" (0x61), so one range covers both cases.
        const auto letter = byte | 0x20;
        if ((letter >= 'a' && letter <= 'z') || (byte >= '0' && byte <= '9') ||
            plain.find(sign) != std::string_view::npos)
            escaped += sign;
        else if (byte == ' ')
            escaped += blank;
        else
            escaped.append({'%', digits[byte >> 4], digits[byte & 15]});
    }
    return escaped;
}

}  // namespace

std::string UrlEscape(std::string_view text) { return Escaped(text, "%20"); }

std::string UrlEncode(const WebForm& form) {
    std::string text;
    for (const auto& [name, value] : form) {
        if (!text.empty()) text += '&';
        // Names and values are escaped separately, so their own "&" and "=" can't split a field:
        // `q` with "a&b c" gives "q=a%26b+c".
        text += Escaped(name, "+") + "=" + Escaped(value, "+");
    }
    return text;
}

std::string WithoutCredentials(std::string url) {
    // Searches backwards from the first slash after the host, so an "@" in the path is left alone:
    // `a:b@host/x@y` after the scheme becomes `host/x@y`.
    const size_t place = url.find("//") + 2, login = url.rfind('@', url.find('/', place));
    if (login != std::string::npos && login > place) url.erase(place, login + 1 - place);
    return url;
}

std::optional<DateTime> ParseHttpDate(const std::string& text) {
    constexpr time_t kYear10000 = 253'402'300'800;
    const time_t seconds = curl_getdate(text.c_str(), nullptr);
    // curl returns -1 for text it can't read; dates before 1970 are refused as well.
    if (seconds < 0 || seconds >= kYear10000) return std::nullopt;
    const DateTime unixStart = DateTime::FromDate(1970, 1, 1, 0, 0, 0, DateTime::Kind::Utc);
    return unixStart + TimeSpan{static_cast<int64_t>(seconds) * kTicksPerSecond};
}

}  // namespace engine
