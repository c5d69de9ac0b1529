#pragma once

#include <functional>

namespace Qarn {

// What a record of the save calls after a change that the server should get.
using ModifiedHook = std::function<void()>;

}  // namespace Qarn
