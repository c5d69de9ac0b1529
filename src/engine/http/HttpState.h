#pragma once

#include <memory>

#include "engine/AppState.h"
#include "engine/http/Http.h"

namespace Engine {

struct Http::State : AppState<Http::State> {
    std::shared_ptr<Client> client;  // none before the first request
};

}  // namespace Engine
