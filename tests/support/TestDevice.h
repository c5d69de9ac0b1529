/*
 * Builds signed requests and passes them straight to Server::Answer, without a network between
 * them. A device carries its credentials and session from call to call, and Request adds them as
 * headers once they are set. So CreateUser, or credentials in the constructor followed by Login,
 * comes before calls that need an account. Server and device share TestKeys, which is why the
 * signatures match.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "clans/ClanQuestsSetupData.h"
#include "data/json/JsonText.h"
#include "engine/files/Gzip.h"
#include "engine/http/Http.h"
#include "network/Signatures.h"
#include "server/Server.h"
#include "support/Row.h"

namespace Qarn {

inline const ServerKeys TestKeys{.requestSalt = "salt", .clanRequestKey = "abcdefghij0123456789"};

inline ServerSetup TestSetup(std::string database = ":memory:") {
    ServerSetup setup;
    setup.database = std::move(database);
    setup.keys = TestKeys;
    return setup;
}

// The same with clan quests: boards of two tasks. Six configurations take turns, so the number of the season says which
// one it is.
inline ServerSetup TestSetupWithQuests() {
    ServerSetup setup = TestSetup();
    const auto quests = std::make_shared<ClanQuestsSetupData>();
    ParseRows(*quests, "configuration 2\nleague\nboard\nrow\nslot\nquest Kill 10\nslot\nquest Mana 20\n");
    setup.clans.quests = quests;
    return setup;
}

// A device that sends requests to a server as the game does, but without the game.
class TestDevice {
public:
    explicit TestDevice(Server& server) : server_(&server) {}
    TestDevice(Server& server, UserCredentials account) : user(std::move(account)), server_(&server) {}

    UserCredentials user;
    std::string session;  // with its quotes

    void CreateUser() {
        const Json answer = ParseJson(Get("/user/create").body);
        user = {answer["Id"].AsText(), answer["Password"].AsText()};
        // Printing the value as JSON keeps the quotes, so the session has the same form as in
        // Login, which takes the response body as it is.
        session = PrintJson(answer["Session"]);
    }
    int Login() {
        // Clearing first keeps the old session out of the login request, and leaves none behind if
        // the login fails.
        session.clear();
        const Engine::HttpResponse response = Get("/user/login");
        if (response.status == 200) session = response.body;
        return response.status;
    }
    int Store(std::string_view document, std::string_view more = "") {
        return Post("/save", StoreBody(document, more)).status;
    }
    // Returns the hash of the document that the server has then.
    std::string StoreNumbered(int number, std::string_view document, std::string_view more = "") {
        // The same text is signed and then sent. The store number is added after signing, which
        // does no harm because the signature is calculated from body, user and keys alone.
        const std::string body = StoreBody(document, more);
        Engine::HttpRequest request = Request(Engine::HttpMethod::Post, "/save", body);
        request.headers.push_back({"X-STORE-NUMBER", std::to_string(number)});
        request.body = body;
        return server_->Answer(request).Header("X-DOCUMENT-HASH").value_or("");
    }
    std::string Load() { return Get("/save").body; }

    Engine::HttpResponse Get(const std::string& path) {
        return server_->Answer(Request(Engine::HttpMethod::Get, path));
    }
    Engine::HttpResponse Post(const std::string& path, std::string body, bool compress = false) {
        // Signs the plain body, before it is compressed or moved away. Gzip must therefore stay
        // below this line, or the signature would cover the compressed bytes.
        Engine::HttpRequest request = Request(Engine::HttpMethod::Post, path, body);
        if (compress) request.headers.push_back({"Content-Encoding", "gzip"});
        request.body = compress ? Engine::Gzip(body) : std::move(body);
        return server_->Answer(request);
    }
    // Sends a form, whose fields the signature leaves out.
    Json PostForm(const std::string& path, Engine::HttpForm form) {
        Engine::HttpRequest request = Request(Engine::HttpMethod::Post, path);
        request.body = std::move(form);
        return ParseJson(server_->Answer(request).body);
    }
    // Doesn't go through Request: the clan calls have their own signature and protocol number, and
    // send no session. An empty form becomes the body "filler", and what is signed is exactly what
    // is sent.
    Json PostToClans(const std::string& path, const Engine::HttpForm& form = {}) {
        const std::string body = form.empty() ? "filler" : UrlEncoded(form);
        const Engine::HttpRequest request{.method = Engine::HttpMethod::Post,
                                          .url = "/clans/" + path,
                                          .headers = {{"X-USER-ID", user.username},
                                                      {"X-PROTOCOL", "16"},
                                                      {"X-SIGNATURE", CalculateClansSignature(body, user, TestKeys)}},
                                          .body = body,
                                          .contentType = "application/x-www-form-urlencoded"};
        return ParseJson(server_->Answer(request).body);
    }

    Engine::HttpRequest Request(Engine::HttpMethod method, const std::string& path, std::string_view body = "") const {
        Engine::HttpRequest request{.method = method, .url = path, .headers = {{"X-PROTOCOL", "1"}}};
        // A new device sends only X-PROTOCOL. With credentials but no session, as during Login,
        // the user and signature are added, but no X-SESSION.
        if (!session.empty()) request.headers.push_back({"X-SESSION", session});
        if (!user.username.empty()) {
            request.headers.push_back({"X-USER-ID", user.username});
            request.headers.push_back({"X-SIGNATURE", CalculateSignature(body, user, TestKeys)});
        }
        return request;
    }

private:
    // Inserts `more` unchanged before the closing brace, so it must begin with a comma: `,"a":1`
    // gives {"state":...,"a":1}.
    static std::string StoreBody(std::string_view document, std::string_view more) {
        return "{\"state\":" + PrintJson(Json(document)) + std::string(more) + "}";
    }

    // Not owned, so the server must outlive the device.
    Server* server_;
};

}  // namespace Qarn
