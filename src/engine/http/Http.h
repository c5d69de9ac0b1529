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

enum class HttpMethod { Get, Post };

struct HttpRequest {
    HttpMethod method = HttpMethod::Get;
    std::string url;
    std::vector<HttpField> headers = {};
    std::variant<std::string, HttpForm> body = {};  // text in UTF-8, or bytes; or a form
    // Of a body that is no form. A header "Content-Type" goes before it.
    std::string contentType = "application/json";
    float timeoutSeconds = 45;  // from sending to the last byte of the answer
};

struct HttpResponse {
    int status = 0;
    std::vector<HttpField> headers;
    std::string body;  // unpacked, if it came compressed

    // The first header of that name, in whatever case it was written.
    std::optional<std::string> Header(std::string_view name) const;
};

// No answer came, or not all of it.
class HttpError : public std::runtime_error {
public:
    HttpError(const std::string& message, bool timedOut) : std::runtime_error(message), timedOut_(timedOut) {}
    bool TimedOut() const { return timedOut_; }

private:
    bool timedOut_;
};

class Http {
public:
    // Any answer resolves the promise, whatever its status; redirections are followed. Rejects with an HttpError if no
    // answer came, and with std::invalid_argument for a request that can't be sent as it is. Requests don't wait for
    // each other; those still under way when the app ends are dropped.
    static Promise<HttpResponse> Send(HttpRequest request);

    class Client;
    struct State;
};

}  // namespace Engine
