#pragma once

#include <functional>
#include <string>
#include <thread>
#include <vector>

namespace Engine {

// Listens on 127.0.0.1 as long as it lives. Each connection brings one request, and ends with its answer.
class TestServer {
public:
    // From the whole request to the whole answer, each as it goes over the wire. After an empty answer the connection
    // stays open and silent.
    using Answer = std::function<std::string(const std::string& request)>;

    explicit TestServer(Answer answer);
    ~TestServer();

    std::string Url(const std::string& path) const;

private:
    void Accept();
    void Serve(int connection);

    Answer answer_;
    int listener_;
    std::vector<int> connections_;
    std::vector<std::thread> servants_;
    std::thread acceptor_;
};

}  // namespace Engine
