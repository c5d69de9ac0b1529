#pragma once

namespace Qarn {

// Prints what invasions bring in 30 days, and how long players need for them. Returns whether that fits into a day.
bool CheckInvasions();

}  // namespace Qarn
