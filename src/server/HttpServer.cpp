#include "server/HttpServer.h"

#include <fmt/format.h>
#include <microhttpd.h>
#include <netdb.h>
#include <sys/resource.h>
#include <sys/socket.h>

#include <algorithm>
#include <iterator>
#include <list>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_map>
#include <utility>

#include "engine/base/Text.h"
#include "engine/files/Gzip.h"
#include "server/SenderAddress.h"
#include "server/Server.h"

namespace Qarn {

using Engine::HttpField, Engine::HttpMethod, Engine::HttpRequest, Engine::HttpResponse;

namespace {

// How long a connection may send nothing: in the middle of a request, and after an answer. On bad mobile networks a
// request can stop for many seconds, and games wait for 45.
constexpr unsigned RequestSeconds = 45, IdleSeconds = 120;
constexpr rlim_t MostConnections = 10'000;
// How many bytes of an answer the system may keep for a client that doesn't read. By default it takes answers of
// several megabytes, which would then count as read.
constexpr int SendBuffer = 50'000;

// A request of which parts may still be missing.
struct Incoming {
    HttpRequest request;
    std::string account;  // if it counts as a long transfer of this account
    std::string body;
    std::size_t longestBody = 10'000;  // until the server has been asked
    bool isTooLong = false;
};

const MHD_ConnectionInfo& InfoOf(MHD_Connection* connection, MHD_ConnectionInfoType type) {
    return *MHD_get_connection_info(connection, type);
}

std::string SenderOf(MHD_Connection* connection, const HttpRequest& request) {
    const sockaddr* peer = InfoOf(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS).client_addr;
    char name[INET6_ADDRSTRLEN] = "";
    const socklen_t size = peer->sa_family == AF_INET6 ? sizeof(sockaddr_in6) : sizeof(sockaddr_in);
    getnameinfo(peer, size, name, sizeof name, nullptr, 0, NI_NUMERICHOST);
    std::string_view forwardedFor;  // the last one is the proxy's own; anybody can invent others
    for (const HttpField& header : request.headers) {
        if (Engine::EqualIgnoringCase(header.name, "X-Forwarded-For")) forwardedFor = header.value;
    }
    return SenderAddress(name, forwardedFor);
}

MHD_Result AddHeader(void* headers, MHD_ValueKind, const char* name, const char* value) {
    static_cast<std::vector<HttpField>*>(headers)->push_back({name, value ? value : ""});
    return MHD_YES;
}

// Phones ask for the chat and the members of a clan again and again, which become a tenth.
void Compress(MHD_Connection* connection, HttpResponse& response) {
    constexpr std::size_t ShortestCompressed = 1000;  // bytes
    const char* encodings = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Accept-Encoding");
    const bool isAccepted = encodings && std::string_view(encodings).find("gzip") != std::string_view::npos;
    if (!isAccepted || response.body.size() < ShortestCompressed) return;
    response.body = Engine::Gzip(response.body);
    response.headers.push_back({"Content-Encoding", "gzip"});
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

}  // namespace

// The open connections. If there are too many, the one whose last answer is longest ago is closed; without any answer,
// its arrival counts. So nobody can keep others out with requests that never end, wherever they come from.
class HttpServer::Connections {
public:
    Connections(Server& answering, std::size_t most) : server(answering), most_(most) {}
    Server& server;
    std::size_t Most() const { return most_; }

    static void HandleChange(void* connections, MHD_Connection* connection, void** place,
                             MHD_ConnectionNotificationCode change) {
        auto& self = *static_cast<Connections*>(connections);
        const std::scoped_lock lock(self.mutex_);
        if (change == MHD_CONNECTION_NOTIFY_CLOSED) return self.Remove(*static_cast<Place*>(*place));
        const int socket = InfoOf(connection, MHD_CONNECTION_INFO_CONNECTION_FD).connect_fd;
        setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &SendBuffer, sizeof SendBuffer);
        *place = &self.Add(socket);
    }
    static void HandleAnswered(void* connections, MHD_Connection* connection, void** request,
                               MHD_RequestTerminationCode result) {
        const std::unique_ptr<Incoming> ended(static_cast<Incoming*>(std::exchange(*request, nullptr)));
        auto& self = *static_cast<Connections*>(connections);
        const std::scoped_lock lock(self.mutex_);
        if (ended && !ended->account.empty()) self.EndLongTransfer(ended->account);
        if (result != MHD_REQUEST_TERMINATED_COMPLETED_OK) return;
        MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, IdleSeconds);
        const auto& place = *static_cast<Place*>(InfoOf(connection, MHD_CONNECTION_INFO_SOCKET_CONTEXT).socket_context);
        if (!place.isClosing) self.open_.splice(self.open_.end(), self.open_, place.self);
    }
    // The memory for requests that arrive slowly, and for answers that nobody reads, is limited for each account. Its
    // game sends one at a time, and others if the network may have lost that. Returns false if there are too many.
    bool BeginLongTransfer(Incoming& incoming) {
        constexpr int Most = 4;
        if (!incoming.account.empty()) return true;
        const auto account = std::ranges::find_if(incoming.request.headers, [](const HttpField& header) {
            return Engine::EqualIgnoringCase(header.name, "X-USER-ID");
        });
        if (account == incoming.request.headers.end()) return false;
        const std::scoped_lock lock(mutex_);
        int& count = longTransfers_[account->value];
        if (count == Most) return false;
        ++count;
        incoming.account = account->value;
        return true;
    }

private:
    void EndLongTransfer(const std::string& account) {
        const auto found = longTransfers_.find(account);
        if (--found->second == 0) longTransfers_.erase(found);
    }
    struct Place {
        int socket;
        bool isClosing = false;
        std::list<Place>::iterator self = {};
    };

    Place& Add(int socket) {
        if (open_.size() >= most_) {
            Place& oldest = open_.front();
            oldest.isClosing = true;
            closing_.splice(closing_.end(), open_, oldest.self);
            shutdown(oldest.socket, SHUT_RDWR);  // the library sees this as if the client had hung up
        }
        Place& place = open_.emplace_back(socket);
        place.self = std::prev(open_.end());
        return place;
    }
    void Remove(const Place& place) { (place.isClosing ? closing_ : open_).erase(place.self); }

    const std::size_t most_;
    std::mutex mutex_;                                    // guards the next members
    std::list<Place> open_, closing_;                     // in the order in which they are closed
    std::unordered_map<std::string, int> longTransfers_;  // by account
};

// Called once when the headers of a request have arrived, for each part of its body, and at its end.
static MHD_Result Receive(void* connections, MHD_Connection* connection, const char* url, const char* method,
                          const char*, const char* data, std::size_t* size, void** request) {
    auto& self = *static_cast<HttpServer::Connections*>(connections);
    const std::string_view verb = method;
    if (!*request) {
        auto incoming = std::make_unique<Incoming>();
        HttpRequest& headers = incoming->request;
        headers.method = verb == "POST" ? HttpMethod::Post : HttpMethod::Get;
        headers.url = url;
        MHD_get_connection_values(connection, MHD_HEADER_KIND, &AddHeader, &headers.headers);
        const char* type = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Content-Type");
        headers.contentType = type ? type : "";
        MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, RequestSeconds);
        *request = incoming.release();
        return MHD_YES;
    }
    Incoming& incoming = *static_cast<Incoming*>(*request);
    if (*size > 0) {
        // What is too long is still received, because most clients only read the answer then.
        const std::size_t length = incoming.body.size() + *size;
        if (!incoming.isTooLong && length > incoming.longestBody) {
            incoming.longestBody = self.server.LongestBody(incoming.request);
            incoming.isTooLong = length > incoming.longestBody || !self.BeginLongTransfer(incoming);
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
    HttpResponse response = self.server.Answer(incoming.request, SenderOf(connection, incoming.request));
    Compress(connection, response);
    // What strangers can ask for is shorter, so here the account is known to be the sender's.
    constexpr std::size_t LongAnswer = 110'000;
    if (response.body.size() > LongAnswer && !self.BeginLongTransfer(incoming)) {
        response = {.status = 429, .headers = {}, .body = {}};
    }
    return Send(connection, response);
}

static MHD_Daemon* Start(HttpServer::Connections& connections, std::uint16_t port, unsigned internetProtocol) {
    // With epoll, some requests on connections that were idle for long got no answer. The server sends its own date.
    // Each thread has its share of the library's limit, which is higher than ours because those shares differ.
    return MHD_start_daemon(
        MHD_USE_POLL_INTERNAL_THREAD | MHD_USE_SUPPRESS_DATE_NO_CLOCK | internetProtocol, port, nullptr, nullptr,
        &Receive, &connections, MHD_OPTION_NOTIFY_CONNECTION, &HttpServer::Connections::HandleChange, &connections,
        MHD_OPTION_NOTIFY_COMPLETED, &HttpServer::Connections::HandleAnswered, &connections,
        MHD_OPTION_THREAD_POOL_SIZE, std::max(2u, std::thread::hardware_concurrency()), MHD_OPTION_CONNECTION_LIMIT,
        static_cast<unsigned>(2 * connections.Most()), MHD_OPTION_CONNECTION_TIMEOUT, RequestSeconds, MHD_OPTION_END);
}

// Each connection is an open file, of which a program may have few unless it asks for more.
static std::size_t FindMostConnections() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    return std::min(MostConnections, files.rlim_max / 2);
}

HttpServer::HttpServer(Server& server, std::uint16_t port)
    : connections_(std::make_unique<Connections>(server, FindMostConnections())) {
    daemon_.reset(Start(*connections_, port, MHD_USE_DUAL_STACK));
    if (!daemon_) daemon_.reset(Start(*connections_, port, MHD_NO_FLAG));  // the system has no IPv6
    if (!daemon_) throw std::runtime_error(fmt::format("The port {} can't be opened", port));
}

HttpServer::~HttpServer() = default;

std::uint16_t HttpServer::Port() const { return MHD_get_daemon_info(daemon_.get(), MHD_DAEMON_INFO_BIND_PORT)->port; }

void HttpServer::Stop::operator()(MHD_Daemon* daemon) const { MHD_stop_daemon(daemon); }

}  // namespace Qarn
