/*
 * Checks the random choices: by weight, by sampling a list, from a range with exclusions and from
 * a pool handed out in cycles. Fixed seeds make some results exact, and loops of 100 draws check
 * the others against their allowed values.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "framework/QueuePoolSelector.h"
#include "framework/RandomPickup.h"
#include "framework/WeightedRandom.h"
#include "shell/utils/WeightList.h"
#include "support/CapturedLog.h"

namespace Brimwick {
namespace {

using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

TEST(WeightList, DrawsOnceForEachChoice) {
    const Qarn::WeightList<std::string> list{{{1, "rare"}, {0, "never"}, {3, "common"}}};
    EXPECT_EQ(list.TotalWeight(), 4);
    // Two generators with one seed stay in step as long as Select draws a single number each time.
    // Of the four values of Next(4), 0 falls to "rare" and 1 to 3 to "common".
    Engine::Random random(0), same(0);
    for (int i = 0; i < 100; ++i) EXPECT_EQ(list.Select(random), same.Next(4) == 0 ? "rare" : "common");

    EXPECT_THROW(Qarn::WeightList<int>().Select(random), std::logic_error);
    // The extra parentheses keep the macro from splitting its argument at the commas in the
    // braces.
    EXPECT_THROW((Qarn::WeightList<int>{{{0, 1}, {0, 2}}}.Select(random)), std::logic_error);
    EXPECT_THROW((Qarn::WeightList<int>{{{-1, 1}}}.Select(random)), std::invalid_argument);
}

TEST(WeightedRandom, ChoosesAmongPointersToo) {
    std::vector<std::unique_ptr<Qarn::WeightedItem<int>>> items;
    EXPECT_EQ(WeightedRandom::Choose(items), nullptr);
    // Just the last item has a weight, so the choice is certain. The pointer returned still
    // belongs to the vector.
    for (int weight : {0, 0, 5}) items.push_back(std::make_unique<Qarn::WeightedItem<int>>(weight, weight));
    EXPECT_EQ(WeightedRandom::Choose(items), items[2].get());
}

TEST(RandomPickup, SamplesInTheOrderOfTheItems) {
    const std::vector<int> items{1, 2, 3, 4, 5};
    // An item is taken if its number is below needed / remaining: 0.383 < 2/5 takes 1, 0.871 and
    // 0.661 miss 1/4 and 1/3, and 0.052 < 1/2 takes 4.
    Engine::Random random(7);
    // This seed begins with 0.383, 0.871, 0.661, 0.052, 0.366.
    EXPECT_THAT(RandomPickup::SelectionSampling(items, 2, random), ElementsAre(1, 4));
    EXPECT_THAT(RandomPickup::SelectionSampling(items, 7), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(RandomPickup::SelectionSampling(items, 0), IsEmpty());
    EXPECT_THAT(RandomPickup::SelectionSampling(items, -1), IsEmpty());
    for (int i = 0; i < 100; ++i) EXPECT_EQ(RandomPickup::SelectionSampling(items, 3).size(), 3u);
}

TEST(RandomPickup, LeavesTheExcludedOut) {
    EXPECT_EQ(RandomPickup::RandomRangeWithExclusion(3, 3, {}), 3);
    // With the whole range excluded, the lower bound comes back although it is excluded too.
    EXPECT_EQ(RandomPickup::RandomRangeWithExclusion(0, 4, std::vector{3, 1, 0, 2}), 0);
    for (int i = 0; i < 100; ++i) {
        // The upper bound is exclusive, so 5 can't come up.
        EXPECT_THAT(RandomPickup::RandomRangeWithExclusion(2, 5, std::vector{3}), AnyOf(2, 4));
    }
}

TEST(RandomSelection, RepeatsWithTheSeedOfChance) {
    std::vector<Qarn::WeightedItem<int>> items;
    for (int i = 0; i < 100; ++i) items.push_back({1, i});
    const auto draw = [&] {
        // Neither call below is passed a generator, so both draw from Chance and seeding it
        // repeats them.
        Engine::Chance::Seed(1);
        std::vector<int> drawn{WeightedRandom::Choose(items)->item};
        for (const auto& item : RandomPickup::SelectionSampling(items, 5)) drawn.push_back(item.item);
        return drawn;
    };
    EXPECT_EQ(draw(), draw());
}

TEST(QueuePoolSelector, HandsOutEachElementOnceInACycle) {
    QueuePoolSelector<char> bag;
    Engine::CapturedLog log;
    EXPECT_THROW(bag.GetRandomElementFromPool(), std::logic_error);
    EXPECT_EQ(log.Take(), "The List Pool is empty. Fill it before generating a queue.\n");

    bag.SetPoolList({'a', 'b', 'b'});
    const auto cycle = [&] {
        std::vector<char> elements;
        // The count is 0 between cycles and a draw refills the queue, so the loop has to draw
        // before it looks.
        do elements.push_back(bag.GetRandomElementFromPool());
        while (bag.GetNumberElementsLeftInQueue() > 0);
        return elements;
    };
    EXPECT_THAT(cycle(), UnorderedElementsAre('a', 'b', 'b'));
    bag.GetRandomElementFromPool();
    // With false the new element waits: the two left are handed out first, and c joins the next
    // cycle.
    bag.AddElementToPoolList('c', false);
    EXPECT_EQ(cycle().size(), 2u);
    EXPECT_THAT(cycle(), UnorderedElementsAre('a', 'b', 'b', 'c'));
    bag.GetRandomElementFromPool();
    // With true the queue starts over with the whole pool, so 5 are left rather than 3 + 1.
    bag.AddElementToPoolList('d', true);
    EXPECT_EQ(bag.GetNumberElementsLeftInQueue(), 5);
    bag.SetPoolList({'x'});
    EXPECT_THAT(cycle(), ElementsAre('x'));
}

}  // namespace
}  // namespace Brimwick
