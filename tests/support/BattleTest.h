/*
 * Lets gtest fixtures use the members of TestBattle directly.
 */
#pragma once

#include <gtest/gtest.h>

#include "support/TestBattle.h"

namespace Qarn {

class BattleTest : public testing::Test, protected TestBattle {};

}  // namespace Qarn
