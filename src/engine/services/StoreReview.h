#pragma once

#include "engine/async/Promise.h"
#include "engine/services/Service.h"

namespace Engine {

// The store's own sheet on which players rate the app.
class StoreReview : public Service<StoreReview> {
public:
    // The store decides whether it shows the sheet, and doesn't tell. Resolves when the app can go on.
    virtual Promise<> Show() = 0;
};

}  // namespace Engine
