#pragma once

#include <memory>
#include <string>

#include "engine/async/Promise.h"
#include "engine/http/Http.h"

namespace Qarn {

class Server;

// Takes requests to a server.
class IRequestExecutor {
public:
    virtual ~IRequestExecutor() = default;

    // Rejects if there is no answer.
    virtual Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) = 0;
};

// Takes them to a server in the network.
class DefaultRequestExecutor final : public IRequestExecutor {
public:
    Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override;
};

// Takes them to a server in the game itself, which answers on a worker thread.
class LocalRequestExecutor final : public IRequestExecutor {
public:
    explicit LocalRequestExecutor(std::shared_ptr<Server> server) : server_(std::move(server)) {}
    Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override;

private:
    const std::shared_ptr<Server> server_;
};

}  // namespace Qarn
