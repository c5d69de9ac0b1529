/*
 * Checks how two bundles of amounts compare, add and subtract, with char keys standing in for
 * resource types. BundleOf feeds its pairs through Add one by one, so the cases also depend on
 * Add. A key missing from a bundle counts as 0, and keys keep the order in which they were first
 * touched.
 */
#include "framework/collections/ResourcesCollection.h"

#include <gmock/gmock.h>

#include <limits>

namespace Brimwick {
namespace {

using testing::ElementsAre;
using testing::Pair;

using Bundle = ResourcesCollection<char>;

Bundle BundleOf(std::initializer_list<std::pair<char, std::int32_t>> amounts) {
    Bundle bundle;
    for (auto [type, val] : amounts) bundle.Add(type, val);
    return bundle;
}

TEST(ResourcesCollection, ComparesWhetherOneCanPayTheOther) {
    struct Case {
        Bundle stock, cost;
        bool canPay, canBePaid;
    };
    const Bundle stock = BundleOf({{'A', 5}, {'B', 2}});
    // The comparison goes key by key, so both directions can be false: A 5 is below A 6, while B 2
    // is above the missing B. A cost of C -3 can be paid without owning C, because 0 >= -3.
    for (const Case& test : {
             Case{stock, BundleOf({{'A', 5}}), true, false},
             Case{stock, BundleOf({{'A', 6}}), false, false},
             Case{stock, BundleOf({{'A', 5}, {'B', 2}, {'C', 1}}), false, true},
             Case{stock, BundleOf({{'C', -3}}), true, false},
             Case{BundleOf({{'B', 0}}), {}, true, true},
             Case{BundleOf({{'A', -1}}), BundleOf({{'A', 0}}), false, true},
         }) {
        SCOPED_TRACE(testing::PrintToString(test.cost.GetValues()));
        EXPECT_EQ(test.stock >= test.cost, test.canPay);
        EXPECT_EQ(test.stock <= test.cost, test.canBePaid);
    }
}

TEST(ResourcesCollection, KeepsEveryKeyAndAnyAmount) {
    Bundle bundle;
    EXPECT_EQ(bundle.GetResource('A'), 0);
    EXPECT_TRUE(bundle.IsEmpty());
    // Subtracting an absent key stores its negative, and adding 0 still creates the key. The order
    // is therefore C, A, B.
    bundle.Subtract('C', 3);
    bundle.Add('A', 0);
    bundle.Add('B', std::numeric_limits<std::int32_t>::max());
    const Bundle one = BundleOf({{'B', 1}, {'A', 1}});
    // Sums wrap around: the largest value plus 1 becomes the smallest. Keys of the left operand
    // come first, then new ones from the right.
    EXPECT_THAT((bundle + one).GetValues(),
                ElementsAre(Pair('C', -3), Pair('A', 1), Pair('B', std::numeric_limits<std::int32_t>::min())));
    EXPECT_THAT((one - bundle).GetValues(),
                ElementsAre(Pair('B', 1 - std::numeric_limits<std::int32_t>::max()), Pair('A', 1), Pair('C', 3)));

    // A bundle may be its own argument: C goes from -3 to -6, and subtracting leaves each key in
    // place with 0.
    bundle.Add(bundle);
    EXPECT_EQ(bundle.GetResource('C'), -6);
    bundle.Subtract(bundle);
    EXPECT_THAT(bundle.GetValues(), ElementsAre(Pair('C', 0), Pair('A', 0), Pair('B', 0)));
}

}  // namespace
}  // namespace Brimwick
