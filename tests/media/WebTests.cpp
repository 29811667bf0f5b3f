/*
 * Sends requests to a small server on the same machine and checks what comes back: status, text,
 * headers, limits and errors. Requests run in the background of the test until Finish() has driven
 * the Web object so far that none is open. A request lives as long as somebody holds its pointer,
 * and letting go of it cancels it, even from within a callback. The tests at the end need no
 * server: they check the reading of addresses and dates and the choice of links that may be
 * opened.
 */
#include "engine/web/Web.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <optional>
#include <thread>

#include "engine/Log.h"
#include "engine/web/Links.h"
#include "support/ServerThread.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

/// A server on this machine that answers from a thread of its own.
class WebTest : public testing::Test {
protected:
    WebTest() {
        server.Get("/hello", [](const auto&, auto& answer) {
            answer.set_header("Date", "Sun, 06 Nov 1994 08:49:37 GMT");
            answer.set_content("hello", "text/plain");
        });
        server.Get("/missing", [](const auto&, auto& answer) {
            answer.status = 404;
            answer.set_content("not here", "text/plain");
        });
        server.Get("/moved", [](const auto&, auto& answer) { answer.set_redirect("/hello"); });
        server.Get("/file", [](const auto&, auto& answer) { answer.set_redirect("file:///etc/hostname"); });
        server.Get("/big", [](const auto&, auto& answer) {
            answer.set_content(std::string(100'000, 'x'), "text/plain");
        });
        server.Get("/slow",
                   [](const auto&, auto&) { std::this_thread::sleep_for(std::chrono::milliseconds(400)); });
        server.Get("/busy", [this](const auto&, auto&) {
            // Counts how many answers are being made at the same moment and keeps the highest
            // number. Several server threads get here at once, so both counters are atomic.
            mostOpen = std::max<int>(mostOpen, ++open);
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            --open;
        });
        server.Post("/echo", [](const auto& request, auto& answer) {
            answer.set_content(request.get_header_value("Content-Type") + "|" + request.body, "text/plain");
        });
        // The server starts only when its answers are set up. Its port is known from then on, so
        // the address is put together last.
        running.emplace(server);
        address = "http://127.0.0.1:" + std::to_string(running->Port());
    }

    void Finish() {
        // Waits at most 500 times 0.02 seconds, about ten in all, so that a request that never
        // ends fails the test instead of blocking it.
        for (int i = 0; i < 500 && web.HasOpenRequests(); ++i) {
            web.WaitForAnswer(0.02);
            web.Update();
        }
        ASSERT_FALSE(web.HasOpenRequests());
    }

    httplib::Server server;
    std::string address;
    std::atomic<int> open = 0, mostOpen = 0;
    Web web;
    // Declared last and so destroyed first, while the server and the counters that its answers use
    // still exist.
    std::optional<ServerThread> running;
};

}  // namespace

TEST_F(WebTest, AnswersComeWithStatusTextAndHeaders) {
    const auto hello = web.Get(address + "/hello"), missing = web.Get(address + "/missing"),
               moved = web.Get(address + "/moved");
    EXPECT_FALSE(hello->IsDone());
    Finish();
    EXPECT_EQ(hello->Status(), 200);
    EXPECT_EQ(hello->Text(), "hello");
    // The first line of the answer is kept under the name STATUS. Names are found in any case: the
    // server sent "Date", and the test asks for "date".
    EXPECT_EQ(hello->Header("STATUS"), "HTTP/1.1 200 OK");
    EXPECT_EQ(hello->Header("date"), "Sun, 06 Nov 1994 08:49:37 GMT");
    EXPECT_EQ(hello->Header("Nothing"), std::nullopt);
    EXPECT_EQ(missing->Status(), 404);
    EXPECT_EQ(missing->Text(), "not here");
    EXPECT_EQ(moved->Text(), "hello");
    EXPECT_EQ(moved->Header("STATUS"), "HTTP/1.1 200 OK") << "the headers are those of the last answer";
}

TEST_F(WebTest, PostsArriveByteForByte) {
    // Fields keep their order, and a name may come twice. A space becomes +, while & and + are
    // written as %26 and %2B and other characters as their UTF-8 bytes.
    const auto form = web.PostForm(address + "/echo", {{"b", "x y&z"}, {"a", "é+"}, {"b", ""}});
    // The length is given because the text starts with a zero byte, where a plain C string would
    // end.
    const std::string bytes("\0{\"a\":1}\n", 9);
    const auto raw = web.PostRaw(address + "/echo", bytes);
    const auto empty = web.PostRaw(address + "/echo", "");
    Finish();
    EXPECT_EQ(form->Text(), "application/x-www-form-urlencoded|b=x+y%26z&a=%C3%A9%2B&b=");
    // Nothing stands before the bar, as a raw post is sent without a content type.
    EXPECT_EQ(raw->Text(), "|" + bytes);
    EXPECT_EQ(empty->Text(), "|");
}

TEST_F(WebTest, WithoutAWholeAnswerTheStatusIsMinusOne) {
    WebLimits hurry, small;
    // The slow answer takes 0.4 seconds, four times what is allowed here. The body limit below is
    // one byte less than the 100,000 that the big answer has.
    hurry.totalSeconds = 0.1;
    small.bodyBytes = 99'999;
    const std::vector<std::shared_ptr<WebRequest>> requests = {
        web.Get("http://127.0.0.1:1/nobody"), web.Get("file:///etc/hostname"),  web.Get("no address"),
        web.Get(address + "/slow", hurry),    web.Get(address + "/big", small), web.Get(address + "/file"),
    };
    Finish();
    // The reason for the failure makes no difference to the caller: the request is done, has an
    // error text, and shows no part of a body that had already arrived. The last address is
    // refused only after its redirect, when it leads to a file.
    for (size_t i = 0; i < requests.size(); ++i) {
        EXPECT_EQ(requests[i]->Status(), -1) << i;
        EXPECT_TRUE(requests[i]->IsDone()) << i;
        EXPECT_NE(requests[i]->Error(), "") << i;
        EXPECT_EQ(requests[i]->Text(), "") << i;
    }
}

TEST_F(WebTest, DroppingARequestCancelsItAlsoWithinItsCallback) {
    int calls = 0;
    auto kept = web.Get(address + "/hello");
    auto dropped = web.Get(address + "/hello");
    dropped->Done += Callback<const WebRequest&>::Do([&](const WebRequest&) { calls += 100; });
    // This was the only pointer to the request, so it is cancelled before it could answer. If it
    // were reported all the same, the count would be 101.
    dropped.reset();
    std::shared_ptr<WebRequest> next;
    kept->Done += Callback<const WebRequest&>::Do([&](const WebRequest& request) {
        ++calls;
        // The request lets go of itself while it is being reported, and its text must stay
        // readable until the callback returns. The new request is started in the middle of an
        // update, and Finish() has to wait for that one too.
        kept.reset();
        next = web.Get(address + "/hello");
        EXPECT_EQ(request.Text(), "hello");
    });
    Finish();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(next->Status(), 200);
}

/// A gateway in front of a backend refuses clients that send too many requests at once.
TEST_F(WebTest, OneServerGetsAtMostSixRequestsAtOnce) {
    // Each answer takes 20 milliseconds, so the 20 requests overlap if they may. More than one at
    // once shows that they aren't simply sent one after the other.
    std::vector<std::shared_ptr<WebRequest>> requests(20);
    for (auto& request : requests) request = web.Get(address + "/busy");
    Finish();
    for (const auto& request : requests) EXPECT_EQ(request->Status(), 200);
    EXPECT_GT(mostOpen, 1);
    EXPECT_LE(mostOpen, 6);
}

TEST(Web, ARequestDroppedByAnothersCallbackIsntReported) {
    Web web;
    std::shared_ptr<WebRequest> requests[2];
    int calls = 0;
    for (auto& request : requests) {
        request = web.Get("no address");  // both end in the first step
        // Whichever request is reported first drops both. The other has already failed in the same
        // step, and it must be passed over although its result was waiting.
        request->Done += Callback<const WebRequest&>::Do([&](const WebRequest&) {
            ++calls;
            for (auto& each : requests) each.reset();
        });
    }
    while (web.HasOpenRequests()) web.Update();
    EXPECT_EQ(calls, 1);
}

TEST(WebText, LoginsAreRemovedFromAddresses) {
    // A login ends at the @ before the first slash of the path. In the last address the @ belongs
    // to the path, so nothing is removed.
    for (const auto& [address, shown] : {std::pair("http://a:b@127.0.0.1:80/x", "http://127.0.0.1:80/x"),
                                         {"https://a@example.org", "https://example.org"},
                                         {"http://example.org/who@where", "http://example.org/who@where"}})
        EXPECT_EQ(WithoutCredentials(address), shown);
}

TEST(WebText, DatesOfServersAreRead) {
    const DateTime expected = DateTime::FromDate(1994, 11, 6, 8, 49, 37);
    // The three forms of a date that HTTP knows. The second has only two digits for the year, and
    // 94 must become 1994.
    for (const char* text :
         {"Sun, 06 Nov 1994 08:49:37 GMT", "Sunday, 06-Nov-94 08:49:37 GMT", "Sun Nov  6 08:49:37 1994"})
        EXPECT_EQ(ParseHttpDate(text), expected) << text;
    // A year too large for a date gives no result, rather than some other date.
    for (const char* text : {"yesterday", "", "Fri, 31 Dec 999999999 23:59:59 GMT"})
        EXPECT_EQ(ParseHttpDate(text), std::nullopt) << text;
}

TEST(Links, OnlyWebAndMailAddressesArePassedOn) {
    const TestPlatform platform;
    const LogRecorder log;
    // The list of opened links is shared by the whole program, so the test compares with its
    // length from before.
    const size_t before = OpenedLinks().size();
    // Refused are an address without a host, other schemes, something that looks like an option,
    // and blanks or line breaks at any place.
    for (const char* bad : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "-help",
                            "https://a b", "https://a\n", " https://a"})
        EXPECT_FALSE(OpenLink(bad)) << bad;
    EXPECT_TRUE(OpenLink("https://example.org/?a=1&b=$(id)"));
    EXPECT_TRUE(OpenLink("mailto:help@example.org"));
    EXPECT_EQ(OpenedLinks().size(), before + 2);
    EXPECT_EQ(OpenedLinks().back(), "mailto:help@example.org");
}
