/*
 * Checks that OrderedMap and OrderedSet iterate in order of insertion, that errors name the key,
 * and that values stay in place in memory.
 */
#include "engine/base/OrderedMap.h"

#include <gmock/gmock.h>

#include <memory>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;
using testing::ThrowsMessage;

ENGINE_ENUM(Kind, std::int32_t, TOWER, UNIT)

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
    OrderedMap<std::string, int> map;
    for (const char* key : {"z", "m", "a", "q"}) map.Add(key, 1);
    map.Set("m", 2);
    EXPECT_TRUE(map.Remove("z"));
    EXPECT_FALSE(map.Remove("z"));
    // Set left "m" in its place because the key existed, but "z" was removed before and returns at
    // the end.
    map.Set("z", 3);
    ++map.GetOrAdd("a");
    // The key is new, so its value starts at 0 and becomes 1.
    ++map.GetOrAdd("b");
    EXPECT_THAT(map, ElementsAre(Pair("m", 2), Pair("a", 2), Pair("q", 1), Pair("z", 3), Pair("b", 1)));

    for (auto& [key, value] : map) value += 10;
    EXPECT_EQ(map.At("q"), 11);
}

TEST(OrderedMap, NamesWrongKeysInErrors) {
    OrderedMap<std::string, int> map{{"gold", 1}};
    const auto& unchanging = map;
    EXPECT_EQ(unchanging.Find("iron"), nullptr);
    EXPECT_THAT([&] { unchanging.At("iron"); }, ThrowsMessage<std::out_of_range>(HasSubstr("\"iron\"")));
    EXPECT_THAT([&] { map.Add("gold", 2); }, ThrowsMessage<std::invalid_argument>(HasSubstr("\"gold\"")));
    // The failed calls must leave no trace: "gold" is still 1 and "iron" wasn't added.
    EXPECT_EQ(map, (OrderedMap<std::string, int>{{"gold", 1}}));

    const OrderedMap<Kind, int> kinds;
    EXPECT_THAT([&] { kinds.At(Kind::UNIT); }, ThrowsMessage<std::out_of_range>(HasSubstr("UNIT")));
}

TEST(OrderedMap, CanBeCopiedAndMoved) {
    OrderedMap<int, std::string> map{{1, "one"}, {2, "two"}};
    auto copy = map;
    map.At(1) = "changed";
    map.Remove(2);
    EXPECT_EQ(copy.At(1), "one");
    EXPECT_EQ(copy.At(2), "two");
    EXPECT_NE(copy, map);

    auto moved = std::move(copy);
    // A map that was moved from is empty and usable. Add throws for an existing key, so this also
    // proves that 1 is gone.
    copy.Add(1, "new");
    EXPECT_THAT(moved, ElementsAre(Pair(1, "one"), Pair(2, "two")));
    EXPECT_THAT(copy, ElementsAre(Pair(1, "new")));
}

TEST(OrderedMap, KeepsTheAddressesOfValues) {
    OrderedMap<int, std::unique_ptr<int>> map;
    // This reference must survive 999 additions and 998 removals, which it wouldn't if the storage
    // moved its elements. The unique_ptr shows that values needn't be copyable.
    auto& first = map.Add(0, std::make_unique<int>(7));
    for (int key = 1; key < 1000; ++key) map.Add(key, nullptr);
    for (int key = 1; key < 999; ++key) map.Remove(key);
    EXPECT_EQ(&first, map.Find(0));
    EXPECT_EQ(*first, 7);
    EXPECT_EQ(map.Size(), 2u);
}

TEST(OrderedSet, KeepsTheOrderOfInsertion) {
    OrderedSet<std::string> set{"b", "a", "b"};
    EXPECT_TRUE(set.Add("c"));
    EXPECT_FALSE(set.Add("a"));
    // The initial list names "b" twice, but the set holds it once, so one removal is enough.
    set.Remove("b");
    EXPECT_THAT(set, ElementsAre("a", "c"));
}

}  // namespace
}  // namespace Engine
