#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/async/Promise.h"

namespace Engine {

// A header, or a field of a form.
struct HttpField {
    std::string name;
    std::string value;
};
using HttpForm = std::vector<HttpField>;
// "name=value&other=a%20b"
std::string UrlEncoded(const HttpForm& form);
HttpForm ReadUrlEncoded(std::string_view text);
// Returns the fields of an address such as "https://example.org/?name=value&other=a%20b#part".
HttpForm ReadUrlQuery(std::string_view url);

enum class HttpMethod { Get, Post };

// A request to be sent with Http::Send.
struct HttpRequest {
    HttpMethod method = HttpMethod::Get;
    std::string url = {};
    std::vector<HttpField> headers = {};
    std::variant<std::string, HttpForm> body = {};  // UTF-8 text, binary data or a form
    // Type of the body, unless it is a form. A header "Content-Type" overrides it.
    std::string contentType = "application/json";
    float timeoutSeconds = 45;  // for the whole request, until the response is complete
};

// The response of a server.
struct HttpResponse {
    int status = 0;
    std::vector<HttpField> headers;
    std::string body;  // decompressed

    // The first header with this name, in any letter case.
    std::optional<std::string> Header(std::string_view name) const;
};

// Thrown if there is no complete response.
class HttpError : public std::runtime_error {
public:
    HttpError(const std::string& message, bool timedOut) : std::runtime_error(message), timedOut_(timedOut) {}
    bool TimedOut() const { return timedOut_; }

private:
    bool timedOut_;
};

// Sends HTTP requests.
class Http {
public:
    // Sends a request. The promise resolves with any response, whatever its status, and redirects are followed. It
    // rejects with an HttpError if there is no complete response, and with std::invalid_argument for invalid requests.
    // Requests run in parallel. Those that are still running when the app ends are dropped.
    static Promise<HttpResponse> Send(HttpRequest request);
    // Blocks until all requests are complete or have failed. The promises settle in the next frame.
    static void Finish();

    class Client;
    struct State;
};

}  // namespace Engine
