#pragma once

#include <cstdint>
#include <memory>

struct MHD_Daemon;

namespace Qarn {

class Server;

// Lets other devices reach a server over HTTP. Connections stay open, and cost no thread.
class HttpServer {
public:
    // Throws if the port is in use. With port 0 the system chooses a free one.
    HttpServer(Server& server, std::uint16_t port);
    ~HttpServer();

    std::uint16_t Port() const;

    class Connections;

private:
    struct Stop {
        void operator()(MHD_Daemon* daemon) const;
    };
    const std::unique_ptr<Connections> connections_;
    std::unique_ptr<MHD_Daemon, Stop> daemon_;
};

}  // namespace Qarn
