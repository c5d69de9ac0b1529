#pragma once

namespace Qarn {

// Prints what it is worth to members of clans to help each other with materials for a month.
void PrintClans();

}  // namespace Qarn
