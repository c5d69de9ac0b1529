/*
 * Sends requests through Http to a local TestServer and compares what arrived there or what the
 * caller got back. Echo returns the raw request as the body, so a test can read the sent bytes
 * from the response. Answers are promises, so each test that sends keeps an App alive and steps
 * it, mostly through Await. What the server functions count or flag for the test is atomic.
 */
#include "engine/http/Http.h"

#include <gmock/gmock.h>

#include <atomic>
#include <chrono>

#include "support/Await.h"
#include "support/TestServer.h"

namespace Engine {
namespace {

using testing::AllOf;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// Gives no Content-Length, so by the rules of HTTP the body lasts until the connection closes.
std::string Echo(const std::string& request) { return "HTTP/1.1 200 OK\r\n\r\n" + request; }

TEST(Http, SendsRequests) {
    App app;
    const TestServer server(Echo);
    // The explicit length keeps the zero byte in front, which would otherwise end the string at
    // once.
    const std::string url = server.Url("/path?a=1"), bytes("\0\xff\r\n", 4);
    // Rules these cases fix: headers keep their order and may be empty, a text body counts as JSON
    // unless contentType or a header in any letter case says otherwise, and a form writes a space
    // as %20, so "a&b=c d" becomes a%26b%3Dc%20d.
    const struct {
        const char* name;
        HttpRequest request;
        testing::Matcher<std::string> sent;
    } cases[] = {
        {"get", {.url = url}, AllOf(StartsWith("GET /path?a=1 HTTP/1.1\r\n"), Not(HasSubstr("Content-Type")))},
        {"headers in order",
         {.url = url, .headers = {{"X-B", "2"}, {"X-Empty", ""}, {"X-A", "1"}}},
         HasSubstr("X-B: 2\r\nX-Empty:\r\nX-A: 1\r\n")},
        {"text",
         {.method = HttpMethod::Post, .url = url, .body = "{\"a\":\"é\"}"},
         AllOf(StartsWith("POST "), HasSubstr("Content-Type: application/json\r\n"),
               EndsWith("\r\n\r\n{\"a\":\"é\"}"))},
        {"bytes of a type",
         {.method = HttpMethod::Post, .url = url, .body = bytes, .contentType = "image/png"},
         AllOf(HasSubstr("Content-Type: image/png\r\n"), EndsWith("\r\n\r\n" + bytes))},
        {"a header goes before the type",
         {.method = HttpMethod::Post, .url = url, .headers = {{"content-type", "text/plain"}}, .body = "a"},
         AllOf(HasSubstr("content-type: text/plain\r\n"), Not(HasSubstr("application/json")))},
        {"form",
         {.method = HttpMethod::Post, .url = url, .body = HttpForm{{"z", "a&b=c d"}, {"a", ""}, {"é", "+"}}},
         AllOf(HasSubstr("Content-Type: application/x-www-form-urlencoded\r\n"),
               EndsWith("\r\n\r\nz=a%26b%3Dc%20d&a=&%C3%A9=%2B"))},
        {"nothing",
         {.method = HttpMethod::Post, .url = url},
         AllOf(HasSubstr("Content-Length: 0\r\n"), EndsWith("\r\n\r\n"))},
    };
    for (const auto& [name, request, sent] : cases) {
        SCOPED_TRACE(name);
        EXPECT_THAT(Await(app, Http::Send(request)).body, sent);
    }
}

TEST(Http, ReadsFormsAsTheyWereSent) {
    // Reading takes + as a space, while writing gives %20. Pairs without a name are dropped, a
    // name without = gets an empty value, and the incomplete escapes %4 and %zz stay as text, so
    // their percent sign is written as %25.
    const HttpForm form = ReadUrlEncoded("name=a+b%21&=nameless&empty&=&broken=%4&wrong=%zz");
    EXPECT_EQ(UrlEncoded(form), "name=a%20b%21&empty=&broken=%254&wrong=%25zz");
    // The fragment after # doesn't belong to the query.
    EXPECT_EQ(UrlEncoded(ReadUrlQuery("http://localhost/?a=1&b=2#c=3")), "a=1&b=2");
}

TEST(Http, ResolvesWithAnyStatus) {
    App app;
    // The length is given because the bytes contain zeros.
    const std::string zipped(
        "\x1f\x8b\x08\x00\x00\x00\x00\x00\x00\x03\x4b\x4c\x4a\x06\x00\xc2\x41\x24\x35\x03\x00\x00\x00", 23);  // "abc"
    // Error statuses resolve like any other. Of two Date headers the first counts, an empty one
    // gives an empty string and not nullopt, and headers of the interim 100 answer are forgotten.
    const struct {
        std::string answer;
        int status;
        std::optional<std::string> date;
        std::string body;
    } cases[] = {
        {"HTTP/1.1 200 OK\r\nDate: Tue, 01 Jul 2025 10:00:00 GMT\r\ndate: second\r\n\r\nbody", 200,
         "Tue, 01 Jul 2025 10:00:00 GMT", "body"},
        {"HTTP/1.1 205 Reset Content\r\nDATE:\r\nContent-Length: 0\r\n\r\n", 205, "", ""},
        {"HTTP/1.1 404 Not Found\r\nX-Date: no\r\n\r\nwhy", 404, {}, "why"},
        {"HTTP/1.1 440 Old\r\n\r\n", 440, {}, ""},
        {"HTTP/1.1 100 Continue\r\nDate: early\r\n\r\nHTTP/1.1 500 Broken\r\n\r\n", 500, {}, ""},
        {"HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\n\r\n" + zipped, 200, {}, "abc"},
    };
    for (const auto& [answer, status, date, body] : cases) {
        SCOPED_TRACE(answer);
        const TestServer server([&](const std::string&) { return answer; });
        const HttpResponse response = Await(app, Http::Send({.url = server.Url("/")}));
        EXPECT_EQ(response.status, status);
        EXPECT_EQ(response.Header("dATE"), date);
        EXPECT_EQ(response.body, body);
    }
}

// The server may have done its work before the connection breaks: a second request would buy again.
TEST(Http, SendsAPostOnlyOnce) {
    App app;
    std::atomic<int> purchases = 0;
    // The GET is answered with keep-alive, so the POST may go over a reused connection, where an
    // HTTP client might be inclined to send again after a break.
    const TestServer server([&](const std::string& request) -> std::string {
        if (request.starts_with("GET "))
            return "HTTP/1.1 200 OK\r\nConnection: keep-alive\r\nContent-Length: 0\r\n\r\n";
        // Counts before hanging up, so a repeated request would show as 2.
        ++purchases;
        return TestServer::HangUp;
    });
    Await(app, Http::Send({.url = server.Url("/prices")}));
    EXPECT_THROW(Await(app, Http::Send({.method = HttpMethod::Post, .url = server.Url("/buy")})), HttpError);
    EXPECT_EQ(purchases, 1);
}

TEST(Http, FollowsRedirects) {
    App app;
    const TestServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /new ")) return "HTTP/1.1 200 OK\r\n\r\nfound";
        return "HTTP/1.1 302 Found\r\nLocation: /new\r\nX-Old: 1\r\n\r\nmoved";
    });
    const HttpResponse response = Await(app, Http::Send({.url = server.Url("/old")}));
    EXPECT_EQ(response.status, 200);
    EXPECT_EQ(response.body, "found");
    // Headers of the redirect itself must not mix with those of the final answer.
    EXPECT_EQ(response.Header("X-Old"), std::nullopt);
}

TEST(Http, DistinguishesTimeouts) {
    App app;
    const TestServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /silent ")) return "";
        if (request.starts_with("GET /headers ")) return "HTTP/1.1 200 OK\r\nContent-Type: te";
        // Announces 100 bytes but delivers four.
        if (request.starts_with("GET /cut ")) return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
        // A redirect must not lead from the network to a local file.
        if (request.starts_with("GET /file ")) return "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n";
        if (request.starts_with("GET /circle ")) return "HTTP/1.1 302 Found\r\nLocation: /circle\r\n\r\n";
        // 65 << 20 is 68,157,440 bytes, a body that has to end in an HttpError.
        if (request.starts_with("GET /huge ")) return "HTTP/1.1 200 OK\r\n\r\n" + std::string(65 << 20, ' ');
        return "what?";
    });
    const std::string closed = "http://127.0.0.1:1/";  // nobody listens there
    const struct {
        std::string url;
        bool timedOut;
    } cases[] = {
        {server.Url("/silent"), true},
        {server.Url("/headers"), false},
        {server.Url("/cut"), false},
        {server.Url("/file"), false},
        {server.Url("/circle"), false},
        {server.Url("/huge"), false},
        {server.Url("/other"), false},
        {closed, false},
        {"file:///etc/hostname", false},
        {"ftp://127.0.0.1/", false},
        {"", false},
    };
    for (const auto& [url, timedOut] : cases) {
        SCOPED_TRACE(url);
        try {
            // Only the silent server gets a short limit. The 45 seconds elsewhere keep a slow
            // machine from turning another error into a timeout.
            Await(app, Http::Send({.url = url, .timeoutSeconds = timedOut ? 0.1f : 45}));
            ADD_FAILURE() << "there was an answer";
        } catch (const HttpError& error) {
            EXPECT_EQ(error.TimedOut(), timedOut) << error.what();
        }
    }
}

TEST(Http, RejectsInvalidRequests) {
    App app;
    const TestServer server(Echo);
    const std::string url = server.Url("/");
    // A line break in a name, value or content type would end its line and start another header,
    // as would a colon in a name. The last URL has a zero byte, where a C string would end. Such
    // mistakes of the caller give invalid_argument, not HttpError.
    const HttpRequest cases[] = {
        {.url = url, .headers = {{"X-Name", "a\r\nX-Admin: 1"}}},
        {.url = url, .headers = {{"X-Name", "a\nb"}}},
        {.url = url, .headers = {{"X-Name\r\nX-Admin", "1"}}},
        {.url = url, .headers = {{"X-Admin: 1", ""}}},
        {.url = url, .headers = {{"", "1"}}},
        {.method = HttpMethod::Post, .url = url, .contentType = "a\r\nX-Admin: 1"},
        {.url = url, .body = "a GET request has none"},
        {.url = url + std::string("a\0b", 3)},
    };
    for (const HttpRequest& request : cases) {
        // The pointer difference is the index of the case.
        SCOPED_TRACE(&request - cases);
        EXPECT_THROW(Await(app, Http::Send(request)), std::invalid_argument);
    }
}

TEST(Http, RunsRequestsInParallel) {
    App app;
    constexpr int Requests = 8;
    std::atomic<int> arrived = 0;
    const TestServer server([&](const std::string& request) {
        ++arrived;
        // Holds each answer back until all eight requests are here, for at least five seconds if
        // some are missing. Sent one after another, the first would wait in vain and get an empty
        // answer.
        for (int wait = 0; wait < 5000 && arrived < Requests; ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return arrived == Requests ? Echo(request) : "";
    });
    std::vector<Promise<HttpResponse>> answers;
    for (int i = 0; i < Requests; ++i) answers.push_back(Http::Send({.url = server.Url("/" + std::to_string(i))}));
    Http::Finish();
    // Once the requests have finished, a single step must settle all of their promises.
    app.Step(0);
    EXPECT_TRUE(std::ranges::all_of(answers, &Promise<HttpResponse>::IsSettled));
    const auto responses = Await(app, All(answers));
    // Responses follow the order of the promises, not of arrival.
    for (int i = 0; i < Requests; ++i) EXPECT_THAT(responses[i].body, StartsWith("GET /" + std::to_string(i) + " "));
}

TEST(Http, AnAppCanEndDuringRequests) {
    std::atomic<bool> arrived = false;
    const TestServer server([&](const std::string&) {
        arrived = true;
        return "";
    });
    std::chrono::steady_clock::time_point end;
    {
        App app;
        const auto answer = Http::Send({.url = server.Url("/")});
        // Steps until the server has the request, so the App surely ends in the middle of it.
        StepWhile(app, [&] { return !arrived; });
        // Taken right before the App's destructor, which must not wait long for an answer that
        // never comes.
        end = std::chrono::steady_clock::now();
    }
    EXPECT_LT(std::chrono::steady_clock::now() - end, std::chrono::seconds(10));
}

}  // namespace
}  // namespace Engine
