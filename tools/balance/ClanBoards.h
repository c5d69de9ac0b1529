#pragma once

namespace Qarn {

// Prints how many battles a player alone needs for each task of the clans' boards, in each league.
void PrintClanBoards();

}  // namespace Qarn
