/*
 * Serves HTTP on a loopback port that the system picks, with one thread that accepts connections
 * and another for each connection. Each of these collects a request, calls the handler and sends
 * its response. The destructor wakes the blocked threads by shutting down their sockets, and joins
 * them before it closes anything.
 */
#include "support/TestServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

namespace Engine {

namespace {

bool IsComplete(const std::string& request) {
    const auto headersEnd = request.find("\r\n\r\n");
    if (headersEnd == std::string::npos) return false;
    const auto length = request.find("Content-Length: ");
    // A missing header gives npos, which is never below headersEnd, so the body counts as empty.
    // With headersEnd at 34 and a length of 5, the request is complete at 34 + 4 + 5 = 43 bytes.
    const std::size_t bodySize = length < headersEnd ? std::stoul(request.substr(length + 16)) : 0;
    return request.size() >= headersEnd + 4 + bodySize;
}

}  // namespace

TestServer::TestServer(Handler response) : handler_(std::move(response)), listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    // The port stays 0, which asks for any free one; Url finds out which it was.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || listen(listener_, 16) != 0) {
        throw std::runtime_error("the test server can't listen");
    }
    acceptor_ = std::thread([this] { Accept(); });
}

TestServer::~TestServer() {
    shutdown(listener_, SHUT_RDWR);
    // After this join no connection can be added, so the lists are read without a lock.
    acceptor_.join();
    for (int connection : connections_) shutdown(connection, SHUT_RDWR);
    for (std::thread& thread : connectionThreads_) thread.join();
    for (int connection : connections_) close(connection);
    close(listener_);
}

std::string TestServer::Url(const std::string& path) const {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + path;
}

void TestServer::Accept() {
    for (int connection; (connection = accept(listener_, nullptr, nullptr)) >= 0;) {
        connections_.push_back(connection);
        connectionThreads_.emplace_back([this, connection] { Serve(connection); });
    }
}

void TestServer::Serve(int connection) {
    std::string response;
    do {
        std::string request;
        while (!IsComplete(request)) {
            char part[4096];
            const ssize_t size = recv(connection, part, sizeof part, 0);
            if (size <= 0) return;
            request.append(part, static_cast<std::size_t>(size));
        }
        response = handler_(request);
        // Leaves the socket open, so the client keeps waiting until the destructor shuts it down.
        if (response.empty()) return;
        // MSG_NOSIGNAL keeps a client that has already gone from ending the test program with
        // SIGPIPE.
        if (response != HangUp) send(connection, response.data(), response.size(), MSG_NOSIGNAL);
    } while (response.find("Connection: keep-alive") != std::string::npos);
    shutdown(connection, SHUT_WR);
}

}  // namespace Engine
