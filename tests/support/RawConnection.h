/*
 * Talks HTTP to a local server over a bare TCP socket, so that a test decides which bytes leave
 * and when. The text functions turn a device's request into the full text of a GET or POST; a test
 * can pass it to Send whole or in pieces, and then read the status.
 */
#pragma once

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/files/Gzip.h"
#include "support/TestDevice.h"

namespace Qarn {

// A player's connection to a server on this device. It stays open, and can send a part of a request.
class RawConnection {
public:
    explicit RawConnection(std::uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) {
            throw std::runtime_error("no connection");
        }
    }
    // The moved-from object keeps -1, so its destructor doesn't close the socket that now belongs
    // to the new one.
    RawConnection(RawConnection&& other) noexcept : socket_(std::exchange(other.socket_, -1)) {}
    ~RawConnection() { close(socket_); }

    void Send(std::string_view text) const {
        while (!text.empty()) {
            // May take only a part of the text, hence the loop. MSG_NOSIGNAL turns a closed
            // connection into an error here, where SIGPIPE would end the test process.
            const ssize_t size = send(socket_, text.data(), text.size(), MSG_NOSIGNAL);
            if (size <= 0) throw std::runtime_error("the connection was closed");
            text.remove_prefix(static_cast<std::size_t>(size));
        }
    }
    // Waits for an answer that has no body.
    int ReadStatus() const {
        std::string answer;
        // The empty line ends the headers, and may arrive split over two reads.
        while (!answer.ends_with("\r\n\r\n")) {
            char part[1024];
            const ssize_t size = recv(socket_, part, sizeof part, 0);
            if (size <= 0) throw std::runtime_error("the connection was closed");
            answer.append(part, static_cast<std::size_t>(size));
        }
        // In "HTTP/1.1 200 OK" the text from the first space on is " 200 OK", which stoi reads as
        // 200.
        return std::stoi(answer.substr(answer.find(' ')));
    }

private:
    int socket_;
};

inline std::string TextOfHeaders(const Engine::HttpRequest& request) {
    std::string text = "Host: localhost\r\n";
    for (const Engine::HttpField& header : request.headers) text += header.name + ": " + header.value + "\r\n";
    return text;
}
// The requests with which a device loads and stores a document.
inline std::string TextOfLoad(const TestDevice& device) {
    return "GET /save HTTP/1.1\r\n" + TextOfHeaders(device.Request(Engine::HttpMethod::Get, "/save")) + "\r\n";
}
inline std::string TextOfStore(const TestDevice& device, const std::string& body) {
    const std::string packed = Engine::Gzip(body);
    // The device makes its headers from the plain body, while Content-Length counts the packed
    // bytes that are really sent.
    return "POST /save HTTP/1.1\r\n" + TextOfHeaders(device.Request(Engine::HttpMethod::Post, "/save", body)) +
           fmt::format("Content-Encoding: gzip\r\nContent-Length: {}\r\n\r\n", packed.size()) + packed;
}

}  // namespace Qarn
