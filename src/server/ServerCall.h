#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "data/json/Json.h"
#include "engine/base/DateTime.h"
#include "engine/http/Http.h"
#include "network/UserCredentials.h"

namespace Qarn {

// A request whose sender has been checked.
struct ServerCall {
    const Engine::HttpRequest& request;
    std::string sender = {};      // its network address, or empty for the server's own player
    Engine::DateTime now = {};    // the server's time
    UserCredentials user = {};    // empty if the request needs no account
    std::size_t longestBody = 0;  // bytes, packed or not
    std::string body = {};        // unpacked
    Engine::HttpForm form = {};

    // The value of a form field. Throws if it is missing, or isn't a number.
    const std::string& Field(std::string_view name) const;
    std::int64_t Number(std::string_view name) const;
    // Returns an empty text if there is no such header.
    std::string Header(std::string_view name) const;
};

// Thrown to refuse a request. What the request has changed is undone.
struct ServerRefusal : std::runtime_error {
    ServerRefusal(int refusalStatus, const std::string& reason) : std::runtime_error(reason), status(refusalStatus) {}
    int status;
};

Engine::HttpResponse Respond(const Json& json);
Engine::HttpResponse RespondWithText(std::string text);

}  // namespace Qarn
