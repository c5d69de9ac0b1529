/*
 * Sends each request over HTTP or hands it to a server object in this process, and gives back a
 * promise of the answer either way.
 */
#include "network/RequestExecutor.h"

#include <utility>

#include "engine/async/Workers.h"
#include "server/Server.h"

namespace Qarn {

using Engine::HttpRequest, Engine::HttpResponse, Engine::Promise;

Promise<HttpResponse> DefaultRequestExecutor::Execute(HttpRequest request) {
    return Engine::Http::Send(std::move(request));
}

Promise<HttpResponse> LocalRequestExecutor::Execute(HttpRequest request) {
    // The task shares ownership of the server, which thus lives until the answer is ready, even if
    // the executor is gone.
    return Engine::Workers::Run([server = server_, request = std::move(request)] { return server->Answer(request); });
}

}  // namespace Qarn
