#include "server/HttpServer.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "support/Await.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

// What arrives over the network is answered like a call in the game.
TEST(HttpServer, PassesRequestsOn) {
    Engine::App app;
    Server server(TestSetup());
    const HttpServer http(server, 0);
    TestDevice device(server);
    device.CreateUser();
    const auto send = [&](Engine::HttpRequest request) {
        request.url = fmt::format("http://127.0.0.1:{}{}", http.Port(), request.url);
        return Engine::Await(app, Engine::Http::Send(std::move(request)));
    };

    const std::string document = "{\"Name\":\"" + std::string(200'000, 'x') + "\"}",
                      body = "{\"state\":" + PrintJson(Json(document)) + "}";
    Engine::HttpRequest store = device.Request(Engine::HttpMethod::Post, "/save", body);
    store.body = Engine::Gzip(body);
    store.headers.push_back({"Content-Encoding", "gzip"});
    EXPECT_EQ(send(store).status, 200);
    const Engine::HttpResponse answer = send(device.Request(Engine::HttpMethod::Get, "/save"));
    EXPECT_EQ(answer.body, document);
    EXPECT_TRUE(Engine::DateTime::ParseHttp(answer.Header("Date").value_or("")));

    Engine::HttpRequest ping = device.Request(Engine::HttpMethod::Post, "/ping");
    ping.body = Engine::HttpForm{{"AdminCommandSeq", "0"}, {"GlobalAdminCommandSeq", "0"}};
    EXPECT_EQ(send(ping).Header("Content-Type"), "application/json");
    EXPECT_EQ(send(device.Request(Engine::HttpMethod::Get, "/nothing")).status, 404);
}

}  // namespace
}  // namespace Qarn
