#pragma once

#include <functional>
#include <string>
#include <thread>
#include <vector>

namespace Engine {

// An HTTP server on 127.0.0.1, which runs as long as this object exists.
class TestServer {
public:
    // Takes the whole request and returns the whole response, both with their headers. After an empty response the
    // connection stays open without an answer. Only a response with the header "Connection: keep-alive" lets the client
    // send another request on the same connection.
    using Handler = std::function<std::string(const std::string& request)>;
    // A response that closes the connection without an answer.
    static constexpr const char* HangUp = "hang up";

    explicit TestServer(Handler handler);
    ~TestServer();

    std::string Url(const std::string& path) const;

private:
    void Accept();
    void Serve(int connection);

    Handler handler_;
    int listener_;
    std::vector<int> connections_;
    std::vector<std::thread> connectionThreads_;
    std::thread acceptor_;
};

}  // namespace Engine
