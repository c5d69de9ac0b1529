/*
 * Checks the server's front door, partly through real connections to a local port and partly by
 * calling the functions behind it. Requests must arrive unpacked and answers leave packed, a
 * sender must be recognised behind a proxy, and neither one account nor one address may take more
 * than its share. Where connections are involved, the server works at its own pace, so these
 * checks retry instead of expecting a result at once.
 */
#include "server/HttpServer.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "engine/base/Hash.h"
#include "server/SenderAddress.h"
#include "support/Await.h"
#include "support/RawConnection.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

// What arrives over the network is answered like a call in the game.
TEST(HttpServer, PassesRequestsOn) {
    Engine::App app;
    Server server(TestSetup());
    // Port 0 lets the system pick a free one, which Port() then tells, so that tests can run side
    // by side.
    const HttpServer http(server, 0);
    TestDevice device(server);
    device.CreateUser();
    const auto send = [&](Engine::HttpRequest request) {
        request.url = fmt::format("http://127.0.0.1:{}{}", http.Port(), request.url);
        return Engine::Await(app, Engine::Http::Send(std::move(request)));
    };

    // The save is a JSON text inside a JSON string: PrintJson escapes its quotes for the way
    // there, and the load further down must return it without that wrapping.
    const std::string document = "{\"Name\":\"" + std::string(200'000, 'x') + "\"}",
                      body = "{\"state\":" + PrintJson(Json(document)) + "}";
    Engine::HttpRequest store = device.Request(Engine::HttpMethod::Post, "/save", body);
    store.body = Engine::Gzip(body);
    store.headers.push_back({"Content-Encoding", "gzip"});
    EXPECT_EQ(send(store).status, 200);
    const Engine::HttpResponse answer = send(device.Request(Engine::HttpMethod::Get, "/save"));
    EXPECT_EQ(answer.body, document);
    EXPECT_EQ(answer.Header("Content-Encoding"), "gzip") << "phones pay for ten times as much";
    EXPECT_TRUE(Engine::DateTime::ParseHttp(answer.Header("Date").value_or("")));

    Engine::HttpRequest ping = device.Request(Engine::HttpMethod::Post, "/ping");
    ping.body = Engine::HttpForm{{"AdminCommandSeq", "0"}, {"GlobalAdminCommandSeq", "0"}};
    EXPECT_EQ(send(ping).Header("Content-Type"), "application/json");
    EXPECT_EQ(send(device.Request(Engine::HttpMethod::Get, "/nothing")).status, 404);
}

TEST(HttpServer, KnowsWhoSendsARequest) {
    constexpr const char *Player = "9.8.7.6", *Proxy = "192.168.0.2";
    const std::string sender = SenderAddress(Player, "");
    EXPECT_EQ(SenderAddress("::ffff:9.8.7.6", ""), sender);
    EXPECT_EQ(SenderAddress(Player, "1.2.3.4"), sender) << "anybody can invent an address";
    EXPECT_EQ(SenderAddress("::1", "9.8.7.6"), sender);
    EXPECT_NE(SenderAddress(Proxy, ""), sender);
    constexpr const char* Forwarded[][2] = {
        {"1.2.3.4, 9.8.7.6", Player},
        {"9.8.7.6:5555", Player},
        {"1.2.3.4:80,\"9.8.7.6:5555\"", Player},
        {"[::ffff:9.8.7.6]:5555", Player},
        {"9.8.7.6, 2001:db8:0:1::1", "2001:db8:0:1::1"},
        {"[2001:db8:0:1::1]", "2001:db8:0:1::1"},
        {"1.2.3.4, \"[2001:db8:0:1::1]:5555\"", "2001:db8:0:1::1"},
        {"unknown", Proxy},
        {"9.8.7.6, unknown:5555", Proxy},
        {"9.8.7.6,", Proxy},
        {"\"[", Proxy},
    };
    for (const auto& [header, sender] : Forwarded) {
        EXPECT_EQ(SenderAddress(Proxy, header), SenderAddress(sender, "")) << header;
    }
    // The first four groups, 64 bits, decide: both addresses begin with 2001:db8:0:1, whereas the
    // one below has 2001:db8:0:2.
    EXPECT_EQ(SenderAddress("2001:db8:0:1::1", ""), SenderAddress("2001:db8:0:1:2::3", "")) << "the same device";
    EXPECT_NE(SenderAddress("2001:db8:0:1::1", ""), SenderAddress("2001:db8:0:2::1", ""));
}

// Otherwise one account could fill the memory with requests that never end, and with answers that it doesn't read.
TEST(HttpServer, AnAccountHasFourLongRequestsAndAnswersAtATime) {
    const Engine::App app;
    Server server(TestSetup());
    const HttpServer http(server, 0);
    TestDevice ann(server), bob(server);
    std::string noise;  // can't be packed
    while (noise.size() < 50'000) noise += Engine::RandomToken(100);
    const std::string body = "{\"state\":\"{\\\"Noise\\\":\\\"" + noise + std::string(1'000'000, ' ') + "\\\"}\"}";
    for (TestDevice* device : {&ann, &bob}) device->CreateUser();
    const auto store = [&](const TestDevice& device) {
        const RawConnection connection(http.Port());
        connection.Send(TextOfStore(device, body));
        return connection.ReadStatus();
    };
    // The last store counts until the server has seen that it has ended.
    const auto isFree = [&](int tries) {
        // Each try is a complete store that needs a free place itself. With pauses of 10 ms, 20
        // tries give up after about 0.2 seconds and 1000 after about 10, not counting the
        // requests.
        while (store(ann) != 200) {
            if (--tries == 0) return false;
            usleep(10'000);
        }
        return true;
    };
    // Sends the text on further connections until the account has too many. The server reads each when it can.
    const auto fill = [&](const std::string& text) {
        std::vector<RawConnection> connections;
        while (connections.size() < 50 && isFree(20)) connections.emplace_back(http.Port()).Send(text);
        return connections;
    };
    const std::string request = TextOfStore(ann, body);
    // Without its last byte a request never ends, so each of these keeps its place until the byte
    // is sent or the connection closes.
    std::vector<RawConnection> slow = fill(request.substr(0, request.size() - 1));
    EXPECT_THAT(slow.size(), testing::AllOf(testing::Ge(4u), testing::Lt(50u)));
    EXPECT_EQ(store(bob), 200);
    slow[0].Send(request.substr(request.size() - 1));
    EXPECT_EQ(slow[0].ReadStatus(), 200) << "the others still arrive";
    EXPECT_TRUE(isFree(1000));

    slow.clear();
    EXPECT_TRUE(isFree(1000));
    // The stores in isFree have left a large document to load. Nobody reads these answers, but the
    // system's buffers may take in some of them, so only an upper bound is expected here.
    slow = fill(TextOfLoad(ann));
    EXPECT_LT(slow.size(), 50u);
    slow.clear();
    EXPECT_TRUE(isFree(1000));
}

TEST(HttpServer, AnAddressCanCreateSomeAccountsAnHour) {
    const Engine::App app;
    Server server(TestSetup());
    const Engine::HttpRequest request{.method = Engine::HttpMethod::Get, .url = "/user/create"};
    int created = 0;
    while (created < 1000 && server.Answer(request, "stranger").status == 200) ++created;
    EXPECT_EQ(server.Answer(request, "stranger").status, 429);
    EXPECT_EQ(server.Answer(request, "player").status, 200);
    EXPECT_EQ(server.Answer(request).status, 200) << "the game's own server has no strangers";
}

}  // namespace
}  // namespace Qarn
