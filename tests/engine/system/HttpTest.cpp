/*
 * Runs the HTTP client against a local httplib server and checks answers, encoding, errors, stalls
 * and cancelling. The server's handlers run on threads of their own, while requests are started on
 * the test thread and mostly finish as the driver runs frames. Some handlers misbehave on purpose:
 * they stall, announce too much or redirect to a file. The stalled ones hold on until the fixture
 * sets a shared flag, which therefore has to happen before the server is joined.
 */
#include "engine/system/Http.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include "engine/objects/Routine.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// A real server on a free port of this machine.
class HttpTest : public testing::Test {
protected:
    HttpTest() {
        server.Get("/hello", [](const auto&, auto& answer) {
            answer.set_header("X-Mood", "fine");
            answer.set_content("hello", "text/plain");
        });
        server.Get("/moved", [](const auto&, auto& answer) { answer.set_redirect("/hello"); });
        server.Get("/to-file",
                   [](const auto&, auto& answer) { answer.set_redirect("file:///etc/hostname"); });
        server.Get("/%E7%8C%AB a",
                   [](const auto&, auto& answer) { answer.set_content("cat", "text/plain"); });
        // Promises 1000 bytes, sends the number in the path at once and then hangs. For /stall/500
        // the first call has offset 0 and writes 500 bytes; the next has offset 500 and waits for
        // the end of the test. /stall/0 sends no body at all.
        server.Get(R"(/stall/(\d+))", [this](const auto& request, auto& answer) {
            const size_t sent = std::stoul(request.matches[1]);
            answer.set_content_provider(1000, "text/plain", [=, this](size_t offset, size_t, auto& sink) {
                if (offset < sent) return sink.write(std::string(sent, 'x').c_str(), sent);
                while (!ending) std::this_thread::sleep_for(std::chrono::milliseconds(1));
                // Gives up the transfer, so that the handler's thread can finish.
                return false;
            });
        });
        server.Get("/huge", [](const auto&, auto& answer) {
            // The announced length is one byte above the limit, while the body comes one byte per
            // call.
            answer.set_content_provider(Http::MostBytes + 1, "text/plain",
                                        [](size_t, size_t, auto& sink) { return sink.write("x", 1); });
        });
        server.Post("/form", [](const auto& request, auto& answer) {
            // Shows the content type, the raw body and the decoded name in one line, so a test
            // sees both what was sent and what it means.
            answer.set_content(request.get_header_value("Content-Type") + " " + request.body + " " +
                                   request.get_param_value("name"),
                               "text/plain");
        });
        server.set_keep_alive_max_count(1);  // else the end waits for idle connections
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~HttpTest() override {
        // Has to come first: a handler that still stalls would keep the server's thread from
        // ending, and join() would wait forever.
        ending = true;
        server.stop();
        thread.join();
    }
    std::string Address(std::string_view path) const {
        return "http://127.0.0.1:" + std::to_string(port) + std::string(path);
    }
    // Hands back the same request, so that a check can follow in the same expression.
    HttpRequest& Finish(HttpRequest& request) {
        EXPECT_TRUE(driver.RunUntil([&] { return request.Ended().IsEnded(); }));
        return request;
    }

    Driver driver;
    httplib::Server server;
    std::thread thread;
    // Set by the test thread and read by stalled handlers, hence atomic.
    std::atomic<bool> ending = false;
    int port = 0;
};

TEST_F(HttpTest, AnAnswerComesWithStatusHeadersAndBody) {
    HttpRequest request = Http::Get(Address("/hello"));
    Finish(request);
    EXPECT_FALSE(request.IsFailed()) << request.Error();
    EXPECT_EQ(request.Status(), 200);
    EXPECT_EQ(request.Body(), "hello");
    // Header names are found regardless of case, and a missing one gives an empty text.
    EXPECT_EQ(request.Header("x-MOOD"), "fine");
    EXPECT_EQ(request.Header("none"), "");
    EXPECT_EQ(request.Progress(), 1);
    EXPECT_EQ(request.ReceivedBytes(), 5);

    HttpRequest head = Http::Head(Address("/hello"));
    Finish(head);
    // HEAD tells the length of the body without bringing it.
    EXPECT_EQ(head.Header("Content-Length"), "5");
    EXPECT_EQ(head.Body(), "");

    HttpRequest moved = Http::Get(Address("/moved"));
    EXPECT_EQ(Finish(moved).Body(), "hello");
    EXPECT_EQ(moved.Header("Location"), "") << "headers are those of the last answer";
}

TEST_F(HttpTest, FormsAndPathsAreEncoded) {
    HttpRequest request = Http::PostForm(Address("/form"), {{"name", "a&b=ü"}, {"empty", ""}});
    // In the raw body & becomes %26, = becomes %3D, and ü becomes its two UTF-8 bytes %C3%BC. The
    // last part is the server's decoded value, which has to equal the input.
    EXPECT_EQ(Finish(request).Body(), "application/x-www-form-urlencoded name=a%26b%3D%C3%BC&empty= a&b=ü");
    // The slash stays, since it separates the parts of the path; the space becomes %20, not a
    // plus.
    EXPECT_EQ(Http::EncodePath("build/猫 a.bundle"), "build/%E7%8C%AB%20a.bundle");
    EXPECT_EQ(Http::EncodePath(""), "");
}

TEST_F(HttpTest, FailuresSayWhatHappened) {
    HttpRequest missing = Http::Get(Address("/nowhere"));
    EXPECT_TRUE(Finish(missing).IsFailed());
    EXPECT_EQ(missing.Status(), 404);
    EXPECT_EQ(missing.Error(), "404 Not Found");

    // Each address comes with a part of the expected error, as the full wording is left open. No
    // answer arrives in these cases, so the status stays 0, unlike the 404 above.
    const std::pair<std::string, std::string> cases[] = {{"http://127.0.0.1:1/", "connect"},
                                                         {"no address", "URL"},
                                                         {"", "URL"},
                                                         {"file:///etc/hostname", "protocol"}};
    for (const auto& [address, part] : cases) {
        HttpRequest request = Http::Get(address);
        EXPECT_TRUE(Finish(request).IsFailed()) << address;
        EXPECT_EQ(request.Status(), 0);
        EXPECT_NE(request.Error().find(part), std::string::npos) << request.Error();
    }
    HttpRequest huge = Http::Get(Address("/huge"));
    EXPECT_TRUE(Finish(huge).IsFailed());
    EXPECT_EQ(huge.Error(), "The answer is too large");
    // A redirect must not lead from the web to a local file, and nothing of that file may show up
    // in the body.
    HttpRequest toFile = Http::Get(Address("/to-file"));
    EXPECT_TRUE(Finish(toFile).IsFailed());
    EXPECT_EQ(toFile.Body(), "");
}

TEST_F(HttpTest, TheFrameGoesOnWhileATransferRunsAndOneThatStallsFails) {
    // The 1 gives this request a short limit, and it fails with a timeout. The other one has no
    // such argument and is still running by then.
    const HttpRequest silent = Http::Get(Address("/stall/0"), 1);
    HttpRequest half = Http::Get(Address("/stall/500"));
    EXPECT_TRUE(driver.Await([&] { return half.ReceivedBytes() == 500; }));
    // 500 of the announced 1000 bytes.
    EXPECT_EQ(half.Progress(), 0.5f);
    EXPECT_TRUE(driver.Await([&] { return silent.IsDone(); })) << "long before it would by itself";
    EXPECT_TRUE(silent.IsFailed());
    // Without its first letter the word matches in either case.
    EXPECT_NE(silent.Error().find("imeout"), std::string::npos) << silent.Error();
    EXPECT_FALSE(half.IsDone()) << "no frame has waited for it";
    half.Cancel();
}

TEST_F(HttpTest, ACancelledRequestLetsItsWaiterGoOn) {
    driver.waitsForWorkers = false;
    HttpRequest request = Http::Get(Address("/stall/0"));
    std::string result;
    // A coroutine started from a lambda must not rely on captures, which live in the lambda and
    // not in the coroutine's frame. So the request and the pointer to the result are parameters.
    const auto wait = [](HttpRequest request, std::string* result) -> Routine {
        *result = co_await request ? "ended" : "cut";
    };
    Routines::Start(wait(request, &result));
    // Three frames pass and the routine still waits, as the server sends nothing.
    driver.Step(3);
    EXPECT_EQ(result, "");
    request.Cancel();
    // Cancelling counts at once, but the waiting routine goes on only in the next frame, where
    // co_await gives false.
    EXPECT_TRUE(request.IsDone() && request.IsFailed());
    driver.Step();
    EXPECT_EQ(result, "cut");
    // A request that was never started counts as failed.
    EXPECT_TRUE(HttpRequest().IsFailed());
}

TEST_F(HttpTest, WaitingNeedsNoFrames) {
    // The fixture's driver isn't stepped here; the call has to finish by itself.
    EXPECT_EQ(Http::GetAndWait(Address("/hello")).Body(), "hello");
    EXPECT_TRUE(Http::GetAndWait("http://127.0.0.1:1/").IsFailed());
}

// Quitting in the middle of a download neither waits for it nor leaves anything behind.
TEST_F(HttpTest, TheGameEndsWhileATransferRuns) {
    // A second engine next to the fixture's, so that one can end with a transfer running and the
    // other can show that requests still work.
    auto other = std::make_unique<Driver>();
    HttpRequest request = Http::Get(Address("/stall/10"));
    other.reset();
    EXPECT_TRUE(request.IsDone());
    EXPECT_EQ(Http::GetAndWait(Address("/hello")).Status(), 200);
}

}  // namespace
