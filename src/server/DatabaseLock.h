#pragma once

#include <string>

namespace Qarn {

// Keeps other servers from a database until this process ends, however it ends. Throws if one uses it already: both
// would give the same numbers to different things. Programs that only send something don't need this.
void LockForServer(const std::string& database);

}  // namespace Qarn
