#include "server/HttpServer.h"

#include <fmt/format.h>
#include <microhttpd.h>
#include <sys/resource.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

#include "server/Server.h"

namespace Qarn {

using Engine::HttpField, Engine::HttpMethod, Engine::HttpRequest, Engine::HttpResponse;

namespace {

constexpr unsigned IdleSeconds = 120, MostConnections = 10'000;
constexpr unsigned MostConnectionsOfAddress = 1000;  // players behind a proxy share its address

// A request of which parts may still be missing.
struct Incoming {
    HttpRequest request;
    std::string body;
    std::size_t longestBody = 10'000;  // until the server has been asked
    bool isTooLong = false;
};

MHD_Result AddHeader(void* headers, MHD_ValueKind, const char* name, const char* value) {
    static_cast<std::vector<HttpField>*>(headers)->push_back({name, value ? value : ""});
    return MHD_YES;
}

MHD_Result Send(MHD_Connection* connection, const HttpResponse& response) {
    MHD_Response* reply = MHD_create_response_from_buffer(response.body.size(), const_cast<char*>(response.body.data()),
                                                          MHD_RESPMEM_MUST_COPY);
    for (const HttpField& header : response.headers) {
        MHD_add_response_header(reply, header.name.c_str(), header.value.c_str());
    }
    const MHD_Result result = MHD_queue_response(connection, static_cast<unsigned>(response.status), reply);
    MHD_destroy_response(reply);
    return result;
}

// Called once when the headers of a request have arrived, for each part of its body, and at its end.
MHD_Result Receive(void* server, MHD_Connection* connection, const char* url, const char* method, const char*,
                   const char* data, std::size_t* size, void** request) {
    const std::string_view verb = method;
    if (!*request) {
        auto incoming = std::make_unique<Incoming>();
        HttpRequest& headers = incoming->request;
        headers.method = verb == "POST" ? HttpMethod::Post : HttpMethod::Get;
        headers.url = url;
        MHD_get_connection_values(connection, MHD_HEADER_KIND, &AddHeader, &headers.headers);
        const char* type = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Content-Type");
        headers.contentType = type ? type : "";
        *request = incoming.release();
        return MHD_YES;
    }
    Incoming& incoming = *static_cast<Incoming*>(*request);
    if (*size > 0) {
        // What is too long is still received, because most clients only read the answer then.
        const std::size_t length = incoming.body.size() + *size;
        if (!incoming.isTooLong && length > incoming.longestBody) {
            incoming.longestBody = static_cast<Server*>(server)->LongestBody(incoming.request);
            incoming.isTooLong = length > incoming.longestBody;
        }
        if (!incoming.isTooLong) incoming.body.append(data, *size);
        *size = 0;
        return MHD_YES;
    }
    if (verb != "GET" && verb != "POST") return Send(connection, {.status = 405, .headers = {}, .body = {}});
    // If the headers allow no body, the server knows why.
    if (incoming.isTooLong && incoming.longestBody > 0) {
        return Send(connection, {.status = 413, .headers = {}, .body = {}});
    }
    incoming.request.body = std::move(incoming.body);
    return Send(connection, static_cast<Server*>(server)->Answer(incoming.request));
}

void Forget(void*, MHD_Connection*, void** request, MHD_RequestTerminationCode) {
    delete static_cast<Incoming*>(std::exchange(*request, nullptr));
}

}  // namespace

static MHD_Daemon* Start(Server& server, std::uint16_t port, unsigned internetProtocol) {
    // With epoll, some requests on connections that were idle for long got no answer. The server sends its own date.
    return MHD_start_daemon(MHD_USE_POLL_INTERNAL_THREAD | MHD_USE_SUPPRESS_DATE_NO_CLOCK | internetProtocol, port,
                            nullptr, nullptr, &Receive, &server, MHD_OPTION_NOTIFY_COMPLETED, &Forget, nullptr,
                            MHD_OPTION_THREAD_POOL_SIZE, std::max(2u, std::thread::hardware_concurrency()),
                            MHD_OPTION_CONNECTION_LIMIT, MostConnections, MHD_OPTION_PER_IP_CONNECTION_LIMIT,
                            MostConnectionsOfAddress, MHD_OPTION_CONNECTION_TIMEOUT, IdleSeconds, MHD_OPTION_END);
}

HttpServer::HttpServer(Server& server, std::uint16_t port) {
    // Each connection is an open file, of which a program may have few unless it asks for more.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    daemon_.reset(Start(server, port, MHD_USE_DUAL_STACK));
    if (!daemon_) daemon_.reset(Start(server, port, MHD_NO_FLAG));  // the system has no IPv6
    if (!daemon_) throw std::runtime_error(fmt::format("The port {} can't be opened", port));
}

HttpServer::~HttpServer() = default;

std::uint16_t HttpServer::Port() const { return MHD_get_daemon_info(daemon_.get(), MHD_DAEMON_INFO_BIND_PORT)->port; }

void HttpServer::Stop::operator()(MHD_Daemon* daemon) const { MHD_stop_daemon(daemon); }

}  // namespace Qarn
