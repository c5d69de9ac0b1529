/*
 * Passes requests to a server in the same process from a worker, and draws a number for each one
 * that decides whether and how it goes wrong. Numbers from 6 up leave the exchange undisturbed.
 */
#pragma once

#include <unistd.h>

#include <memory>
#include <utility>

#include "engine/async/Workers.h"
#include "engine/base/Random.h"
#include "network/RequestExecutor.h"
#include "server/Server.h"

namespace Qarn {

// A connection on which requests and answers get lost, arrive late or twice, or are answered by somebody else.
class BadConnection final : public IRequestExecutor {
public:
    explicit BadConnection(std::shared_ptr<Server> server) : server_(std::move(server)) {}

    Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override {
        // The number is drawn before the work is handed over, so workers don't share the
        // generator. The copied pointer keeps the server alive until the answer is there.
        return Engine::Workers::Run([server = server_, request = std::move(request), fault = random_.Next(30)] {
            const Engine::HttpError error("no connection", false);
            if (fault == 0) throw error;
            if (fault == 1) return Engine::HttpResponse{.status = 200, .headers = {}, .body = "<html>"};
            if (fault == 2) return Engine::HttpResponse{.status = 500, .headers = {}, .body = {}};
            if (fault == 3) server->Answer(request);
            if (fault == 4) usleep(5000);
            Engine::HttpResponse response = server->Answer(request);
            // The caller gets the same error as for 0, but here the server has already handled the
            // request.
            if (fault == 5) throw error;
            return response;
        });
    }

private:
    const std::shared_ptr<Server> server_;
    Engine::Random random_{static_cast<int>(getpid())};
};

}  // namespace Qarn
