// How requests are queued, sent, repeated and answered.

#include "online/OnlineTest.h"
#include "online/requests/BackendLog.h"
#include "online/requests/NetworkQueue.h"

namespace velmora {
namespace {

using Fault = FaultyProxy::Fault;
using AnswerCallback = RequestQueue::AnswerCallback;

// Drives the queues in a world of its own. Its Frames() hides the one of OnlineTest, because these
// tests count exactly in which frame a request is sent and its answer read.
struct QueueTest : OnlineTest, engine::Living {
    QueueTest() {
        // Local time differs from UTC, so that a mix-up of the two would show.
        // TheBackendsClockIsLearnt expects these two hours.
        platform.clock.SetLocalOffset(engine::TimeSpan::FromHours(2));
        // Each prepared answer serves one request, so a test can send 20 of them to /any before
        // they run out.
        for (int i = 0; i < 20; ++i) line.Answer("/any", 200, "fine");
    }
    // Status and text are appended for each answer, so one string shows the number of answers as
    // well as their order.
    AnswerCallback Note() {
        return AnswerCallback::Do([this](int status, const std::string& text) {
            answers += std::to_string(status) + " " + text + ";";
        });
    }
    // Open requests are waited for in real time before the test's clock moves. So a request sent
    // in one frame has its answer ready in the next, however slow the machine is.
    void Frames(int count = 1, float seconds = 1) {
        engine::Web& web = engine::Web::Current();
        for (int i = 0; i < count; ++i) {
            while (web.HasOpenRequests()) web.WaitForAnswer(0.01), web.Update();
            // The clock and the frame have to advance by the same time, or pauses measured by one
            // would disagree with the other.
            platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
            world.RunFrame(seconds);
        }
    }
    /// The pauses between the attempts of one request, in seconds.
    std::vector<int> Pauses(size_t count) {
        std::vector<int> pauses;
        // last is -1 until the first attempt is heard. The limit of 500 frames ends the loop if
        // attempts stop coming; the list is then too short, and the comparison in the test fails
        // instead of hanging.
        for (int frame = 0, last = -1, heard = line.Count(); pauses.size() < count && frame < 500; ++frame) {
            Frames();
            while (engine::Web::Current().HasOpenRequests() && line.Count() == heard)
                engine::Web::Current().WaitForAnswer(0.01), engine::Web::Current().Update();
            if (line.Count() == heard) continue;
            heard = line.Count();
            // Attempts in frames 0 and 11 give 11 - 0 - 1 = 10 seconds.
            if (last >= 0) pauses.push_back(frame - last - 1);  // the answer is read in the next frame
            last = frame;
        }
        return pauses;
    }

    engine::World world;
    std::string answers;
};

TEST_F(QueueTest, ARequestWaitsForTheAddressAndForTheOneBefore) {
    NimbraService& queue = NimbraService::Instance();
    queue.QueueRequest("/any?sessionId=secret", {}, Note());
    queue.QueueRequest("/any", {{"b", "x y"}, {"a", "1"}}, Note());
    queue.QueueRawRequest("/any", "raw&bytes", Note());
    std::string written;
    BackendLog::Written += engine::Callback<const std::string&>::Do(
        this, [&](const std::string& text) { written += text + "\n"; });
    Frames(3);
    EXPECT_EQ(line.Count(), 0);
    // As long as no answer has come, the time since the last one is enormous rather than zero.
    EXPECT_GT(queue.LastServerResponse().Days(), 700'000);

    queue.SetURL(line.Address());
    // The first frame sends, the second reads the answer and sends the next request. Three
    // requests in a row therefore take four frames.
    Frames();
    EXPECT_EQ(answers, "");
    Frames();
    EXPECT_EQ(answers, "200 fine;");
    Frames(2);
    EXPECT_EQ(answers, "200 fine;200 fine;200 fine;");
    const auto heard = line.Heard();
    ASSERT_EQ(heard.size(), 3u);
    EXPECT_EQ(heard[0].path, "/live/any?sessionId=secret");
    // The fields keep the order in which they were given, and a space becomes a plus. The raw
    // request below keeps its & as it is.
    EXPECT_EQ(heard[1].body, "b=x+y&a=1");
    EXPECT_EQ(heard[2].body, "raw&bytes");
    EXPECT_NE(written.find("NB_NET: Requesting GET /any\n"), std::string::npos) << written;
    EXPECT_EQ(written.find("secret"), std::string::npos) << "the log leaves out the session id";
}

TEST_F(QueueTest, WhatGotNoAnswerIsRepeatedAsItWas) {
    NimbraService& queue = NimbraService::Instance();
    queue.SetURL(line.Address());
    // 504 and 429 mean "try again", in any mixture. The 500 that follows is an answer: it is
    // delivered, and the queue goes on.
    for (const int status : {504, 429, 504, 429, 429}) line.Answer("/v2/x", status, "");
    line.Answer("/v2/x", 500, "broken");
    queue.QueueRequest("/v2/x", {{"a", "1"}}, Note());
    queue.QueueRequest("/any", {}, Note());
    // The pause doubles from 10 seconds and stops at 60, where 80 would be next. Six attempts have
    // five pauses between them.
    EXPECT_EQ(Pauses(5), (std::vector{10, 20, 40, 60, 60}));
    Frames(3);
    EXPECT_EQ(answers, "500 broken;200 fine;");
    // The repeated request must carry its fields each time, not just at the first attempt.
    for (const auto& attempt : line.Heard())
        EXPECT_TRUE(attempt.path == "/live/any" || attempt.body == "a=1") << attempt.body;

    line.Answer("/v2/x", 504, "");
    line.Answer("/v2/x", 200, "again");
    queue.QueueRequest("/v2/x", {}, Note());
    EXPECT_EQ(Pauses(1), std::vector{10}) << "an answer makes the pauses short again";
}

TEST_F(QueueTest, TheSecondQueueHasPausesOfItsOwn) {
    NetworkQueue queue(line.Address()), other(line.Address());
    NetworkQueueManager::Instance().AddQueue(queue);
    // Adding the same queue again must change nothing.
    NetworkQueueManager::Instance().AddQueue(queue);
    NetworkQueueManager::Instance().AddQueue(other);
    // Only requests without a prepared answer are passed on, so /v2/x fails while /any is still
    // answered.
    line.ConnectTo("http://127.0.0.1:1/live");  // nobody there
    queue.QueueRequest("/v2/x", {}, Note());
    other.QueueRequest("/any", {}, Note());
    Frames(2);
    EXPECT_EQ(answers, "200 fine;") << "one queue doesn't wait for the other";
    // The pauses of these queues stop growing at 20 seconds, not at 60. The first attempt was made
    // during the two frames above, so counting starts with the second one.
    EXPECT_EQ(Pauses(3), (std::vector{20, 20, 20})) << "the first pause, of 10 seconds, has begun already";
}

TEST_F(QueueTest, WhatWasCancelledIsNeitherRepeatedNorDelivered) {
    NimbraService& queue = NimbraService::Instance();
    queue.SetURL(line.Address());
    line.Answer("/v2/x", 504, "");
    const auto sent = queue.QueueRequest("/v2/x", {}, Note());
    const auto waiting = queue.QueueRequest("/any", {}, Note());
    // One frame sends the first request; the other still waits behind it. So one is cancelled on
    // its way and one before it was sent.
    Frames();
    EXPECT_TRUE(queue.IsPending(sent) && queue.IsPending(waiting));
    queue.CancelRequest(sent);
    queue.CancelRequest(waiting);
    EXPECT_FALSE(queue.IsPending(sent) || queue.IsPending(waiting));
    // Far longer than the first pause of 10 seconds, so a repetition would have been heard.
    Frames(100);
    EXPECT_EQ(line.Count(), 1);

    queue.QueueRequest("/any", {}, Note());
    Frames();
    // The request has been sent but its answer not yet read, and that answer must not reach the
    // callback any more. The queue stays usable, as the next request shows.
    queue.ClearQueue();
    Frames(3);
    EXPECT_EQ(answers, "");
    queue.QueueRequest("/any", {}, Note());
    Frames(2);
    EXPECT_EQ(answers, "200 fine;");
}

TEST_F(QueueTest, TheRhythmCatchesUpAfterALongFrame) {
    NimbraService& queue = NimbraService::Instance();
    std::string beats;
    const auto note = [&](char letter) { return engine::Callback<>::Do([&, letter] { beats += letter; }); };
    // Kept in a variable because the same callback is needed to remove it later.
    const auto ten = note('t');
    queue.AddIntervall10Callback(ten);
    queue.AddIntervall60Callback(note('s'));
    queue.AddIntervall300Callback(note('h'));
    queue.ScheduleAction(26, note('a'));
    // After 25 seconds two beats of ten are due, but a callback is called once a frame at most.
    // The second beat follows in the next frame, at 25.5 seconds, and the action at 26.
    Frames(1, 25);
    EXPECT_EQ(beats, "t");
    Frames(1, 0.5f);
    EXPECT_EQ(beats, "tt");
    Frames(1, 0.5f);
    EXPECT_EQ(beats, "tta");
    // At 326 seconds several beats are due for the short intervals, yet each gives one. The beats
    // of 60 seconds catch up in the next frame; those of ten are removed, with what they still
    // owed.
    Frames(1, 300);
    EXPECT_EQ(beats, "ttatsh");
    queue.RemoveIntervall10Callback(ten);
    Frames(1, 1);
    EXPECT_EQ(beats, "ttatshs");
}

TEST_F(QueueTest, TheBackendsClockIsLearnt) {
    NimbraService& queue = NimbraService::Instance();
    queue.SetURL(line.Address());
    queue.QueueRequest("/v2/appversion", {{"platform", "android"}}, Note());
    Frames(2);
    // The backend answers with the real time; the test's own clock is somewhere else.
    const engine::SystemClock real;
    // The server's time is given as local time, hence the two hours set in the constructor.
    const auto expected = real.UtcNow() + engine::TimeSpan::FromHours(2);
    EXPECT_LT(std::abs((queue.GetServerTime() - expected).Seconds()), 10);
    EXPECT_LT(queue.LastServerResponse().Seconds(), 2);

    // The device's clock is changed between two requests.
    const auto serverTime = queue.GetServerTime();
    // The server's time must not follow the device's clock when that is set back. The difference
    // is noticed, though: IsClockRight() turns false.
    platform.clock.SetUtc(platform.clock.UtcNow() - engine::TimeSpan::FromDays(30));
    EXPECT_EQ(queue.GetServerTime(), serverTime);
    EXPECT_LT(queue.LastServerResponse().Seconds(), 2);
    EXPECT_FALSE(queue.IsClockRight());
}

TEST_F(QueueTest, AnAnswerCountsOnlyWhenItIsWhole) {
    // The value 7 shows afterwards whether a field was read or left alone. A reply without
    // "version" is refused, while "other" may be missing.
    struct Version {
        uint64_t version = 7;
        int32_t other = 7;
        void Fields(JsonFields& f) { f.Required("version", version), f("other", other); }
    };
    const auto read = [](const std::string& text) { return ReadReply<Version>(200, text).answer; };
    // The number comes in two halves of 32 bits: h is the upper one and l the lower one, written
    // with a sign. So 1 and -1 make 0x1 followed by 0xFFFFFFFF.
    EXPECT_EQ(read(R"({"version":{"h":1,"l":-1,"u":1}})")->version, 0x1'FFFF'FFFFu);
    EXPECT_EQ(read(R"({"version":{"h":0,"l":1},"unknown":[]})")->other, 7);
    // Besides text that isn't the expected object, these are numbers too large for their fields,
    // and brackets nested so deeply that a careless parser would run out of stack.
    for (const std::string& text :
         {std::string(), std::string("{}"), std::string("[]"), std::string("<html>"),
          std::string(R"({"version":null})"), std::string(R"({"version":12})"),
          std::string(R"({"version":{"h":99999999999}})"),
          std::string(R"({"version":{"h":0,"l":1},"other":1e300})"), std::string(100'000, '[')})
        EXPECT_FALSE(read(text)) << text.substr(0, 60);
    EXPECT_FALSE(ReadReply<Version>(404, R"({"version":{"h":0,"l":1}})").answer);
}

TEST_F(QueueTest, AnAnswerWithoutEndIsNoAnswer) {
    NimbraService& queue = NimbraService::Instance();
    queue.SetURL(line.Address());
    // Two answers without end are treated like 504, with the same growing pauses; the third
    // attempt gets through to the backend.
    line.Expect({Fault::Endless, Fault::Endless});
    queue.QueueRequest("/v2/appversion", {{"platform", "android"}}, Note());
    EXPECT_EQ(Pauses(2), (std::vector{10, 20}));
    Frames(2);
    EXPECT_TRUE(answers.starts_with("200 {\"version\"")) << answers;
}

TEST_F(QueueTest, ABackendWithAnotherCertificateIsNoBackend) {
    const std::string folder = platform.folder + "/certificate";
    const std::string make =
        "openssl req -x509 -newkey rsa:2048 -nodes -days 1 -subj /CN=localhost -keyout " + folder +
        ".key -out " + folder + ".pem 2>/dev/null";
    // Needs the openssl program on the machine. The certificate is signed by itself, so no
    // authority vouches for it.
    ASSERT_EQ(std::system(make.c_str()), 0);
    httplib::SSLServer server((folder + ".pem").c_str(), (folder + ".key").c_str());
    int heard = 0;
    server.Post(".*", [&](const auto&, auto&) { ++heard; });
    // Declared after the server, so it is destroyed before it.
    const ServerThread running(server);
    NimbraService& queue = NimbraService::Instance();
    queue.SetURL("https://localhost:" + std::to_string(running.Port()) + "/live");
    const auto request = queue.QueueRequest("/v2/auth", {{"password", "secret"}}, Note());
    // Time for more than one attempt. The handler must not hear even one, since the password would
    // be in it, and the request stays pending as if there were no connection.
    Frames(40);
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(answers, "");
    EXPECT_TRUE(queue.IsPending(request));
}

TEST_F(QueueTest, RequestsFromElsewhereAreHandedOverOnce) {
    NimbraService& backend = NimbraService::Instance();
    for (int i = 0; i < 2; ++i)
        backend.AddExternalRequest(engine::Web::Current().Get(line.Address() + "/any"),
                                   engine::Callback<const engine::WebRequest&>::Do(
                                       [&](const engine::WebRequest& answer) { answers += answer.Text(); }));
    // More frames than the two answers need, so that a second delivery would show as additional
    // text.
    Frames(3);
    EXPECT_EQ(answers, "finefine");
}

}  // namespace
}  // namespace velmora
