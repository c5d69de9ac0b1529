#pragma once

#include <memory>

#include "engine/AppState.h"
#include "engine/http/Http.h"

namespace Engine {

// What Http keeps while an app runs.
struct Http::State : AppState<Http::State> {
    std::shared_ptr<Client> client;  // created with the first request
};

}  // namespace Engine
