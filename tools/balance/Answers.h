#pragma once

namespace Qarn {

// Lets each tower and hero meet a group of each enemy, and prints who is good against whom. Returns whether each enemy
// has two answers.
bool PrintAnswers();

}  // namespace Qarn
