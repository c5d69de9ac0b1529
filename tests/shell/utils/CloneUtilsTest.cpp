/*
 * Clones lists and dictionaries of shared pointers and checks that the results hold new objects
 * instead of the originals. The two kinds of clone can be told apart by value: a fight clone adds
 * 100, a deep clone keeps the number.
 */
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <vector>

#include "shell/utils/DeepCloneUtils.h"
#include "shell/utils/FightCloneUtils.h"

namespace Qarn {
namespace {

struct Action : IFightClonable<Action>, IDeepCloneable<Action> {
    explicit Action(int value) : value(value) {}
    std::unique_ptr<Action> FightClone() const override { return std::make_unique<Action>(value + 100); }
    std::unique_ptr<Action> DeepClone() const override { return std::make_unique<Action>(value); }
    int value;
};

TEST(CloneUtils, CopyTheObjectsBehindPointers) {
    const auto action = std::make_shared<Action>(1);
    // Holds the same object twice. Each entry is cloned separately, so the copies are two
    // different objects.
    const std::vector list{action, action};
    const auto forFight = FightCloneUtils::FightCloneList(list);
    ASSERT_EQ(forFight.size(), 2u);
    EXPECT_EQ(forFight[0]->value, 101);
    EXPECT_NE(forFight[0], forFight[1]);

    const Engine::OrderedMap<int, std::vector<std::shared_ptr<Action>>> decks{{7, list}, {3, {}}};
    const auto key = [](int key) { return key; };
    const auto copy =
        DeepCloneUtils::DeepCloneDictionary(decks, key, DeepCloneUtils::DeepCloneList<std::shared_ptr<Action>>);
    // 7 was inserted before 3 and stays first: the copy keeps the order of insertion and doesn't
    // sort.
    EXPECT_EQ(copy.begin()->first, 7);
    EXPECT_EQ(copy.At(7)[1]->value, 1);
    EXPECT_NE(copy.At(7)[1], action);
    // Both 7 and 3 become the key 0 here, and a duplicate key must throw instead of dropping an
    // entry.
    EXPECT_THROW(DeepCloneUtils::DeepCloneDictionary(
                     decks, [](int) { return 0; }, DeepCloneUtils::DeepCloneList<std::shared_ptr<Action>>),
                 std::invalid_argument);
}

}  // namespace
}  // namespace Qarn
